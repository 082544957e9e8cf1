import type { WorkInput } from './area';
import { unitsPerWorkUnit } from './units';
import type { RateWork } from './works';

/**
 * A work's rate as its contractor quotes it: per a unit of his choice, or per sqft of slab. Whatever
 * is typed is stored per unit of the work.
 */
export function contractorRate(work: RateWork, input: WorkInput = {}) {
  const direct = work.kind === 'direct';
  const { contractorUnit = work.unit, slabFactor = work.slabFactor ?? 0 } = input;
  const factor = unitsPerWorkUnit(work.unit, contractorUnit);
  const rate = direct
    ? (input.directRate ?? work.defaultDirectRate ?? 0)
    : (input.labourPerUnit ?? work.defaultLabourPerUnit ?? 0);
  return {
    direct,
    mode: direct ? 'item' : (input.contractorMode ?? 'item'),
    unit: contractorUnit,
    slabFactor,
    perWorkUnit: rate,
    perUnit: rate / factor,
    /** Once one was typed. It follows the labour rate, which may have been changed elsewhere since. */
    perSlab: input.slabRate === undefined ? undefined : rate * slabFactor,
    typedPerUnit: (typed: number): WorkInput =>
      direct
        ? { contractorUnit, directRate: typed * factor }
        : { contractorMode: 'item', contractorUnit, labourPerUnit: typed * factor },
    typedPerSlab: (slabRate: number): WorkInput => ({
      contractorMode: 'slab',
      slabRate,
      labourPerUnit: slabFactor > 0 ? slabRate / slabFactor : 0,
    }),
  };
}
