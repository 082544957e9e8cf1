import { demoId, type Samples } from '../screens';

const activity = `pid=${demoId('bungalow')}&spid=1-house&fid=1-floor-0&segid=1-gf-brickwork`;

export const samples: Samples = {
  '/quality2/segment': { path: `/quality2/segment?${activity}` },
  '/quality2/check': { path: `/quality2/check?${activity}&stage=after` },
  '/quality2/editcl': { path: `/quality2/editcl?${activity}` },
};
