/*
 * Opens one demo post as `student`, with its id hashed from `post curing`.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/post/[id]': { path: `/post/${demoId('post curing')}`, as: 'student' },
};
