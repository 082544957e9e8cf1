/*
 * Tests how answers, issues, signatures, progress and stage lines behave, and above all what
 * remains when two phones' copies of a document are merged. Most merge tests start from one base,
 * change it separately for each phone and merge in both directions, because the phones must end up
 * with the same document. The helpers answer and merged carry most of this, and they share one
 * wall, one visit and two line ids. The order in which changes are made matters, as the mocked
 * clock turns it into their times.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { todayStr } from '#/i18n/days';
import { profileOf, withProfile } from '#/qualitydocs/hub/profileForm';
import { newVilla, newWall, onWall } from '#/qualitydocs/model/testing';
import {
  answerLine,
  closeCheck,
  findCheck,
  newCheckInstance,
  openIssues,
  putCheck,
  resolveIssue,
  visitsByDate,
  withQuantity,
} from './checks';
import { documentShape, type LineResponse, type ProjectV2, type Segment } from './document';
import { newDrawingRevision } from './drawings';
import { mergeQualityDocs } from './merge';
import { newPhoto, segmentPhotos } from './photos';
import { projectRollup, segmentProgress } from './progress';
import { addStageLine, moveStageLine, stageLines, updateStageLine } from './segment';
import { blankSigner, changeSigner, shownSigners } from './signatures';
import { stamped } from './stamps';
import {
  addFloors,
  addTombstone,
  deleteNode,
  newFloorV2,
  patchSubProject,
  segmentsOf,
} from './tree';

// Each call of Date.now() gives one millisecond more than the last, so a change made later in a
// test also has a later time. Tests that need a standing clock override this with mockReturnValue.
beforeEach(() => {
  let clock = Date.now();
  vi.spyOn(Date, 'now').mockImplementation(() => ++clock);
});

const wall = newWall();
/**
 * The empty defaults only satisfy the type checker. The tests need a wall with at least two points
 * in its during stage.
 */
const [line = '', otherLine = ''] = stageLines(wall, 'during').map(({ id }) => id);
const visit = newCheckInstance('during');
/**
 * The id an issue is expected to have: that of the check, a colon, then that of the line.
 */
const issueId = `${visit.id}:${line}`;

/**
 * Returns a function from segment to segment, so it can be handed to onWall or merged. A wall
 * without a visit gets the shared one, so that two copies answer the same check id and not two
 * separate visits.
 */
const answer =
  (patch: Partial<LineResponse>, itemId = line) =>
  (segment: Segment) =>
    putCheck(segment, answerLine(segment.duringChecks[0] ?? visit, itemId, patch));
const faulty = answer({ remark: 'Out of plumb' })(wall);

/** The wall after both changes of one copy were merged, which must be the same on either phone. */
function merged(
  earlier: (wall: Segment) => Segment,
  later: (wall: Segment) => Segment,
  start = faulty,
) {
  // Both changes are made on the same base, neither knowing of the other, and the first gets the
  // earlier times. Comparing the two directions catches any rule that depends on which copy is
  // local.
  const base = newVilla(start);
  const [a, b] = [onWall(earlier)(base), onWall(later)(base)];
  expect(mergeQualityDocs(a, b)).toEqual(mergeQualityDocs(b, a));
  return segmentsOf(mergeQualityDocs(a, b))[0];
}

test('a remark raises an issue, a tick removes it, a resolved one is final', () => {
  expect(faulty.openIssues).toMatchObject([{ id: issueId, remark: 'Out of plumb' }]);
  // A tick, a "not applicable" and a remark of nothing but spaces must each clear the issue.
  for (const fix of [{ checked: true }, { na: true }, { remark: ' ' }]) {
    expect(answer(fix)(faulty).openIssues).toEqual([]);
  }
  // A new visit without answers must leave alone the issue that another visit raised.
  expect(putCheck(faulty, newCheckInstance('during')).openIssues).toEqual(faulty.openIssues);
  // After it is resolved, the issue keeps its first wording, and a new remark on the same line
  // does not open it again.
  const again = answer({ remark: 'Still' })(resolveIssue(faulty, issueId, 'Rebuilt'));
  expect(again.openIssues).toMatchObject([{ resolved: true, remark: 'Out of plumb' }]);
  expect(openIssues(again)).toEqual([]);
});

