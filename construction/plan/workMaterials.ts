import { FT_PER_M } from '#/calc/kit/units';
import { exact } from '#/i18n/numbers';
import { describeMaterial } from '#/pricing/rates/materials';
import { M2_TO_SQFT, M3_TO_CFT } from '#/pricing/rates/units';
import { RATE_WORKS, WORK_BY_KEY } from '#/pricing/rates/works';

/** A material for one unit of work. */
export type PerUnitLine = { material: string; unit: string; qtyPerUnit: number };

export type MaterialLine = {
  /** Of a basic material; empty for the line of a formula. */
  material_key: string;
  material: string;
  unit: string;
  qty: number;
};

type Maybe<T> = T | null | undefined;
type Snapshot = { unit?: string; perUnit?: readonly PerUnitLine[] };
type KeyedLine = PerUnitLine & { material_key?: string };

/** The units of one measure, each by its size in the first. */
const MEASURES: Record<string, number>[] = [
  { sqft: 1, sqm: M2_TO_SQFT, m2: M2_TO_SQFT },
  { cft: 1, cum: M3_TO_CFT, m3: M3_TO_CFT },
  { rft: 1, rmt: FT_PER_M },
];

/** How many of `to` one `from` holds; 1 where they measure different things. */
function unitFactor(from: Maybe<string>, to: Maybe<string>): number {
  // A spreadsheet brings units as people write them: "Sq. m", "CUM", "m³".
  const [a = '', b = ''] = [from, to].map((unit) =>
    (unit ?? '').toLowerCase().replace(/[\s.]/g, '').replace('²', '2').replace('³', '3'),
  );
  for (const sizes of MEASURES) if (sizes[a] && sizes[b]) return sizes[a] / sizes[b];
  return 1;
}

const scaled = (lines: readonly KeyedLine[], quantity: Maybe<number>): MaterialLine[] =>
  lines
    .map(({ material_key = '', material, unit, qtyPerUnit }) => {
      // 1.005 is a half, and not just below one.
      const hundredths = exact(qtyPerUnit * (quantity ?? 0) * 100);
      return { material_key, material, unit, qty: Math.round(hundredths) / 100 };
    })
    .filter(({ material, qty }) => qty > 0 && material.trim());

const workOf = (key: Maybe<string>) => WORK_BY_KEY[key ?? ''];

const linesOf = (workKey: Maybe<string>): KeyedLine[] =>
  (workOf(workKey)?.materialsPerUnit?.() ?? [])
    .filter(({ qtyPerUnit }) => qtyPerUnit > 0)
    .map(({ materialKey, qtyPerUnit }) => {
      const { label, unit } = describeMaterial(materialKey);
      return { material_key: materialKey, material: label, unit, qtyPerUnit };
    });

export const perUnitLinesForWork = (workKey: Maybe<string>): PerUnitLine[] =>
  linesOf(workKey).map(({ material_key: _, ...line }) => line);

/** For a quantity in the work's own unit. */
export const computeWorkMaterials = (workKey: Maybe<string>, quantity: Maybe<number>) =>
  scaled(linesOf(workKey), quantity);

/** For a quantity in the formula's own unit. */
export const materialsFromSnapshot = (snapshot: Maybe<Snapshot>, quantity: Maybe<number>) =>
  scaled(snapshot?.perUnit ?? [], quantity);

/** What a quantity of a node's work takes, by its stored formula or else its work. The quantity is in `qty_unit`. */
export function resolveNodeMaterials(
  node: { work_key: Maybe<string>; material_snapshot: Maybe<Snapshot>; qty_unit?: Maybe<string> },
  quantity: Maybe<number>,
): MaterialLine[] {
  const { work_key, material_snapshot: formula, qty_unit } = node;
  const countedIn = (unit: Maybe<string>) => (quantity ?? 0) * unitFactor(qty_unit, unit);
  return formula?.perUnit?.length
    ? materialsFromSnapshot(formula, countedIn(formula.unit))
    : computeWorkMaterials(work_key, countedIn(workOf(work_key)?.unit));
}

const CATEGORY_OF_CALCULATOR = {
  '/excavation': 'excavation',
  '/concrete': 'concrete',
  '/brick': 'brickwork',
  '/plaster': 'plaster',
  '/flooring': 'flooring',
  '/painting': 'painting',
};

export function categoryOfWork(workKey: Maybe<string>): string | null {
  const calculator = workOf(workKey)?.materialCalcRoute;
  return calculator ? CATEGORY_OF_CALCULATOR[calculator] : null;
}

/** The works whose materials the app knows. */
export const MATERIAL_WORKS = RATE_WORKS.filter(({ key }) => linesOf(key).length > 0).map(
  ({ key, label }) => ({ key, label }),
);

export const builtinWorksByCategory = (category: string) =>
  MATERIAL_WORKS.filter(({ key }) => categoryOfWork(key) === category);
