// What the tabs show, worked out from the loaded lists.

import { levelsByKey, type Stocked, stockKey } from '#/construction/materials/stockKey';
import { resolveNodeMaterials } from '#/construction/plan/workMaterials';
import { formatQty } from '#/i18n/numbers';
import { comparable } from '#/i18n/words';
import type { Inventory } from './inventory';

const byMaterial = (a: Stocked, b: Stocked) => a.material.localeCompare(b.material);

/** Every stock that the site knows, sorted by name. */
export function knownMaterials({ stock, inward }: Pick<Inventory, 'stock' | 'inward'>): Stocked[] {
  const known = new Map<string, Stocked>(stock.map((row) => [stockKey(row), row]));
  for (const row of inward) if (!known.has(stockKey(row))) known.set(stockKey(row), row);
  return [...known.values()].sort(byMaterial);
}

export type RegisterRow = ReturnType<typeof registerRows>[number];

export function registerRows({
  stock,
  day,
  low,
  levels,
}: Pick<Inventory, 'stock' | 'day' | 'low' | 'levels'>) {
  const level = levelsByKey(levels);
  const lowKeys = new Set(low.map(stockKey));
  const moved = new Map(day.map((row) => [stockKey(row), movementText(row)]));
  return stock
    .map((row) => {
      const key = stockKey(row);
      return {
        ...row,
        key,
        level: level.get(key) || null,
        low: lowKeys.has(key),
        today: moved.get(key),
      };
    })
    .sort(byMaterial);
}

const movementText = ({ inward, used, wastage }: Inventory['day'][number]) =>
  [
    inward > 0 && `+${formatQty(inward)}`,
    used > 0 && `−${formatQty(used)} used`,
    wastage > 0 && `−${formatQty(wastage)} wst`,
  ]
    .filter(Boolean)
    .join(' ');

/** One stock or all, and so many days back, or 0 for all. */
export type LedgerFilter = { key: string | null; days: number };

export type PlanCard = ReturnType<typeof planCards>[number];

/** Each activity's planned material beside what its work entries used or wasted, in whatever unit. */
export function planCards(nodes: Inventory['nodes'], consumed: Record<string, number>) {
  return nodes
    .map((node) => ({
      ...node,
      lines: resolveNodeMaterials(node, node.total_qty).map((line) => {
        const actual = consumed[`${node.id}|${comparable(line.material)}`] ?? 0;
        return { ...line, actual, over: actual > line.qty };
      }),
    }))
    .filter(({ lines }) => lines.length > 0);
}