test("a visit just after midnight is of the phone's own day, and so are its signatures", () => {
  // Months count from zero, so 4 is May. At 00:05 local time the UTC date is still 9 May in any
  // zone ahead of UTC by more than five minutes, so a date cut from a UTC time would fail there.
  vi.spyOn(Date, 'now').mockReturnValue(new Date(2026, 4, 10, 0, 5).getTime());
  const [closed] = closeCheck(wall, newCheckInstance('during'), 'Asha').duringChecks;
  const date = '2026-05-10';
  expect(closed?.date).toBe(date);
  expect(shownSigners(closed?.signatures ?? [])).toMatchObject([{ name: 'Asha', date }]);
});

// A total of zero must not end in a division by zero, and the percentage depends on approval
// there. Visits of 4 and 9 stop at 100 but stay in progress, because only approval completes a
// segment. The NaN visit adds nothing to the 2.45.
test.each([
  [{ totalQty: 0 }, [], 'not_started', 0],
  [{ totalQty: 0, afterApproved: true }, [], 'completed', 100],
  [{ beforeApproved: true }, [], 'before_approved', 0],
  [{}, [4, 9], 'in_progress', 100],
  [{ afterApproved: true }, [2.45, Number.NaN], 'completed', 25],
])('progress of %o with visits %o', (fields, quantities, status, pct) => {
  const duringChecks = quantities.map((qtyCovered) => ({ ...visit, qtyCovered }));
  const segment = { ...wall, ...fields, duringChecks };
  expect(segmentProgress(segment)).toMatchObject({ status, pct });
  // The project counts finished segments, not quantities: one that is fully covered but not
  // approved gives 0, and one approved at 25 gives 100.
  expect(projectRollup(newVilla(segment)).pct).toBe(status === 'completed' ? 100 : 0);
});

test('lines move within their list, and a blank one is not added', () => {
  // toBe asks for the same object, so a change that does nothing must return the segment itself
  // and not an equal copy.
  expect(addStageLine(wall, 'during', '  ')).toBe(wall);
  expect(moveStageLine(wall, 'during', line, -1)).toBe(wall);
  expect(moveStageLine(wall, 'during', 'missing', 1)).toBe(wall);
  expect(stageLines(moveStageLine(wall, 'during', line, 1), 'during')[1]?.id).toBe(line);
});

test("a point keeps its new words when a colleague's check of the activity comes later", () => {
  const words = 'Plumb within 5 mm';
  // The rewording is the earlier change, so it would be lost if the newer segment won as a whole.
  // The issue must also show the new words, which means its text is taken from the merged points.
  const reworded = merged(
    (w) => updateStageLine(w, 'during', line, { text: words }),
    answer({ remark: 'Worse' }),
  );
  expect(reworded && stageLines(reworded, 'during')[0]?.text).toBe(words);
  expect(reworded?.openIssues).toMatchObject([{ itemText: words, remark: 'Worse' }]);
});

const [leans, ticks, unticks] = [{ remark: 'Leans' }, { checked: true }, { checked: false }];
const photographs = { photos: [newPhoto('')] };
type Turn = ['asha' | 'imran', Partial<LineResponse>];

