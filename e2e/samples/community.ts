import { demoId, type Samples } from '../screens';

export const samples: Samples = {
  '/post/[id]': { path: `/post/${demoId('post curing')}`, as: 'student' },
};
