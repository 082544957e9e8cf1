import { useLocalSearchParams } from 'expo-router';
import { AccurateEstimator } from '#/pricing/takeoff/screen/AccurateEstimator';

/** Checks no role: a project's take-offs lie on the phone that made them, and nowhere else. */
export default function ProjectCost() {
  const { id = 'unknown' } = useLocalSearchParams<{ id?: string }>();
  return <AccurateEstimator key={id} scope={`project:${id}`} title="Project Cost" />;
}
