/*
 * Fills `[key]` with a literal, since a leftover bracket makes `allScreens` throw.
 */
import type { Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/rate/work/[key]': { path: '/rate/work/rcc_m20' },
};
