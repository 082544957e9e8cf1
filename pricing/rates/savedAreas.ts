import { query } from '#/shell/data/queries';
import { getRateArea, listRateAreas, saveRateArea } from '#/shell/data/saved';
import { rateAreaShape } from './area';
import { DEFAULT_AREA_NAME, type RateDraft } from './draft';

export type SavedArea = Awaited<ReturnType<typeof listRateAreas>>[number];

export const savedAreas = query('rateAreas', listRateAreas);

export async function loadArea(id: string): Promise<RateDraft> {
  const { name, region, snapshot } = await getRateArea(id);
  const area = rateAreaShape.try(snapshot, { mode: 'strip' });
  if (!area.ok) throw new Error('This rate area cannot be read. Please update the app.');
  return { id, name, region: region ?? '', area: area.value };
}

/** Answers the name it was saved under. */
export async function saveArea({ id, name: typed, region, area }: RateDraft): Promise<string> {
  const name = typed.trim() || DEFAULT_AREA_NAME;
  await saveRateArea({ id, name, region, snapshot: area });
  return name;
}
