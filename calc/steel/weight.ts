/** Diameters of round bars in mm. */
export const COMMON_DIAMETERS = [6, 8, 10, 12, 16, 20, 25, 32] as const;

/** d² ÷ 162.28 is the weight in kg/m of a round bar of d mm. */
export const STEEL_CONSTANT = 162.28;

export const unitWeight = (diameterMm: number) => (diameterMm * diameterMm) / STEEL_CONSTANT;

/** Bars of one diameter, each `length` metres long: metres and kilograms. */
export function calcSteel(diameterMm: number, length: number, bars: number) {
  const weight = unitWeight(diameterMm);
  const totalLength = length * bars;
  return { unitWeight: weight, totalLength, totalWeight: weight * totalLength };
}
