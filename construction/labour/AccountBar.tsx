/*
 * Shows the account of a work order: a bar of verified work against what has gone out, the balance
 * with hints on unbilled work, and an estimate of profit or loss. AccountBar and ProfitStrip both
 * read a SubAccount that the caller supplies, format money through useProject and write nothing
 * back. The one piece of state is the wage typed into ProfitStrip.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useProject } from '#/construction/useProject';
import { formatQty, typedAmount } from '#/i18n/numbers';
import {
  Bar,
  CardHead,
  Columns,
  Fact,
  Inline,
  NumberField,
  Panel,
  Stack,
  type Tone,
  Txt,
} from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import type { SubAccount } from './account';
import { billUnit, type WorkOrder } from './workOrders';

/** The verified work against what has gone out for it. */
export function AccountBar({ order, account }: { order: WorkOrder; account: SubAccount }) {
  const { money } = useProject();
  const { verified_value, advance_total, payment_total, deduction_total } = account;
  // The bill hint starts at 1, in line with the limit under which a balance counts as nothing.
  // shared_qty is turned into a boolean before it decides, because a bare 0 would be rendered as
  // text outside a Txt.
  const { suggested_bill, unbilled_qty, shared_qty } = account;
  // Deductions count along with the money paid, since they use up the verified value too.
  const out = advance_total + payment_total + deduction_total;
  const unit = billUnit(order);
  // The larger side sets the full length. With 1000 verified and 800 out, the last part fills the
  // remaining 200; with 1200 out, the scale is 1200 and that part is 0. The 1 keeps the scale
  // above zero for an account without any figures.
  const scale = Math.max(verified_value, out, 1);
  // A bill in whole rupees leaves some paise, which nobody owes.
  const due = Math.abs(account.balance_due) < 1 ? 0 : account.balance_due;
  // `due` keeps its sign up to here so that it can choose the label: -500 reads as 500 under
  // 'Extra diya'.
  return (
    <Stack gap="sm">
      <Fact strong label="Verified work" value={money(verified_value)} />
      <Bar
        label="Account"
        of={scale}
        parts={[
          { value: advance_total, tone: 'secondary' },
          { value: payment_total, tone: 'success' },
          { value: deduction_total, tone: 'neutral' },
          { value: Math.max(verified_value - out, 0), tone: 'error' },
        ]}
      />
      <Columns min={160} style={{ rowGap: spacing.xs }}>
        <AccStat label="Advance" amount={advance_total} color={colors.secondary} />
        <AccStat label="Paid" amount={payment_total} color={colors.success} />
        {deduction_total > 0 && (
          <AccStat label="Deduction" amount={deduction_total} color={colors.textFaint} />
        )}
        <AccStat
          label={due < 0 ? 'Extra diya' : 'Balance due'}
          amount={Math.abs(due)}
          color={colors.error}
        />
      </Columns>
      {suggested_bill >= 1 && (
        <Txt kind="small" tone="primary">
          Unbilled verified kaam: {money(suggested_bill)}
          {unbilled_qty > 0 && ` (${formatQty(unbilled_qty, unit)})`} — bill isi se banega.
        </Txt>
      )}
      {!!shared_qty && (
        <Txt kind="small" tone="primary">
          Unbilled verified kaam is item ka: {formatQty(shared_qty, unit)}. Is par kai gang hain —
          jisne kiya, wahi bill banaye.
        </Txt>
      )}
    </Stack>
  );
}

/**
 * Calls a hook while rendering, so it has to be used as a component. Called as a plain function
 * under the deduction condition, it would change the number of hooks in AccountBar between
 * renders.
 */
const AccStat = ({ label, amount, color }: { label: string; amount: number; color: string }) => (
  <Inline gap="xs" wrap>
    <View style={{ backgroundColor: color, borderRadius: 4, height: 8, width: 8 }} />
    <Txt kind="muted">{label}</Txt>
    <Txt kind="strong">{useProject().money(amount)}</Txt>
  </Inline>
);

/** What is left of the verified work at a day's wage that the reader types; it is kept nowhere. */
export function ProfitStrip({ account: { verified_value, mandays } }: { account: SubAccount }) {
  const { sign } = useProject();
  // Kept as text, so that a number half typed stays as the user left it.
  const [wage, setWage] = useState('');
  // An empty or unreadable wage counts as 0, so until one is typed the result equals the whole
  // verified value.
  const cost = mandays * (typedAmount(wage) ?? 0);
  // 20 man-days at 650 cost 13,000: against 15,000 verified that is a profit of 2,000, against
  // 12,000 a loss of 1,000.
  const result = verified_value - cost;
  return (
    <Panel>
      <CardHead icon="trending_up" title="Profit / Loss (ab tak)" />
      <NumberField
        label={`Avg labour cost / man-day (${sign})`}
        placeholder="e.g. 650"
        value={wage}
        onChange={setWage}
      />
      <Inline style={{ alignItems: 'flex-start', marginTop: spacing.xs }}>
        <PnlCell label="Revenue (verified)" amount={verified_value} tone="success" />
        <PnlCell
          label={`Labour cost (${formatQty(mandays)}\u00a0MD)`}
          amount={cost}
          tone="neutral"
        />
        <PnlCell
          label={result < 0 ? 'Loss' : 'Profit'}
          amount={Math.abs(result)}
          tone={result < 0 ? 'error' : 'success'}
        />
      </Inline>
      <Txt kind="muted">
        Revenue = verified kaam × agreed rate. Cost = approved man-days × aapka avg rate. Detailed
        labour hisaab Home → Labour Khata me.
      </Txt>
    </Panel>
  );
}

/**
 * Prints the amount as given. The caller passes it without a sign and lets the label and tone tell
 * profit from loss.
 */
const PnlCell = ({ label, amount, tone }: { label: string; amount: number; tone: Tone }) => (
  <Stack gap="xs" grow>
    <Txt kind="strong" tone={tone} center>
      {useProject().money(amount)}
    </Txt>
    <Txt kind="muted" center>
      {label}
    </Txt>
  </Stack>
);
