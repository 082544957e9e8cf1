import type { Samples } from '../screens';

export const samples: Samples = {
  '/rate/work/[key]': { path: '/rate/work/rcc_m20' },
};
