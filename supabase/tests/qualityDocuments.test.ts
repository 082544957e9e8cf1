/*
 * Checks how quality documents, guides and check results are stored and who may touch them, by
 * running the app's own sync code against the database. That code imports a backend module,
 * replaced here by one shared object, and hold points the object at one person's client before
 * each call. Calls for different people must therefore run one after another. The last test plays
 * out random edits by three members and compares the database with the merge of their copies.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { admin } from '#/backend/testing';
import { syncQualityCheck } from '#/construction/progress/snapshots';
import { logWork } from '#/construction/progress/workLog';
import { callsFor } from '#/qualitydocs/checks/results';
import {
  answerLine,
  findCheck,
  newCheckInstance,
  openIssues,
  putCheck,
  withQuantity,
} from '#/qualitydocs/model/checks';
import type { LineResponse, ProjectV2, Segment } from '#/qualitydocs/model/document';
import { mergeQualityDocs } from '#/qualitydocs/model/merge';
import { newPhoto } from '#/qualitydocs/model/photos';
import { stageLines } from '#/qualitydocs/model/segment';
import { compare } from '#/qualitydocs/model/stamps';
import { newVilla, newWall, onWall } from '#/qualitydocs/model/testing';
import { newLinkedProjectV2, newProjectV2, segmentsOf } from '#/qualitydocs/model/tree';
import { readCloudRow, saveQualityProjectCloud } from '#/qualitydocs/sync/cloud';
import type { ask } from '#/shell/data/backend';
import { newPerson, newSite, ok, refusal } from './people';

type Person = Awaited<ReturnType<typeof newPerson>>;

// The phone's own calls, sent by whoever holds the phone.
const phone = vi.hoisted(() => ({
  backend: {},
  // A failed call has to throw, since the tests expect rejected promises from the sync code.
  ask: async (call: Parameters<typeof ask>[0]) => (await call.throwOnError()).data,
}));
// Mock factories are moved above the imports, so the object they return must be created with
// vi.hoisted to exist in time.
vi.mock('#/shell/data/backend', () => phone);
vi.mock('#/shell/data/queries', () => ({ query: () => {} }));
/**
 * Changes the shared object in place, because the sync code keeps a reference to it. The methods
 * are bound since they would lose their client when called on another object.
 */
const hold = ({ client }: Person) =>
  Object.assign(phone.backend, {
    from: client.from.bind(client),
    rpc: client.rpc.bind(client),
    functions: { invoke: async () => {} },
  });

/**
 * Gives true if the document was written and false if the row is not the copy dated readAt.
 * Without readAt it can only create a row.
 */
function upload(who: Person, doc: ProjectV2, readAt?: string) {
  hold(who);
  return saveQualityProjectCloud(doc, who.id, readAt);
}
function read(who: Person, id: string) {
  hold(who);
  return readCloudRow(id);
}
/**
 * Row security hides a row from a delete without an error, so the ids returned tell whether
 * anything went.
 */
const remove = (who: Person, id: string) =>
  ok(who.client.from('quality_projects').delete().eq('id', id).select('id'));
/**
 * Reads past the members' permissions, to show what is stored and not what somebody may see.
 */
const rowOf = (id: string) =>
  ok(admin.from('quality_projects').select('user_id, project_id, name').eq('id', id).maybeSingle());

async function siteWithDocument() {
  const site = await newSite();
  const doc = newLinkedProjectV2(site.project, site.project, 'Villa');
  expect(await upload(site.supervisor, doc)).toBe(true);
  return { ...site, doc };
}

test('a shared document is written only over the copy that was read, and keeps its owner', async () => {
  const { doc, project, supervisor, engineer } = await siteWithDocument();
  const next = { ...doc, name: 'Villa 2', updatedAt: '2031-01-01T00:00:00.000Z' };
  // The row exists and no read copy is named, so nothing is written; with the right date the same
  // document goes through.
  expect(await upload(engineer, next)).toBe(false);
  expect(await upload(engineer, next, doc.updatedAt)).toBe(true);
  // The supervisor still holds the date from before the engineer's write, so his older copy must
  // not replace it.
  expect(await upload(supervisor, doc, doc.updatedAt)).toBe(false);
  expect(await read(supervisor, doc.id)).toEqual({ doc: next, updatedAt: next.updatedAt });

  // The update reports no error, yet owner and project stay as they were.
  const grab = { user_id: engineer.id, project_id: null };
  await ok(engineer.client.from('quality_projects').update(grab).eq('id', doc.id));
  expect(await rowOf(doc.id)).toEqual({
    user_id: supervisor.id,
    project_id: project,
    name: 'Villa 2',
  });
});

