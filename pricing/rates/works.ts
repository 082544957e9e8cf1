import { calcBrick } from '#/calc/formulas/brick';
import { calcConcrete, MIX_PRESETS, type Mix } from '#/calc/formulas/concrete';
import { calcPaintQty, PAINT_TYPES, type PaintType } from '#/calc/formulas/painting';
import { calcPlaster } from '#/calc/formulas/plaster';
import { DEFAULT_RATES, RATE_META } from '#/pricing/estimate/rates';
import { DEFAULT_BASIC_RATES, isBasicMaterial } from './materials';
import { CFT_TO_M3, M3_TO_CFT, SQFT_TO_M2, type WorkUnit } from './units';

export type WorkMaterial = { materialKey: string; qtyPerUnit: number };

export type RateWork = {
  key: string;
  label: string;
  /** Every rate and quantity of the work is counted per one of these. */
  unit: WorkUnit;
  /** Analysed from its materials, or bought whole at a market rate. */
  kind: 'analysis' | 'direct';
  /** The rates of an estimate that take this work's final rate. */
  estimationKeys: string[];
  /** Before wastage. A direct work has none. */
  materialsPerUnit?: () => WorkMaterial[];
  materialCalcRoute?: `/${'concrete' | 'brick' | 'plaster' | 'excavation' | 'flooring' | 'painting'}`;
  defaultWastagePct?: number;
  defaultLabourPerUnit?: number;
  /** Units of the work in one sqft of slab: contractors quote a whole house by its slab area. */
  slabFactor?: number;
  defaultDirectRate?: number;
};

type Quantities = Record<string, number>;

/** Without a labour rate of its own, a work has what its materials leave of the estimate's rate. */
function analysed(
  work: Omit<RateWork, 'kind' | 'estimationKeys' | 'materialsPerUnit'>,
  quantities: Quantities,
): RateWork {
  const materialsPerUnit = () =>
    Object.entries(quantities).map(([materialKey, qtyPerUnit]) => ({ materialKey, qtyPerUnit }));
  const materialCost = materialsPerUnit().reduce(
    (sum, { materialKey, qtyPerUnit }) =>
      sum + qtyPerUnit * (DEFAULT_BASIC_RATES[materialKey] ?? 0),
    0,
  );
  return {
    kind: 'analysis',
    estimationKeys: work.key in DEFAULT_RATES ? [work.key] : [],
    materialsPerUnit,
    defaultLabourPerUnit: Math.max((DEFAULT_RATES[work.key] ?? 0) - materialCost, 0),
    ...work,
  };
}

/** A work that is named and counted as estimates do it. */
function asInEstimates(key: string): Pick<RateWork, 'key' | 'label' | 'unit'> {
  const { label = key, unit = '' } = RATE_META[key] ?? {};
  const units: WorkUnit[] = ['sqft', 'rft', 'cft', 'kg', 'bag'];
  return { key, label, unit: units.find((one) => unit.includes(one)) ?? 'nos' };
}

const mortar = (made: { cementBags: number; sandVolume: number }): Quantities => ({
  cement: made.cementBags,
  sand: made.sandVolume * M3_TO_CFT,
});

function concrete(cubicMetres: number, mix: Mix): Quantities {
  const made = calcConcrete(cubicMetres, mix);
  return { ...mortar(made), aggregate: made.aggregateVolume * M3_TO_CFT };
}

function rcc(grade: 'M15' | 'M20' | 'M25') {
  const mix = MIX_PRESETS[grade];
  return analysed(
    {
      key: `rcc_${grade.toLowerCase()}`,
      label: `RCC — ${grade} (${mix.cement}:${mix.sand}:${mix.aggregate})`,
      unit: 'm3',
      materialCalcRoute: '/concrete',
      defaultWastagePct: 3,
      defaultLabourPerUnit: 3000,
      slabFactor: 0.04,
    },
    concrete(1, mix),
  );
}

const flooring = (material: string) =>
  analysed(
    {
      ...asInEstimates(`flooring_${material}`),
      materialCalcRoute: '/flooring',
      defaultWastagePct: 8,
      slabFactor: 1,
    },
    { [material]: 1 },
  );

function paint(key: string, material: string, type: PaintType) {
  const { coveragePerCoat, defaultCoats } = PAINT_TYPES[type];
  return analysed(
    { ...asInEstimates(key), materialCalcRoute: '/painting', defaultWastagePct: 5, slabFactor: 3 },
    { [material]: calcPaintQty(SQFT_TO_M2, coveragePerCoat, defaultCoats) },
  );
}

const wall = calcBrick(1);

const ANALYSED = [
  rcc('M15'),
  rcc('M20'),
  rcc('M25'),
  analysed(
    {
      key: 'pcc',
      label: 'PCC — lean (1:4:8)',
      unit: 'cft',
      materialCalcRoute: '/concrete',
      defaultWastagePct: 3,
      slabFactor: 0.05,
    },
    concrete(CFT_TO_M3, MIX_PRESETS.M7_5),
  ),
  analysed(
    {
      key: 'brickwork_230',
      label: 'Brick masonry — 230 mm (1:6)',
      unit: 'm3',
      materialCalcRoute: '/brick',
      defaultWastagePct: 5,
      defaultLabourPerUnit: 1500,
      slabFactor: 0.1,
    },
    { bricks: wall.numberOfBricks, ...mortar(wall) },
  ),
  analysed(
    {
      key: 'plaster',
      label: 'Plaster — 12 mm (1:6)',
      unit: 'sqft',
      materialCalcRoute: '/plaster',
      defaultWastagePct: 5,
      slabFactor: 2.6,
    },
    mortar(calcPlaster(SQFT_TO_M2, 12)),
  ),
  analysed(
    {
      ...asInEstimates('earthwork'),
      materialCalcRoute: '/excavation',
      defaultWastagePct: 0,
      slabFactor: 0.3,
    },
    {},
  ),
  ...['ceramicTile', 'vitrifiedTile', 'granite', 'marble', 'kotaStone'].map(flooring),
  paint('paint_distemper', 'distemper', 'distemper'),
  paint('paint_emulsion', 'emulsion', 'emulsion'),
  paint('paint_premiumEmulsion', 'premiumEmulsion', 'premium'),
  paint('paint_texture', 'texturePaint', 'texture'),
];

export const ANALYSIS_WORK_KEYS = ANALYSED.map(({ key }) => key);

/** Whatever else an estimate has a rate for. */
export const DIRECT_WORK_KEYS = Object.keys(DEFAULT_RATES).filter(
  (key) => !isBasicMaterial(key) && !ANALYSIS_WORK_KEYS.includes(key),
);

const direct = (key: string): RateWork => ({
  ...asInEstimates(key),
  kind: 'direct',
  estimationKeys: [key],
  defaultDirectRate: DEFAULT_RATES[key],
});

export const RATE_WORKS = [...ANALYSED, ...DIRECT_WORK_KEYS.map(direct)];

export const WORK_BY_KEY: Record<string, RateWork> = Object.fromEntries(
  RATE_WORKS.map((work) => [work.key, work]),
);

/** The `key` of the screen that explains one of an estimate's rates. */
export const resolveTargetForEstimationKey = (key: string): string =>
  isBasicMaterial(key)
    ? `mat-${key}`
    : (RATE_WORKS.find(({ estimationKeys }) => estimationKeys.includes(key))?.key ?? key);
