import * as v from '@badrap/valita';
import { DEFAULT_BASIC_RATES } from './materials';

export const RATE_AREA_VERSION = 1;
export const DEFAULT_PROFIT_PCT = 15;

/** What the user has set for one work, all rates per unit of the work. The rest has its default. */
const workInput = v
  .object({
    directRate: v.number(),
    wastagePct: v.number(),
    labourPerUnit: v.number(),
    equipmentPerUnit: v.number(),
    water: v.boolean(),
    electricity: v.boolean(),
    profitOverridePct: v.number(),
    slabFactor: v.number(),
    // How the contractor's rate was typed. The analysis reads none of these.
    contractorMode: v.union(v.literal('item'), v.literal('slab')),
    contractorUnit: v.string(),
    slabRate: v.number(),
  })
  .partial();
export type WorkInput = v.Infer<typeof workInput>;

/** The market rates of one town or region. */
export const rateAreaShape = v.object({
  version: v.number(),
  basicRates: v.record(v.number()),
  works: v.record(workInput),
  defaultProfitPct: v.number(),
  defaultWater: v.boolean(),
  defaultElectricity: v.boolean(),
});
export type RateAreaSnapshot = v.Infer<typeof rateAreaShape>;

export const defaultArea = (defaultProfitPct = DEFAULT_PROFIT_PCT): RateAreaSnapshot => ({
  version: RATE_AREA_VERSION,
  basicRates: { ...DEFAULT_BASIC_RATES },
  works: {},
  defaultProfitPct,
  defaultWater: false,
  defaultElectricity: false,
});
