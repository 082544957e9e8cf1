import { randomInt } from '#/platform/random';
import { documentShape, type ProjectV2 } from '#/qualitydocs/model/document';
import { isSupabaseConfigured } from '#/shell/data/backend';
import { listen } from '#/shell/data/live';
import { catchUp } from './catchUp';
import { getQualityProjectCloud, listQualityProjectsCloud, readCloudRow } from './cloud';
import { claim, isDeleted, isDirty, signedInUser } from './queues';
import { keepLinkedDoc, listProjectsV2, readProjectV2 } from './store';
import { mergeRemoteIntoLocal, takeIn } from './takeIn';

/** A stand-alone document is never merged, and an unsent change on the phone wins. */
const replaceOlderCopy = (remote: ProjectV2, userId: string) =>
  takeIn(remote.id, async (mine) => {
    if (await isDirty(remote.id)) return null;
    if (mine && mine.updatedAt >= remote.updatedAt) return null;
    await claim(remote.id, userId);
    return remote;
  });

/** Brings in those of the user's own rows that are newer; answers how many. Null out of reach. */
export async function pullProjects(userId: string): Promise<number | null> {
  const rows = await listQualityProjectsCloud(userId).catch(() => null);
  if (!rows) return null;
  const times = new Map((await listProjectsV2()).map(({ id, updatedAt }) => [id, updatedAt]));
  const pull = async (id: string, rowTime: string) => {
    const current = (times.get(id) ?? '') >= rowTime && !(await isDirty(id));
    if (current || (await isDeleted(id))) return null;
    const remote = await getQualityProjectCloud(id);
    if (!remote) return null;
    return remote.linkedProjectId ? mergeRemoteIntoLocal(remote) : replaceOlderCopy(remote, userId);
  };
  let pulled = 0;
  for (const row of rows) if (await pull(row.id, row.updated_at).catch(() => null)) pulled++;
  return pulled;
}

/** Opens a linked document: merges the cloud's copy in. Null without one; undefined out of reach. */
export async function pullLinkedDoc(id: string): Promise<ProjectV2 | null | undefined> {
  try {
    await keepLinkedDoc(id);
    const remote = (await signedInUser()) ? await getQualityProjectCloud(id) : undefined;
    return remote && (await mergeRemoteIntoLocal(remote));
  } catch {
    return undefined;
  }
}

/** Hands over every new copy of a document in the cloud, until the answer is called. */
export function subscribeQualityDoc(id: string, onCopy: (doc: ProjectV2) => unknown): () => void {
  if (!isSupabaseConfigured) return () => {};
  const quietly = (work: Promise<unknown>) => void work.catch(() => {});

  const fetchCopy = async (unlessAt?: string) => {
    const row = await readCloudRow(id, unlessAt);
    if (row?.doc) await onCopy(row.doc);
  };
  const changed = async (row: Record<string, unknown>) => {
    if (row.id === undefined) return; // a deletion
    // A change too large for the feed comes without its snapshot.
    const sent = documentShape.try(row.snapshot);
    await (sent.ok && sent.value.id === id ? onCopy(sent.value) : fetchCopy());
  };
  // The network is back: both sides catch up on what they missed.
  const connected = async () => {
    void catchUp(id);
    if (!(await isDirty(id))) await fetchCopy((await readProjectV2(id))?.updatedAt);
  };

  return listen(
    `qdoc:${id}:${randomInt(36 ** 6).toString(36)}`,
    [{ table: 'quality_projects', event: '*', filter: `id=eq.${id}` }],
    (row) => quietly(changed(row)),
    () => quietly(connected()),
  );
}