// Each row lists turns in order of time, then the answer expected after the merge. In the second
// row the tick and untick leave imran's line as it was, so they say nothing against the defect
// asha noted. In the fifth the defect comes after the tick and therefore stands.
test.each<[string, Turn[], object]>([
  [
    'a photo ends no defect',
    [
      ['asha', leans],
      ['imran', photographs],
    ],
    leans,
  ],
  [
    'a double tap ends none',
    [
      ['asha', leans],
      ['imran', ticks],
      ['imran', unticks],
    ],
    leans,
  ],
  [
    'nor does a remark that is typed and deleted',
    [
      ['asha', leans],
      ['imran', { remark: 'x' }],
      ['imran', { remark: '' }],
    ],
    leans,
  ],
  [
    'a later tick ends it',
    [
      ['asha', leans],
      ['imran', ticks],
    ],
    ticks,
  ],
  [
    'an earlier one does not',
    [
      ['imran', ticks],
      ['asha', leans],
    ],
    { ...leans, ...unticks },
  ],
  [
    'nor does a note on that',
    [
      ['imran', ticks],
      ['asha', leans],
      ['imran', { remark: 'Good' }],
    ],
    leans,
  ],
])('of what two phones say of a line, %s', (_, turns, expected) => {
  // The visit is already in the base, so both phones answer one check. Each turn changes only the
  // copy of the phone that makes it, and neither sees the other's answers before the merge.
  const base = newVilla(putCheck(wall, visit));
  const doc = { asha: base, imran: base };
  for (const [who, patch] of turns) doc[who] = onWall(answer(patch))(doc[who]);
  const both = mergeQualityDocs(doc.asha, doc.imran);
  expect(mergeQualityDocs(doc.imran, doc.asha)).toEqual(both);
  expect(segmentsOf(both)[0]?.duringChecks[0]?.responses[line]).toMatchObject(expected);
});

test.each<[string, Partial<LineResponse>[]]>([
  ['photo', [photographs]],
  ['double tap', [ticks, unticks]],
])(
  'a %s on an older copy brings no defect back, and an untick that knows of the tick does',
  (_, slip) => {
    // Both copies start with the defect known. One ticks it off, and the other then makes its slip
    // without having seen that tick.
    const base = newVilla(answer(leans)(wall));
    const mended = onWall(answer(ticks))(base);
    // The slips have later times than the tick, yet the tick must stand.
    const older = slip.reduce((doc, patch) => onWall(answer(patch))(doc), base);
    const both = mergeQualityDocs(older, mended);
    expect(segmentsOf(both)[0]?.openIssues).toEqual([]);
    // This untick is made on the merged copy, which already holds the tick. It is therefore a real
    // withdrawal, and the defect opens again with its old remark.
    const again = onWall(answer(unticks))(both);
    expect(segmentsOf(mergeQualityDocs(mended, again))[0]?.openIssues).toMatchObject([leans]);
  },
);

/** As it was stored before the verdicts. */
const older = (doc: ProjectV2) =>
  documentShape.parse(
    JSON.parse(
      JSON.stringify(doc, (key, value) => (/^(verdicts|qtyAt)$/.test(key) ? undefined : value)),
    ),
  );

test('a copy from before the verdicts loses no defect, and its quantity stays', () => {
  const base = newVilla(putCheck(wall, visit));
  const theirs = onWall((w) =>
    answer(leans)(putCheck(w, { ...visit, qtyCovered: 4, updatedAt: '1' })),
  )(base);
  // Ticking and unticking leaves the line as it was, so this copy has nothing to say against the
  // defect in the other.
  const mine = onWall((w) => answer(unticks)(answer(ticks)(w)))(base);
  // This side is tried both with its verdicts and without them, while the other side always lacks
  // them.
  for (const copy of [mine, older(mine)])
    expect(segmentsOf(mergeQualityDocs(copy, older(theirs)))).toMatchObject([
      { openIssues: [leans], duringChecks: [{ qtyCovered: 4 }] },
    ]);
});

