/*
 * Turns a building and a sheet of rates into a priced bill of quantities. `computeEstimation`
 * takes the measured quantities, has `itemsOf` lay them out as rows, drops the rows without a
 * quantity and lets `priced` find each rate. Contingency comes last, since it is a fraction of all
 * the lines before it. The remaining functions regroup finished lines by head or work out amounts
 * from them.
 */
import { formatPercent, sum } from '#/i18n/numbers';
import { capitalised } from '#/i18n/words';
import { ceilingAreas, type EstimationInput, flooringOf } from './input';
import { BOQ_CATEGORY_LABELS, type BoqCategory, CATEGORY_ORDER, labelOf } from './labels';
import {
  CARPET_FACTOR,
  FT_PER_M,
  type Quantities,
  quantitiesOf,
  SUPER_BUILTUP_FACTOR,
} from './quantities';
import { DEFAULT_RATES, type RateSheet, round2 } from './rates';

/** How the built-up area is shared out for flooring and false ceilings. */
export const AREA_SHARE: Record<string, number> = {
  bedrooms: 0.3,
  halls: 0.12,
  drawing: 0.1,
  living: 0.1,
  dining: 0.07,
  kitchen: 0.08,
  bathrooms: 0.06,
  other: 0.17,
};
/**
 * Per bathroom, before wastage.
 */
export const WALL_TILE_PER_BATH_SQFT = 130;
/** Per unit. */
export const KITCHEN_DADO_SQFT = 40;
export const KITCHEN_PLATFORM_RFT = 10;

/**
 * `id` is unique within a bill, but `rateKey` is not: rooms with the same flooring share one, so a
 * change to that rate reprices them all.
 */
export type BoqLine = {
  id: string;
  category: BoqCategory;
  label: string;
  qty: number;
  unit: 'bag' | 'kg' | 'cft' | 'nos' | 'sqft' | 'rft' | 'ls';
  rateKey: string;
  rate: number;
};

/** A line before it is priced. `option` is the choice of the input that its label and rate follow. */
type Item = [id: string, label: string, qty: number, unit: BoqLine['unit'], option?: Option];
/**
 * Joined with `_` the two make the rate key, so `flooring` and `vitrifiedTile` look up
 * `flooring_vitrifiedTile`. Both must match the keys of the rate sheet exactly. The label shows
 * only the second.
 */
type Option = [family: string, key: string];

const DOORS = [
  ['bathroom', 'Bathroom'],
  ['inner', 'Inner'],
  ['mainEntry', 'Main entry'],
] as const;

const round1 = (value: number) => Math.round(value * 10) / 10;

/** All that a bill may hold, in the order of its lines. */
function itemsOf(input: EstimationInput, q: Quantities): [BoqCategory, Item[]][] {
  const { assumptions, foundation, rooms, doors, boundaryWall } = input;
  const { units, builtUpSqft } = q;
  // Wastage enlarges the quantity, not the rate: 0.03 makes 1.03 times the material.
  const structure = 1 + assumptions.wastageStructure;
  const masonry = 1 + assumptions.wastageMasonry;
  // The shares in `AREA_SHARE` add up to 1, so at 5% wastage the flooring of all rooms together is
  // 1.05 times the built-up area.
  const finishes = 1 + assumptions.wastageFinishes;
  const footings = foundation.types.map(({ type }) => labelOf(type)).join(' + ');
  // Two units with two bathrooms each need (2 × 130 + 40) × 2 = 600 sqft before wastage.
  const wallTiles = (rooms.bathrooms * WALL_TILE_PER_BATH_SQFT + KITCHEN_DADO_SQFT) * units;
  // An area that has no share adds nothing.
  const ceiling = sum(ceilingAreas(input), (area) => builtUpSqft * (AREA_SHARE[area] ?? 0));
  // A wall that is switched off keeps its chosen sides in the input. Without sides its length is
  // 0, and the row falls out of the bill.
  const sides = boundaryWall.enabled ? boundaryWall.sides : [];
  const boundary = sum(sides, (side) =>
    side === 'front' || side === 'back' ? input.plotBreadthM : input.plotLengthM,
  );

  // biome-ignore format: a table, one line of the bill to a row
  return [
    ['structure', [
      ['cement', `Cement (${input.concreteGrade} RCC + mortar)`, q.cementBags * structure, 'bag'],
      ['steel', `Steel (${input.steelType}, ${labelOf(input.steelGrade)})`, q.steelKg * structure, 'kg'],
      ['sand', 'Sand', q.sandCft * structure, 'cft'],
      ['aggregate', 'Aggregate', q.aggregateCft * structure, 'cft'],
    ]],
    ['foundation', [
      ['earthwork', `Earthwork excavation (${footings}, ${round1(foundation.depthM)} m)`, q.excavationCft, 'cft'],
      ['pcc', 'PCC (1:4:8 levelling bed)', q.pccCft, 'cft'],
    ]],
    ['masonry', [
      ['bricks', `Bricks/Blocks (${labelOf(input.brickType)})`, q.bricks * masonry, 'nos'],
    ]],
    ['finishes', [
      ['plaster', 'Plaster (internal + external, less openings)', q.insideSqft + q.outsideSqft, 'sqft'],
    ]],
    ['flooring', [
      ...Object.entries(AREA_SHARE).map(([area, share]): Item =>
        [`flooring_${area}`, `Flooring – ${capitalised(area)}`, builtUpSqft * share * finishes, 'sqft', ['flooring', flooringOf(input, area)]]),
      ['wallTile', 'Wall Tiles – bathroom & kitchen', wallTiles * finishes, 'sqft', ['wallTile', input.wallTile]],
      ['kitchenPlatform', 'Kitchen Platform', units * KITCHEN_PLATFORM_RFT, 'rft', ['kitchenPlatform', input.kitchenPlatform]],
    ]],
    ['painting', [
      ['paintInterior', 'Interior Paint', q.insideSqft, 'sqft', ['paint', input.paintInterior]],
      ['paintExterior', 'Exterior Paint', q.outsideSqft, 'sqft', ['paint', input.paintExterior]],
    ]],
    ['mep', [
      ['plumbing', 'Plumbing', builtUpSqft, 'sqft', ['plumbing', input.plumbing]],
      ['electrical', 'Electrical', builtUpSqft, 'sqft', ['electrical', input.electrical]],
    ]],
    ['doorsWindows', [
      ...DOORS.map(([kind, name]): Item =>
        [`door_${kind}`, `${name} Door`, doors[kind].countPerUnit * units, 'nos', ['door', doors[kind].material]]),
      ['mainGate', 'Main Gate', 1, 'nos', ['gate', input.mainGate.material]],
      ['windows', 'Windows', q.windowSqft, 'sqft', ['window', input.windows.material]],
    ]],
    ['extras', [
      ['falseCeiling', 'False Ceiling', ceiling, 'sqft'],
      ['modularKitchen', 'Modular Kitchen', input.modularKitchen ? units : 0, 'nos'],
      ['bathtub', 'Bathtub', rooms.bathroomsWithBathtub * units, 'nos'],
      ['boundaryWall', `Boundary Wall (${sides.map(capitalised).join(', ')})`, boundary * FT_PER_M, 'rft'],
      ['railing', 'Balcony Railing', input.balconyRunningLengthM * FT_PER_M, 'rft', ['railing', input.railing]],
    ]],
  ];
}

