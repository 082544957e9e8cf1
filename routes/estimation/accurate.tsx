/*
 * Opens the item-wise estimator with the "global" scope.
 */
import { AccurateEstimator } from '#/pricing/takeoff/screen/AccurateEstimator';

export default function AccurateEstimate() {
  return <AccurateEstimator scope="global" title="Accurate Estimate" />;
}
