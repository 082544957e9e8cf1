import { roundUp } from '#/i18n/numbers';
import { CEMENT_BAG_WEIGHT, type Mix, shareOut } from './concrete';
import { calcPaintQty } from './painting';

/** Dry mortar in one unit of wet plaster. */
export const PLASTER_DRY_FACTOR = 1.27;

export const MORTAR_RATIOS_PLASTER = {
  '1:3': { cement: 1, sand: 3 },
  '1:4': { cement: 1, sand: 4 },
  '1:5': { cement: 1, sand: 5 },
  '1:6': { cement: 1, sand: 6 },
};
export type PlasterRatio = keyof typeof MORTAR_RATIOS_PLASTER;

/** Neat cement of a punning finish. */
export const PUNNING_CEMENT_KG_PER_M2 = 1.5;
export const PEBBLE_DASH_THICK_MM = 12;
export const GRIT_THICK_MM = 12;

/** Mortar for an area in m². */
export function calcPlaster(
  area: number,
  thicknessMm = 12,
  mix: Mix = MORTAR_RATIOS_PLASTER['1:6'],
) {
  const wetVolume = (area * thicknessMm) / 1000;
  const dryVolume = wetVolume * PLASTER_DRY_FACTOR;
  const { cementBags, sandVolume } = shareOut(dryVolume, mix);
  return { wetVolume, dryVolume, cementBags, sandVolume };
}

/** What each finish adds to a square metre of mortar: kg of cement, or mm of aggregate. */
const FINISHES: Record<string, { cementKg?: number; aggregateMm?: number }> = {
  punning: { cementKg: PUNNING_CEMENT_KG_PER_M2 },
  pebbledash: { aggregateMm: PEBBLE_DASH_THICK_MM },
  grit: { aggregateMm: GRIT_THICK_MM },
};

export function calcPlasterFinish(
  area: number,
  thicknessMm: number | undefined,
  mix: Mix | undefined,
  finish: string,
) {
  const plaster = calcPlaster(area, thicknessMm, mix);
  const { cementKg = 0, aggregateMm = 0 } = FINISHES[finish] ?? {};
  const extraCementBags = (area * cementKg) / CEMENT_BAG_WEIGHT;
  return {
    ...plaster,
    extraCementBags,
    totalCementBags: plaster.cementBags + extraCementBags,
    aggregateVolume: (area * aggregateMm) / 1000,
  };
}

/** `coverage`: m² that one litre covers in one coat. */
export const calcPaint = (area: number, coats = 2, coverage = 11) => ({
  litres: calcPaintQty(area, coverage, coats),
});

/** `wastage` in percent. */
export function calcTiles(floorArea: number, widthMm: number, heightMm: number, wastage = 10) {
  const tileArea = (widthMm / 1000) * (heightMm / 1000);
  if (tileArea <= 0) return { tileArea: 0, tilesNeeded: 0 };
  return { tileArea, tilesNeeded: roundUp((floorArea / tileArea) * (1 + wastage / 100)) };
}
