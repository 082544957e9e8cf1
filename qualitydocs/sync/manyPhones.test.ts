import { expect, test, vi } from 'vitest';
import {
  answerLine,
  closeCheck,
  findCheck,
  isLocked,
  isOpenIssue,
  newCheckInstance,
  openIssues,
  putCheck,
  resolveIssue,
  segmentChecks,
} from '#/qualitydocs/model/checks';
import {
  type LineResponse,
  type ProjectV2,
  type Segment,
  STAGES,
  type Tombstones,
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
import {
  deleteNode,
  newFloorV2,
  newSubProject,
  patchFloor,
  patchSegment,
  patchSubProject,
  segmentsOf,
} from '#/qualitydocs/model/tree';
import { newPhone, newVilla, newWall, newWorld, type Phone } from '#/qualitydocs/testing';
import { pullLinkedDoc } from './pull';
import { pushDirty } from './push';
import { pendingCount } from './queues';
import { changeProjectV2, getProjectV2, saveProjectV2 } from './store';
import { syncNow } from './syncNow';

/** Every node of a document as the ids on the way to it, joined by "/". */
const paths = (doc?: ProjectV2 | null): string[] => {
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
  return [...(tree ?? []), ...(drawings ?? [])].sort();
};

/** What a visit says beside its answers. */
const visitsOf = (doc?: ProjectV2 | null) =>
  doc
    ? segmentsOf(doc).flatMap((segment) =>
        segment.duringChecks.map((visit) => ({ ...visit, responses: {} })),
      )
    : [];

/** The answers of an activity, each by the id that its issue would have. */
const answersOf = (segment: Segment) =>
  new Map<string, LineResponse>(
    segmentChecks(segment).flatMap((check) =>
      Object.entries(check.responses).map(([line, answer]) => [`${check.id}:${line}`, answer]),
    ),
  );

/** What an activity shows as open: the issue, with the remark and photos of its point. */
const defectsOf = (segment: Segment) => {
  const points = STAGES.flatMap((stage) => stageLines(segment, stage).map(({ id }) => id));
  return openIssues(segment)
    .filter(({ itemId }) => points.includes(itemId))
    .map(({ id }) => [id, answersOf(segment).get(id)?.remark])
    .sort();
};

const dice = (below: number) => Math.floor(Math.random() * below);
const oneOf = <T>(list: T[] = []) => list[dice(list.length)];

const ANSWERS: Partial<LineResponse>[] = [
  { checked: true, na: false },
  { checked: false, na: true },
  { checked: false, na: false },
  { remark: '' },
];

/** Answers, approves, resolves, or edits the points of one activity. */
function randomCheck(segment: Segment): Segment {
  const stage = oneOf([...STAGES]) ?? 'during';
  const line = oneOf(stageLines(segment, stage));
  const issue = oneOf(openIssues(segment));
  const roll = dice(12);
  if (roll === 0 && issue) return resolveIssue(segment, issue.id);
  if (roll < 3) return addStageLine(segment, stage, 'Cover');
  if (roll === 3 && line) return moveStageLine(segment, stage, line.id, 1);
  if (roll === 4 && line) return deleteStageLine(segment, stage, line.id);

  const check =
    findCheck(segment, stage, oneOf(segment.duringChecks)?.id) ??
    newCheckInstance(stage, stage === 'during' ? undefined : `${segment.id}-${stage}`);
  if (!line || isLocked(segment, stage)) return segment;
  if (roll === 5) return closeCheck(segment, check, 'Asha');
  const { photos = [] } = check.responses[line.id] ?? {};
  const defect = { checked: false, na: false, remark: `Leans ${dice(1000)}` };
  const photographed = { ...defect, photos: [...photos, newPhoto('')] };
  return putCheck(
    segment,
    answerLine(check, line.id, oneOf([defect, photographed, ...ANSWERS]) ?? defect),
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
  if (!floor || roll < 9) {
    return patchSubProject(doc, sp.id, (s) => ({ ...s, floors: [...s.floors, newFloorV2('Up')] }));
  }
  if (!segment || roll < 11) {
    return patchFloor(doc, sp.id, floor.id, (f) => ({
      ...f,
      segments: [...f.segments, newWall()],
    }));
  }
  if (roll > 19) return patchSegment(doc, sp.id, floor.id, segment.id, randomCheck);
  const visit = (roll < 17 && oneOf(segment.duringChecks)) || newCheckInstance('during');
  const changed = { ...visit, qtyCovered: dice(1000), note: `${dice(1000)}` };
  return patchSegment(doc, sp.id, floor.id, segment.id, (s) => putCheck(s, changed));
}

test('phones that edit, lose the network, die and sync in any order end alike, with all that was saved', {
  timeout: 120_000,
}, async () => {
  const world = newWorld();
  let [seed, clock] = [0, Date.now()];
  vi.spyOn(Date, 'now').mockImplementation(() => ++clock);
  vi.spyOn(Math, 'random').mockImplementation(() => {
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  });

  for (let round = 1; round <= 1000; round++) {
    seed = round * 7919;
    const phones = ['asha', 'imran', 'ravi'].slice(dice(2)).map(newPhone);
    const on = async <T>(phone: Phone, work: () => Promise<T>) => {
      world.phone = phone;
      return work();
    };
    // What any phone ever had on its disk.
    const saved = new Set<string>();
    const deleted = new Set<string>();
    const newest = new Map<string, ReturnType<typeof visitsOf>[number]>();
    const answers = new Map<string, { of: string; answer: LineResponse }>();
    const resolved = new Set<string>();
    const remember = (doc?: ProjectV2 | null) => {
      for (const path of paths(doc)) saved.add(path);
      for (const id of Object.values(doc?.tombstones ?? {}).flat()) deleted.add(id);
      for (const visit of visitsOf(doc)) {
        if (visit.updatedAt > (newest.get(visit.id)?.updatedAt ?? '')) newest.set(visit.id, visit);
      }
      for (const segment of doc ? segmentsOf(doc) : []) {
        for (const issue of segment.openIssues) if (issue.resolved) resolved.add(issue.id);
        for (const [id, answer] of answersOf(segment))
          if (answer.updatedAt > (answers.get(id)?.answer.updatedAt ?? ''))
            answers.set(id, { of: segment.id, answer });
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
      if (dice(3) > 0 || !theirs || !row) return;
      const doc = { ...randomEdit(theirs), updatedAt: new Date(Date.now() + 5).toISOString() };
      world.rows.set('villa', { ...row, at: doc.updatedAt, json: JSON.stringify(doc) });
      remember(doc);
    };

    for (let step = 0; step < 20; step++) {
      world.phone = oneOf(phones) ?? world.phone;
      world.phone.online = dice(4) > 0;
      world.phone.writesLeft = dice(5) === 0 ? dice(3) : Number.POSITIVE_INFINITY;
      const roll = dice(10);
      if (roll < 6) {
        let made: string[] = [];
        const stored = await changeProjectV2('villa', (doc) => {
          const edited = randomEdit(doc);
          made = paths(edited);
          return edited;
        });
        if (stored) for (const path of made) saved.add(path);
      } else await (roll < 9 ? syncNow() : pullLinkedDoc('villa'));
      remember(await getProjectV2('villa'));
    }

    world.meanwhile = async () => {};
    for (const phone of phones) {
      Object.assign(phone, { online: true, writesLeft: Number.POSITIVE_INFINITY });
      await on(phone, () => pushDirty(phone.user));
    }
    const alive = [...saved]
      .filter((path) => !path.split('/').some((id) => deleted.has(id)))
      .sort();
    for (const phone of phones) {
      const doc = await on(phone, () => pullLinkedDoc('villa'));
      expect(paths(doc), `round ${round}`).toEqual(alive);
      expect(visitsOf(doc), `round ${round}`).toEqual(
        visitsOf(doc).map(({ id }) => newest.get(id)),
      );
      // A defect lasts until its own line is answered later, or somebody resolves it.
      for (const segment of doc ? segmentsOf(doc) : []) {
        const open = [...answers].flatMap(([id, { of, answer }]) =>
          of === segment.id && isOpenIssue(answer) && !resolved.has(id)
            ? [[id, answer.remark]]
            : [],
        );
        expect(defectsOf(segment), `round ${round}`).toEqual(open.sort());
      }
      expect(await pendingCount()).toBe(0);
    }
    vi.clearAllMocks();
  }
});
