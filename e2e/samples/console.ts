/*
 * Picks who opens each console route; the invitation also gets a literal token in its path.
 */
import type { Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/console': { as: 'super' },
  '/console/admins': { as: 'super' },
  '/console/sounds': { as: 'admin' },
  '/invite/[token]': { path: '/invite/demo-invitation', as: 'newcomer' },
};
