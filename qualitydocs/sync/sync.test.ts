/*
 * Plays the store, the queues, push, pull, the photo flush and open documents together against an
 * imitation world, and judges them by what ends up on the phone, in the queues and in
 * `world.rows`. A test makes trouble through `world`: its phone can go offline, run out of writes
 * or change user, and another phone can take its place while the rows stay. Cloud functions are
 * mocks, so a test can let one fail or count its calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { store } from '#/platform/store';
import { answerLine, newCheckInstance, openIssues, putCheck } from '#/qualitydocs/model/checks';
import type { LineResponse, ProjectV2 } from '#/qualitydocs/model/document';
import { newPhoto, segmentPhotos } from '#/qualitydocs/model/photos';
import { stageLines } from '#/qualitydocs/model/segment';
import { newVilla, onWall } from '#/qualitydocs/model/testing';
import { newProjectV2, segmentsOf } from '#/qualitydocs/model/tree';
import { newPhone, newWorld } from '#/qualitydocs/testing';
import { standInForGoogle } from '#/tests/drive';
import * as cloud from './cloud';
import { openDocument } from './openDocument';
import { countPendingPhotos, flushPhotos } from './photoQueue';
import { pullLinkedDoc, pullProjects } from './pull';
import { pushLinkedSoon, pushOne } from './push';
import { getDelQueue, getSyncQueue } from './queues';
import { resolveInDocument } from './resolveInDocument';
import {
  changeProjectV2,
  deleteProjectV2,
  getProjectV2,
  listProjectsV2,
  registerSavedListener,
  saveProjectV2,
} from './store';
import { syncNow } from './syncNow';
import { mergeRemoteIntoLocal } from './takeIn';

let world: ReturnType<typeof newWorld>;
beforeEach(() => {
  world = newWorld();
});
// The store holds one listener for the whole module, so a test's listener would go on hearing the
// saves of the next test. It cannot be unregistered, only replaced, hence the empty function.
afterEach(() => {
  registerSavedListener(() => {});
  vi.useRealTimers();
});

const rename = (name: string) => (doc: ProjectV2) => ({ ...doc, name });

test('saves side by side all reach list and queue; a damaged list is made again', async () => {
  const docs = ['A', 'B', 'C'].map((name) => newProjectV2(name));
  expect(await Promise.all(docs.map((doc) => saveProjectV2(doc)))).toEqual([true, true, true]);
  expect(await getSyncQueue()).toHaveLength(3);
  // Cut-off JSON in place of the list: the next save has to rebuild it from the stored documents,
  // so the three from before and the new one make four.
  world.phone.disk.set('quality2.projects', '[{');
  await saveProjectV2(newVilla());
  expect(await listProjectsV2()).toHaveLength(4);

  // From here every read fails. `save` queues before it writes the document, so the failure comes
  // before anything is stored; the copy of the disk proves that nothing was left half done.
  vi.mocked(store.get).mockRejectedValue(new Error('Disk error'));
  const before = new Map(world.phone.disk);
  expect(await saveProjectV2(newProjectV2('D'))).toBe(false);
  expect(world.phone.disk).toEqual(before);
});

test('ten saves of a linked document are one push, two seconds after the last', async () => {
  vi.useFakeTimers();
  registerSavedListener(pushLinkedSoon);
  await saveProjectV2(newProjectV2('Stand-alone'));
  // Each save starts the two seconds anew, so only the last one counts: nothing has gone up after
  // 1999 ms, and one millisecond more brings the single push. The stand-alone document went to the
  // same listener but gets no row.
  for (let i = 0; i < 10; i++) {
    await vi.advanceTimersByTimeAsync(100);
    await saveProjectV2(newVilla());
  }
  await vi.advanceTimersByTimeAsync(1999);
  expect(world.rows.size).toBe(0);
  await vi.advanceTimersByTimeAsync(1);
  expect(cloud.saveQualityProjectCloud).toHaveBeenCalledTimes(1);
  expect([...world.rows.keys()]).toEqual(['villa']);
});

test('a document stays queued when the read fails, it is saved meanwhile or others keep winning', async () => {
  await saveProjectV2(newVilla());
  // Without having read the row, a push must not write it, so `rows` stays empty and the document
  // waits in the queue.
  vi.mocked(cloud.readCloudRow).mockRejectedValueOnce(new Error('Network request failed'));
  expect(await syncNow()).toMatchObject({ pushed: 0, pending: 1 });
  expect(world.rows.size).toBe(0);
  world.phone.online = false;
  expect(await syncNow()).toMatchObject({ enabled: true, reached: false, pending: 1 });
  world.phone.online = true;

  // The save falls into the running sync. The copy read before it does go up, but the document
  // must stay queued, or the new name would never be sent: hence one pushed and one still pending.
  world.meanwhile = () => changeProjectV2('villa', rename('Later'));
  expect(await syncNow()).toMatchObject({ pushed: 1, pending: 1 });

  // An answer of false means that the row was not written. `pushOne` tries three times, then
  // throws and leaves the document queued. The mock is cleared first so that the earlier calls do
  // not count.
  vi.mocked(cloud.saveQualityProjectCloud).mockClear().mockResolvedValue(false);
  await expect(pushOne('villa', 'ravi')).rejects.toThrow();
  expect(cloud.saveQualityProjectCloud).toHaveBeenCalledTimes(3);
  expect(await getSyncQueue()).toEqual(['villa']);
});

test("a phone whose clock is behind still moves the row's time on", async () => {
  // The row is dated far ahead of this phone's clock. The push has to date its copy one
  // millisecond after the row, .000 becoming .001, since a time that went back would look old to
  // the other phones.
  const ahead = { ...newVilla(), updatedAt: '2099-01-01T00:00:00.000Z' };
  await cloud.saveQualityProjectCloud(ahead, 'asha');
  await saveProjectV2(newVilla());
  await syncNow();
  expect(world.rows.get('villa')?.at).toBe('2099-01-01T00:00:00.001Z');
});

test('a deleted document does not come back by itself; opened again, it is not deleted for all', async () => {
  await saveProjectV2(newVilla());
  await syncNow();
  await deleteProjectV2('villa');
  // The row is still in the cloud, as no sync has run since the deletion. Both ways in must refuse
  // it: the pull counts 0, and `takeIn` answers null for an id marked as deleted.
  expect(await pullProjects('ravi')).toBe(0);
  expect(await mergeRemoteIntoLocal(newVilla())).toBeNull();

  // Opening the document takes the deletion back even offline. The next sync then finds nothing to
  // delete and fetches the row again.
  world.phone.online = false;
  await pullLinkedDoc('villa');
  expect(await getDelQueue()).toEqual([]);
  world.phone.online = true;
  expect(await syncNow()).toMatchObject({ deleted: 0, pulled: 1 });
});

test("one user's documents and deletions wait while another is signed in", async () => {
  await saveProjectV2(newVilla());
  await syncNow();
  await deleteProjectV2('villa');
  await saveProjectV2(newProjectV2('Of Ravi'));
  world.phone.signIn('asha');
  // The two pending are the deletion of the villa and the new document, both ravi's. They must not
  // go up in asha's name, nor get lost: they leave once ravi is back.
  expect(await syncNow()).toMatchObject({ pushed: 0, deleted: 0, pending: 2 });
  world.phone.signIn('ravi');
  expect(await syncNow()).toMatchObject({ pushed: 1, deleted: 1, pending: 0 });
});

test('a newer stand-alone copy replaces the one on the phone, unless that is unsent', async () => {
  const [first, doc] = [world.phone, newProjectV2('First')];
  await saveProjectV2(doc);
  await syncNow();
  // Writes the row directly, as another phone of the same user would, pulls, and answers the name
  // this phone then holds.
  const onSecondPhone = async (name: string, updatedAt: string) => {
    await cloud.saveQualityProjectCloud({ ...doc, name, updatedAt }, first.user);
    await pullProjects(first.user);
    return (await getProjectV2(doc.id))?.name;
  };
  expect(await onSecondPhone('Second', '2098-01-01T00:00:00.000Z')).toBe('Second');
  // This edit is queued but not sent, so the pull must leave it alone, although 'Third' carries
  // the later time.
  await changeProjectV2(doc.id, rename('Unsent'));
  expect(await onSecondPhone('Third', '2099-01-01T00:00:00.000Z')).toBe('Unsent');
});

async function villaWithPhotos(...uris: string[]) {
  const check = answerLine(newCheckInstance('during'), 'line', { photos: uris.map(newPhoto) });
  await saveProjectV2(onWall((wall) => putCheck(wall, check))(newVilla()));
}
/**
 * Photo statuses in document order; a missing document is passed through, so that a comparison
 * with a list fails.
 */
