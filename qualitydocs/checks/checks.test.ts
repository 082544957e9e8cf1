/*
 * Tests how a check becomes calls to its project, and what happens to those calls when they are
 * refused, have to wait or are overtaken by a colleague's edit. newVisit gives a filled-in visit,
 * and newProject replaces the project's functions with spies that note their names in `taken`, so
 * the tests can compare which calls got through and in what order. The tests that send calls begin
 * with newWorld, then turn failures or the network on and off and run the queue again.
 */
import { expect, test, vi } from 'vitest';
import * as stock from '#/construction/materials/stock';
import * as wbs from '#/construction/plan/wbs';
import * as issues from '#/construction/progress/issues';
import * as snapshots from '#/construction/progress/snapshots';
import * as workLog from '#/construction/progress/workLog';
import {
  answerLine,
  checkProgress,
  closeCheck,
  findCheck,
  newCheckInstance,
  putCheck,
  withQuantity,
} from '#/qualitydocs/model/checks';
import { newPhoto } from '#/qualitydocs/model/photos';
import { addStageLine, stageLines } from '#/qualitydocs/model/segment';
import { newVilla, newWall, onWall } from '#/qualitydocs/model/testing';
import { segmentsOf } from '#/qualitydocs/model/tree';
import { keepCatchingUp } from '#/qualitydocs/sync/catchUp';
import { flushPhotos } from '#/qualitydocs/sync/photoQueue';
import { sendProjectCalls, tellProject } from '#/qualitydocs/sync/projectCalls';
import { changeProjectV2, getProjectV2, saveProjectV2 } from '#/qualitydocs/sync/store';
import { syncNow } from '#/qualitydocs/sync/syncNow';
import { newWorld } from '#/qualitydocs/testing';
import { standInForGoogle } from '#/tests/drive';
import { steerAppState } from '#/tests/standIns';
import { callsFor } from './results';
import { issuesPendingText, submittedText } from './texts';

/** Four cubic metres, with a remark and two photos on the first line. */
function newVisit() {
  const wall = { ...newWall(), wbsNodeId: 'node' };
  // Only this photo is marked as uploaded and has a file id; the second one stays as newPhoto
  // leaves it, so the copy has to drop it.
  const uploaded = { ...newPhoto('file:///a'), status: 'uploaded' as const, driveFileId: 'a' };
  const check = answerLine(
    { ...newCheckInstance('during'), qtyCovered: 4 },
    stageLines(wall, 'during')[0]?.id ?? '',
    { remark: 'Leans', photos: [uploaded, newPhoto('file:///b')] },
  );
  return { projectId: 'project', floorName: 'Ground', segment: putCheck(wall, check), check };
}

/** A project that notes the calls it takes, and fails those in `failing` with that code. */
function newProject() {
  const project = { taken: [] as string[], failing: {} as Record<string, string> };
  // Looks up `failing` at each call, so one spy can fail first and succeed after the test swaps
  // the object. A failing call throws before it is noted and leaves nothing in `taken`.
  const answer =
    <T>(name: string, value: T) =>
    async () => {
      const code = project.failing[name];
      if (code) throw Object.assign(new Error(name), { code });
      project.taken.push(name);
      return value;
    };
  // The lookup of this plan is not noted in `taken`, unlike the four calls below.
  const perUnit = [{ material: 'Bricks', unit: 'nos', qtyPerUnit: 500 }];
  vi.spyOn(wbs, 'getWbsNodeMaterialPlan').mockResolvedValue({
    work_key: null,
    qty_unit: 'cum',
    material_snapshot: { label: '', category: '', unit: 'cum', perUnit },
  });
  vi.spyOn(workLog, 'logWork').mockImplementation(answer('work', { id: '', earned: 900, held: 0 }));
  vi.spyOn(stock, 'setWorkConsumption').mockImplementation(answer('stock', 1));
  vi.spyOn(snapshots, 'syncQualityCheck').mockImplementation(answer('check', { newIssues: 0 }));
  vi.spyOn(issues, 'resolveWorkIssue').mockImplementation(answer('resolve', undefined));
  return project;
}

