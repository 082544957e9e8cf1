/*
 * Draws the lines of the plan's list: a stage with its totals, an activity with its buttons, and
 * the row of buttons that ends a stage. Adding, editing, folding and reordering go up through
 * callbacks, while deletion is run here by one hook that stages and activities share. Amounts are
 * read from the nodes and only formatted, with the `money` function that is passed in.
 */
import { agreementErr } from '#/construction/agreement/wording';
import { OnFloor, StageHead } from '#/construction/plan/lines';
import { addShares, doneOfTotal, percentDone, type StageGroup } from '#/construction/plan/stages';
import { deleteWbsNode, type WbsNode } from '#/construction/plan/wbs';
import { formatPercent } from '#/i18n/numbers';
import { counted, joined } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import { IconButton, Inline, Stack, TextButton, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';

type Money = (amount: number) => string;
type WithNode = (node: WbsNode) => void;

/**
 * A node without a parent is a stage, so only then does the question mention the work activities
 * as well.
 */
const useDeletion = ({ id, name, parent_id }: WbsNode) =>
  useAction(() => deleteWbsNode(id), {
    confirm: {
      title: 'Delete?',
      message: `Delete "${name}"${parent_id ? '' : ' and its work activities'}?`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Could not delete',
    explain: agreementErr,
  });

export function StageLine(
  props: StageGroup & { open: boolean; money: Money; setOpen: (id: string, open: boolean) => void },
) {
  const { stage, activities, open, money, setOpen } = props;
  // `ok` is tested before `over`, and with neither the sum stands alone. Activities of 60 and 50
  // percent add up to 110, which is shown as a warning with "over 100%".
  const { sum, ok, over } = addShares(activities);
  // A stage that has activities shows their total. One without shows the hint about entries and
  // earnings instead, unless it has a quantity of its own.
  const divided = activities.length > 0;
  const facts = joined(
    stage.floor_label,
    money(stage.amount),
    divided && counted(activities.length, 'activity', 'activities'),
  );
  // The facts stand on a floor line when the stage has a floor, and as plain muted text otherwise.
  // Progress appears only once there is a total quantity and some of it is done, so an untouched
  // stage shows no 0%.
  return (
    <Stack gap="xs">
      <StageHead
        name={stage.name}
        pct={stage.cost_pct}
        open={open}
        onPress={() => setOpen(stage.id, !open)}
      />
      {stage.floor_label ? <OnFloor text={facts} /> : <Txt kind="muted">{facts}</Txt>}
      {stage.total_qty > 0 && stage.qty_done > 0 ? (
        <Txt kind="small" tone="success">
          {`${Math.round(percentDone(stage))}% done · ${money(stage.earned_amount)} earned`}
        </Txt>
      ) : null}
      {divided ? (
        <Txt kind="muted" tone={over ? 'warning' : undefined}>
          {`Activities total: ${formatPercent(sum)} of stage${ok ? ' ✓' : over ? ' — over 100%' : ''}`}
        </Txt>
      ) : stage.total_qty > 0 ? null : (
        <Txt kind="muted">Activity ke bina is stage ke kaam ki entry aur kamai nahi hogi.</Txt>
      )}
    </Stack>
  );
}

// Buttons reach into the padding of their line, so that their faces stand in line with the texts.
const REACH = { marginEnd: -spacing.sm, marginVertical: -spacing.xs };

export function ActivityLine({
  node,
  money,
  onEdit,
}: {
  node: WbsNode;
  money: Money;
  onEdit: WithNode;
}) {
  // Called for the node of this row, so each row runs its own deletion.
  const remove = useDeletion(node);
  return (
    <Inline gap="xs" style={REACH}>
      <Stack gap="xs" grow>
        <Txt>{`↳ ${node.name}`}</Txt>
        <Txt kind="muted">{`${formatPercent(node.cost_pct)} · ${money(node.amount)} · ${doneOfTotal(node)}`}</Txt>
      </Stack>
      <IconButton small icon="edit" label={`Edit ${node.name}`} onPress={() => onEdit(node)} />
      <IconButton small icon="close" tone="error" label={`Delete ${node.name}`} action={remove} />
    </Inline>
  );
}

export function StageActions(
  props: StageGroup & { onAdd: WithNode; onEdit: WithNode; onReorder: () => void },
) {
  // `onAdd` and `onEdit` are given the stage, but `onReorder` takes nothing: the caller has
  // already bound it to this group. Its button needs at least two activities.
  const { stage, activities, onAdd, onEdit, onReorder } = props;
  const remove = useDeletion(stage);
  return (
    <Inline gap="xs" wrap style={{ margin: -spacing.sm }}>
      <TextButton label="+ Work Activity" onPress={() => onAdd(stage)} />
      {activities.length > 1 ? <TextButton label="Reorder" onPress={onReorder} /> : null}
      <TextButton label="Edit" onPress={() => onEdit(stage)} />
      <TextButton label="Delete" tone="error" action={remove} />
    </Inline>
  );
}
