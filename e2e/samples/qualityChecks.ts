/*
 * Builds nested query strings, each extending the one before, so that these screens all open in
 * the same demo bungalow, as the default `builder`.
 */
import { demoId, type Samples } from '#/e2e/screens';

/**
 * Holds no `?`; each path below puts it in front.
 */
const project = `pid=${demoId('bungalow')}`;
const floor = `${project}&spid=1-house&fid=1-floor-0`;
const activity = `${floor}&segid=1-gf-brickwork`;

export const samples: Samples = {
  '/quality2/project': { path: `/quality2/project?${project}` },
  '/quality2/subproject': { path: `/quality2/subproject?${project}&spid=1-house` },
  '/quality2/floor': { path: `/quality2/floor?${floor}` },
  '/quality2/addsegment': { path: `/quality2/addsegment?${floor}` },
  '/quality2/segment': { path: `/quality2/segment?${activity}` },
  '/quality2/check': { path: `/quality2/check?${activity}&stage=after` },
  '/quality2/editcl': { path: `/quality2/editcl?${activity}` },
};
