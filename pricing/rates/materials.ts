/*
 * Keeps the catalogue of materials and derives from it the lists and default prices that rate
 * areas start with. `GROUPS` is the one table to edit: it is flattened into `BASIC_MATERIALS`,
 * from which the default rates, the structural keys and the lookup by key are made. This happens
 * once, when the module loads, so `DEFAULT_RATES` must be ready by then.
 */
import { DEFAULT_RATES } from '#/pricing/estimate/rates';

/**
 * One line of the catalogue, with its group written onto it so that the flat list can be filtered.
 */
export type BasicMaterial = {
  key: string;
  label: string;
  /** As it stands beside a price: "₹/bag". */
  unit: string;
  group: string;
  /**
   * Rupees per `unit`, before the user sets a price.
   */
  defaultRate: number;
};

/** A material without a price of its own has the one that estimates start from. */
const GROUPS: Record<string, [key: string, label: string, per: string, rupees?: number][]> = {
  Structural: [
    ['cement', 'Cement (OPC/PPC)', 'bag'],
    ['steel', 'Steel (TMT)', 'kg'],
    ['sand', 'Sand', 'cft'],
    ['aggregate', 'Aggregate', 'cft'],
    ['bricks', 'Bricks (red clay)', 'nos'],
  ],
  Masonry: [
    ['flyAshBrick', 'Fly-ash brick', 'nos', 9],
    ['aacBlock', 'AAC block', 'nos', 55],
  ],
  Finishing: [
    ['whiteCement', 'White cement', 'kg', 35],
    ['wallPutty', 'Wall putty', 'kg', 28],
    ['primer', 'Primer', 'ltr', 120],
    ['waterproofing', 'Waterproofing coat', 'sqft', 22],
  ],
  Flooring: [
    ['ceramicTile', 'Ceramic tile', 'sqft', 45],
    ['vitrifiedTile', 'Vitrified tile', 'sqft', 75],
    ['granite', 'Granite', 'sqft', 160],
    ['marble', 'Marble', 'sqft', 220],
    ['kotaStone', 'Kota stone', 'sqft', 60],
    ['woodPlank', 'Wood plank / laminate', 'sqft', 180],
  ],
  Paint: [
    ['distemper', 'Distemper', 'ltr', 90],
    ['emulsion', 'Emulsion', 'ltr', 200],
    ['premiumEmulsion', 'Premium emulsion', 'ltr', 320],
    ['texturePaint', 'Texture paint', 'kg', 150],
    ['enamel', 'Enamel', 'ltr', 260],
  ],
  'Plumbing / Electrical': [
    ['cpvcPipe', 'CPVC pipe', 'rft', 75],
    ['pvcPipe', 'PVC pipe', 'rft', 95],
    ['electricalWire', 'Electrical wire', 'm', 28],
  ],
  'Metal / Glass': [
    ['msSteel', 'MS steel (railing/gate)', 'kg', 85],
    ['ssSteel', 'SS steel', 'kg', 240],
    ['glass', 'Glass (toughened)', 'sqft', 130],
  ],
};

/**
 * In the order in which the table lists them.
 */
export const MATERIAL_GROUPS = Object.keys(GROUPS);

/**
 * A row without a fourth entry takes its price from `DEFAULT_RATES` under the same key, as
 * `cement` does with 400. If that has none either, the price is 0.
 */
export const BASIC_MATERIALS: BasicMaterial[] = Object.entries(GROUPS).flatMap(([group, rows]) =>
  rows.map(([key, label, per, defaultRate = DEFAULT_RATES[key] ?? 0]) => ({
    key,
    label,
    unit: `₹/${per}`,
    group,
    defaultRate,
  })),
);

/** Rupees by material key. */
export type BasicRates = Record<string, number>;

/**
 * Shared by the whole app, so an area must take a copy before it changes a price.
 */
export const DEFAULT_BASIC_RATES: BasicRates = Object.fromEntries(
  BASIC_MATERIALS.map(({ key, defaultRate }) => [key, defaultRate]),
);

/**
 * The group's name matters here: a material moved into or out of `Structural` enters or leaves the
 * sheet that estimates get.
 */
export const STRUCTURAL_KEYS = BASIC_MATERIALS.filter(({ group }) => group === 'Structural').map(
  ({ key }) => key,
);

/** Whether estimates price this material under its own key. */
export const isBasicMaterial = (key: string) => STRUCTURAL_KEYS.includes(key);

/** A material's name, and what it is counted in: "bag". */
export function describeMaterial(key: string) {
  // An unknown key is shown as its own label, with no unit, instead of failing.
  const { label = key, unit = '' } = BASIC_MATERIALS.find((one) => one.key === key) ?? {};
  return { label, unit: unit.replace('₹/', '') };
}
