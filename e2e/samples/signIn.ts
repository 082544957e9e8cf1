/*
 * Sets who opens these routes; null stays signed out, as only undefined becomes `builder`.
 */
import type { Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/auth/login': { as: null },
  '/auth/onboarding': { as: 'student' },
  '/auth/pending': { as: 'banned' },
};
