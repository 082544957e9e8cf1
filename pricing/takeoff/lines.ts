// What the lines of a take-off are made of.
import { sum } from '#/i18n/numbers';
import type { AccurateInput } from './input';

export const ACCURATE_STAGES = [
  'Site',
  'Foundation',
  'Plinth',
  'Superstructure',
  'Masonry',
  'Finishes',
  'Openings',
  'External',
] as const;
export type Stage = (typeof ACCURATE_STAGES)[number];

type Unit = 'Cum' | 'Sqm' | 'SQM' | 'KG' | 'Rm' | 'No';

/** `qty` is never rounded. It is negative where the dimensions contradict each other. */
export type AccurateLine = { key: string; stage: Stage; desc: string; qty: number; unit: Unit };

type Item = [key: string, desc: string, qty: number, unit: Unit];

export const inStage = (stage: Stage, ...items: Item[]): AccurateLine[] =>
  items.map(([key, desc, qty, unit]) => ({ key, stage, desc, qty, unit }));

/** A measure of one piece, added up over all pieces of these groups. */
export const overAll = <Group extends { count: number }>(
  groups: Group[],
  each: (group: Group) => number,
) => sum(groups, (group) => group.count * each(group));

/** The steel that the groups state themselves: only if every one does. */
export const statedSteel = (groups: { steelKg?: number }[]) =>
  groups.every(({ steelKg }) => steelKg !== undefined)
    ? sum(groups, ({ steelKg = 0 }) => steelKg)
    : undefined;

/** The three lines of a member of reinforced concrete. */
export const rcc =
  ({ steelCoeffKgPerM3 }: AccurateInput) =>
  (key: string, name: string, concrete: number, shuttering: number, steel?: number): Item[] => [
    [`${key}.concrete`, CONCRETE_NAMES[key] ?? `${name} Concrete`, concrete, 'Cum'],
    [`${key}.shuttering`, `${name} Shuttering`, shuttering, 'Sqm'],
    [
      `${key}.steel`,
      STEEL_NAMES[key] ?? `${name} Steel`,
      steel ?? concrete * steelCoeffKgPerM3,
      'KG',
    ],
  ];

const CONCRETE_NAMES: Record<string, string> = {
  pedestal: 'Pedestal Column',
  sill: 'Sill Bend RCC',
};
const STEEL_NAMES: Record<string, string> = {
  pedestal: 'Pedestal Column Steel',
  gb: 'Ground beam Steel',
};

/** All columns of the building, over this height. */
export const columnLines = (
  input: AccurateInput,
  key: string,
  name: string,
  height: number,
  steel?: number,
) =>
  rcc(input)(
    key,
    name,
    overAll(input.columns, ({ W, D }) => W * D) * height,
    overAll(input.columns, ({ W, D }) => 2 * (W + D)) * height,
    steel,
  );
