import { expect, test, vi } from 'vitest';
import { getWbsClientView, listWbs } from '#/construction/plan/wbs';
import { standInForBackend } from '#/tests/standIns';
import { galleryPhotos, lineState, listQualityChecks, snapshotPhotoUrl } from './snapshots';
import { describeEntry, nodeChoices, workDayOf } from './workDay';
import { listWorkLog, logWork } from './workLog';

const inDrive = 'https://drive.google.com/uc?export=view&id=f';

// A link wins unless the backend is 'drive' and there is a file id; a file id without a link gives
// the Drive address, and with neither there is no address at all.
test.each([
  ['storage', 'f', 'https://a.test', 'https://a.test'],
  ['storage', 'f', null, inDrive],
  ['drive', 'f', 'https://a.test', inDrive],
  [undefined, null, 'https://a.test', 'https://a.test'],
  ['drive', null, null, null],
])('a %s photo with file %s and link %s shows from %s', (backend, fileId, link, url) => {
  expect(snapshotPhotoUrl({ backend, fileId, link })).toBe(url);
});

test('odd lines are read as far as they go, and the gallery holds what can be shown', async () => {
  // Line a has a remark but is ticked, and ticked wins. Line d's remark is only spaces, which
  // counts as none, so it is unanswered and not an issue.
  const lines = [
    { id: 'a', checked: true, remark: 'fine', photos: [{ fileId: 'f' }, {}, { fileId: 'f' }] },
    { id: 'b', na: true, photos: null },
    { id: 'c', remark: 'hollow' },
    { id: 'd', remark: '  ' },
  ];
  // The 7 is not a line, so reading c2 gives no lines at all, and c1 is unaffected.
  standInForBackend([
    { id: 'c1', lines },
    { id: 'c2', lines: [7] },
  ]);
  const checks = await listQualityChecks('p');
  expect(checks.flatMap((check) => check.lines.map(lineState))).toEqual([
    'ticked',
    'na',
    'issue',
    'unanswered',
  ]);
  // The middle photo of line a has no address and is skipped. The number in an id counts the
  // photos kept so far, so the third photo ends in 1, not 2.
  expect(galleryPhotos(checks).map(({ id }) => id)).toEqual(['c1_a_0', 'c1_a_1']);
});

test('what is missing from the answer to a logged entry counts 0', async () => {
  const entry = { id: 'wl_1', projectId: 'p', date: '2026-05-10', title: 'Wall' };
  // The amount comes as text and must end up as the number 1200.5; held is absent and becomes 0.
  standInForBackend({ earned: '1200.50' });
  expect(await logWork(entry)).toEqual({ id: 'wl_1', earned: 1200.5, held: 0 });
  standInForBackend(null);
  expect(await logWork(entry)).toEqual({ id: 'wl_1', earned: 0, held: 0 });
});

/**
 * Holds the awkward cases: Columns on the ground floor is done beyond its total, 12.5 of 12; 0.3 −
 * 0.1 is not exactly 0.2 in floating point; and Slab names a parent that isn't in the plan.
 */
const PLAN = [
  { id: 'gf', name: 'Frame', floor_label: 'Ground', total_qty: 0 },
  { id: 'ff', name: 'Frame', floor_label: 'First', total_qty: 0 },
  { id: 'a', parent_id: 'gf', name: 'Columns', total_qty: 12, qty_done: 12.5, qty_unit: 'cum' },
  { id: 'b', parent_id: 'ff', name: 'Columns', total_qty: 0.3, qty_done: 0.1, qty_unit: 'cum' },
  { id: 'c', parent_id: 'gone', name: 'Slab', total_qty: 5, qty_done: 0 },
];

test('an entry tells its place in the plan and what is left of it', async () => {
  standInForBackend(PLAN);
  const plan = await getWbsClientView('p');
  standInForBackend([
    { wbs_node_id: 'a', qty: 2, unit: 'm3', source: 'quality' },
    { wbs_node_id: 'gf', qty: 1200, unit: 'sqft', location: 'Porch', source: 'manual' },
    { wbs_node_id: 'c', qty: 0, unit: 'sqm', source: 'manual' },
  ]);
  const entries = await listWorkLog('p');
  // What is left stops at 0 instead of showing −0.5. Frame has a total of 0, so it gets no
  // progress text and its quantity moves to the facts. Slab has no unit in the plan and takes the
  // entry's sqm.
  expect(entries.map((entry) => Object.values(describeEntry(entry, plan, 'GF')))).toEqual([
    ['GF › Frame › Columns', 'Aaj: 2 cum · Total: 12.5/12 cum · Bacha: 0 cum', 'from Quality'],
    ['GF › Frame', '', '1,200 sqft · Porch · manual'],
    ['GF › Slab', 'Aaj: 0 sqm · Total: 0/5 sqm · Bacha: 5 sqm', 'manual'],
  ]);
});

test('measured nodes are offered, finished ones last and namesakes with their floor', async () => {
  standInForBackend(PLAN);
  // The two Frame nodes have no quantity and are not offered. Only the two Columns need a floor to
  // tell them apart, and it comes from their parents.
  expect(nodeChoices(await listWbs('p')).map(({ label }) => label)).toEqual([
    'Columns · First · 0.2 cum left',
    'Slab · 5 left',
    'Columns · Ground · 0 cum left',
  ]);
});

test('a day shows without its issues, and says so, but not without its entries', async () => {
  // Makes just the call whose address ends in the given name fail with a 500, answers the others
  // with an empty list, and runs the day's query directly.
  const without = (name: string) => {
    vi.stubGlobal('fetch', async (address: string) =>
      String(address).endsWith(name)
        ? Response.json({ message: 'busy' }, { status: 500 })
        : Response.json([]),
    );
    return workDayOf('p', '2026-05-10').queryFn();
  };
  expect(await without('list_work_issues')).toMatchObject({ entries: [], whole: false });
  // The message in the failed answer must reach the caller.
  await expect(without('list_work_log')).rejects.toMatchObject({ message: 'busy' });
});