const statuses = (doc?: ProjectV2 | null) =>
  doc && segmentsOf(doc).flatMap((wall) => segmentPhotos(wall).map(({ status }) => status));
const PICTURE = 'data:image/jpeg;base64,AAAA';

test('of three photos the second fails and stays queued; a save during the flush is kept', async () => {
  await standInForGoogle();
  await villaWithPhotos(PICTURE, 'data:unreadable', PICTURE, 'file:///on/another/phone.jpg');
  const flush = flushPhotos();
  // Starts before the flush is awaited. The flush must put its results into the newest copy, not
  // write back the one it began with, or this name would be lost.
  await changeProjectV2('villa', rename('Typed meanwhile'));
  expect(await flush).toBe(2);
  const doc = await getProjectV2('villa');
  expect(statuses(doc)).toEqual(['uploaded', 'queued', 'uploaded', 'queued']);
  expect(doc?.name).toBe('Typed meanwhile');
  // Two photos are still 'queued', but only the unreadable one counts: the file path belongs to
  // another phone, and this one cannot send it.
  expect(await countPendingPhotos()).toBe(1);
});

test('a photo goes up once, also when sharing fails or two syncs meet, and reaches the others', async () => {
  const google = await standInForGoogle();
  await villaWithPhotos(PICTURE);
  // The upload succeeds and only the sharing step fails. The photo has to stay 'queued' for the
  // colleague, who could not open it yet.
  google.trouble = { at: /permissions/, answer: 503 };
  await Promise.all([syncNow(), syncNow()]);
  const [mine, colleagues] = [world.phone, newPhone('asha')];
  world.phone = colleagues;
  expect(statuses(await pullLinkedDoc('villa'))).toEqual(['queued']);

  google.trouble = null;
  world.phone = mine;
  await syncNow();
  // Exactly one file, now public: the later sync finished the sharing without uploading again.
  expect(google.files).toMatchObject([{ public: true }]);
  world.phone = colleagues;
  expect(statuses(await pullLinkedDoc('villa'))).toEqual(['uploaded']);
});