test('one defect in two such copies ends with its remark, and strokes without a name get one', () => {
  const signed = { ...visit, signatures: [{ ...blankSigner(), paths: ['M0 0'] }] };
  // The defect is entered separately in each copy before the verdicts are stripped. Clearing the
  // remark once, after the merge, must end both entries. The signature is made only once, so the
  // copies share its id and one signer is expected.
  const [mine, theirs] = [1, 2].map(() => older(newVilla(answer(leans)(putCheck(wall, signed)))));
  const both = mine && onWall(answer({ remark: '' }))(mergeQualityDocs(mine, theirs));
  const segment = (both && segmentsOf(both)[0]) ?? wall;
  expect(segment.openIssues).toEqual([]);
  const closed = closeCheck(segment, segment.duringChecks[0] ?? visit, 'Asha').duringChecks[0];
  expect(shownSigners(closed?.signatures ?? [])).toMatchObject([{ name: 'Asha', paths: ['M0 0'] }]);
});

test("two members on one visit keep each other's ticks, quantity and signatures", () => {
  const base = putCheck(wall, visit);
  const engineer = (w: Segment) => {
    // This visit hides the outer one: it is the ticked check taken from the changed wall. The
    // default is there for the type checker only.
    const [visit = newCheckInstance('during')] = answer(ticks)(w).duringChecks;
    return closeCheck(w, withQuantity(visit, 4), 'Asha');
  };
  const colleague = (w: Segment) => {
    const [visit = newCheckInstance('during')] = answer(ticks, otherLine)(w).duringChecks;
    return closeCheck(w, stamped({ ...visit, coverage: 'North' }), 'Imran');
  };
  const both = merged(engineer, colleague, base)?.duringChecks[0];
  expect(both).toMatchObject({
    qtyCovered: 4,
    coverage: 'North',
    responses: { [line]: ticks, [otherLine]: ticks },
  });
  expect(shownSigners(both?.signatures ?? []).map(({ name }) => name)).toEqual(['Asha', 'Imran']);
});

// Both copies hold the row with the id guest, but only one has strokes in it. The merge is run
// with signing first and with submitting first, so a later submission may not wipe out the
// strokes.
test('a guest who signs on one phone has signed, whoever submits the visit on the other', () => {
  const guest = { ...blankSigner(), id: 'guest', name: 'Guest' };
  const base = putCheck(wall, { ...visit, signatures: [guest] });
  const sign = (w: Segment) =>
    putCheck(w, {
      ...visit,
      signatures: changeSigner([guest], guest.id, { paths: ['M0 0'] }, ''),
    });
  const submit = (w: Segment) => closeCheck(w, w.duringChecks[0] ?? visit, 'Imran');
  for (const both of [merged(sign, submit, base), merged(submit, sign, base)])
    expect(both?.duringChecks[0]?.signatures).toMatchObject([
      { name: 'Guest', paths: ['M0 0'], date: todayStr() },
    ]);
});

test("a colleague's tick or new floor undoes no correction", () => {
  const villa = newVilla(faulty);
  // Older groups have no time of their own.
  const base = { ...villa, subProjects: villa.subProjects.map((sp) => ({ ...sp, updatedAt: '' })) };
  const profile = { ...profileOf(base), client: 'Mehta', amount: '5,000' };
  // The corrections are made before the tick and the new floor, so the other document is the newer
  // one. The client and the name survive only if the profile and the sub-project are judged apart
  // from the document's time.
  const renamed = patchSubProject(withProfile(base, profile), 'house', (sp) => ({
    ...sp,
    name: 'Bungalow A',
  }));
  const ticked = stamped(addFloors(onWall(answer(ticks))(base), 'house', [newFloorV2('First')]));
  for (const doc of [mergeQualityDocs(renamed, ticked), mergeQualityDocs(ticked, renamed)])
    expect(doc).toMatchObject({
      client: 'Mehta',
      cost: { amount: 5000 },
      subProjects: [{ name: 'Bungalow A', floors: [{}, {}] }],
    });
});

test('visits of one day have the same order on every phone', () => {
  const visits = [newCheckInstance('during'), newCheckInstance('during')];
  const [first = visit, second = visit] = visits;
  // The second visit is stored first on purpose: the expected order follows the ids, not the times
  // at which the visits were put in.
  const both = merged(
    (w) => putCheck(w, second),
    (w) => putCheck(w, first),
    wall,
  );
  expect(both && visitsByDate(both).map(({ id }) => id)).toEqual([first.id, second.id]);
});

