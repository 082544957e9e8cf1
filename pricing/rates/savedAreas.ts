/*
 * Moves rate areas between the backend's rows and the draft's form. The row's `updated_at` becomes
 * the draft's `seen`, and goes back with the next save.
 */
import { query } from '#/shell/data/queries';
import { getRateArea, listRateAreas, saveRateArea } from '#/shell/data/saved';
import { rateAreaShape } from './area';
import { DEFAULT_AREA_NAME, type RateDraft } from './draft';

export type SavedArea = Awaited<ReturnType<typeof listRateAreas>>[number];

export const savedAreas = query('rateAreas', listRateAreas);

export async function loadArea(id: string): Promise<RateDraft> {
  const { name, region, snapshot, updated_at: seen } = await getRateArea(id);
  // Fields that the shape doesn't know are dropped, so saving this draft again writes the area
  // without them.
  const area = rateAreaShape.try(snapshot, { mode: 'strip' });
  if (!area.ok) throw new Error('This rate area cannot be read. Please update the app.');
  return { id, seen, name, region: region ?? '', area: area.value };
}

export const saveArea = ({ name, area, ...draft }: RateDraft) =>
  saveRateArea({ ...draft, name: name.trim() || DEFAULT_AREA_NAME, snapshot: area });
