import type { Samples } from '../screens';

export const samples: Samples = {
  '/quotation/edit': { path: '/quotation/edit?tpl=painting-package' },
};
