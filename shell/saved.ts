import type { Json } from '#/supabase/types';
import { backend } from './backend';

// What people save for their own use. The backend shows and changes each user's own rows only.

type SavedTable = 'custom_calculators' | 'bbs_schedules' | 'estimation_projects' | 'rate_areas';

async function get<T extends SavedTable>(table: T, id: string) {
  const { data } = await backend.from(table).select().match({ id }).single().throwOnError();
  return data;
}

/** Runs an upsert and answers the row's id. A row that is sent without an id is a new one. */
async function save(upsert: () => PromiseLike<{ data: { id: string } }>): Promise<string> {
  const { data, error } = await backend.auth.getSession();
  if (error) throw error; // without a network a session that has run out can't be renewed
  if (!data.session) throw new Error('Not signed in');
  return (await upsert()).data.id;
}

async function remove(table: SavedTable, id: string): Promise<void> {
  await backend.from(table).delete().eq('id', id).throwOnError();
}

type CustomCalc = { id?: string; name: string; section?: string | null; snapshot: Json };

/** The formula calculators of one section, or those of none; the oldest first. */
export async function listCustomCalcs(section: string | null = null) {
  const { data } = await backend
    .from('custom_calculators')
    .select()
    .filter('section', section === null ? 'is' : 'eq', section)
    .order('created_at')
    .throwOnError();
  return data;
}

export const getCustomCalc = (id: string) => get('custom_calculators', id);

export const saveCustomCalc = ({ section = null, ...calc }: CustomCalc) =>
  save(() =>
    backend
      .from('custom_calculators')
      .upsert({ ...calc, section })
      .select('id')
      .single()
      .throwOnError(),
  );

export const deleteCustomCalc = (id: string) => remove('custom_calculators', id);
