import type { ProjectV2 } from '#/qualitydocs/model/document';
import { mergeQualityDocs } from '#/qualitydocs/model/merge';
import { readCloudRow } from './cloud';
import { isDeleted } from './queues';
import { readProjectV2, saveProjectFromCloud, withDocLock } from './store';

/** Stores what `choose` makes of the phone's copy, unless the document was deleted here. */
export const takeIn = (id: string, choose: (mine: ProjectV2 | null) => Promise<ProjectV2 | null>) =>
  withDocLock(id, async () => {
    const doc = (await isDeleted(id)) ? null : await choose(await readProjectV2(id));
    if (doc) await saveProjectFromCloud(doc);
    return doc;
  });

/** By document, the time of the cloud's last copy that this phone's holds. */
const merged = new Map<string, string>();
export const holdsCloudCopy = ({ id, updatedAt }: ProjectV2) => merged.set(id, updatedAt);

/** Answers the stored result; null for a document that was deleted on this phone. */
export async function mergeRemoteIntoLocal(remote: ProjectV2): Promise<ProjectV2 | null> {
  const doc = await takeIn(remote.id, async (mine) =>
    mine ? mergeQualityDocs(mine, remote) : remote,
  );
  holdsCloudCopy(remote);
  return doc;
}

/** Merges in what colleagues have changed since the last time. Throws out of reach. */
export async function hearColleagues(id: string): Promise<void> {
  const row = await readCloudRow(id, merged.get(id));
  if (row?.doc) await mergeRemoteIntoLocal(row.doc);
}
