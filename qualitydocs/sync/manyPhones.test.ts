/*
 * Plays 1000 rounds in which two or three phones edit, sync and pull one document at random, then
 * checks that they end with the same content. Alongside the phones, each round keeps its own
 * record of what was seen on a phone or in another member's upload: paths, deleted ids,
 * corrections, signers and verdicts. At the end of a round the phones go online and push one after
 * another; only then is the document pulled on each and compared with that record. Time and dice
 * are replaced by a counter and a seeded generator, which the random edits use too.
 */
import { expect, test, vi } from 'vitest';
import {
  answerLine,
  closeCheck,
  findCheck,
  isLocked,
  newCheckInstance,
  openIssues,
  putCheck,
  resolveIssue,
  segmentChecks,
  withQuantity,
} from '#/qualitydocs/model/checks';
import {
  type LineResponse,
  type ProjectV2,
  type Segment,
  STAGES,
  type Tombstones,
  type Verdict,
} from '#/qualitydocs/model/document';
import {
  newDrawingFolder,
  newDrawingRevision,
  newDrawingTitle,
} from '#/qualitydocs/model/drawings';
import { newPhoto } from '#/qualitydocs/model/photos';
import {
  addStageLine,
  deleteStageLine,
  moveStageLine,
  stageLines,
} from '#/qualitydocs/model/segment';
import { stamped } from '#/qualitydocs/model/stamps';
import { newVilla, newWall } from '#/qualitydocs/model/testing';
import {
  deleteNode,
  newFloorV2,
  newSubProject,
  patchFloor,
  patchSegment,
  patchSubProject,
  segmentsOf,
} from '#/qualitydocs/model/tree';
import { newPhone, newWorld, type Phone } from '#/qualitydocs/testing';
import { pullLinkedDoc } from './pull';
import { pushDirty } from './push';
import { pendingCount } from './queues';
import { changeProjectV2, getProjectV2, saveProjectV2 } from './store';
import { syncNow } from './syncNow';

/** Every node of a document as the ids on the way to it, joined by "/". */
const paths = (doc?: ProjectV2 | null): string[] => {
  // `under('a', ['b', 'b/c'])` gives a, a/b and a/b/c: each level puts its own id before the
  // finished paths from below.
  const under = (id: string, below: string[]) => [id, ...below.map((path) => `${id}/${path}`)];
  const ids = (nodes: { id: string }[]) => nodes.map(({ id }) => id);
  const tree = doc?.subProjects.flatMap((sp) =>
    under(
      sp.id,
      sp.floors.flatMap((floor) =>
        under(
          floor.id,
          floor.segments.flatMap((segment) => under(segment.id, ids(segment.duringChecks))),
        ),
      ),
    ),
  );
  const drawings = doc?.drawings?.flatMap((folder) =>
    under(
      folder.id,
      folder.titles.flatMap((title) => under(title.id, ids(title.revisions))),
    ),
  );
  // Sorted, so that copies which hold the same nodes in another order count as equal.
  return [...(tree ?? []), ...(drawings ?? [])].sort();
};

const checksOf = (doc?: ProjectV2 | null) => (doc ? segmentsOf(doc).flatMap(segmentChecks) : []);

/** What is corrected is a name, a quantity or a place, and holds the time of its edit. */
const correctionsOf = (doc?: ProjectV2 | null): [string, number][] => [
  ...(doc?.subProjects ?? []).map(({ id, name }): [string, number] => [id, Number(name) || 0]),
  ...checksOf(doc).flatMap(({ id, qtyCovered, coverage }): [string, number][] => [
    [`${id} quantity`, qtyCovered],
    [`${id} place`, Number(coverage) || 0],
  ]),
];

const signersOf = (doc?: ProjectV2 | null) =>
  checksOf(doc).flatMap(({ id, signatures }) =>
    signatures.filter(({ name }) => name).map((signer) => `${id}/${signer.id}`),
  );

