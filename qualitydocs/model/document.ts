import * as v from '@badrap/valita';

// The records of a quality document. They come from the phone's store and from other members'
// phones, so reading is lenient: one missing list or odd number must not cost a whole document.

const text = v
  .string()
  .nullable()
  .optional()
  .map((value) => value ?? '');
const textOrNull = v
  .string()
  .nullable()
  .optional(() => null);
const number = v
  .unknown()
  .optional()
  .map((value) => Number(value) || 0);
const flag = v.boolean().optional(() => false);
const list = <T>(item: v.Type<T>) => v.array(item).optional((): T[] => []);
const maybe = <T>(shape: v.Type<T>) =>
  v
    .union(
      shape,
      v.null().map(() => undefined),
    )
    .optional();

/** What is deleted inside an activity stays in its list, so that no older copy brings it back. */
const deleted = maybe(v.boolean());

export const STAGES = ['before', 'during', 'after'] as const;
const stage = v.union(v.literal('before'), v.literal('during'), v.literal('after'));

export { stage as stageShape };
export type Stage = v.Infer<typeof stage>;

export const signatureShape = v.object({
  role: text,
  name: text,
  designation: text,
  date: text,
  /** One SVG path for each stroke of the pen. */
  paths: list(v.string()),
  /** Width and height of the box in which the strokes are drawn; 400 by 90 without it. */
  vb: maybe(v.tuple([v.number(), v.number()])),
});
export type Signature = v.Infer<typeof signatureShape>;

/** Who signs a check. Two members may sign apart, so each signature has an identity of its own. */
const signer = signatureShape
  .extend({ id: text, deleted, updatedAt: text })
  .map((one) => ({ ...one, id: one.id || one.name }));
export type Signer = v.Infer<typeof signer>;

export const photoShape = v.object({
  id: v.string(),
  /** The file on the phone that took the photo. */
  localUri: text,
  driveFileId: textOrNull,
  driveLink: textOrNull,
  status: v.union(v.literal('queued'), v.literal('uploaded')),
  /** "drive", or "storage" when `driveLink` is the picture's own address. */
  backend: maybe(v.string()),
  takenAt: text,
  deleted,
});
export type Photo = v.Infer<typeof photoShape>;

export const verdictShape = v.object({
  id: v.string(),
  /** When the line passed or failed; of one that was taken back, when that was. */
  at: text,
  /** How the line passed. Without it the line failed, as `remark` says. */
  passed: maybe(v.union(v.literal('checked'), v.literal('na'))),
  remark: maybe(v.string()),
  /** It stood when its check was approved. */
  signed: maybe(v.boolean()),
  deleted,
});
export type Verdict = v.Infer<typeof verdictShape>;

/** `checked`, `na` and `remark` follow from the verdicts; see `answers.ts`. */
const lineResponse = v
  .object({
    checked: flag,
    na: flag,
    remark: text,
    photos: list(photoShape),
    /** Of the last tick, N/A or remark: a photo doesn't count. */
    updatedAt: text,
    verdicts: maybe(v.array(verdictShape)),
  })
  .map(({ verdicts, ...answer }) => ({ ...answer, verdicts: verdicts ?? firstVerdict(answer) }));
export type LineResponse = v.Infer<typeof lineResponse>;

/** Older copies have the answer alone. */
function firstVerdict(answer: {
  checked: boolean;
  na: boolean;
  remark: string;
  updatedAt: string;
}): Verdict[] {
  const { checked, na, remark, updatedAt: at } = answer;
  const passed = checked ? 'checked' : na ? 'na' : undefined;
  return passed || remark.trim() ? [{ id: `first ${at}`, at, passed, remark }] : [];
}

const check = v
  .object({
    id: v.string(),
    stage,
    date: text,
    /** By the id of the line; a line without an entry is unanswered. */
    responses: v.record(lineResponse).optional((): Record<string, LineResponse> => ({})),
    qtyCovered: number,
    /** When the quantity was typed: it is money, and no other change may take it along. */
    qtyAt: text,
    note: text,
    coverage: maybe(v.string()),
    signatures: list(signer),
    /** Of the last change to what has no time of its own. */
    updatedAt: text,
  })
  .map((one) => ({ ...one, qtyAt: one.qtyAt || (one.qtyCovered ? one.updatedAt : '') }));
