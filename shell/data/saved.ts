import { messageOf } from '#/shell/errors/failures';
import type { Json } from '#/supabase/types';
import { ask, backend } from './backend';

// What people save for their own use. The backend shows and changes each user's own rows only.

type SavedTable = 'custom_calculators' | 'bbs_schedules' | 'estimation_projects' | 'rate_areas';

const get = <T extends SavedTable>(table: T, id: string) =>
  ask(backend.from(table).select().match({ id }).single());

/** Runs an upsert and answers what it selects. A row that is sent without an id is a new one. */
async function saveRow<Row>(upsert: Parameters<typeof ask<Row>>[0]): Promise<Row> {
  const { data } = await backend.auth.getSession();
  if (!data.session) throw new Error('Not signed in');
  return ask(upsert);
}

const save = async (upsert: Parameters<typeof ask<{ id: string }>>[0]) =>
  (await saveRow(upsert)).id;

/** One that is gone counts as deleted: another phone was quicker, or a try whose answer was lost. */
async function remove(table: SavedTable, id: string): Promise<void> {
  await ask(backend.from(table).delete().eq('id', id));
}

type CustomCalc = { id?: string; name: string; section?: string | null; snapshot: Json };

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

export const saveCustomCalc = ({ section = null, ...calc }: CustomCalc) =>
  save(
    backend
      .from('custom_calculators')
      .upsert({ ...calc, section })
      .select('id')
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

type Bbs = { id?: string; name: string; elementType: string; totalWeight: number; snapshot: Json };

export const saveBbs = ({ elementType, totalWeight, ...row }: Bbs) =>
  save(
    backend
      .from('bbs_schedules')
      .upsert({ ...row, element_type: elementType, total_weight: totalWeight })
      .select('id')
      .single(),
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
  id?: string;
  name: string;
  buildingType: string;
  builtUpSqft: number;
  grandTotal: number;
  snapshot: Json;
};

export const saveEstimation = ({ buildingType, builtUpSqft, grandTotal, ...row }: Estimation) =>
  saveRow(
    backend
      .from('estimation_projects')
      .upsert({
        ...row,
        building_type: buildingType,
        built_up_sqft: builtUpSqft,
        grand_total: grandTotal,
      })
      .select('id, updated_at')
      .single(),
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

type RateArea = { id?: string; name: string; region?: string | null; snapshot: Json };

export const saveRateArea = ({ region = null, ...area }: RateArea) =>
  save(
    backend
      .from('rate_areas')
      .upsert({ ...area, region })
      .select('id')
      .single(),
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