test('a merge keeps what either copy added, and resolved beats open', () => {
  // Resolving is the earlier change here, so a plain rule of newest wins would open the issue
  // again.
  const resolved = merged((w) => resolveIssue(w, issueId), answer({ remark: 'Worse' }));
  expect(resolved?.openIssues).toMatchObject([{ resolved: true }]);

  const before = newCheckInstance('before');
  expect(
    merged(
      (w) => putCheck(w, before),
      (w) => ({ ...w, name: 'New' }),
    ),
  ).toMatchObject({
    name: 'New',
    beforeCheck: { id: before.id },
  });
});

test('the photos of a defect stay whoever rewords it, until one is deleted', () => {
  const photo = newPhoto('');
  // A deleted photo stays in the answer with a flag. If it were simply removed, joining the lists
  // would bring it back from the other copy.
  const photos = (deleted: boolean) => answer({ photos: [{ ...photo, deleted }] });
  const shown = (segment?: Segment) => segment && segmentPhotos(segment).map(({ id }) => id);
  expect(shown(merged(photos(false), answer({ remark: 'Worse' })))).toEqual([photo.id]);
  expect(shown(merged(photos(true), photos(false)))).toEqual([]);
});

test("a change beats the copy it was made on, though that phone's clock is ahead", () => {
  const theirs = onWall(answer({ remark: 'Worse' }))(newVilla(faulty));
  // The clock is put back 300,000 milliseconds, five minutes, and stands still. The edit made on
  // top of the colleague's copy must still count as newer than that copy, so a stamp cannot rest
  // on the phone's clock alone.
  const fiveMinutesAgo = Date.now() - 300_000;
  vi.spyOn(Date, 'now').mockReturnValue(fiveMinutesAgo);
  const mine = onWall((w) => ({ ...answer({ checked: true })(w), name: 'New' }))(theirs);
  for (const doc of [mergeQualityDocs(mine, theirs), mergeQualityDocs(theirs, mine)]) {
    expect(segmentsOf(doc)).toMatchObject([
      { name: 'New', duringChecks: [{ responses: { [line]: { checked: true } } }] },
    ]);
  }
});

test.each(['before', 'after'] as const)('no later edit undoes an approved %s check', (stage) => {
  const [ticked = '', blank = ''] = stageLines(wall, stage).map(({ id }) => id);
  const check = answerLine(newCheckInstance(stage), ticked, ticks);
  const start = putCheck(wall, check);
  const approve = (w: Segment) => closeCheck(w, stamped({ ...check, note: 'Signed' }), 'Asha');
  const draft = (w: Segment) =>
    putCheck(w, stamped(answerLine(answerLine(check, ticked, unticks), blank, { na: true })));
  for (const segment of [merged(approve, draft, start), merged(draft, approve, start)]) {
    expect(segment).toMatchObject({
      [`${stage}Approved`]: true,
      [`${stage}Check`]: {
        note: 'Signed',
        responses: { [ticked]: ticks, [blank]: { na: false } },
      },
    });
  }
  // A defect noted on a copy that was not approved must still show as an open issue after the
  // approval is merged in.
  const defect = (w: Segment) => putCheck(w, answerLine(check, blank, leans));
  expect(merged(defect, approve, start)?.openIssues).toMatchObject([leans]);
  // Approved on both phones, the check must keep both signers.
  const both = merged(approve, (w) => closeCheck(w, check, 'Imran'), start);
  const signers = (both && findCheck(both, stage)?.signatures) ?? [];
  expect(shownSigners(signers).map(({ name }) => name)).toEqual(['Asha', 'Imran']);
});

