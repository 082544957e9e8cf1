/*
 * Works out a work's rate in an area, and gathers such rates into the sheet that an estimate
 * prices with. Costs build up in a fixed order: material, wastage, labour and equipment, then
 * water and electricity, then profit. Both functions compute from their arguments and change
 * neither, so the rates follow whatever the area holds at the time of the call.
 */
import { sum } from '#/i18n/numbers';
import type { RateSheet } from '#/pricing/estimate/rates';
import type { RateAreaSnapshot } from './area';
import { describeMaterial, isBasicMaterial } from './materials';
import { RATE_WORKS, type RateWork } from './works';

/** What one unit of a work costs in an area, line by line. Nothing is rounded. */
export function analyseWork(work: RateWork, area: RateAreaSnapshot) {
  // Defaults step in for `undefined` alone, so a typed 0 or an unticked `false` holds: a
  // `profitOverridePct` of 0 means no profit, not the area's 15.
  const {
    directRate = work.defaultDirectRate ?? 0,
    wastagePct = work.defaultWastagePct ?? 0,
    labourPerUnit = work.defaultLabourPerUnit ?? 0,
    equipmentPerUnit = 0,
    water = area.defaultWater,
    electricity = area.defaultElectricity,
    profitOverridePct: profitPct = area.defaultProfitPct,
    slabFactor = work.slabFactor ?? 0,
  } = area.works[work.key] ?? {};

  const materialRows = (work.materialsPerUnit?.() ?? []).map((line) => {
    // A material that the area has no price for counts as 0, which keeps the sum a number.
    const rate = area.basicRates[line.materialKey] ?? 0;
    return { ...line, ...describeMaterial(line.materialKey), rate, amount: line.qtyPerUnit * rate };
  });
  // A direct work takes its typed rate here, whatever its rows add up to. Wastage is added to
  // either kind.
  const materialBase = work.kind === 'direct' ? directRate : sum(materialRows, (row) => row.amount);
  const materialCost = materialBase * (1 + wastagePct / 100);
  const subtotal = materialCost + labourPerUnit + equipmentPerUnit;
  const [waterPct, electricityPct] = [water ? 1 : 0, electricity ? 1 : 0];
  const utilities = (subtotal * (waterPct + electricityPct)) / 100;
  // Profit is taken on the utilities too. For `rcc_m20` with both charges, 8919.48 + 178.39 =
  // 9097.87, and 15% on top gives 10462.55.
  const finalRate = (subtotal + utilities) * (1 + profitPct / 100);

  return {
    work,
    materialRows,
    materialBase,
    wastagePct,
    materialCost,
    labourPerUnit,
    equipmentPerUnit,
    subtotal,
    waterPct,
    electricityPct,
    utilities,
    profitPct,
    finalRate,
    slabFactor,
    /** Per sqft of slab. */
    slabRate: finalRate * Math.max(slabFactor, 0),
  };
}

export type WorkAnalysis = ReturnType<typeof analyseWork>;
export type AnalysisMaterialRow = WorkAnalysis['materialRows'][number];

/** The rates that an area gives an estimate: its structural materials, and its works' final rates. */
export const areaToRateSheet = (area: RateAreaSnapshot): RateSheet =>
  Object.fromEntries([
    ...Object.entries(area.basicRates).filter(([key]) => isBasicMaterial(key)),
    ...RATE_WORKS.flatMap((work) =>
      work.estimationKeys.map((key) => [key, analyseWork(work, area).finalRate] as const),
    ),
  ]);
