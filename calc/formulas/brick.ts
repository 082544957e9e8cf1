/*
 * Works out the bricks, cement and sand for a volume of brickwork. The bricks are counted by the
 * space each takes with its joint, and what the bare bricks leave of the wall is mortar. That
 * volume, raised to its dry amount, goes to shareOut, which splits it by the mix.
 */
import { roundUp } from '#/i18n/numbers';
import { type Mix, shareOut } from './concrete';

type Brick = { length: number; width: number; height: number };

/** Brick sizes in metres. */
export const BRICK_PRESETS = {
  modular: { length: 0.19, width: 0.09, height: 0.09 },
  nonModular: { length: 0.23, width: 0.114, height: 0.076 },
  tile: { length: 0.23, width: 0.114, height: 0.04 },
};
export type BrickType = keyof typeof BRICK_PRESETS;

export const DEFAULT_BRICK = BRICK_PRESETS.modular;
export const DEFAULT_MORTAR_JOINT = 0.01;
/** Dry mortar in one unit of wet mortar. */
export const MORTAR_DRY_FACTOR = 1.33;
/** How much of a honeycomb wall is brickwork. */
export const HONEYCOMB_SOLIDITY = 0.6;

export const MORTAR_RATIOS = {
  '1:4': { cement: 1, sand: 4 },
  '1:5': { cement: 1, sand: 5 },
  '1:6': { cement: 1, sand: 6 },
};
export type MortarRatio = keyof typeof MORTAR_RATIOS;

export function calcBrick(
  wallVolume: number,
  { length, width, height }: Brick = DEFAULT_BRICK,
  joint = DEFAULT_MORTAR_JOINT,
  mix: Mix = MORTAR_RATIOS['1:6'],
) {
  // Each brick carries one joint per direction: 0.2 × 0.1 × 0.1 = 0.002 m³ for the modular size,
  // so 1 m³ takes 500.
  const laid = (length + joint) * (width + joint) * (height + joint);
  const numberOfBricks = laid > 0 ? roundUp(wallVolume / laid) : 0;
  const bricks = numberOfBricks * length * width * height;
  // The count is rounded up, so in a tiny wall the bricks can exceed the wall's volume; the clamp
  // keeps mortar from going negative.
  const mortarVolume = Math.max(wallVolume - bricks, 0) * MORTAR_DRY_FACTOR;
  const { cementBags, sandVolume } = shareOut(mortarVolume, mix);
  return { wallVolume, numberOfBricks, mortarVolume, cementBags, sandVolume };
}
