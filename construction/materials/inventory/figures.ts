// What the three tabs show, worked out from the loaded lists.
import { resolveNodeMaterials } from '#/construction/plan/workMaterials';
import { shiftYMD } from '#/i18n/days';
import { exact, fmt } from '#/i18n/numbers';
import { levelsByKey, plain, type Stocked, stockKey } from '../stockKey';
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
    inward > 0 && `+${fmt(inward)}`,
    used > 0 && `−${fmt(used)} used`,
    wastage > 0 && `−${fmt(wastage)} wst`,
  ]
    .filter(Boolean)
    .join(' ');

/** One stock or all, and so many days back, or 0 for all. */
export type LedgerFilter = { key: string | null; days: number };

export type Movement = Stocked & {
  id: string;
  rowId: string;
  date: string;
  qty: number;
  /** After this movement. */
  balance: number;
} & (
    | { type: 'in'; source: string | null }
    | { type: 'out'; kind: string; auto: boolean; workLogId: string | null }
  );

/** Newest first. The balance counts the whole history, also what the days leave out. */
export function movements(
  { inward, consumption, today }: Pick<Inventory, 'inward' | 'consumption' | 'today'>,
  { key, days }: LedgerFilter,
): Movement[] {
  const all: Movement[] = [
    ...inward.map(
      ({ id, material, unit, qty, inward_date, source }): Movement => ({
        type: 'in',
        id: `in_${id}`,
        rowId: id,
        material,
        unit,
        qty,
        date: inward_date,
        source,
        balance: 0,
      }),
    ),
    ...consumption.map(
      ({ id, material, unit, qty, consume_date, kind, source, work_log_id }): Movement => ({
        type: 'out',
        id: `out_${id}`,
        rowId: id,
        material,
        unit,
        qty,
        date: consume_date,
        kind,
        auto: source === 'auto',
        workLogId: work_log_id,
        balance: 0,
      }),
    ),
  ];
  // The sort is stable: within a day, what came in stays before what went out.
  const history = all
    .filter((one) => key === null || stockKey(one) === key)
    .sort((a, b) => Number(a.date > b.date) - Number(a.date < b.date));
  let balance = 0;
  for (const one of history) {
    balance += one.type === 'in' ? one.qty : -one.qty;
    one.balance = balance;
  }
  const first = days ? shiftYMD(today, -days) : '';
  return history.filter(({ date }) => date >= first).reverse();
}

export type PlanCard = ReturnType<typeof planCards>[number];

/** Each activity's planned material beside what its work entries used or wasted, in whatever unit. */
export function planCards({
  nodes,
  workLog,
  consumption,
}: Pick<Inventory, 'nodes' | 'workLog' | 'consumption'>) {
  const nodeOf = new Map(workLog.map(({ id, wbs_node_id }) => [id, wbs_node_id]));
  const consumed = new Map<string, number>();
  for (const { work_log_id, material, qty } of consumption) {
    const node = work_log_id && nodeOf.get(work_log_id);
    const key = `${node}|${plain(material)}`;
    if (node) consumed.set(key, (consumed.get(key) ?? 0) + qty);
  }
  return nodes
    .map((node) => ({
      ...node,
      lines: resolveNodeMaterials(node, node.total_qty).map((line) => {
        // 0.1 and 0.2 are not more than a plan of 0.3.
        const actual = exact(consumed.get(`${node.id}|${plain(line.material)}`) ?? 0);
        return { ...line, actual, over: actual > line.qty };
      }),
    }))
    .filter(({ lines }) => lines.length > 0);
}