test('one line of eight is 13 %', () => {
  // Six added lines bring the stage to eight.
  const wall = [...'abcdef'].reduce(
    (wall, id) => addStageLine(wall, 'after', id, '', '', id),
    newWall(),
  );
  // N/A counts as done, while the tick for 'gone' belongs to no line and counts for nothing: 1 of
  // 8 is 12.5, shown as 13.
  const check = answerLine(answerLine(newCheckInstance('after'), 'a', { na: true }), 'gone', {
    checked: true,
  });
  expect(checkProgress(wall, check)).toEqual({ lines: 8, done: 1, pct: 13, issues: 0 });
});

test('a visit is work and a copy without its queued photos; an approval only a copy', () => {
  const visit = newVisit();
  const { id } = visit.check;
  // The remark on an unticked line is the one open issue. The location falls back to the floor's
  // name, as the visit has no coverage. Array lengths must match too, so the single photo shows
  // that the queued one was left out.
  expect(callsFor(visit)).toMatchObject([
    { entry: { id, qty: 4, location: 'Ground', qualityStatus: 'issues', openIssues: 1 } },
    { snapshot: { workLogId: id, lines: [{ photos: [{ fileId: 'a' }] }, { checked: false }] } },
  ]);
  // This check stands in the same segment but is no visit: it has no work log id of its own, while
  // the listed issue still points to the visit that raised it.
  expect(callsFor({ ...visit, check: newCheckInstance('before') })).toMatchObject([
    { snapshot: { workLogId: null, coverage: null, qty: 0, issues: [{ work_log_id: id }] } },
  ]);
});

// Each row holds the failing calls with their codes, the calls that got through, and the booking
// reported back. A refused work takes its stock along, though the copy still goes; a refused stock
// leaves the work recorded.
test.each([
  [{}, ['work', 'stock', 'check'], { state: 'recorded', earned: 900, materials: 1 }],
  [{ work: '42501' }, ['check'], { state: 'refused', earned: 0, materials: 0 }],
  [{ stock: '22023' }, ['work', 'check'], { state: 'recorded', earned: 900, materials: 0 }],
])('what is refused is dropped, and the rest goes on: %o', async (failing, taken, booked) => {
  newWorld();
  const project = Object.assign(newProject(), { failing });
  expect(await tellProject(...callsFor(newVisit()))).toMatchObject(booked);
  // With the failures off, a second run would add any call that had been kept, so an unchanged
  // list proves the refused ones were dropped.
  project.failing = {};
  await sendProjectCalls();
  expect(project.taken).toEqual(taken);
});

// Unlike the refusals above, these codes leave the call in the queue.
test.each(['ABORT_ERR', 'PGRST301', '57014'])(
  'after %s calls wait, in order and for their user',
  async (code) => {
    const { phone } = newWorld();
    const project = newProject();
    project.failing = { work: code };
    expect(await tellProject(...callsFor(newVisit()))).toMatchObject({ state: 'waiting' });
    // Only work is set to fail, so this call could have gone through; its place at the end of the
    // final list shows that it waited its turn.
    await tellProject({ kind: 'resolve', issueId: 'issue' });
    project.failing = {};
    // A sync under another user must send nothing from the first user's queue.
    phone.signIn('meena');
    await syncNow();
    expect(project.taken).toEqual([]);

    phone.signIn('ravi');
    // Two runs at once must still send each call a single time.
    await Promise.all([syncNow(), sendProjectCalls()]);
    expect(project.taken).toEqual(['work', 'stock', 'check', 'resolve']);
  },
);

