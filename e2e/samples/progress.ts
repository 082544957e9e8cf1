import { demoId, type Samples } from '../screens';

export const samples: Samples = {
  '/project/[id]/work': { path: `/project/${demoId('bungalow')}/work?seg=1-footings` },
};
