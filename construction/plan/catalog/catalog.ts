/*
 * Builds the lists of stages, activities and categories that a plan's pickers offer, and writes
 * the entries that change them. `loadCatalog` reads the project's rows, and `mergeCatalog` lays
 * them over the built-in lists, with the stages chosen by project type. A row either hides a
 * built-in name or adds a custom one. When the rows cannot be read, the built-in lists stand alone
 * and `cloudOk` is false, whereas a project with no rows keeps it true.
 */
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { messageOf } from '#/shell/errors/failures';
import { DEFAULT_ACTIVITIES, DEFAULT_WORK_CATEGORIES } from './activities';
import { DEFAULT_WBS_CATALOG } from './stages';

// The names that a project's plan offers: the built-in ones, less those that its builder hid, and his own.

type ProjectCategory = keyof typeof DEFAULT_WBS_CATALOG;
export type CatalogKind = 'stage' | 'activity' | 'category';
export type CatalogName = { name: string; custom: boolean; entryId?: string };
export type HiddenCatalogName = { name: string; entryId: string };
export type CatalogCategory = { key: string; label: string; custom: boolean; entryId?: string };
export type WbsCatalog = ReturnType<typeof mergeCatalog>;
type CatalogRow = Awaited<ReturnType<typeof listEntries>>[number];

/** The first that fits decides: a "Residential — Bungalow" is a bungalow. */
const PATTERNS: [ProjectCategory, RegExp][] = [
  ['Villa/Bungalow', /villa|bungalow|farm ?house/i],
  ['Interior', /interior|fit[- ]?out/i],
  ['Renovation', /renovation|remodel|retrofit|repair/i],
  ['Industrial', /industrial|factory|warehouse|shed|plant/i],
  ['Commercial', /commercial|shop|showroom|office|mall|hotel|mixed/i],
  ['Residential', /residential|apartment|house|township|multi|flat|institutional|school|hospital/i],
];

/**
 * A null type is tested as an empty text, fits no pattern and ends as "General". "Office
 * renovation" is a renovation, since that pattern comes before the commercial one.
 */
export const catalogKeyForProjectType = (type: string | null): ProjectCategory =>
  PATTERNS.find(([, pattern]) => pattern.test(type ?? ''))?.[0] ?? 'General';

/**
 * Names are compared by this key, so " Plaster" and "plaster" are the same name.
 */
const keyOf = (name: string) => name.trim().toLowerCase();

/**
 * Sorts the given array in place, so pass one that nobody else relies on; `merge` hands over new
 * arrays.
 */
function byName<T extends { name: string }>(list: T[]): T[] {
  const { compare } = new Intl.Collator('en');
  return list.sort((a, b) => compare(keyOf(a.name), keyOf(b.name)));
}

/**
 * With "Paint" and "Plaster" built in, a hidden row "paint" and a visible row "Tiles" give Plaster
 * and Tiles as offered, and paint as hidden.
 */
function merge(builtIn: readonly string[], entries: CatalogRow[]) {
  const offered = new Map<string, CatalogName>(
    builtIn.map((name) => [keyOf(name), { name, custom: false }]),
  );
  // Worked out while the map still holds just the built-in names, so a hidden row that matches
  // none of them has no effect and is not listed for restoring.
  const hiding = entries.filter(({ hidden, name }) => hidden && offered.has(keyOf(name)));
  for (const { name } of hiding) offered.delete(keyOf(name));
  // Runs after the deletions, so a visible row is offered even if a hidden row has the same name.
  // Over a built-in name it takes the place of that entry and makes it custom.
  for (const { name, id, hidden } of entries)
    if (!hidden) offered.set(keyOf(name), { name, custom: true, entryId: id });
  const hidden = hiding.map(({ name, id }): HiddenCatalogName => ({ name, entryId: id }));
  return { offered: byName([...offered.values()]), hidden: byName(hidden) };
}

/** `entries` are null where they could not be read. */
export function mergeCatalog(projectType: string | null, entries: CatalogRow[] | null) {
  const projectCategory = catalogKeyForProjectType(projectType);
  // A row without a project category fits every project type; one with a category must match this
  // project's.
  const own = (kind: CatalogKind) =>
    (entries ?? []).filter(
      (row) => row.kind === kind && (row.project_category || projectCategory) === projectCategory,
    );
  const stages = merge(DEFAULT_WBS_CATALOG[projectCategory], own('stage'));
  const activities = merge(DEFAULT_ACTIVITIES, own('activity'));
  const categories = merge(
    DEFAULT_WORK_CATEGORIES.map(({ label }) => label),
    own('category'),
  );
  return {
    projectCategory,
    stages: stages.offered,
    hiddenStages: stages.hidden,
    activities: activities.offered,
    hiddenActivities: activities.hidden,
    categories: categories.offered.map(({ name, ...entry }): CatalogCategory => {
      // A built-in category keeps its own key, while a custom one, even with the same label, uses
      // its name as the key.
      const builtIn = DEFAULT_WORK_CATEGORIES.find(({ label }) => label === name && !entry.custom);
      return { key: builtIn?.key ?? name, label: name, ...entry };
    }),
    hiddenCategories: categories.hidden,
    cloudOk: entries !== null,
  };
}

/**
 * A key that is no longer offered, such as that of a hidden category, is shown as it is.
 */
export const categoryLabel = ({ categories }: WbsCatalog, key: string) =>
  categories.find((one) => one.key === key)?.label ?? key;

/**
 * No kind is named, because `mergeCatalog` picks out the rows of each kind itself.
 */
const listEntries = (p_project: string) => call('list_wbs_catalog', { p_project, p_kind: null });

/** Never fails: without the backend it gives the built-in lists. */
export const loadCatalog = async (projectId: string, projectType: string | null) =>
  mergeCatalog(projectType, await listEntries(projectId).catch(() => null));
export const catalogOf = query('wbsCatalog', loadCatalog);

export const saveCatalogEntry = (entry: {
  projectId: string;
  kind: CatalogKind;
  name: string;
  projectCategory?: ProjectCategory;
  hidden?: boolean;
  oldName?: string;
}) =>
  call('upsert_wbs_catalog_entry', {
    p_project: entry.projectId,
    p_kind: entry.kind,
    p_name: entry.name.trim(),
    p_category: entry.kind === 'stage' ? (entry.projectCategory ?? null) : null,
    p_hidden: entry.hidden ?? false,
    p_old_name: entry.oldName ?? null,
  });

/** Deleting the entry that hides a built-in name brings that name back. */
export const deleteCatalogEntry = (p_id: string) => call('delete_wbs_catalog_entry', { p_id });

export const CATALOG_SQL_HINT =
  'Catalog cloud me save karne ke liye admin se naya SQL (supabase/migrations) chalwana hoga.';

/**
 * PGRST202 is PostgREST's code for a function it cannot find; the message texts catch errors that
 * come without that code.
 */
export const isCatalogRpcMissing = (error: unknown): boolean =>
  (typeof error === 'object' && error !== null && 'code' in error && error.code === 'PGRST202') ||
  /could not find the function|schema cache|does not exist/i.test(messageOf(error));