export type CheckInstance = v.Infer<typeof check>;

const issue = v.object({
  /** "<check id>:<line id>" */
  id: v.string(),
  stage,
  itemId: text,
  itemText: text,
  raisedInCheckId: text,
  raisedAt: text,
  remark: text,
  resolved: flag,
  resolvedAt: textOrNull,
  resolutionRemark: text,
});
export type Issue = v.Infer<typeof issue>;

const stageItem = v.object({
  id: v.string(),
  text,
  method: maybe(v.string()),
  tolerance: maybe(v.string()),
  deleted,
  /** Of its last change; empty until then. */
  updatedAt: text,
});
export type StageItem = v.Infer<typeof stageItem>;

const stageLines = v.object({
  label: maybe(v.string()),
  items: list(stageItem),
  /** When their order last changed. */
  updatedAt: text,
});
const level = v.union(v.literal('basic'), v.literal('advanced'));
export type Level = v.Infer<typeof level>;

/** One work activity, with its own copy of a template's lines. */
const segment = v.object({
  id: v.string(),
  name: text,
  checklistId: text,
  checklistTitle: text,
  icon: text,
  level,
  stages: v.object({ before: stageLines, during: stageLines, after: stageLines }),
  qtyUnit: text,
  totalQty: number,
  wbsNodeId: textOrNull,
  wbsNodeName: textOrNull,
  beforeCheck: check.nullable().optional(() => null),
  duringChecks: list(check),
  afterCheck: check.nullable().optional(() => null),
  /** All issues, the resolved ones too. */
  openIssues: list(issue),
  beforeApproved: flag,
  afterApproved: flag,
  order: number,
  updatedAt: text,
});
export type Segment = v.Infer<typeof segment>;

const floor = v.object({ id: v.string(), name: text, segments: list(segment), updatedAt: text });
export type FloorV2 = v.Infer<typeof floor>;

const subProject = v.object({ id: v.string(), name: text, floors: list(floor), updatedAt: text });
export type SubProject = v.Infer<typeof subProject>;

const revision = v.object({
  id: v.string(),
  label: text,
  fileName: text,
  localUri: text,
  driveFileId: textOrNull,
  driveLink: textOrNull,
  sizeBytes: number,
  status: v.union(v.literal('queued'), v.literal('uploaded'), v.literal('failed')),
  uploadedAt: text,
});
export type DrawingRevision = v.Infer<typeof revision>;

const title = v.object({ id: v.string(), name: text, revisions: list(revision) });
export type DrawingTitle = v.Infer<typeof title>;

const folder = v.object({ id: v.string(), name: text, titles: list(title) });
export type DrawingFolder = v.Infer<typeof folder>;

const ids = list(v.string());
const tombstones = v.object({ subProjects: ids, floors: ids, segments: ids, drawingFolders: ids });
/** The ids of what was deleted, oldest first, so that no other phone's copy brings it back. */
export type Tombstones = v.Infer<typeof tombstones>;

const knownFields = v.object({
  id: v.string(),
  name: text,
  projectType: text,
  location: text,
  client: text,
  date: text,
  completionDate: maybe(v.string()),
  cost: maybe(v.object({ amount: number, currency: text })),
  geo: maybe(
    v.object({
      label: text,
      lat: maybe(v.number()),
      lng: maybe(v.number()),
      mapLink: maybe(v.string()),
    }),
  ),
  drawings: maybe(v.array(folder)),
  driveFolderId: maybe(v.string()),
  subProjects: list(subProject),
  tombstones: maybe(tombstones),
  /** The project whose members share this document; a stand-alone document has none. */
  linkedProjectId: maybe(v.string()),
  schemaVersion: v.number(),
  updatedAt: text,
  /** When name, type, place, client, dates or cost last changed. */
  profileAt: text,
  deleted: maybe(v.boolean()),
});
export type ProjectV2 = v.Infer<typeof knownFields>;

/** Fields that a newer app has added at the top are kept: this phone uploads the whole again. */
export const documentShape = v.record().chain((fields): v.ValitaResult<ProjectV2> => {
  const known = knownFields.try(fields, { mode: 'strip' });
  return known.ok ? v.ok({ ...fields, ...known.value }) : known;
});
