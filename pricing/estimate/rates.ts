/*
 * Holds the base price of everything a bill can charge for and adapts it to a building. One table
 * feeds the default rates, their labels and units, and the seeded sheet, so the three share the
 * same keys. Seeding multiplies each base price by a factor for the chosen grade, where there is
 * one, and by one for the city. The user's own rates are laid over the seeded sheet afterwards, in
 * `price`, so nothing here knows of them.
 */
import type { EstimationInput } from './input';

/** Rupees by rate key: an item (`cement`), or a family and one of its options (`door_teakWood`). */
export type RateSheet = Record<string, number>;

/**
 * A key must be unique, since the sheets are built with `Object.fromEntries` and a later duplicate
 * would silently replace the earlier price. The part after the underscore must match the option's
 * key in the input: renaming either side alone breaks the pair. Saved estimates store their rates
 * under these keys too.
 */
const RATES: [key: string, label: string, unit: string, rupees: number][] = [
  ['cement', 'Cement', '₹/bag', 400],
  ['steel', 'Steel (TMT)', '₹/kg', 70],
  ['sand', 'Sand', '₹/cft', 60],
  ['aggregate', 'Aggregate', '₹/cft', 55],
  ['bricks', 'Bricks', '₹/nos', 12],
  ['plaster', 'Plaster', '₹/sqft', 48],
  ['earthwork', 'Earthwork excavation', '₹/cft', 14],
  ['pcc', 'PCC (lean concrete)', '₹/cft', 75],
  ['flooring_ceramicTile', 'Ceramic Tile flooring', '₹/sqft', 110],
  ['flooring_vitrifiedTile', 'Vitrified Tile flooring', '₹/sqft', 175],
  ['flooring_granite', 'Granite flooring', '₹/sqft', 260],
  ['flooring_marble', 'Marble flooring', '₹/sqft', 380],
  ['flooring_kotaStone', 'Kota Stone flooring', '₹/sqft', 140],
  ['wallTile_economy', 'Wall Tile (Economy)', '₹/sqft', 95],
  ['wallTile_standard', 'Wall Tile (Standard)', '₹/sqft', 150],
  ['wallTile_premium', 'Wall Tile (Premium)', '₹/sqft', 240],
  ['paint_distemper', 'Paint – Distemper', '₹/sqft', 14],
  ['paint_emulsion', 'Paint – Emulsion', '₹/sqft', 24],
  ['paint_premiumEmulsion', 'Paint – Premium Emulsion', '₹/sqft', 40],
  ['paint_texture', 'Paint – Texture', '₹/sqft', 60],
  ['plumbing_economy', 'Plumbing (Economy)', '₹/sqft', 75],
  ['plumbing_standard', 'Plumbing (Standard)', '₹/sqft', 110],
  ['plumbing_premium', 'Plumbing (Premium)', '₹/sqft', 150],
  ['electrical_economy', 'Electrical (Economy)', '₹/sqft', 200],
  ['electrical_standard', 'Electrical (Standard)', '₹/sqft', 250],
  ['electrical_premium', 'Electrical (Premium)', '₹/sqft', 300],
  ['falseCeiling', 'False Ceiling', '₹/sqft', 110],
  ['modularKitchen', 'Modular Kitchen', '₹/kitchen', 130000],
  ['bathtub', 'Bathtub', '₹/nos', 28000],
  ['boundaryWall', 'Boundary Wall', '₹/rft', 1100],
  ['kitchenPlatform_granite', 'Kitchen Platform – Granite', '₹/rft', 850],
  ['kitchenPlatform_quartz', 'Kitchen Platform – Quartz', '₹/rft', 1400],
  ['kitchenPlatform_tiled', 'Kitchen Platform – Tiled', '₹/rft', 550],
  ['railing_brickWall', 'Railing – Brick Wall', '₹/rft', 450],
  ['railing_ssRailing', 'Railing – SS', '₹/rft', 1100],
  ['railing_glassWithSsFrame', 'Railing – Glass + SS', '₹/rft', 1900],
  ['railing_aluminiumSection', 'Railing – Glass + Aluminium', '₹/rft', 850],
  ['door_flushDoor', 'Door – Flush', '₹/nos', 6500],
  ['door_wpcDoor', 'Door – WPC', '₹/nos', 8500],
  ['door_teakWood', 'Door – Teak Wood', '₹/nos', 22000],
  ['door_pvcDoor', 'Door – PVC', '₹/nos', 4000],
  ['door_steelDoor', 'Door – Steel', '₹/nos', 12000],
  ['gate_msGate', 'Main Gate – MS', '₹/nos', 28000],
  ['gate_ssGate', 'Main Gate – SS', '₹/nos', 45000],
  ['gate_castIronGate', 'Main Gate – Cast Iron', '₹/nos', 60000],
  ['window_aluminium', 'Window – Aluminium', '₹/sqft', 600],
  ['window_upvc', 'Window – uPVC', '₹/sqft', 850],
  ['window_woodenGlazed', 'Window – Wooden Glazed', '₹/sqft', 1150],
];

/**
 * Base prices with neither city nor grade applied. They equal the seeded sheet only where all
 * factors are 1: cement stays at 400 for OPC43 in a tier1 city, but steel goes from 70 to 73.5
 * with the default Fe500.
 */
