/*
 * Overrides the bungalow path that `allScreens` would derive, to add `seg`.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/project/[id]/work': { path: `/project/${demoId('bungalow')}/work?seg=1-footings` },
};
