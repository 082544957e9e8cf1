import type { Json } from '#/supabase/types';
import { ask, backend, refuseIfUnchanged } from './backend';

// What people save for their own use. The backend shows and changes each user's own rows only.

type SavedTable = 'custom_calculators' | 'bbs_schedules' | 'estimation_projects' | 'rate_areas';

const get = <T extends SavedTable>(table: T, id: string) =>
  ask(backend.from(table).select().match({ id }).single());

/** Runs an upsert and answers the row's id. A row that is sent without an id is a new one. */
async function save(upsert: Parameters<typeof ask<{ id: string }>>[0]): Promise<string> {
  const { data } = await backend.auth.getSession();
  if (!data.session) throw new Error('Not signed in');
  return (await ask(upsert)).id;
}

const remove = async (table: SavedTable, id: string) =>
  refuseIfUnchanged(await ask(backend.from(table).delete().eq('id', id).select('id')));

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
