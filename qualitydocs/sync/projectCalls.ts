import * as v from '@badrap/valita';
import { setWorkConsumption } from '#/construction/materials/stock';
import { getWbsNodeMaterialPlan } from '#/construction/plan/wbs';
import { resolveNodeMaterials } from '#/construction/plan/workMaterials';
import { resolveWorkIssue } from '#/construction/progress/issues';
import { syncQualityCheck } from '#/construction/progress/snapshots';
import { listWorkLog, logWork } from '#/construction/progress/workLog';
import { inTurn } from '#/platform/inTurn';
import {
  asItStands,
  type CheckCopy,
  type ProjectCall,
  projectCallShape,
  type WorkEntry,
} from '#/qualitydocs/checks/results';
import { uid } from '#/qualitydocs/model/stamps';
import { reload } from '#/shell/data/queries';
import { isRefusal } from '#/shell/errors/failures';
import { showToast } from '#/shell/errors/toast';
import { phoneValue } from '#/shell/storage/phone';
import { signedInUser } from './queues';
import { getProjectV2, listProjectsV2 } from './store';
import { hearColleagues } from './takeIn';

// What a linked document tells its project: work done, copies of checks, resolved issues. Each call
// is written to the phone first and leaves only with an answer. All are safe to send twice.

const waitingShape = v.object({ id: v.string(), user: v.string(), call: projectCallShape });
type Waiting = v.Infer<typeof waitingShape>;
const waiting = phoneValue<Waiting[]>('quality2.projectCalls', v.array(waitingShape), []);

/** What the project made of the calls; the figures are those of a visit's work. */
export type Booked = {
  state: 'waiting' | 'recorded' | 'refused';
  earned: number;
  held: number;
  materials: number;
};
const nothingBooked = (): Booked => ({ state: 'waiting', earned: 0, held: 0, materials: 0 });

/** By call, for the submits that still wait: any running round may be the one that sends theirs. */
const awaited = new Map<string, Booked>();

async function bookWork(entry: WorkEntry, booked: Booked): Promise<void> {
  const { earned, held } = await logWork({ ...entry, source: 'quality' });
  Object.assign(booked, { state: 'recorded', earned, held });
  if (!entry.wbsNodeId || entry.qty <= 0) return;

  const plan = await getWbsNodeMaterialPlan(entry.wbsNodeId);
  const items = resolveNodeMaterials(plan, entry.qty).map(({ material, unit, qty }) => ({
    material,
    unit: unit || null,
    qty,
  }));
  if (items.length === 0) return;
  const { projectId, id: workLogId, date } = entry;
  await setWorkConsumption({ projectId, workLogId, date, items });
  booked.materials = items.length;
}

/** The work went first. Its check may then release it: the line was ticked, or its issue resolved. */
async function bookCheck(snapshot: CheckCopy, booked: Booked): Promise<void> {
  await syncQualityCheck(snapshot);
  if (booked.held <= 0) return;
  const day = await listWorkLog(snapshot.projectId, snapshot.date).catch(() => []);
  booked.held = day.find(({ id }) => id === snapshot.workLogId)?.earned_held ?? booked.held;
}

/** The call as it would be made now: the check may have waited, and colleagues have worked on it. */
async function upToDate(call: ProjectCall): Promise<ProjectCall> {
  if (call.kind === 'resolve') return call;
  const { projectId } = call.kind === 'work' ? call.entry : call.snapshot;
  const linked = (await listProjectsV2()).find((doc) => doc.linkedProjectId === projectId);
  if (!linked) return call;
  await hearColleagues(linked.id);
  const doc = await getProjectV2(linked.id);
  return doc ? asItStands(call, doc) : call;
}

async function send({ id, call: made }: Waiting): Promise<void> {
  const call = await upToDate(made);
  const booked = awaited.get(id) ?? nothingBooked();
  try {
    if (call.kind === 'work') await bookWork(call.entry, booked);
    else if (call.kind === 'check') await bookCheck(call.snapshot, booked);
    else await resolveWorkIssue(call.issueId);
    if (booked.state === 'waiting') booked.state = 'recorded';
  } catch (error) {
    if (!isRefusal(error)) throw error;
    if (booked.state !== 'waiting') return; // the work itself is in
    booked.state = 'refused';
    // Its user was promised that it would follow.
    if (call.kind === 'work' && !awaited.has(id))
      showToast(`${call.entry.title}: visit project me record nahi hui`, 'error');
  }
}

async function nextCall(): Promise<Waiting | undefined> {
  const all = await waiting.get();
  const me = all.length > 0 && (await signedInUser());
  return all.find(({ user }) => user === me);
}

/** Sends the signed-in user's calls in their order, up to the first without an answer. Never fails. */
export const sendProjectCalls = (): Promise<void> =>
  inTurn('project calls', async () => {
    let sent = false;
    try {
      for (let next = await nextCall(); next; next = await nextCall()) {
        const { id } = next;
        await send(next);
        sent = true;
        await waiting.update((all) => all.filter((other) => other.id !== id));
      }
    } catch {
      // It waits for the next round, and so do all behind it.
    }
    if (sent) void reload();
  });

/** Puts calls behind those that wait, and tries to send. Throws when the phone can't keep them. */
export async function tellProject(...calls: ProjectCall[]): Promise<Booked> {
  const booked = nothingBooked();
  const user = await signedInUser();
  if (!user) return booked;
  const added = calls.map((call) => ({ id: uid(), user, call }));
  for (const { id } of added) awaited.set(id, booked);
  try {
    await waiting.update((all) => [...all, ...added]);
    await sendProjectCalls();
    return booked;
  } finally {
    for (const { id } of added) awaited.delete(id);
  }
}
