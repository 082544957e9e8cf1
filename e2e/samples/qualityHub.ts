import { demoId, type Samples } from '../screens';

export const samples: Samples = {
  '/projects/[id]': { path: `/projects/${demoId('bungalow')}?edit=1` },
};