test("an issue whose line was ticked does not come back from the cloud's copy", () => {
  // The first copy is unchanged and still lists the issue, so joining the lists alone would bring
  // it back. It goes because the issues are matched against the merged answers.
  expect(merged((w) => w, answer({ checked: true }))?.openIssues).toEqual([]);
});

test('floors that were added together keep their order', () => {
  // With the clock standing still, all the floors are made in the same millisecond, so their ids
  // alone must keep the order. The last 'Ground' in the expected list is the floor the villa
  // already had.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  const names = ['Ground', 'First', 'Second', 'Third', 'Terrace'];
  const doc = addFloors(newVilla(), 'house', names.map(newFloorV2));
  expect(mergeQualityDocs(doc, doc).subProjects[0]?.floors.map(({ name }) => name)).toEqual([
    ...names,
    'Ground',
  ]);
});

test('a deletion beats a later edit, and the last 500 are remembered', () => {
  const base = newVilla(faulty);
  const deleted = deleteNode(base, 'segments', 'wall');
  // The answer is given after the deletion was made, and the wall must be gone all the same.
  expect(segmentsOf(mergeQualityDocs(onWall(answer({ na: true }))(base), deleted))).toEqual([]);

  const buried = (prefix: string, count: number) =>
    [...Array(count).keys()].reduce((doc, n) => addTombstone(doc, 'floors', prefix + n), base);
  // Of a0 to a500, 501 ids, the oldest is dropped, so a1 comes first.
  expect(buried('a', 501).tombstones?.floors[0]).toBe('a1');
  // Joined, there are 700 ids, and the last 500 are a200 to a399 followed by b0 to b299.
  const floors = mergeQualityDocs(buried('a', 400), buried('b', 300)).tombstones?.floors;
  expect([floors?.length, floors?.[0], floors?.at(-1)]).toEqual([500, 'a200', 'b299']);
});

test('an older copy fills empty fields, and its uploaded revision wins', () => {
  const file = { existingCount: 0, fileName: 'plan.pdf', localUri: '', sizeBytes: 1 };
  const [first, second] = [newDrawingRevision(file), newDrawingRevision(file)];
  const holding = (...revisions: (typeof first)[]): ProjectV2 => ({
    ...newVilla(),
    drawings: [{ id: 'f', name: '', titles: [{ id: 't', name: '', revisions }] }],
  });
  const older = { ...holding(first, { ...second, status: 'uploaded' }), client: 'Mehta' };
  // The newer copy knows only the second revision, and as not uploaded. Joining puts that one
  // first, so the expected order also depends on the sort by uploadedAt.
  const doc = mergeQualityDocs(older, stamped({ ...holding(second), name: 'New' }));
  expect(doc).toMatchObject({ name: 'New', client: 'Mehta', drawings: older.drawings });
});

test('reading forgives odd numbers and missing lists, and keeps what a newer app added', () => {
  // JSON writes NaN as null and leaves out undefined, so the parser meets a null quantity and no
  // list at all, and must turn them into 0 and [].
  const odd = Object.assign(newWall(), { totalQty: Number.NaN, duringChecks: undefined });
  const text = JSON.stringify({ ...newVilla(odd), colour: 'red' });
  const doc = documentShape.parse(JSON.parse(text), { mode: 'strip' });
  expect(segmentsOf(doc)).toMatchObject([{ totalQty: 0, duringChecks: [] }]);
  expect(doc).toHaveProperty('colour');
});

test('a tick without a time can be taken back', () => {
  const answers = { [line]: { checked: true } };
  // The answer is put into the stored text by hand, so that it holds a tick and nothing else,
  // neither a time nor verdicts.
  const text = JSON.stringify(newVilla(putCheck(wall, { ...visit, responses: {} })));
  const doc = documentShape.parse(
    JSON.parse(text.replace('"responses":{}', `"responses":${JSON.stringify(answers)}`)),
  );
  expect(segmentsOf(onWall(answer(unticks))(doc))).toMatchObject([
    { duringChecks: [{ responses: { [line]: unticks } }] },
  ]);
});