test('members read it, the site team writes it, only a builder deletes it', async () => {
  const { doc, project, builder, supervisor, client } = await siteWithDocument();
  expect((await read(client, doc.id))?.doc).toEqual(doc);
  await expect(upload(client, doc, doc.updatedAt)).rejects.toThrow('permission denied: document');
  expect(await remove(supervisor, doc.id)).toEqual([]);

  // The supervisor created the document, but in a project membership counts: once removed, even
  // its owner cannot read it.
  const member = { project_id: project, user_id: supervisor.id };
  await ok(admin.from('project_members').update({ status: 'removed' }).match(member));
  expect(await read(supervisor, doc.id)).toBeNull();
  // The document outlives its owner's account and passes to the builder.
  expect((await admin.auth.admin.deleteUser(supervisor.id)).error).toBeNull();
  expect((await rowOf(doc.id)).user_id).toBe(builder.id);
  expect(await remove(builder, doc.id)).toHaveLength(1);
});

test("a stand-alone document is its owner's alone, and can become a project's only one", async () => {
  const { project, engineer, client } = await newSite();
  const [doc, other] = [newProjectV2('Mine'), newProjectV2('Other')];
  await upload(engineer, doc);
  expect(await read(client, doc.id)).toBeNull();
  // Knowing the id of somebody else's document is not enough to overwrite it.
  await expect(upload(client, { ...doc, name: 'Taken' })).rejects.toThrow();
  // A project's id cannot be taken for a stand-alone document by one of its members.
  await expect(upload(client, { ...other, id: project })).rejects.toThrow();
  expect(await remove(client, doc.id)).toEqual([]);

  const link = (one: ProjectV2) => ({ ...one, linkedProjectId: project });
  await expect(upload(client, link(other))).rejects.toThrow('permission denied');
  // Linking sets only the column on the document; the check below shows that the project then
  // points back to it.
  await ok(
    engineer.client.from('quality_projects').update({ project_id: project }).eq('id', doc.id),
  );
  expect(await ok(admin.from('projects').select('quality_project_id').eq('id', project))).toEqual([
    { quality_project_id: doc.id },
  ]);
  await expect(upload(engineer, link(other))).rejects.toThrow('already exists: quality document');
});

test('only administrators write guides, and one link leaves the other alone', async () => {
  const [boss, user] = [await newPerson('Boss', { app_role: 'admin' }), await newPerson('User')];
  const point = { id: 'pcc::tala', checklist_id: 'pcc', item_key: 'tala', item_text: 'Tala' };
  // The row names the ordinary user as its editor, but the stored value comes out as the
  // administrator who saved it.
  const save = (who: Person, link: object) =>
    who.client.from('quality_guides').upsert({ ...point, updated_by: user.id, ...link });
  await ok(save(boss, { image_url: 'picture' }));
  // This upsert carries no picture, and the one saved before must survive it.
  await ok(save(boss, { youtube_url: 'video' }));
  expect(await refusal(save(user, { youtube_url: 'other' }))).toBeDefined();
  expect(await ok(user.client.from('quality_guides').select().eq('id', point.id))).toMatchObject([
    { image_url: 'picture', youtube_url: 'video', updated_by: boss.id },
  ]);

  const send = (who: Person, name: string) =>
    who.client.storage
      .from('quality-guides')
      .upload(name, new Uint8Array(8), { contentType: 'image/jpeg', upsert: true });
  await ok(send(boss, 'pcc-1.jpg'));
  // The content type still says JPEG, so it is the file name that gets this refused.
  expect(await refusal(send(boss, 'pcc-1.html'))).toBeDefined();
  expect(await refusal(send(user, 'pcc-2.jpg'))).toBeDefined();
});

/**
 * Gives a whole number from 0 to below - 1. It draws from Math.random, which the last test
 * replaces with a repeatable sequence.
 */
const dice = (below: number) => Math.floor(Math.random() * below);
const oneOf = <T>(list: readonly T[]): T => list[dice(list.length)] as T;

/** What a member does to a line of the visit, in one go. */
const MOVES: Partial<LineResponse>[][] = [
  [{ checked: false, na: false, remark: 'Leans' }],
  [{ checked: false, na: false, remark: 'Sags' }],
  [{ photos: [newPhoto('')] }],
  [{ checked: true, na: false }],
  [{ checked: false, na: false }],
  [{ remark: '' }],
  [{ checked: true }, { checked: false }],
];

