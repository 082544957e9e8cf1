/*
 * Draws the whole page as a single virtualised list, with the form and summary as its header and
 * the grand total as its footer. The bill is flattened into rows, a heading for each stage
 * followed by its lines. A rate typed into a line goes up through `editRates`, and the page shows
 * the new figures once it is given a new bill.
 */
import { memo, type ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { fmt, formatQty, inr } from '#/i18n/numbers';
import type { ReviewFlag } from '#/pricing/takeoff/engine';
import {
  groupByStage,
  type PricedBoq,
  type PricedLine,
  type Rates,
  rateKeyOf,
  summaryOf,
} from '#/pricing/takeoff/rates';
import { KeyboardAware } from '#/ui/KeyboardAware';
import { Card, Fact, Inline, Panel, Stack, Txt, ui } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import { RateCell } from './cells';
import type { Edit } from './edit';

/**
 * The page: the form, and under it the bill. Ten floors make some 560 lines with a field each, so
 * only those near the screen are drawn.
 */
export function Bill(props: {
  form: ReactElement;
  bill: PricedBoq;
  flags: ReviewFlag[];
  editRates: Edit<Rates>;
}) {
  const { form, bill, flags, editRates } = props;
  // `total` marks a row as a heading when it is drawn, so a priced line must not gain a field of
  // that name. The list takes its React keys from `key`; stage names and line keys have to stay
  // distinct.
  const rows = groupByStage(bill).flatMap(({ stage, total, lines }) => [
    { key: stage, total },
    ...lines,
  ]);
  return (
    <KeyboardAware style={ui.screen}>
      <FlatList
        contentContainerStyle={[ui.content, { gap: 0 }]}
        data={rows}
        initialNumToRender={2} // these stay drawn wherever the page stands
        keyboardShouldPersistTaps="handled"
        ListHeaderComponent={
          <Stack gap="sm">
            {form}
            <Summary bill={bill} flags={flags} />
          </Stack>
        }
        ListFooterComponent={
          <Card style={styles.apart}>
            <Fact strong label="Grand Total" value={inr(bill.total)} tone="primary" />
          </Card>
        }
        removeClippedSubviews={false} // it would take the keyboard from an input that scrolls away
        renderItem={({ item }) =>
          'total' in item ? (
            <StageHead name={item.key} total={item.total} />
          ) : (
            <Line {...item} key={item.key} rateKey={rateKeyOf(item.key)} editRates={editRates} />
          )
        }
        windowSize={5}
      />
    </KeyboardAware>
  );
}

/**
 * Needs a sign for each severity that a flag can have.
 */
const SIGNS = { info: 'ℹ️', warn: '⚠️' };

/**
 * Shows totals of the whole bill, then the flags if there are some. Quantities are rounded here
 * for display, while the sums themselves are made from unrounded figures.
 */
function Summary({ bill, flags }: { bill: PricedBoq; flags: ReviewFlag[] }) {
  const { concrete, steel, brick } = summaryOf(bill.priced);
  return (
    <Card>
      <Txt kind="heading">Bill of Quantities</Txt>
      <Panel tone="primary">
        <Fact strong label="Estimated cost" value={inr(bill.total)} tone="primary" />
        <Txt kind="small">
          {`${bill.priced.length} items · ${fmt(concrete, 1)} m³ concrete · ${fmt(steel, 0)} kg steel · ${fmt(brick, 1)} m³ brick`}
        </Txt>
      </Panel>
      <Txt kind="muted">
        Rates ₹/unit editable hain (placeholder). Ek rate saare floors pe apply hota hai. Rate
        badliye → amount + total turant update.
      </Txt>
      {flags.length > 0 && (
        <Panel>
          {flags.map(({ key, severity, message }) => (
            <Txt key={key} kind="muted" tone={severity === 'warn' ? 'warning' : undefined}>
              {`${SIGNS[severity]} ${message}`}
            </Txt>
          ))}
        </Panel>
      )}
    </Card>
  );
}

const StageHead = ({ name, total }: { name: string; total: number }) => (
  <Card style={styles.apart}>
    <Inline between>
      <Txt kind="heading">{name}</Txt>
      <Txt kind="figure">{inr(total)}</Txt>
    </Inline>
  </Card>
);

// Every keystroke makes all lines anew; those whose figures are the same needn't be drawn again.
const Line = memo(function Line(props: PricedLine & { rateKey: string; editRates: Edit<Rates> }) {
  // The figures arrive as separate props because memo compares them one by one. A whole line
  // object would be new after each pricing and defeat it, and so would an `editRates` that changes
  // its identity. The rate is stored under `rateKey`, without the floor, so one edit reprices the
  // item on all floors and redraws each of those lines.
  const { desc, qty, unit, rate, amount, rateKey, editRates } = props;
  return (
    <View style={[ui.card, styles.line]}>
      <Inline>
        <Txt grow numberOfLines={2}>
          {desc}
        </Txt>
        <Txt kind="strong" style={styles.amount}>
          {inr(amount)}
        </Txt>
      </Inline>
      <Inline>
        <Txt kind="muted" grow>
          {formatQty(qty, unit)}
        </Txt>
        <Inline gap="xs" style={styles.rate}>
          <Txt kind="muted">₹</Txt>
          <RateCell
            name={desc}
            unit={unit}
            value={rate}
            onChange={(rate) => editRates((rates) => ({ ...rates, [rateKey]: rate }))}
          />
        </Inline>
      </Inline>
    </View>
  );
});

/**
 * The list itself has no gap, so the lines of a stage adjoin with a hairline between them. `apart`
 * gives stage headings and the grand total their distance.
 */
const styles = StyleSheet.create({
  apart: { marginTop: spacing.sm },
  line: {
    borderColor: colors.border,
    borderTopWidth: StyleSheet.hairlineWidth,
    gap: spacing.xs,
    paddingVertical: spacing.sm,
  },
  rate: { width: 164 }, // holds timber's 85000 with its unit
  amount: { flexShrink: 0 },
});