test("a screen's edits show at once, survive a colleague's change and tell of a full phone", async () => {
  // Each reading of the clock is one millisecond later than the last, so that edits made in quick
  // succession do not share a time.
  let clock = Date.now();
  vi.spyOn(Date, 'now').mockImplementation(() => ++clock);
  const villa = newVilla();
  await saveProjectV2(villa);
  const open = openDocument('villa');
  const stop = open.subscribe(() => {});
  await vi.waitFor(() => expect(open.view().doc).toBeDefined());
  const type = (letter: string, keep = false) =>
    open.change((doc) => ({ ...doc, name: doc.name + letter }), { keep });

  // All three start before any is awaited. The screen shows both letters at once, and the
  // colleague's client, merged in between, must survive the second edit.
  const work = [type('1'), mergeRemoteIntoLocal({ ...villa, client: 'Mehta' }), type('2')];
  expect(open.view().doc?.name).toBe('Villa12');
  await Promise.all(work);
  expect(open.view().doc).toMatchObject({ name: 'Villa12', client: 'Mehta' });

  world.phone.writesLeft = 0;
  // With no write left both edits fail. The one with `keep` stays on screen as unsaved, the 'x'
  // disappears.
  expect([await type('3', true), await type('x')]).toEqual([false, false]);
  expect(open.view()).toMatchObject({ doc: { name: 'Villa123' }, unsaved: true });
  // Room for the queue and the document, but not for the list.
  world.phone.writesLeft = 2;
  await type('4', true);
  world.phone.writesLeft = Number.POSITIVE_INFINITY;
  // Saves '5' on top of what is stored. Had the '4' counted as failed because of the list, the
  // kept letters would be applied a second time and the name would not be 'Villa12345'.
  expect(await type('5')).toBe(true);
  expect((await getProjectV2('villa'))?.name).toBe('Villa12345');
  expect(open.view().unsaved).toBe(false);
  stop();
});

// Each row gives the end of the test's name and what the document says of the point when the issue
// is resolved: an open remark, a remark already ticked, or no answer at all.
test.each([
  ['shows it open', { remark: 'Leans' }],
  ['has its point ticked since', { remark: 'Leans', checked: true }],
  ['lacks it still', {}],
])(
  'an issue resolved in the project is closed for all and for good, though the document %s',
  async (_, answer) => {
    const villa = newVilla();
    const [plumb = ''] = segmentsOf(villa).flatMap(
      (wall) => stageLines(wall, 'during')[0]?.id ?? [],
    );
    // One visit for all answers, so that a later answer changes the same check instead of adding
    // another.
    const visit = newCheckInstance('during');
    const answered = (patch: Partial<LineResponse>) =>
      onWall((wall) => putCheck(wall, answerLine(visit, plumb, patch)));
    const issues = async () =>
      segmentsOf((await getProjectV2('villa')) ?? villa).flatMap(openIssues);
    await saveProjectV2(answered(answer)(villa));
    await syncNow();

    const { phone } = world;
    world.phone = newPhone('asha'); // who has never opened the document
    // The issue's id joins the check's and the line's, which is how it finds its point in the
    // document.
    await resolveInDocument('villa', {
      ...{ id: `${visit.id}:${plumb}`, check_id: visit.id, work_log_id: visit.id },
      ...{ segment_ref: 'wall', title: 'Plumb', detail: 'Leans', raised_on: visit.date },
    });
    await syncNow();
    world.phone = phone;
    await pullLinkedDoc('villa');
    expect(await issues()).toEqual([]);
    // The same point is remarked on again and unticked. The resolution must outlast that, too.
    await changeProjectV2('villa', answered({ checked: false, remark: 'Leans again' }));
    expect(await issues()).toEqual([]);
  },
);