// Members edit, merge and send in random order. At the end the work log, the issues and the check
// copy must equal the merge of all copies, though no member need ever have held that merge.
test('a project holds what the merged visit says, in whatever order its members send what they know', async () => {
  const site = await newSite();
  const { project: projectId } = site;
  const members = [site.supervisor, site.engineer, site.builder];
  onTestFinished(() => void vi.restoreAllMocks());
  let [seed, clock] = [0, Date.now()];
  // Each reading is a millisecond later than the one before, so no two edits carry the same time
  // and a merge has a clear latest.
  vi.spyOn(Date, 'now').mockImplementation(() => ++clock);
  // A multiplicative generator: seed 7919 gives 382258049 and so a draw of about 0.178. A seed of
  // 0 would stay 0 for ever, so each round sets its own first. The products stay small enough to
  // be exact.
  vi.spyOn(Math, 'random').mockImplementation(() => {
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  });

  for (let round = 1; round <= 60; round++) {
    // Starting from the round number lets the draws of a failing round be repeated without those
    // before it.
    seed = round * 7919;
    const visit = newCheckInstance('during');
    const base = newVilla(putCheck(newWall(), visit));
    // All start from the same document; an edit or merge puts a new one in its place and leaves
    // the others' copies alone.
    const copies = members.map(() => base);
    const wallOf = (doc: ProjectV2) => segmentsOf(doc)[0] as Segment;
    const visitOf = (wall: Segment) => findCheck(wall, 'during', visit.id) ?? visit;
    // Sends what this member's copy says, however outdated, as that member. The calls are awaited
    // in turn because hold has set the shared backend.
    const submit = async (at: number) => {
      const segment = wallOf(copies[at] ?? base);
      hold(members[at] as Person);
      for (const call of callsFor({ projectId, floorName: '', segment, check: visitOf(segment) })) {
        if (call.kind === 'work') await logWork({ ...call.entry, source: 'quality' });
        if (call.kind === 'check') await syncQualityCheck(call.snapshot);
      }
    };

    for (let step = 0; step < 12; step++) {
      const at = dice(members.length);
      const [mine = base, theirs] = [copies[at], oneOf(copies)];
      // Of ten values, 0 sends, 1 and 2 merge in another copy, 3 changes the quantity and the
      // other six answer a line.
      const roll = dice(10);
      if (roll === 0) await submit(at);
      else if (roll < 3) copies[at] = mergeQualityDocs(mine, theirs);
      else
        copies[at] = onWall((wall) => {
          const check = visitOf(wall);
          const { id } = oneOf(stageLines(wall, 'during'));
          if (roll === 3) return putCheck(wall, withQuantity(check, dice(100)));
          // The patches of a move are applied in order to the same line, so the last move ticks it
          // and then unticks it again.
          return putCheck(
            wall,
            oneOf(MOVES).reduce((one, patch) => answerLine(one, id, patch), check),
          );
        })(mine);
    }
    // Each knows only a part.
    for (const at of [0, 1, 2].sort(() => dice(3) - 1)) await submit(at);

    // The expected state: the three copies merged here, after the last sending and without being
    // sent.
    const wall = wallOf(copies.reduce((mine, theirs) => mergeQualityDocs(mine, theirs)));
    const { qtyCovered: qty, responses } = visitOf(wall);
    const row = { project_id: projectId, id: visit.id };
    expect(
      await ok(admin.from('work_log').select('qty, open_issues').match(row)),
      `round ${round}`,
    ).toEqual([{ qty, open_issues: openIssues(wall).length }]);
    // Closed issues may remain in the table, so only open ones are compared, with their remarks as
    // details.
    const open = { project_id: projectId, check_id: visit.id, status: 'open' };
    const details = await ok(
      admin.from('work_issues').select('id, detail').match(open).order('id'),
    );
    expect(details, `round ${round}`).toEqual(
      openIssues(wall)
        .map(({ id, remark }) => ({ id, detail: remark }))
        .sort((a, b) => compare(a.id, b.id)),
    );
    const [copy] = await ok(admin.from('work_quality_checks').select('qty, lines').match(row));
    // A line nobody answered has no response and counts as unchecked.
    expect(copy, `round ${round}`).toMatchObject({
      qty,
      lines: stageLines(wall, 'during').map(({ id }) => ({
        id,
        checked: !!responses[id]?.checked,
      })),
    });
  }
});
