/*
 * Adds a `tpl` query to a route that has no bracket to fill.
 */
import type { Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/quotation/edit': { path: '/quotation/edit?tpl=painting-package' },
};
