import type { Samples } from '#/e2e/screens';

// These projects live on the phone, and a new phone has none: the screen says so.
export const samples: Samples = {
  '/quality/unit': { path: '/quality/unit?n=1' },
};