/** What an activity shows as open: the issue, with the remark of its point. */
const defectsOf = (segment: Segment) => {
  const points = STAGES.flatMap((stage) => stageLines(segment, stage).map(({ id }) => id));
  // Keyed by check and line, the form in which an issue's id names its point.
  const remarks = new Map(
    segmentChecks(segment).flatMap((check) =>
      Object.entries(check.responses).map(([line, { remark }]) => [`${check.id}:${line}`, remark]),
    ),
  );
  return openIssues(segment)
    .filter(({ itemId }) => points.includes(itemId))
    .map(({ id }) => [id, remarks.get(id)])
    .sort();
};

const dice = (below: number) => Math.floor(Math.random() * below);
/**
 * Undefined for an empty or missing list, which the callers take as nothing to work on.
 */
const oneOf = <T>(list: T[] = []) => list[dice(list.length)];

/** What a user does to a line: each move is one change after the other. */
const MOVES: (() => Partial<LineResponse>[])[] = [
  () => [{ checked: false, na: false, remark: `Leans ${dice(1000)}` }],
  () => [{ photos: [newPhoto('')] }],
  () => [{ checked: true, na: false }],
  () => [{ checked: false, na: true }],
  () => [{ checked: false, na: false }],
  () => [{ remark: '' }],
  () => [{ checked: true }, { checked: false }],
];

/** Answers, approves, resolves, or edits the points of one activity. */
function randomCheck(segment: Segment): Segment {
  const stage = oneOf([...STAGES]) ?? 'during';
  const line = oneOf(stageLines(segment, stage));
  const issue = oneOf(openIssues(segment));
  // 0 resolves an issue, or adds a point when none is open; 1 and 2 add; 3 moves; 4 deletes; 5
  // closes the check; 6 to 11 answer a line. Without a line, 3 and above change nothing.
  const roll = dice(12);
  if (roll === 0 && issue) return resolveIssue(segment, issue.id);
  if (roll < 3) return addStageLine(segment, stage, 'Cover');
  if (roll === 3 && line) return moveStageLine(segment, stage, line.id, 1);
  if (roll === 4 && line) return deleteStageLine(segment, stage, line.id);

  // Before and after checks take an id made from the segment's, so two phones that each start one
  // mean the same check. A visit is given no id here.
  const check =
    findCheck(segment, stage, oneOf(segment.duringChecks)?.id) ??
    newCheckInstance(stage, stage === 'during' ? undefined : `${segment.id}-${stage}`);
  if (!line || isLocked(segment, stage)) return segment;
  if (roll === 5) return closeCheck(segment, check, 'Asha');
  const moves = oneOf(MOVES)?.() ?? [];
  return putCheck(
    segment,
    moves.reduce((changed, patch) => answerLine(changed, line.id, patch), check),
  );
}

