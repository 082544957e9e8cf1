/** The calculators hold lengths in metres; people measure in feet and inches as often. */

export const FT = 0.3048;
export const IN = 0.0254;
export const FT_PER_M = 3.28084;

export type Unit = {
  sym: string;
  /** 1 length, 2 area, 3 volume */
  dim: 1 | 2 | 3;
  /** metres, square metres or cubic metres in one unit */
  toSI: number;
};

export const UNITS = {
  m: { sym: 'm', dim: 1, toSI: 1 },
  cm: { sym: 'cm', dim: 1, toSI: 0.01 },
  mm: { sym: 'mm', dim: 1, toSI: 0.001 },
  ft: { sym: 'ft', dim: 1, toSI: FT },
  in: { sym: 'in', dim: 1, toSI: IN },
  m2: { sym: 'm²', dim: 2, toSI: 1 },
  ft2: { sym: 'ft²', dim: 2, toSI: 0.09290304 },
  in2: { sym: 'in²', dim: 2, toSI: 0.00064516 },
  mm2: { sym: 'mm²', dim: 2, toSI: 0.000001 },
  acre: { sym: 'acre', dim: 2, toSI: 4046.8564224 },
  m3: { sym: 'm³', dim: 3, toSI: 1 },
  ft3: { sym: 'ft³', dim: 3, toSI: FT * FT * FT },
  in3: { sym: 'in³', dim: 3, toSI: 0.000016387064 },
  mm3: { sym: 'mm³', dim: 3, toSI: 0.000000001 },
  liter: { sym: 'L', dim: 3, toSI: 0.001 },
} as const satisfies Record<string, Unit>;

export const feetInchToMeters = (feet: number, inches: number) => feet * FT + inches * IN;

/** Splits a length of zero or more into whole feet and the inches left over. */
export function metersToFeetInch(meters: number, decimals = 1) {
  const total = meters / IN;
  const feet = Math.floor(total / 12);
  const inches = Number((total - 12 * feet).toFixed(decimals));
  return inches < 12 ? { feet, inches } : { feet: feet + 1, inches: 0 };
}

/** 6 ft 0 in */
export function formatFeetInch(meters: number): string {
  const { feet, inches } = metersToFeetInch(Math.abs(meters));
  const sign = meters < 0 && (feet > 0 || inches > 0) ? '-' : '';
  return `${sign}${feet} ft ${inches} in`;
}
