/*
 * Shows revenue and expense side by side in compact form, with the net result in full underneath.
 */
import { Columns, Panel, StatTile } from '#/ui/kit';
import type { PlSummary } from './ledger';

export function ProfitAndLoss(props: {
  summary: PlSummary;
  money: (amount: number, form?: 'compact') => string;
}) {
  const { summary, money } = props;
  // Zero counts as a surplus. The label and tone carry the sign, so the amount goes through
  // `Math.abs`: a net of -500 reads as a deficit of 500.
  const [result, tone] =
    summary.net >= 0 ? (['Net surplus', 'success'] as const) : (['Net deficit', 'error'] as const);
  return (
    <>
      <Columns>
        <Panel tone="success">
          <StatTile label="Revenue in" value={money(summary.revenue, 'compact')} tone="success" />
        </Panel>
        <Panel tone="error">
          <StatTile label="Expense out" value={money(summary.expense, 'compact')} tone="error" />
        </Panel>
      </Columns>
      <Panel tone={tone}>
        <StatTile label={result} value={money(Math.abs(summary.net))} tone={tone} />
      </Panel>
    </>
  );
}
