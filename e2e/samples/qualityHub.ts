/*
 * Needs its own path: the bungalow default replaces `/project/[id]`, not `/projects/[id]`.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/projects/[id]': { path: `/projects/${demoId('bungalow')}?edit=1` },
};
