/*
 * Builds the cards of a project's finances: spending by head, money received and billed, and
 * progress by top-level stage. The figures arrive as props, while useProject supplies the money
 * format and the id for the link to payments. Expenses and Stages return null when they have
 * nothing to list, so no title stands over an empty card.
 */
import { router } from 'expo-router';
import type { ClientDashboard } from '#/construction/bills/dashboard';
import { Advance } from '#/construction/bills/Standing';
import type { PlSummary } from '#/construction/ledger/ledger';
import { toldApart } from '#/construction/plan/stages';
import type { WbsClientRow, WbsNode } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import {
  Card,
  Columns,
  GhostButton,
  Inline,
  Rows,
  SectionTitle,
  Stack,
  StatTile,
  Txt,
} from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import { DonutChart, Dot, MiniBar } from './charts';

/**
 * Heads take these colours in turn, so the order decides who gets which, and an eighth head starts
 * again at the first.
 */
const PALETTE = ['primary', 'secondary', 'warning', 'violet', 'info', 'success', 'error'] as const;
/**
 * A whole of zero or less gives 0 instead of a division by zero. The result has no upper limit: 12
 * of 10 is 120.
 */
const percent = (part: number, whole: number) => (whole > 0 ? (part / whole) * 100 : 0);

/**
 * Each head carries its colour in its own entry, so the arc in the ring and the dot beside the
 * label match. A single head gets no ring, since it would be one full circle.
 */
export function Expenses({ summary: { by_head, expense } }: { summary: PlSummary }) {
  const { money } = useProject();
  // The filter runs before colours are given out, so heads without spending use up none. Labels
  // are object keys and therefore unique, as the ring and the list need for their React keys.
  const heads = Object.entries(by_head)
    .filter(([, value]) => value > 0)
    .map(([label, value], i) => ({
      label,
      value,
      color: colors[PALETTE[i % PALETTE.length] ?? 'primary'],
    }));
  if (heads.length === 0) return null;
  return (
    <>
      <SectionTitle title="Where the money went" />
      <Card>
        {heads.length > 1 && (
          <DonutChart
            data={heads}
            size={148}
            thickness={20}
            centerValue={money(expense, 'compact')}
            centerLabel="spent"
          />
        )}
        {heads.map(({ label, value, color }) => (
          <Stack key={label} gap="xs">
            <Inline>
              <Dot color={color} />
              <Txt kind="small" numberOfLines={1} grow>
                {label}
              </Txt>
              <Txt kind="small">{money(value)}</Txt>
            </Inline>
            <MiniBar label={label} pct={percent(value, expense)} tone="neutral" />
          </Stack>
        ))}
      </Card>
    </>
  );
}

/**
 * The tiles use the compact money format for lack of room, while the advance text gives the
 * amounts in full.
 */
export function CashFlow({ sums }: { sums: ClientDashboard }) {
  const { id, money } = useProject();
  return (
    <>
      <SectionTitle title="Cash flow & billing" />
      <Card>
        <Columns>
          <StatTile label="Received" value={money(sums.paid_total, 'compact')} tone="success" />
          <StatTile label="Billed" value={money(sums.billed_total, 'compact')} />
          <StatTile label="Due now" value={money(sums.due_total, 'compact')} tone="warning" />
        </Columns>
        <Advance
          sums={sums}
          whileLeft={`Advance balance ${money(sums.advance_remaining)} (diya ${money(sums.paid_total)} · kaam hua ${money(sums.earned_value)})`}
        />
        <GhostButton
          label="Open payments"
          tone="secondary"
          onPress={() => router.push(`/project/${id}/payments`)}
        />
      </Card>
    </>
  );
}

/**
 * Top-level stages are the nodes without a parent_id; toldApart gets these alone. Each is matched
 * to its progress row by id, and one without a row counts as 0 percent.
 */
export function Stages({ nodes, progress }: { nodes: WbsNode[]; progress: WbsClientRow[] }) {
  const stages = toldApart(nodes.filter(({ parent_id }) => !parent_id));
  if (stages.length === 0) return null;
  return (
    <>
      <SectionTitle title="Progress by stage" />
      <Card>
        <Rows>
          {stages.map((stage) => (
            <Stage
              key={stage.id}
              stage={stage}
              byActivities={progress.find(({ id }) => id === stage.id)?.progress_pct ?? 0}
            />
          ))}
        </Rows>
      </Card>
    </>
  );
}

/** A stage without a quantity of its own is as far as its activities are. */
function Stage({ stage, byActivities }: { stage: WbsNode; byActivities: number }) {
  const { money } = useProject();
  // The upper bar shows work done and the small lower one money earned out of the stage's amount,
  // so the two may differ.
  const { name, qty_done, total_qty, amount, earned_amount } = stage;
  // 3 done of 12 gives 25. progress_pct is used as it comes, on the same scale of 0 to 100, so it
  // must not be multiplied again.
  const progress = total_qty > 0 ? percent(qty_done, total_qty) : byActivities;
  return (
    <Stack gap="xs" style={{ paddingVertical: spacing.sm }}>
      <Inline>
        <Txt numberOfLines={1} grow>
          {name}
        </Txt>
        <Txt kind="strong" tone="primary">{`${Math.round(progress)}%`}</Txt>
      </Inline>
      <MiniBar label={name} pct={progress} height={7} />
      <Inline between>
        <Txt kind="muted">{`Earned ${money(earned_amount, 'compact')} / ${money(amount, 'compact')}`}</Txt>
        <Stack style={{ width: 80 }}>
          <MiniBar
            label={`${name}: earned`}
            pct={percent(earned_amount, amount)}
            tone="success"
            height={6}
          />
        </Stack>
      </Inline>
    </Stack>
  );
}