export const DEFAULT_RATES: RateSheet = Object.fromEntries(
  RATES.map(([key, , , rupees]) => [key, rupees]),
);

/**
 * Has the same keys as the rates but is typed for any string, so a key from an old or foreign
 * sheet may find no entry here.
 */
export const RATE_META: Record<string, { label: string; unit: string }> = Object.fromEntries(
  RATES.map(([key, label, unit]) => [key, { label, unit }]),
);

/** What a rate includes, by family. */
export const RATE_HELP: Record<string, string> = {
  cement: 'All-in delivered price of one 50 kg cement bag at site.',
  steel:
    'Delivered price of TMT/TMX reinforcement steel per kg (incl. cutting/bending wastage allowance is added separately).',
  sand: 'River/M-sand per cubic foot, delivered.',
  aggregate: 'Stone aggregate (20 mm/12 mm) per cubic foot, delivered.',
  bricks: 'Per brick/block, delivered (price differs for red clay / fly-ash / AAC).',
  plaster:
    'Composite ₹/sqft for plaster = mortar material + mason labour (both faces counted in the quantity).',
  earthwork: 'Excavation + disposal per cubic foot of foundation soil.',
  pcc: 'Lean (1:4:8) levelling concrete per cubic foot, material + labour.',
  flooring: 'Per sqft = tile/stone material + laying labour + skirting.',
  wallTile: 'Per sqft of wall dado (bathroom full-height + kitchen counter) = tile + fixing.',
  paint: 'Per sqft of painted area = putty + primer + paint coats + labour.',
  plumbing:
    'Per sqft of built-up = CP fittings + sanitaryware + pipes + labour (whole building averaged).',
  electrical:
    'Per sqft of built-up = wiring + points + switches + DB + labour (whole building averaged).',
  falseCeiling: 'Per sqft of false-ceiling area = POP/gypsum board + framing + labour.',
  modularKitchen: 'Lump-sum per kitchen = cabinets + counter + hardware.',
  boundaryWall:
    'Per running foot of compound wall (foundation + masonry + plaster + coping averaged).',
  railing: 'Per running foot of balcony/staircase railing for the chosen type.',
  door: 'Per door = shutter + frame + fittings + fixing.',
  gate: 'Main boundary gate, per gate = fabrication + finish + fixing.',
  window: 'Per sqft of window opening = frame + glass/shutter + fixing.',
  kitchenPlatform: 'Per running foot of kitchen platform = counter slab + sink cut-out + facia.',
  bathtub: 'Per bathtub installed = tub + fittings + labour.',
};

/**
 * Cuts at the first underscore, so `door_teakWood` gives `door`, the key under which the help text
 * is kept. A key without an underscore, such as `cement`, comes back whole.
 */
export const familyOf = (rateKey: string) => rateKey.replace(/_.*/, '');

/**
 * A factor of 1 leaves the base price as it is. Lookups take plain strings and may miss, so the
 * seeding reads each with `?? 1`.
 */
type Multipliers = Record<string, number>;
/**
 * Applies to every rate in the table, lump sums such as the modular kitchen included. The base
 * prices are those of `tier1`.
 */
export const CITY_MULT: Multipliers = { metro: 1.18, tier1: 1, tier2: 0.84, tier3: 0.72 };
export const STEEL_RATE_MULT: Multipliers = { Fe415: 1, Fe500: 1.05, Fe550: 1.1 };
/**
 * Multiplied with the grade, not used in its place: Fe550 in TMX costs 70 × 1.1 × 1.04 = 80.08 per
 * kg.
 */
export const STEEL_TYPE_MULT: Multipliers = { TMT: 1, TMX: 1.04 };
export const CEMENT_RATE_MULT: Multipliers = { PPC: 0.95, PSC: 0.97, OPC43: 1, OPC53: 1.06 };
/**
 * One base price of 12 serves all three kinds, so the kind changes the rate only through this
 * factor.
 */
export const BRICK_RATE_MULT: Multipliers = { flyAsh: 0.9, redClay: 1, aac: 1.25 };

/** Estimates keep rates, quantities and totals to two decimals. */
export const round2 = (value: number) => Math.round(value * 100) / 100;

/** The rates an estimate starts from: the defaults, for its city and its grades of material. */
export function buildSeedRates(input: EstimationInput): RateSheet {
  // Keyed by rate key, so only these three rates react to a grade; the others find no entry below
  // and take 1. An option unknown to its table also counts as 1, which keeps NaN out of the sheet.
  const grade: Multipliers = {
    cement: CEMENT_RATE_MULT[input.cementGrade] ?? 1,
    steel: (STEEL_RATE_MULT[input.steelGrade] ?? 1) * (STEEL_TYPE_MULT[input.steelType] ?? 1),
    bricks: BRICK_RATE_MULT[input.brickType] ?? 1,
  };
  const city = CITY_MULT[input.cityTier] ?? 1;
  // Rounds once, after both factors, so that no rounding error is multiplied. Fly-ash bricks in a
  // tier2 city: 12 × 0.9 × 0.84 = 9.072, kept as 9.07.
  return Object.fromEntries(
    RATES.map(([key, , , rupees]) => [key, round2(rupees * (grade[key] ?? 1) * city)]),
  );
}
