/** Land and floor areas. A bigha differs from state to state. */
export const AREA_UNITS = [
  { key: 'sqft', label: 'Square Feet (sq ft)', sqMeters: 0.09290304 },
  { key: 'sqm', label: 'Square Metre (sq m)', sqMeters: 1 },
  { key: 'sqyd', label: 'Square Yard (gaj)', sqMeters: 0.83612736 },
  { key: 'acre', label: 'Acre', sqMeters: 4046.8564224 },
  { key: 'hectare', label: 'Hectare', sqMeters: 10000 },
  { key: 'guntha', label: 'Guntha', sqMeters: 101.17141056 },
  { key: 'bigha_up', label: 'Bigha (UP/Uttarakhand)', sqMeters: 2529.285 },
  { key: 'bigha_raj', label: 'Bigha (Rajasthan, pucca)', sqMeters: 2529.285 },
  { key: 'bigha_wb', label: 'Bigha (West Bengal)', sqMeters: 1337.8 },
  { key: 'bigha_mp', label: 'Bigha (MP)', sqMeters: 1080 },
] as const;
/**
 * The union of the literal keys above; without `as const` on the table it would widen to plain
 * `string`.
 */
export type AreaUnit = (typeof AREA_UNITS)[number]['key'];

/**
 * Accepts any string and gives undefined for a key that is not in the table.
 */
export const findUnit = (key: string) => AREA_UNITS.find((unit) => unit.key === key);

/** Not a number where a unit is unknown. */
export function convertArea(value: number, from: string, to: string): number {
  const [a, b] = [findUnit(from), findUnit(to)];
  // Goes through square metres, so each unit needs one factor only: 1 acre is 4046.8564224 /
  // 101.17141056 = 40 guntha.
  return a && b ? (value * a.sqMeters) / b.sqMeters : Number.NaN;
}
