/*
 * Loads a project's log entries for one date along with that day's quality checks, the open issues
 * and the plan, and turns them into text for display. `workDayOf` and `reloadWorkDay` belong
 * together through the key 'workDay'. The other functions fetch nothing: they work on the lists
 * that a loaded day holds, so the same checks and plan serve every entry.
 */
import { getWbsClientView, type WbsClientRow, type WbsNode } from '#/construction/plan/wbs';
import { formatQty } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { query, reload } from '#/shell/data/queries';
import { listWorkIssues } from './issues';
import { galleryPhotos, listQualityChecks, type SyncedCheck } from './snapshots';
import { listWorkLog, type WorkLogEntry } from './workLog';

export type WorkDay = Awaited<ReturnType<typeof loadWorkDay>>;

/** One answer, so that the section is drawn once. Only the entries must be there. */
async function loadWorkDay(projectId: string, date: string) {
  // A rejected log rejects the whole day. The other three become null, not an empty list, so that
  // `whole` can tell a failed load from one that found nothing: `[]` is truthy. The issues are
  // asked for by status alone, not by date.
  const [entries, checks, issues, plan] = await Promise.all([
    listWorkLog(projectId, date),
    listQualityChecks(projectId, { day: date }).catch(() => null),
    listWorkIssues(projectId, { status: 'open' }).catch(() => null),
    getWbsClientView(projectId).catch(() => null),
  ]);
  return {
    entries,
    checks: checks ?? [],
    issues: issues ?? [],
    plan: plan ?? [],
    whole: !!(checks && issues && plan),
  };
}
export const workDayOf = query('workDay', loadWorkDay);
export const reloadWorkDay = () => reload('workDay');

/** What the checks tell of a segment. */
export function segmentOf(checks: readonly SyncedCheck[], ref: string | null) {
  // Without a ref nothing matches, or checks that have no segment would count as one. Name and
  // floor may come from different checks, each from the first that has it.
  const own = ref ? checks.filter((check) => check.segment_ref === ref) : [];
  return {
    name: own.find((check) => check.segment_name)?.segment_name,
    floor: own.find((check) => check.floor_name)?.floor_name,
    photos: galleryPhotos(own),
  };
}

/**
 * Never negative: 12 done of 10 leaves 0.
 */
const leftOf = (node: Pick<WbsNode, 'total_qty' | 'qty_done'>) =>
  Math.max(node.total_qty - node.qty_done, 0);

/** The lines around an entry's title: its place in the plan, how far that is, and the rest. */
export function describeEntry(
  entry: WorkLogEntry,
  plan: readonly WbsClientRow[],
  floor?: string | null,
) {
  const node = plan.find(({ id }) => id === entry.wbs_node_id);
  const stage = plan.find(({ id }) => id === node?.parent_id);
  const unit = node?.qty_unit || entry.unit;
  // With 8 of 20 done the last part says 12. Without a measured node this is empty, and `facts`
  // shows the entry's own quantity instead.
  const progress =
    node && node.total_qty > 0
      ? joined(
          `Aaj: ${formatQty(entry.qty, unit)}`,
          `Total: ${formatQty(node.qty_done)}/${formatQty(node.total_qty, unit)}`,
          `Bacha: ${formatQty(leftOf(node), unit)}`,
        )
      : '';
  return {
    position: [floor, stage?.name, node?.name].filter(Boolean).join(' › '),
    progress,
    facts: joined(
      !progress && entry.qty > 0 && formatQty(entry.qty, entry.unit),
      entry.location,
      entry.source === 'quality' ? 'from Quality' : 'manual',
    ),
  };
}

/**
 * The nodes that work can count towards, the finished ones last. Namesakes tell their floor or stage, or
 * value would go astray.
 */
export function nodeChoices(plan: readonly WbsNode[]) {
  // Comparing signs makes just two groups, some left and none left, and the stable sort keeps the
  // plan's order within each. `filter` has made a new array, so the caller's plan isn't reordered.
  const measured = plan
    .filter((node) => node.total_qty > 0)
    .sort((a, b) => Math.sign(leftOf(b)) - Math.sign(leftOf(a)));
  const stageOf = (node: WbsNode) => plan.find(({ id }) => id === node.parent_id) ?? node;
  return measured.map((node) => {
    const { floor_label, name } = stageOf(node);
    const twins = measured.filter((other) => other !== node && other.name === node.name);
    // Floors alone tell twins apart unless two share one; then the stage's name is added.
    const onOneFloor = twins.some((twin) => stageOf(twin).floor_label === floor_label);
    const where = twins.length > 0 && [floor_label, onOneFloor && name].filter(Boolean).join(', ');
    return {
      key: node.id,
      label: joined(node.name, where, `${formatQty(leftOf(node), node.qty_unit)} left`),
      unit: node.qty_unit,
    };
  });
}
