import { stirrupCount } from '#/calc/steel/rules';
import type { Bars } from '#/calc/steel/schedule';

/** One direction of a mesh: straight bars that run `along` one side, spaced `across` the other, inside the cover. */
export const meshBars = (
  barMark: string,
  description: string,
  mesh: Record<'diaMm' | 'spacing' | 'along' | 'across' | 'cover', number>,
): Bars => ({
  barMark,
  description,
  shapeCode: '00',
  diaMm: mesh.diaMm,
  numBars: stirrupCount(mesh.across - 2 * mesh.cover, mesh.spacing),
  cuttingLengthMm: mesh.along - 2 * mesh.cover,
});
