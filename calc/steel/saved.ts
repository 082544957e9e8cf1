import * as v from '@badrap/valita';
import { query } from '#/shell/data/queries';
import { getBbs, listBbs, saveBbs } from '#/shell/data/saved';
import type { BbsRow, BbsSummary } from './schedule';
import type { BbsSettings } from './settings';

const BBS_SNAPSHOT_VERSION = 1;
const SHAPE_PREFIX = 'shape-';

/** Only `inputs` is read back: a schedule that is opened again follows the settings then in force. */
type BbsSnapshot = {
  version: number;
  kind: 'element' | 'shape';
  /** The template's key or the shape's code. */
  refKey: string;
  inputs: Record<string, string | number>;
  rows: BbsRow[];
  totalWeight: number;
  settings: BbsSettings;
};

/** What a screen has computed, and from what. */
export type Schedule = Pick<BbsSnapshot, 'kind' | 'refKey' | 'inputs' | 'settings'> & {
  summary: BbsSummary;
};

export function saveSchedule(
  place: { id: string; seen?: string },
  name: string,
  { summary, ...source }: Schedule,
) {
  const { rows, totalWeightKg: totalWeight } = summary;
  const snapshot: BbsSnapshot = { version: BBS_SNAPSHOT_VERSION, ...source, rows, totalWeight };
  const elementType = source.kind === 'shape' ? SHAPE_PREFIX + source.refKey : source.refKey;
  return saveBbs({ ...place, name, elementType, totalWeight, snapshot });
}

/** The code in a single bar's element type; null for a member's. */
export const shapeCodeOf = (elementType: string) =>
  elementType.startsWith(SHAPE_PREFIX) ? elementType.slice(SHAPE_PREFIX.length) : null;

export type SavedSchedule = {
  id: string;
  seen: string;
  name: string;
  inputs: Record<string, string>;
};

const STORED = v.object({ inputs: v.record(v.union(v.string(), v.number()).map(String)) });

async function openSchedule(id: string): Promise<SavedSchedule> {
  const { name, snapshot, updated_at: seen } = await getBbs(id);
  return { id, seen, name, inputs: STORED.parse(snapshot, { mode: 'strip' }).inputs };
}

export const savedSchedule = query('bbs schedule', openSchedule, { once: true });
export const savedSchedules = query('bbs schedules', listBbs);