/** Something that a member might do to this copy. */
function randomEdit(doc: ProjectV2): ProjectV2 {
  const sp = oneOf(doc.subProjects);
  const floor = oneOf(sp?.floors);
  const segment = oneOf(floor?.segments);
  const folder = oneOf(doc.drawings);
  const roll = dice(40);

  const doomed: [keyof Tombstones, { id: string } | undefined][] = [
    ['subProjects', sp],
    ['floors', floor],
    ['segments', segment],
    ['drawingFolders', folder],
  ];
  const [kind, node] = oneOf(doomed) ?? [];
  // Rolls 0 and 1 delete, but with nothing there to delete they fall through and add a drawing
  // folder.
  if (roll < 2 && kind && node) return deleteNode(doc, kind, node.id);
  if (roll < 6) {
    if (!folder || roll < 3) {
      const added = { ...newDrawingFolder('Plans'), titles: [newDrawingTitle('Plan')] };
      return { ...doc, drawings: [...(doc.drawings ?? []), added] };
    }
    const file = { existingCount: 0, fileName: 'plan.pdf', localUri: '', sizeBytes: 1 };
    for (const title of folder.titles) title.revisions.push(newDrawingRevision(file));
    return doc;
  }
  if (!sp || roll < 7) return { ...doc, subProjects: [...doc.subProjects, newSubProject('Wing')] };
  // The name is the time, so a later correction holds the larger number and `correctionsOf` can
  // read it back.
  if (roll === 7) return patchSubProject(doc, sp.id, (s) => ({ ...s, name: `${Date.now()}` }));
  if (!floor || roll < 9) {
    return patchSubProject(doc, sp.id, (s) => ({ ...s, floors: [...s.floors, newFloorV2('Up')] }));
  }
  if (!segment || roll < 11) {
    return patchFloor(doc, sp.id, floor.id, (f) => ({
      ...f,
      segments: [...f.segments, newWall()],
    }));
  }
  // 20 to 39, half of all rolls, work on the checks of a segment; 11 to 19 go on to correct or add
  // a visit.
  if (roll > 19) return patchSegment(doc, sp.id, floor.id, segment.id, randomCheck);
  // 11 to 16 take an existing visit when there is one; 17 to 19 always add a new one. An odd roll
  // then sets its quantity, an even one its place.
  const visit = (roll < 17 && oneOf(segment.duringChecks)) || newCheckInstance('during');
  const changed =
    roll % 2 ? withQuantity(visit, Date.now()) : stamped({ ...visit, coverage: `${Date.now()}` });
  return patchSegment(doc, sp.id, floor.id, segment.id, (s) => putCheck(s, changed));
}

