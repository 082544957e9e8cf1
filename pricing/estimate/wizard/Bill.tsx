/*
 * Shows the bill of quantities and, separately, how the estimate differs from a submitted
 * revision. `Bill` splits the result's lines into ordered groups and gives each one to a `Head`,
 * along with the built-up area that its rate per sqft is based on. `Changes` takes a finished diff
 * and draws its rows and its grand total with the same `ChangeRow`. The amounts come from the
 * result or the diff; the only state is whether a head is folded open.
 */
import { useState } from 'react';
import { formatMoney, formatQty, formatRate, inr } from '#/i18n/numbers';
import {
  amountOf,
  type BoqGroup,
  type EstimationResult,
  groupOrdered,
  perSqft,
} from '#/pricing/estimate/bill';
import { THUMB_RULE_NOTE } from '#/pricing/estimate/labels';
import { type Change, changeText, type RevisionDiff } from '#/pricing/estimate/revisions';
import { Badge, Divider, Fact, Fold, Inline, Panel, Row, Rows, Stack, Txt } from '#/ui/kit';
import { Hint, SectionTitle } from './fields';

export function Bill({ result }: { result: EstimationResult }) {
  return (
    <>
      <SectionTitle title="Bill of Quantities" />
      <Hint text={THUMB_RULE_NOTE} />
      <Rows>
        {groupOrdered(result.lines).map((group) => (
          <Head key={group.category} group={group} builtUpSqft={result.builtUpSqft} />
        ))}
      </Rows>
      <Panel tone="primary">
        <Fact strong label="GRAND TOTAL" value={inr(result.grandTotal)} tone="primary" />
      </Panel>
    </>
  );
}

function Head({ group, builtUpSqft }: { group: BoqGroup; builtUpSqft: number }) {
  const { category, label, lines, total } = group;
  // Only the structure head starts open. The state belongs to each head, which is keyed by
  // category, so an opened head stays open when the result is recalculated.
  const [open, setOpen] = useState(category === 'structure');
  const head = (
    <Inline>
      <Txt kind="strong">{label}</Txt>
      <Badge label={String(lines.length)} />
    </Inline>
  );
  // Each head divides by the same built-up area, so the slab rates of different heads can be
  // compared.
  return (
    <Fold head={head} open={open} onToggle={setOpen}>
      {lines.map((line) => (
        <Row
          key={line.id}
          title={line.label}
          meta={`${formatQty(line.qty, line.unit)} × ${formatRate(line.rate)}`}
          end={formatMoney(amountOf(line))}
        />
      ))}
      <Panel>
        <Fact label="Subtotal" value={formatMoney(total)} />
        <Fact
          label="Slab rate (this head)"
          value={`${formatRate(perSqft(total, builtUpSqft))} / sqft`}
        />
      </Panel>
    </Fold>
  );
}

/**
 * Rows are keyed by label, so no two heads may share one.
 */
export function Changes({ diff }: { diff: RevisionDiff }) {
  return (
    <>
      <SectionTitle title={`Changes vs Revision ${diff.revNumber}`} />
      {diff.rows.map((row) => (
        <ChangeRow key={row.label} change={row} />
      ))}
      <Divider />
      <ChangeRow strong change={diff.grand} />
    </>
  );
}

function ChangeRow({ change, strong }: { change: Change; strong?: boolean }) {
  const { label, oldAmount, newAmount, delta } = change;
  // These are costs, so a rise takes the 'error' tone and a fall 'success': 200 → 250 is a rise of
  // 50. With no change there is no tone, and a dash replaces the text.
  return (
    <Stack gap="xs">
      <Txt kind={strong ? 'strong' : 'body'}>{label}</Txt>
      <Inline between wrap>
        <Txt kind={strong ? 'small' : 'muted'}>
          {formatMoney(oldAmount)} → {formatMoney(newAmount)}
        </Txt>
        <Txt kind="label" tone={delta > 0 ? 'error' : delta < 0 ? 'success' : undefined}>
          {delta === 0 ? '—' : changeText(change)}
        </Txt>
      </Inline>
    </Stack>
  );
}
