/** Dry materials that go into one unit of wet concrete. */
export const DRY_VOLUME_FACTOR = 1.54;
/** kg/m³ */
export const CEMENT_DENSITY = 1440;
/** kg */
export const CEMENT_BAG_WEIGHT = 50;

/** Parts by volume; a mortar has no aggregate. */
export type Mix = { cement: number; sand: number; aggregate?: number };

/** Nominal mixes by grade. */
export const MIX_PRESETS = {
  M5: { cement: 1, sand: 5, aggregate: 10 },
  M7_5: { cement: 1, sand: 4, aggregate: 8 },
  M10: { cement: 1, sand: 3, aggregate: 6 },
  M15: { cement: 1, sand: 2, aggregate: 4 },
  M20: { cement: 1, sand: 1.5, aggregate: 3 },
  M25: { cement: 1, sand: 1, aggregate: 2 },
};
export type Grade = keyof typeof MIX_PRESETS;

export function calcConcrete(wetVolume: number, mix: Mix) {
  const dryVolume = wetVolume * DRY_VOLUME_FACTOR;
  return { wetVolume, dryVolume, ...shareOut(dryVolume, mix) };
}

/** What a dry volume of concrete or mortar holds of each material. */
export function shareOut(dryVolume: number, { cement, sand, aggregate = 0 }: Mix) {
  const parts = cement + sand + aggregate;
  const part = parts > 0 ? dryVolume / parts : 0;
  const cementWeight = part * cement * CEMENT_DENSITY;
  return {
    cementVolume: part * cement,
    cementWeight,
    cementBags: cementWeight / CEMENT_BAG_WEIGHT,
    sandVolume: part * sand,
    aggregateVolume: part * aggregate,
  };
}

// The elements of a building. The last argument counts them.

export const boxVolume = (a: number, b: number, c: number, n = 1) => a * b * c * n;

export const volumeFromDimensions = boxVolume;

export const circularVolume = (diameter: number, height: number, n = 1) =>
  Math.PI * (diameter / 2) ** 2 * height * n;

export function frustumVolume(
  length1: number,
  width1: number,
  length2: number,
  width2: number,
  height: number,
): number {
  const [area1, area2] = [length1 * width1, length2 * width2];
  return (height / 3) * (area1 + area2 + Math.sqrt(area1 * area2));
}

/** A base slab with a frustum on top. */
export function trapezoidalFootingVolume(
  bottomLength: number,
  bottomWidth: number,
  topLength: number,
  topWidth: number,
  baseHeight: number,
  slopedHeight: number,
  n = 1,
): number {
  const slab = boxVolume(bottomLength, bottomWidth, baseHeight);
  return (slab + frustumVolume(bottomLength, bottomWidth, topLength, topWidth, slopedHeight)) * n;
}

/** A T-beam or an L-beam. */
export function flangedBeamVolume(
  flangeWidth: number,
  flangeThickness: number,
  webWidth: number,
  totalDepth: number,
  length: number,
  n = 1,
): number {
  const web = webWidth * Math.max(totalDepth - flangeThickness, 0);
  return (flangeWidth * flangeThickness + web) * length * n;
}

/** Steps on a waist slab that is as long as the slope of all steps. */
export function stairVolume(
  steps: number,
  riser: number,
  tread: number,
  waist: number,
  width: number,
  flights = 1,
): number {
  const slab = waist * width * Math.max(steps, 0) * Math.hypot(riser, tread);
  return stairStepsOnlyVolume(steps, riser, tread, width, flights) + slab * flights;
}

export const stairStepsOnlyVolume = (
  steps: number,
  riser: number,
  tread: number,
  width: number,
  flights = 1,
) => 0.5 * riser * tread * width * Math.max(steps, 0) * flights;
