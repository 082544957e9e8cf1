import { demoId, type Samples } from '../screens';

export const samples: Samples = {
  '/custom/[id]': { path: `/custom/${demoId('septic tank')}` },
};
