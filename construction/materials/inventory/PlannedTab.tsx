/*
 * Sets the material planned for each activity against what was actually used on it. The plan comes
 * from the parent's inventory and the consumption from a query made here; `planCards` joins the
 * two once both are in. `Activity` then draws a card with the status, the work done and a bar for
 * each material line.
 */
import type { ReactNode } from 'react';
import { consumedOf } from '#/construction/materials/stock';
import { stockKey, stockLabel } from '#/construction/materials/stockKey';
import { toldApart } from '#/construction/plan/stages';
import { useProject } from '#/construction/useProject';
import { formatQty } from '#/i18n/numbers';
import { type Data, reload, useData } from '#/shell/data/queries';
import {
  Badge,
  Bar,
  Card,
  EmptyState,
  Inline,
  ListScreen,
  SectionTitle,
  Stack,
  type Tone,
  Txt,
} from '#/ui/kit';
import { type PlanCard, planCards } from './figures';
import type { Inventory } from './inventory';

/**
 * A status not listed here is shown as “Baaki”, without a tone, by the fallback in `Activity`.
 */
const STATUS: Record<string, { label: string; tone: Tone }> = {
  completed: { label: 'Complete', tone: 'success' },
  in_progress: { label: 'Chal raha', tone: 'secondary' },
};

export function PlannedTab(props: { data: Data<Inventory>; top: ReactNode }) {
  const { id } = useProject();
  const { data: inventory, top } = props;
  const used = useData({ consumed: consumedOf(id) });
  // Stays falsy until both sources are in. An empty array is truthy, so a project without any plan
  // still counts as loaded and isn't mistaken for one that is loading.
  const loaded = inventory.data && used.data && planCards(inventory.data.nodes, used.data.consumed);
  // The rows are taken from here, while `loaded` goes to the list as its data. The fallback to an
  // empty list is needed because this line also runs before anything has loaded.
  const cards = toldApart(loaded ?? []);
  // The title and the footnote both depend on there being cards, so that with no plan the
  // explanation in `empty` stands alone. An error from either source is passed on, the inventory's
  // first.
  return (
    <ListScreen
      data={{ data: loaded, error: inventory.error ?? used.error, refetch: () => reload() }}
      top={top}
      header={() => cards.length > 0 && <SectionTitle title="Planned vs Actual" />}
      rows={() => cards}
      row={(card) => <Activity card={card} />}
      empty={
        <Card>
          <EmptyState
            icon="target"
            text="Kisi WBS activity me material plan nahi mila. WBS me activity edit karke material auto-calc (work type ya formula) select karein — phir yahan Planned vs Actual khud dikhega."
          />
        </Card>
      }
      footer={() =>
        cards.length > 0 && (
          <Txt kind="muted">
            Planned = activity ki poori qty ka material take-off. Actual = us activity ki work
            entries se judi consumption (auto-norm + manual). Bina work-link wali consumption yahan
            ginti nahi hoti.
          </Txt>
        )
      }
    />
  );
}

/**
 * The status is a plain string, so the lookup may find nothing. The quantities in the heading
 * measure the work itself, in the activity's unit; those in the lines below measure material.
 */
function Activity({ card }: { card: PlanCard }) {
  return (
    <Card>
      <Stack gap="xs">
        <Inline>
          <Txt kind="strong" grow numberOfLines={2}>
            {card.name}
          </Txt>
          <Badge {...(STATUS[card.status] ?? { label: 'Baaki' })} />
        </Inline>
        <Txt kind="muted">
          Kaam: {formatQty(card.qty_done)} / {formatQty(card.total_qty)} {card.qty_unit}
        </Txt>
      </Stack>
      {card.lines.map((line) => {
        // `over` arrives with the line and isn't worked out again here, so number, bar and badge
        // can't disagree. The key below includes the planned quantity because one stock may occur
        // twice in a plan: lines of 10 and 20 bags of the same cement get different keys.
        const tone = line.over ? 'error' : undefined;
        return (
          <Stack key={`${stockKey(line)} ${line.qty}`} gap="xs">
            <Inline>
              <Txt kind="small" grow>
                {stockLabel(line)}
              </Txt>
              <Txt kind="small" tone={tone}>
                {formatQty(line.actual)} / {formatQty(line.qty)}
              </Txt>
            </Inline>
            <Bar label={line.material} value={line.actual} of={line.qty} tone={tone} />
            {line.over && (
              <Inline>
                <Badge label="⚠ zyada laga" tone="error" />
              </Inline>
            )}
          </Stack>
        );
      })}
    </Card>
  );
}
