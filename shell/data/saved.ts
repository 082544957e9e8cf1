import { newUuid } from '#/platform/random';
import { messageOf } from '#/shell/errors/failures';
import { textOf } from '#/shell/errors/humanError';
import { isSame } from '#/shell/storage/drafts';
import type { Json } from '#/supabase/types';
import { askToConfirm } from '#/ui/questions';
import { ask, backend } from './backend';
import { Declined } from './useAction';

// What people save for their own use. The backend shows and changes each user's own rows only.

type SavedTable =
  | 'custom_calculators'
  | 'bbs_schedules'
  | 'estimation_projects'
  | 'rate_areas'
  | 'material_formulas';

/** Where a row was saved, and the state that it has there. */
export type Stored = { id: string; name: string; updated_at: string };
export const STORED = 'id, name, updated_at';

/** `seen`: the `updated_at` of the state that the user opened; none for a new row. */
export type Saving<Row> = Row & { id: string; name: string; seen?: string };

const get = <T extends SavedTable>(table: T, id: string) =>
  ask(backend.from(table).select().match({ id }).single());

/** What was sent of a row since its last answer: any of it may be stored. */
const unanswered = new Map<string, object[]>();

/**
 * Saves a row whole. The backend refuses one that the user's other phone has changed since it was `seen`.
 * Then he is asked whether to save his as a copy, so that neither is lost.
 */
export async function saveRow<Row extends Saving<object>>(
  table: SavedTable,
  { seen, ...row }: Row,
  upsert: (row: Omit<Row, 'seen'> & { updated_at?: string }) => Parameters<typeof ask<Stored>>[0],
): Promise<Stored> {
  const { data } = await backend.auth.getSession();
  if (!data.session) throw new Error('Not signed in');
  const { id, name } = row;
  const tries = unanswered.get(id) ?? [];
  unanswered.set(id, [...tries, row]);
  const save = async (updated_at?: string) => {
    const stored = await ask(upsert({ ...row, updated_at }));
    unanswered.delete(id);
    return stored;
  };
  try {
    return await save(seen);
  } catch (error) {
    if (!textOf(error).includes('was changed on another phone')) throw error;
    const now = await get(table, id);
    if (tries.some((sent) => isSame({ ...now, ...sent }, now))) return save(now.updated_at);
    const copies = await askToConfirm({
      title: 'Changed on another phone',
      message: `“${name}” was changed on another phone after you opened it here. What you typed is still here. Save it as a copy, and both are kept.`,
      label: 'Save as a copy',
      cancel: 'Not now',
    });
    if (!copies) throw new Declined();
    return ask(upsert({ ...row, id: newUuid(), name: `${name.slice(0, 190)} (copy)` }));
  }
}

/** One that is gone counts as deleted: another phone was quicker, or a try whose answer was lost. */
async function remove(table: SavedTable, id: string): Promise<void> {
  await ask(backend.from(table).delete().eq('id', id));
}

type CustomCalc = { section?: string | null; snapshot: Record<string, Json | undefined> };

/** The formula calculators of one section, or those of none; the oldest first. */
export const listCustomCalcs = (section: string | null = null) =>
  ask(
    backend
      .from('custom_calculators')
      .select()
      .filter('section', section === null ? 'is' : 'eq', section)
      .order('created_at'),
  );

export const getCustomCalc = (id: string) => get('custom_calculators', id);

export const saveCustomCalc = ({ section = null, ...calc }: Saving<CustomCalc>) =>
  saveRow('custom_calculators', { ...calc, section }, ({ snapshot, ...row }) =>
    backend
      .from('custom_calculators')
      .upsert({ ...row, snapshot: { ...snapshot, name: row.name } })
      .select(STORED)
      .single(),
  );

export const deleteCustomCalc = (id: string) => remove('custom_calculators', id);

/** The user's bar bending schedules, the newest first; none for someone who isn't signed in. */
export async function listBbs() {
  const { data } = await backend.auth.getSession();
  if (!data.session) return [];
  return ask(
    backend
      .from('bbs_schedules')
      .select('id, name, element_type, total_weight, created_at')
      .eq('user_id', data.session.user.id)
      .order('created_at', { ascending: false }),
  );
}

export const getBbs = (id: string) => get('bbs_schedules', id);

type Bbs = { elementType: string; totalWeight: number; snapshot: Json };

export const saveBbs = ({ elementType, totalWeight, ...bbs }: Saving<Bbs>) =>
  saveRow(
    'bbs_schedules',
    { ...bbs, element_type: elementType, total_weight: totalWeight },
    (row) => backend.from('bbs_schedules').upsert(row).select(STORED).single(),
  );

export const deleteBbs = (id: string) => remove('bbs_schedules', id);

/** The user's building estimates, the newest first; none for someone who isn't signed in. */
export async function listEstimations() {
  const { data } = await backend.auth.getSession();
  if (!data.session) return [];
  return ask(
    backend
      .from('estimation_projects')
      .select('id, name, building_type, built_up_sqft, grand_total, created_at')
      .eq('user_id', data.session.user.id)
      .order('created_at', { ascending: false }),
  );
}

export const getEstimation = (id: string) => get('estimation_projects', id);

type Estimation = {
  buildingType: string;
  builtUpSqft: number;
  grandTotal: number;
  snapshot: Json;
};

export const saveEstimation = ({
  buildingType: building_type,
  builtUpSqft: built_up_sqft,
  grandTotal: grand_total,
  ...estimation
}: Saving<Estimation>) =>
  saveRow(
    'estimation_projects',
    { ...estimation, building_type, built_up_sqft, grand_total },
    (row) => backend.from('estimation_projects').upsert(row).select(STORED).single(),
  );

export const deleteEstimation = (id: string) => remove('estimation_projects', id);

/** The user's rate areas, the newest first. */
export const listRateAreas = () =>
  ask(
    backend
      .from('rate_areas')
      .select('id, name, region, created_at')
      .order('created_at', { ascending: false }),
  );

export const getRateArea = (id: string) => get('rate_areas', id);

type RateArea = { region?: string | null; snapshot: Json };

export const saveRateArea = ({ region = null, ...area }: Saving<RateArea>) =>
  saveRow('rate_areas', { ...area, region }, (row) =>
    backend.from('rate_areas').upsert(row).select(STORED).single(),
  );

export const deleteRateArea = (id: string) => remove('rate_areas', id);

/** What `useAction` asks and says when one of these is deleted. */
export const deletingSaved = (title: string, name: string) => ({
  confirm: {
    title,
    message: `Delete "${name}"? This cannot be undone.`,
    label: 'Delete',
    danger: true,
  },
  failed: 'Could not delete',
  explain: (error: unknown) => messageOf(error, 'Try again.'),
});
