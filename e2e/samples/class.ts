/*
 * Opens admin routes as `admin`, and `/admin` itself as `super`; bracketed routes also need a demo
 * row's id, since `allScreens` throws on a leftover bracket.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/admin': { as: 'super' },
  '/admin/batches': { as: 'admin' },
  '/admin/notify': { as: 'admin' },
  '/admin/batch/[id]': { path: `/admin/batch/${demoId('batch')}`, as: 'admin' },
  '/admin/assignment/[aid]': { path: `/admin/assignment/${demoId('homework beam')}`, as: 'admin' },
  '/admin/lecture/[id]': { path: `/admin/lecture/${demoId('lecture beam')}`, as: 'admin' },
};
