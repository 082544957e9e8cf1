import type { Samples } from '../screens';

export const samples: Samples = {
  '/auth/login': { as: null },
  '/auth/onboarding': { as: 'student' },
  '/auth/pending': { as: 'banned' },
};
