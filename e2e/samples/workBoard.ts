/*
 * Replaces only the default `builder`; both paths stay the route patterns.
 */
import type { Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/workboard': { as: 'subcontractor' },
  '/labour-khata': { as: 'subcontractor' },
};
