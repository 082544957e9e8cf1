import { roundUp } from '#/i18n/numbers';
import { boxVolume, circularVolume } from './concrete';

export const M3_TO_FT3 = 35.3147;
export const M2_TO_FT2 = 10.7639;
/** One brass is 100 cubic feet. */
export const BRASS_M3 = 2.83168;
/** Loose earth in one tipper load, in m³. */
export const DEFAULT_TIPPER_M3 = 6;

/** `bulking`: how much room earth takes once it is dug up, against the ground it came from. */
export const SOIL_TYPES = [
  { key: 'sand', label: 'Sand / Gravel', bulking: 1.15 },
  { key: 'common', label: 'Common Earth', bulking: 1.25 },
  { key: 'clay', label: 'Clay', bulking: 1.3 },
  { key: 'murram', label: 'Soft Rock / Murram', bulking: 1.35 },
  { key: 'rock', label: 'Hard Rock', bulking: 1.5 },
] as const;
export type Soil = (typeof SOIL_TYPES)[number]['key'];
export const DEFAULT_SOIL_KEY = 'common';

/** An unknown soil counts as common earth. */
export const soilByKey = (key: string) =>
  SOIL_TYPES.find((soil) => soil.key === key) ?? SOIL_TYPES[1];

// Pits. The last argument counts them.

export const rectVolume = boxVolume;

export const trenchVolume = (length: number, width: number, depth: number, runs = 1) =>
  boxVolume(length, width, depth, Math.max(runs, 1));

export const footingsVolume = trenchVolume;

/** The mean of the bottom and the top area times the depth; `slope` is metres outwards per metre up. */
export function slopedVolume(length: number, width: number, depth: number, slope: number): number {
  const wider = 2 * slope * depth;
  return (depth * (length * width + (length + wider) * (width + wider))) / 2;
}

export const pileVolume = (diameter: number, depth: number, count = 1) =>
  circularVolume(diameter, depth, Math.max(count, 1));

/** What comes out of a pit, what goes back around the structure in it, and what is carted away. */
export function calcExcavation(
  volume: number,
  soil: string,
  options: { structureVolumeM3?: number; tipperM3?: number } = {},
) {
  const netVolume = Math.max(volume, 0);
  const structure = Math.max(options.structureVolumeM3 ?? 0, 0);
  const disposalBank = structure > 0 ? Math.min(structure, netVolume) : netVolume;
  const { bulking } = soilByKey(soil);
  const disposalLoose = disposalBank * bulking;
  return {
    netVolume,
    netFt3: netVolume * M3_TO_FT3,
    netBrass: netVolume / BRASS_M3,
    bulkingFactor: bulking,
    bulkedVolume: netVolume * bulking,
    backfillVolume: netVolume - disposalBank,
    disposalBank,
    disposalLoose,
    tipperLoads: loads(disposalLoose, options.tipperM3),
  };
}

/** The loose earth to bring for a compacted fill. */
export function calcFilling(volume: number, soil: string, options: { tipperM3?: number } = {}) {
  const compacted = Math.max(volume, 0);
  const { bulking } = soilByKey(soil);
  const loose = compacted * bulking;
  return {
    compacted,
    compactedFt3: compacted * M3_TO_FT3,
    compactedBrass: compacted / BRASS_M3,
    bulkingFactor: bulking,
    loose,
    tipperLoads: loads(loose, options.tipperM3),
  };
}

const loads = (loose: number, tipperM3 = 0) =>
  roundUp(loose / (tipperM3 > 0 ? tipperM3 : DEFAULT_TIPPER_M3));

export function calcShoring(length: number, depth: number, faces = 2) {
  const areaM2 = Math.max(length, 0) * Math.max(depth, 0) * Math.max(faces, 1);
  return { areaM2, areaFt2: areaM2 * M2_TO_FT2 };
}