test('a submit that waited sends what the merged visit says, not what its phone knew', async () => {
  const world = newWorld();
  newProject();
  const { segment, check, projectId } = newVisit();
  const [, level = ''] = stageLines(segment, 'during').map(({ id }) => id);
  // The shared visit starts with quantity 0 and no answers. The phone then ticks the second line,
  // while the colleague's copy brings the quantity 4 and the remark, so the calls must end up with
  // both.
  const shared = newVilla(putCheck(segment, { ...check, qtyCovered: 0, responses: {} }));
  await saveProjectV2(shared);
  await syncNow();

  world.phone.online = false;
  await changeProjectV2('villa', (doc) =>
    onWall((wall) => {
      const [visit = check] = wall.duringChecks;
      return closeCheck(wall, answerLine(visit, level, { checked: true }), 'Ravi');
    })(doc),
  );
  const [wall = segment] = segmentsOf((await getProjectV2('villa')) ?? shared);
  const visit = findCheck(wall, 'during', check.id) ?? check;
  // Built from the phone's own document, where the quantity is still 0; the 4 expected below can
  // only come from the merge.
  const waiting = await tellProject(
    ...callsFor({ projectId, floorName: 'Ground', segment: wall, check: visit }),
  );
  expect(waiting.state).toBe('waiting');

  const colleagues = { ...newVilla(putCheck(segment, withQuantity(check, 4))), updatedAt: '2099' };
  world.rows.set('villa', { owner: 'asha', at: '2099', json: JSON.stringify(colleagues) });
  world.phone.online = true;
  await sendProjectCalls();
  expect(vi.mocked(workLog.logWork).mock.lastCall).toMatchObject([{ qty: 4, openIssues: 1 }]);
  expect(vi.mocked(snapshots.syncQualityCheck).mock.lastCall).toMatchObject([
    { lines: [{ remark: 'Leans' }, { checked: true }] },
  ]);
});

test('work whose material got no answer is sent again on the return to the app', async () => {
  newWorld();
  const project = newProject();
  const appGoes = steerAppState();
  const stop = keepCatchingUp();
  project.failing = { stock: 'ABORT_ERR' };
  await tellProject(...callsFor(newVisit()));
  project.failing = {};
  // The first attempt already noted work. Clearing the list shows that the retry starts at work
  // again and not at the stock that failed.
  project.taken = [];
  appGoes('active');
  // The return to the app sets off sending that nothing here awaits, so the test polls for the
  // result.
  await vi.waitFor(() => expect(project.taken).toEqual(['work', 'stock', 'check']));
  stop();
  await sendProjectCalls();
});

test('uploaded photos follow a submitted visit into the project, and a draft stays here', async () => {
  newWorld();
  const project = newProject();
  await standInForGoogle();
  const wall = newWall();
  const photographed = () =>
    answerLine(newCheckInstance('during'), stageLines(wall, 'during')[0]?.id ?? '', {
      photos: [newPhoto('data:image/jpeg;base64,AAAA')],
    });
  const submitted = photographed();
  // Both checks lie in one segment, but only the first is closed; the other remains a draft.
  await saveProjectV2(newVilla(putCheck(closeCheck(wall, submitted, 'Ravi'), photographed())));

  // The first run uploads both photos and the overlapping one finds nothing left to do. The
  // draft's photo goes up as well, yet only the closed check is copied to the project again.
  expect(await Promise.all([flushPhotos(), flushPhotos()])).toEqual([2, 0]);
  expect(project.taken).toEqual(['check']);
  expect(vi.mocked(snapshots.syncQualityCheck).mock.lastCall).toMatchObject([
    { id: submitted.id, lines: [{ photos: [{ backend: 'drive' }] }, { photos: [] }] },
  ]);
});

test('the alerts name held money before earned, and count issues', () => {
  // With no materials and no state given, the last line is the one about money, or the opening
  // line when there is no money either.
  const lastLine = (earned: number, held: number) =>
    submittedText(2, { earned, held, materials: 0 }).split('\n').at(-1);
  // Held money hides the earned 9000, and 1234.5 is shown rounded.
  expect(lastLine(9000, 1234.5)).toBe(
    '⏳ ₹1,235 hold pe hai — 2 issue resolve hone par release hoga.',
  );
  expect(lastLine(9000, 0)).toBe('₹9,000 ka kaam DPR me record hua — client ko dikh gaya.');
  expect(lastLine(0, 0)).toBe('During check submit ho gaya ✓');
  expect(issuesPendingText(1)).toContain('1 open issue abhi baaki hai.');
  expect(issuesPendingText(3)).toContain('3 open issue abhi baaki hain.');
});
