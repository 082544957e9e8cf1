/*
 * Opens these routes as `student`, except the lecture list, which `admin` opens; an entry without
 * `path` opens at its route pattern.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/lecture/[id]': { path: `/lecture/${demoId('lecture beam')}`, as: 'student' },
  '/lectures': { as: 'admin' },
  '/me/documents': { as: 'student' },
  '/me/leaderboard': { as: 'student' },
  '/me/progress': { as: 'student' },
  '/me/report': { as: 'student' },
  '/me/streak': { as: 'student' },
};
