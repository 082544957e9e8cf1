import { M2_TO_FT2 as M2_TO_SQFT, M3_TO_FT3 as M3_TO_CFT } from '#/calc/formulas/earthwork';
import { FT_PER_M } from '#/pricing/estimate/quantities';

export { M2_TO_SQFT, M3_TO_CFT };
export const CFT_TO_M3 = 1 / M3_TO_CFT;
export const SQFT_TO_M2 = 1 / M2_TO_SQFT;

const FACTORS: Record<string, Record<string, number>> = {
  m3: { cft: M3_TO_CFT },
  cft: { m3: CFT_TO_M3 },
  m2: { sqft: M2_TO_SQFT },
  sqft: { m2: SQFT_TO_M2 },
  rft: { m: 0.3048 },
  m: { rft: FT_PER_M },
};

/** How many of the contractor's units one unit of the work holds. */
export const unitsPerWorkUnit = (workUnit: string, contractorUnit: string) =>
  FACTORS[workUnit]?.[contractorUnit] ?? 1;

/** The units in which a work's rate may be typed, its own first. */
export const CONTRACTOR_UNIT_OPTIONS = {
  m3: ['m3', 'cft'],
  cft: ['cft', 'm3'],
  m2: ['m2', 'sqft'],
  sqft: ['sqft', 'm2'],
  rft: ['rft', 'm'],
  nos: ['nos'],
  kg: ['kg'],
  bag: ['bag'],
};

export type WorkUnit = keyof typeof CONTRACTOR_UNIT_OPTIONS;

export const unitLabel = (unit: string) => ({ m3: 'm³', m2: 'm²' })[unit] ?? unit;