/**
 * Expects a row that has a quantity; the caller has already dropped the others.
 */
function priced(category: BoqCategory, item: Item, rates: RateSheet): BoqLine {
  const [id, name, qty, unit, option] = item;
  const label = option ? `${name} (${labelOf(option[1])})` : name;
  const rateKey = option?.join('_') ?? id;
  // `??` lets a rate of 0 stand, where `||` would put the default back. A key that is in neither
  // sheet costs 0.
  const rate = rates[rateKey] ?? DEFAULT_RATES[rateKey] ?? 0;
  // The quantity is rounded before it is multiplied, so an amount agrees with the quantity shown
  // on its line.
  return { id, category, label, qty: round2(qty), unit, rateKey, rate };
}

/**
 * Left unrounded; `computeEstimation` rounds only the sum, so that small errors don't add up over
 * the lines.
 */
export const amountOf = (line: BoqLine) => line.qty * line.rate;

/** The priced bill of quantities of a building. */
export function computeEstimation(input: EstimationInput, rates: RateSheet) {
  const quantities = quantitiesOf(input);
  const lines = itemsOf(input, quantities).flatMap(([category, items]) =>
    items.filter(([, , qty]) => qty > 0).map((item) => priced(category, item, rates)),
  );
  // Collected before contingency is added, so that each key here belongs to a rate that can be
  // looked up.
  const usedRateKeys = [...new Set(lines.map((line) => line.rateKey))];

  const { contingencyPct } = input.assumptions;
  // Has to be summed before its own line is pushed, or contingency would be charged on itself.
  const contingency = sum(lines, amountOf) * contingencyPct;
  if (contingency > 0) {
    const label = `Contingency (${formatPercent(contingencyPct * 100)})`;
    // The whole sum is the rate of a single lump, passed in a sheet of its own because no other
    // sheet holds it.
    lines.push(
      priced('extras', ['contingency', label, 1, 'ls'], { contingency: round2(contingency) }),
    );
  }

  const { builtUpSqft, units } = quantities;
  return {
    builtUpSqft: round2(builtUpSqft),
    carpetSqft: round2(builtUpSqft * CARPET_FACTOR),
    superBuiltUpSqft: round2(builtUpSqft * SUPER_BUILTUP_FACTOR),
    units,
    lines,
    grandTotal: round2(sum(lines, amountOf)),
    usedRateKeys,
  };
}
export type EstimationResult = ReturnType<typeof computeEstimation>;

/** The heads of a bill that have lines, each with its total. */
export const groupOrdered = (all: BoqLine[]) =>
  CATEGORY_ORDER.map((category) => {
    // Keeps the order of the lines within a head. Contingency counts among the extras.
    const lines = all.filter((line) => line.category === category);
    return { category, label: BOQ_CATEGORY_LABELS[category], lines, total: sum(lines, amountOf) };
  }).filter(({ lines }) => lines.length > 0);
export type BoqGroup = ReturnType<typeof groupOrdered>[number];

/**
 * A head without lines is absent here, not 0.
 */
export const categoryTotals = ({ lines }: EstimationResult): Record<string, number> =>
  Object.fromEntries(groupOrdered(lines).map(({ category, total }) => [category, total]));

/**
 * An area of 0 gives 0, where the division would give Infinity or NaN.
 */
export const perSqft = (amount: number, sqft: number) => (sqft > 0 ? amount / sqft : 0);
