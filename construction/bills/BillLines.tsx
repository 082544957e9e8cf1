/*
 * Lays out bill lines as a small table: a tinted heading, then for each line its name, a muted
 * text with floor and rate, and three figures. Heading and lines draw their figures through the
 * same component, which keeps labels and amounts in the same columns. Amounts and rates are
 * formatted by functions taken from the project.
 */
import { useProject } from '#/construction/useProject';
import { formatQty } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { Inline, Rows, Stack, Txt } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import type { RaBillLine } from './bills';

const LINE = { paddingHorizontal: spacing.xs };
/**
 * Built on LINE so that heading and lines keep the same side padding.
 */
const HEAD = { ...LINE, backgroundColor: colors.surfaceAlt, paddingVertical: spacing.sm };

/**
 * The auto margin takes up the free space of the row, which pushes the two amounts to its end,
 * also after they wrap.
 */
const AT_THE_END = { marginStart: 'auto' } as const;

/** Each name stands over its figures: beside them it would push "This bill" off a phone. */
export function BillLines({ lines }: { lines: readonly RaBillLine[] }) {
  const { money, price } = useProject();
  if (lines.length === 0) return null;
  return (
    <>
      <Stack style={HEAD}>
        <Figures head qty="Work · Qty" prev="Prev" now="This bill" />
      </Stack>
      <Rows>
        {lines.map(({ node_id, name, floor, rate, unit, qty_done, total_qty, prev, this_bill }) => {
          // Only an undefined rate is left out: a rate of 0 still gets its text. Without a unit it
          // reads "/unit".
          const priced = rate !== undefined && `@ ${price(rate)}/${unit || 'unit'}`;
          const meta = joined(floor, priced);
          return (
            <Stack key={node_id} gap="xs" style={LINE}>
              <Txt>{name}</Txt>
              {meta ? <Txt kind="muted">{meta}</Txt> : null}
              <Figures
                qty={total_qty ? `${formatQty(qty_done)}/${formatQty(total_qty)}` : '—'}
                prev={money(prev)}
                now={money(this_bill)}
                billed={this_bill > 0}
              />
            </Stack>
          );
        })}
      </Rows>
    </>
  );
}

function Figures(props: {
  qty: string;
  prev: string;
  now: string;
  head?: boolean;
  billed?: boolean;
}) {
  const { sign } = useProject();
  const kind = props.head ? 'label' : 'small';
  // Each row is laid out on its own, so this shared minimum width is what lines the amounts up
  // under their headings.
  const column = { alignItems: 'flex-end', minWidth: sign === '₹' ? 88 : 128 } as const;
  return (
    <Inline gap="xs" wrap>
      <Txt kind={kind}>{props.qty}</Txt>
      {/* On a small phone the amounts go under the quantity, not off the screen. */}
      <Inline gap="xs" style={AT_THE_END}>
        <Stack style={column}>
          <Txt kind={kind}>{props.prev}</Txt>
        </Stack>
        <Stack style={column}>
          <Txt kind={props.head ? 'label' : 'strong'} tone={props.billed ? 'success' : undefined}>
            {props.now}
          </Txt>
        </Stack>
      </Inline>
    </Inline>
  );
}
