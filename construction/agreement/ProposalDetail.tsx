/*
 * Lays out a proposal's payload for reading, with one layout for each kind. ProposalDetail
 * switches on `kind`, which also tells TypeScript the shape of `payload`, and prints through Line,
 * which drops empty texts. The two kinds that carry lists go through FirstLines, which shortens
 * long ones until they are tapped open. Amounts are printed as the payload holds them; nothing is
 * recalculated here.
 */
import { type ReactNode, useState } from 'react';
import { prettyDate } from '#/i18n/days';
import { formatCurrency, formatPercent, formatQty, formatRate } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { TextButton, Txt } from '#/ui/kit';
import { fonts } from '#/ui/theme';
import type { Proposal } from './proposals';
import { METHOD_LABEL } from './terms';

/** What the client is asked to agree to. */
export function ProposalDetail({ proposal: { kind, payload } }: { proposal: Proposal }) {
  // Both formatters take the currency from the payload, so a proposal keeps showing the one it was
  // sent in.
  const money = (amount: number) => formatCurrency(amount, payload.currency);
  const price = (rate: number) => formatRate(rate, payload.currency);
  switch (kind) {
    case 'cost': {
      // Either part of the timeline may be empty. If both are, the joined text should leave the
      // Timeline line with nothing to print, which is why it is guarded with `timeline &&` below.
      const { start, months } = payload.timeline;
      const timeline = joined(start && `start ${prettyDate(start)}`, months && `${months} months`);
      return (
        <>
          <Line text="Total project cost: " bold={money(payload.total)} />
          <Line text={`Method: ${METHOD_LABEL[payload.cost_method]}`} />
          <Line text={timeline && `Timeline: ${timeline}`} />
          <Line text={payload.scope} />
          {payload.includes_material_list && <Line text="Includes material rate list" />}
        </>
      );
    }
    case 'material_list':
      // A material without a label falls back to its key, then to "Material"; the brand appears in
      // brackets only when there is one.
      return (
        <FirstLines none="Material rate list">
          {payload.items.map(({ material_key, label, brand, rate, unit }) => (
            <Line
              key={material_key}
              text={`${label || material_key || 'Material'}${brand ? ` (${brand})` : ''}: `}
              bold={`${price(rate)}/${unit}`}
            />
          ))}
        </FirstLines>
      );
    case 'escalation':
      // The delta comes from the payload and may be negative. The line above it shows the rates
      // and quantity for comparison.
      return (
        <>
          <Line text={payload.label || 'Item'} />
          <Txt kind="muted">
            {`${price(payload.old_rate)} → ${price(payload.new_rate)} × ${formatQty(payload.qty, payload.unit)}`}
          </Txt>
          <Line text={payload.spec && `Spec: ${payload.spec}`} />
          <Txt kind="small" tone="warning">{`Deviation: ${money(payload.delta)}`}</Txt>
        </>
      );
    case 'wbs_schedule':
      // A stage without a title is named by its place, counted from 1: the third one reads "Stage
      // 3".
      return (
        <FirstLines none="Stage-wise payment schedule">
          {payload.milestones.map(({ title, pct, amount }, place) => (
            <Line
              // biome-ignore lint/suspicious/noArrayIndexKey: what was sent never changes
              key={place}
              text={`${title || `Stage ${place + 1}`} — ${formatPercent(pct)} · `}
              bold={money(amount)}
            />
          ))}
        </FirstLines>
      );
    case 'bill':
      // Gross, previous bills and net are three separate payload figures; the minus sign before
      // the second is only text.
      return (
        <>
          <Line text="Work value till date: " bold={money(payload.gross)} />
          <Txt kind="muted">{`Less previous bills: −${money(payload.prev_billed)}`}</Txt>
          <Line text="Payable this bill: " bold={money(payload.net)} />
          <Txt kind="muted">Line-wise detail Bills section me hai (🧾 Bills).</Txt>
        </>
      );
  }
}

function Line({ text, bold }: { text: string; bold?: string }) {
  // Empty text hides the whole line, `bold` included, so callers can pass an optional field
  // straight in.
  if (!text) return null;
  return (
    <Txt kind="small">
      {text}
      {bold ? (
        <Txt kind="small" style={{ fontFamily: fonts.semibold }}>
          {bold}
        </Txt>
      ) : null}
    </Txt>
  );
}

/**
 * The limit is inclusive: 8 lines show in full, while 9 show as 8 and "+1 more…".
 */
const MOST_LINES = 8;

/** The rest opens at a tap: nobody should have to accept lines that he can't read. */
function FirstLines({ none, children: lines }: { none: string; children: ReactNode[] }) {
  // Goes one way: once opened, the list stays open for as long as this component is mounted.
  const [all, setAll] = useState(false);
  // An empty list still names what was proposed, instead of leaving a blank.
  if (lines.length === 0) return <Txt kind="muted">{none}</Txt>;
  if (all || lines.length <= MOST_LINES) return lines;
  return (
    <>
      {lines.slice(0, MOST_LINES)}
      <TextButton
        label={`+${lines.length - MOST_LINES} more…`}
        tone="neutral"
        onPress={() => setAll(true)}
      />
    </>
  );
}
