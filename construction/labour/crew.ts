// Counting heads, and what the crew that really comes means for the end of the work.
import { num, roundUp, sum } from '#/i18n/numbers';

export const TRADES = ['skilled', 'unskilled', 'mason', 'others'] as const;
export type Trade = (typeof TRADES)[number];
export type Heads = Record<Trade, number>;

export const labourTotal = (count: Partial<Heads>): number =>
  sum(TRADES, (trade) => count[trade] ?? 0);

/** Typed counts as whole people; what is negative or no number is 0. */
export function readHeads(typed: (trade: Trade) => string): Heads {
  const read = (trade: Trade) => Math.floor(num(typed(trade)));
  return {
    skilled: read('skilled'),
    unskilled: read('unskilled'),
    mason: read('mason'),
    others: read('others'),
  };
}

const CREW_KINDS = ['mason', 'maleHelper', 'femaleHelper', 'others'] as const;
/** The people promised for each day. */
export type PlannedCrew = Partial<Record<(typeof CREW_KINDS)[number], number | string>>;

export const crewTotal = (crew?: PlannedCrew | null): number =>
  sum(CREW_KINDS, (kind) => num(crew?.[kind]));

export const sameCrew = (one: PlannedCrew | null, other: PlannedCrew | null): boolean =>
  CREW_KINDS.every((kind) => num(one?.[kind]) === num(other?.[kind]));

export const RECENT_DAYS = 7;

/** A gang's approved heads today, and on average over its newest days. `counts`: newest first. */
export function crewThatCame(
  counts: readonly (Partial<Heads> & { work_date: string; status: string })[],
  today: string,
) {
  const days = new Map<string, number>();
  for (const count of counts)
    if (count.status === 'approved')
      days.set(count.work_date, (days.get(count.work_date) ?? 0) + labourTotal(count));
  const newest = [...days.values()].slice(0, RECENT_DAYS);
  return {
    today: days.get(today) ?? 0,
    recent: sum(newest) / (newest.length || 1),
  };
}

type TimelineForecast = {
  /** What one labourer does in a day. */
  plannedRate: number;
  dailyOutput: number;
  remainingQty: number;
  /** Null while nobody comes, or without a promise. */
  predictedDaysLeft: number | null;
};

/** Each labourer is taken to do as much in a day as the promise implies. */
export function predictTimeline(work: {
  totalQty?: number | null;
  qtyDone?: number | null;
  plannedCrew?: PlannedCrew | null;
  plannedDays?: number | null;
  recentDailyCrew?: number | null;
}): TimelineForecast {
  const total = work.totalQty ?? 0;
  const mandays = crewTotal(work.plannedCrew) * (work.plannedDays ?? 0);
  const plannedRate = mandays > 0 ? total / mandays : 0;
  const remainingQty = Math.max(0, total - (work.qtyDone ?? 0));
  const dailyOutput = plannedRate * (work.recentDailyCrew ?? 0);
  const predictedDaysLeft = dailyOutput > 0 ? roundUp(remainingQty / dailyOutput) : null;
  return { plannedRate, dailyOutput, remainingQty, predictedDaysLeft };
}
