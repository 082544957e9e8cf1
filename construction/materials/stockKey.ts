import { comparable } from '#/i18n/words';

/** Whatever names a stock: a movement, a balance, a level. */
export type Stocked = { material: string; unit?: string | null };

/** One stock is one material in one unit, however either was typed. */
export const stockKey = ({ material, unit }: Stocked): string =>
  `${comparable(material)}|${comparable(unit)}`;

/** Cement (bag) */
export const stockLabel = ({ material, unit }: Stocked): string =>
  unit ? `${material} (${unit})` : material;

type Level = {
  material: string | null;
  material_key: string;
  unit: string | null;
  reorder_level: number;
};

export const levelsByKey = (levels: readonly Level[]): Map<string, number> =>
  new Map(
    levels.map(({ material, material_key, unit, reorder_level }) => [
      stockKey({ material: material || material_key, unit }),
      reorder_level,
    ]),
  );
