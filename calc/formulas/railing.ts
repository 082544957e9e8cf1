export type RailingType = 'ms' | 'ss' | 'glass';

/** Kilograms per running metre of a fabricated railing. */
export const DEFAULT_UNIT_WEIGHT = { ms: 12, ss: 8 };

export function calcRailing(length: number, height: number, type: RailingType, unitWeight: number) {
  const run = Math.max(length, 0);
  return {
    length: run,
    area: run * Math.max(height, 0),
    weight: type === 'glass' ? 0 : run * Math.max(unitWeight, 0),
  };
}
