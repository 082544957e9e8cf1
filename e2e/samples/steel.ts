/*
 * Fills the bracket with a literal and passes the matching demo row's id as a query.
 */
import { demoId, type Samples } from '#/e2e/screens';

export const samples: Samples = {
  '/steel/element/[type]': { path: `/steel/element/beam-bentup?id=${demoId('bbs beam-bentup')}` },
  '/steel/shape/[code]': { path: `/steel/shape/51?id=${demoId('bbs 51')}` },
};
