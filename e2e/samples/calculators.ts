/*
 * Fills the route's `[id]` with the id derived from `septic tank`.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/custom/[id]': { path: `/custom/${demoId('septic tank')}` },
};
