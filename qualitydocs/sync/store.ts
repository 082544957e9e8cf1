import * as v from '@badrap/valita';
import { inTurn } from '#/platform/inTurn';
import { documentShape, type ProjectV2 } from '#/qualitydocs/model/document';
import { stamped } from '#/qualitydocs/model/stamps';
import { query } from '#/shell/data/queries';
import { latestFirst, phoneTable } from '#/shell/storage/phone';
import {
  claim,
  clearDeleted,
  clearDirty,
  isDeleted,
  markDeleted,
  markDirty,
  owners,
  signedInUser,
} from './queues';

// The documents on this phone. Screens read and change one with `useLiveQualityDoc`.

const summaryShape = v.object({
  id: v.string(),
  name: v.string(),
  projectType: v.string(),
  location: v.string(),
  updatedAt: v.string(),
  linkedProjectId: v.string().optional(),
});
export type ProjectV2Summary = v.Infer<typeof summaryShape>;

const INDEX = 'quality2.projects';
const documents = phoneTable<ProjectV2, ProjectV2Summary>({
  index: INDEX,
  keyOf: (id) => `quality2.project.${id}`,
  shape: documentShape,
  summary: (doc) => summaryShape.parse(doc, { mode: 'strip' }),
  summaryShape,
});

const newestFirst = async () => (await documents.list()).sort(latestFirst);

export const listProjectsV2 = (): Promise<ProjectV2Summary[]> => newestFirst().catch(() => []);

/** The list for `useData`; it follows every save, delete and pull. */
export const projectsV2 = query(INDEX, newestFirst);

/** Throws when the phone's store fails, for whoever must not take that for "no document". */
export const readProjectV2 = documents.get;

export const getProjectV2 = (id: string): Promise<ProjectV2 | null> =>
  readProjectV2(id).catch(() => null);

/** Runs the tasks of one document one after the other. A task must not ask for the lock again. */
export const withDocLock = <T>(id: string, task: () => Promise<T>): Promise<T> =>
  inTurn(`quality document:${id}`, task);

const saveSeqs = new Map<string, number>();

/** How many saves were asked for since the app started, written yet or not. */
export const getSaveSeq = (id: string): number => saveSeqs.get(id) ?? 0;

let savedListener: ((doc: ProjectV2) => void) | undefined;

/** The one function that hears of every change made on this phone. */
export function registerSavedListener(listener: (doc: ProjectV2) => void): void {
  savedListener = listener;
}

type Watcher = (id: string, doc: ProjectV2 | null) => void;
const watchers = new Set<Watcher>();
const tellWatchers: Watcher = (id, doc) => {
  for (const watcher of watchers) watcher(id, doc);
};

/** Tells of all that is stored or removed, whoever did it, until the answer is called. */
export function watchDocuments(watcher: Watcher): () => void {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

/** Stores a copy as it is, without queueing it. The caller holds the lock; a failure is thrown. */
export async function saveProjectFromCloud(doc: ProjectV2): Promise<void> {
  await documents.save(doc);
  tellWatchers(doc.id, doc);
}

/** Takes back the deletion of a linked document, which would delete it for the whole project. */
export async function keepLinkedDoc(id: string): Promise<void> {
  if ((await isDeleted(id)) && (await owners.get())[id]?.linked) await clearDeleted(id);
}

async function queue({ id, linkedProjectId }: ProjectV2): Promise<void> {
  if (linkedProjectId) await keepLinkedDoc(id);
  else if (!(await owners.get())[id]?.user) {
    const user = await signedInUser();
    if (user) await claim(id, user);
  }
  await markDirty(id);
}

function save(id: string, make: () => Promise<ProjectV2 | null>, skipDirty = false) {
  saveSeqs.set(id, getSaveSeq(id) + 1);
  return withDocLock(id, async () => {
    const made = await make();
    if (!made) return false;
    const doc = stamped(made);
    // Queued first: a phone that dies in between pushes once too often, never once too seldom.
    if (!skipDirty) await queue(doc);
    await saveProjectFromCloud(doc).catch(async (error: unknown) => {
      // When only the list could not be written, the document is stored: a retry would add twice.
      if ((await readProjectV2(id))?.updatedAt !== doc.updatedAt) throw error;
      tellWatchers(id, doc);
    });
    try {
      if (!skipDirty) savedListener?.(doc);
    } catch {
      // The document is safe all the same.
    }
    return true;
  }).catch(() => false);
}

/** Stores a whole document in place of the phone's copy. Answers whether it is stored and queued. */
export const saveProjectV2 = (
  doc: ProjectV2,
  options?: { skipDirty?: boolean },
): Promise<boolean> => save(doc.id, async () => doc, options?.skipDirty);

/**
 * Reads, changes and saves in one go, so that nothing merged in meanwhile is overwritten. Where the
 * phone has no copy, `blank` is changed; without that, nothing is saved.
 */
export const changeProjectV2 = (
  id: string,
  change: (doc: ProjectV2) => ProjectV2,
  blank?: ProjectV2,
): Promise<boolean> =>
  save(id, async () => {
    const doc = (await readProjectV2(id)) ?? blank;
    return doc ? change(doc) : null;
  });

/**
 * Removes the phone's copy; unless `hereOnly`, the next sync deletes the row. Answers whether it was
 * done.
 */
export const deleteProjectV2 = (id: string, { hereOnly = false } = {}): Promise<boolean> =>
  withDocLock(id, async () => {
    if ((await readProjectV2(id))?.linkedProjectId) {
      const user = await signedInUser();
      await owners.update((all) => ({ ...all, [id]: { user, linked: true } }));
    }
    if (!hereOnly) await markDeleted(id);
    await documents.remove(id);
    tellWatchers(id, null);
    await clearDirty(id);
    return true;
  }).catch(() => false);