test('phones that edit, lose the network, die and sync in any order end alike, with all that was saved', {
  timeout: 120_000,
}, async () => {
  const world = newWorld();
  let [seed, clock] = [0, Date.now()];
  // Each call gives a time one millisecond later than the last, so two times read from it are
  // never equal.
  vi.spyOn(Date, 'now').mockImplementation(() => ++clock);
  vi.spyOn(Math, 'random').mockImplementation(() => {
    // For round 1 the seed 7919 becomes 382258049, and dividing gives about 0.178. The seed stays
    // above 0 and below the modulus, so the result stays below 1 and `dice` inside its range.
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  });

  for (let round = 1; round <= 1000; round++) {
    // Seeded by the round's own number, so its rolls do not hang on how many the earlier rounds
    // made.
    seed = round * 7919;
    const phones = ['asha', 'imran', 'ravi'].slice(dice(2)).map(newPhone);
    const on = async <T>(phone: Phone, work: () => Promise<T>) => {
      world.phone = phone;
      return work();
    };
    // What any phone ever had on its disk.
    const saved = new Set<string>();
    const deleted = new Set<string>();
    const corrections = new Map<string, number>();
    const signers = new Set<string>();
    const verdicts = new Map<string, Verdict & { issue: string; of: string }>();
    const resolved = new Set<string>();
    const remember = (doc?: ProjectV2 | null) => {
      for (const path of paths(doc)) saved.add(path);
      for (const id of Object.values(doc?.tombstones ?? {}).flat()) deleted.add(id);
      for (const [what, time] of correctionsOf(doc))
        corrections.set(what, Math.max(time, corrections.get(what) ?? 0));
      for (const signer of signersOf(doc)) signers.add(signer);
      for (const segment of doc ? segmentsOf(doc) : []) {
        for (const issue of segment.openIssues) if (issue.resolved) resolved.add(issue.id);
        for (const check of segmentChecks(segment))
          for (const [line, answer] of Object.entries(check.responses))
            for (const verdict of answer.verdicts) {
              const issue = `${check.id}:${line}`;
              // An unsigned verdict gives way to a newer or a signed one; a signed one only to
              // another signed.
              const known = verdicts.get(`${issue} ${verdict.id}`);
              // What was approved can't be taken back.
              if (!known || verdict.signed || (!known.signed && verdict.at > known.at))
                verdicts.set(`${issue} ${verdict.id}`, { ...verdict, issue, of: segment.id });
            }
      }
    };

    world.rows.clear();
    world.meanwhile = async () => {};
    const villa = newVilla();
    for (const phone of phones) await on(phone, () => saveProjectV2(villa));

    // While an upload is on its way, the network may go, or another member's upload land first.
    world.meanwhile = async () => {
      const [theirs, row] = [world.inCloud('villa'), world.rows.get('villa')];
      if (dice(8) === 0) world.phone.online = false;
      // Two times in three nothing else happens; otherwise another member's edit replaces the row,
      // once there is one.
      if (dice(3) > 0 || !theirs || !row) return;
      const doc = { ...randomEdit(theirs), updatedAt: new Date(Date.now() + 5).toISOString() };
      world.rows.set('villa', { ...row, at: doc.updatedAt, json: JSON.stringify(doc) });
      remember(doc);
    };

    for (let step = 0; step < 20; step++) {
      world.phone = oneOf(phones) ?? world.phone;
      world.phone.online = dice(4) > 0;
      // About one step in five lets the phone write only 0, 1 or 2 times more; the others set no
      // limit.
      world.phone.writesLeft = dice(5) === 0 ? dice(3) : Number.POSITIVE_INFINITY;
      const roll = dice(10);
      if (roll < 6) {
        let made: string[] = [];
        const stored = await changeProjectV2('villa', (doc) => {
          const edited = randomEdit(doc);
          made = paths(edited);
          return edited;
        });
        // An edit that was not stored is owed to nobody, so its nodes are not expected later.
        if (stored) for (const path of made) saved.add(path);
      } else await (roll < 9 ? syncNow() : pullLinkedDoc('villa'));
      remember(await getProjectV2('villa'));
    }

    world.meanwhile = async () => {};
    for (const phone of phones) {
      Object.assign(phone, { online: true, writesLeft: Number.POSITIVE_INFINITY });
      await on(phone, () => pushDirty(phone.user));
    }
    // A deleted id takes with it each path it stands in: without floor f, both s/f and s/f/w go.
    const alive = [...saved]
      .filter((path) => !path.split('/').some((id) => deleted.has(id)))
      .sort();
    for (const phone of phones) {
      const doc = await on(phone, () => pullLinkedDoc('villa'));
      expect(paths(doc), `round ${round}`).toEqual(alive);
      for (const [what, time] of correctionsOf(doc))
        expect(time, `round ${round}, ${what}`).toBe(corrections.get(what));
      const checks = checksOf(doc).map(({ id }) => id);
      // Signers of a check that is gone are not expected; the check's id is the first part of the
      // path.
      expect(signersOf(doc).sort(), `round ${round}`).toEqual(
        [...signers].filter((path) => checks.includes(path.split('/')[0] ?? '')).sort(),
      );
      // A defect lasts until its line passes later, or somebody resolves it.
      const last = new Map<string, Verdict & { of: string }>();
      // Keeps the latest verdict of each issue, passing over those marked deleted; on equal times
      // the one met later wins.
      for (const { issue, ...verdict } of verdicts.values())
        if (!verdict.deleted && verdict.at >= (last.get(issue)?.at ?? '')) last.set(issue, verdict);
      for (const segment of doc ? segmentsOf(doc) : []) {
        // Open means that the last verdict failed with a remark and nobody resolved the issue; a
        // failure without a remark is no defect.
        const open = [...last].flatMap(([id, { of, passed, remark }]) =>
          of === segment.id && !passed && remark && !resolved.has(id) ? [[id, remark]] : [],
        );
        expect(defectsOf(segment), `round ${round}`).toEqual(open.sort());
      }
      expect(await pendingCount()).toBe(0);
    }
    // Clears the recorded calls but keeps the clock and the dice in place.
    vi.clearAllMocks();
  }
});
