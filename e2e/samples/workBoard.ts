import type { Samples } from '../screens';

export const samples: Samples = {
  '/workboard': { as: 'subcontractor' },
  '/labour-khata': { as: 'subcontractor' },
};
