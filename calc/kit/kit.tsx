import { Fragment, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { CustomSection, type SectionKey } from '#/calc/custom/CustomSection';
import { KeyboardAwareScrollView } from '#/ui/KeyboardAwareScrollView';
import { CardTitle, Stack, Txt } from '#/ui/kit';
import { Text } from '#/ui/Text';
import { BUBBLE_TOP, colors, font, fontSize, fonts, radius, spacing } from '#/ui/theme';

export { CustomSection, type SectionKey } from '#/calc/custom/CustomSection';
export { type Option, optionsOf } from '#/ui/kit';
export { InfoButton } from './InfoButton';
export { Fields, LengthInput, NumberInput, OptionPicker } from './inputs';

/*
 * A calculator screen is its numbers, its formula, its rates, its result rows and its fields, in this order:
 *
 *   export function Railing() {
 *     const { t } = useTranslation();
 *     const { n, meters } = useNumbers({ length: 0 });
 *
 *     const { weight } = calcRailing(n('length'));
 *     const rates = useRates('railing', {
 *       steel: { label: t('railing.rate'), per: 'kg', quantity: weight },
 *     });
 *     const rows = [
 *       { label: t('railing.rWeight'), value: `${fmt(weight)} kg`, highlight: true },
 *       rates.total(t('railing.rCost')),
 *     ];
 *     return (
 *       <CalculatorScreen
 *         description={t('railing.description')}
 *         result={{ title: t('railing.resultTitle'), rows }}
 *         section="railing"
 *       >
 *         <Fields>
 *           <LengthInput label={t('railing.length')} {...meters('length')} />
 *           {rates.inputs}
 *         </Fields>
 *       </CalculatorScreen>
 *     );
 *   }
 *
 * The screen draws the result card under the fields and keeps its highlighted and pinned rows in
 * view while the user types. The formula is a plain function in a file of its own.
 *
 * A new calculator touches these places:
 *
 *   calc/formulas/, calc/materials/   the formula with its test, the screen; a line in calc/bench.ts
 *   routes/                           its address
 *   i18n/en.ts, hi.ts, te.ts, ur.ts   its texts, and its name under `material`
 *   shell/navigation/screens.ts       its title
 *   ui/menu.ts                        its tile, which also opens it without an account
 *   calc/bubble/ToolPopup.tsx         its page in the tool bubble
 *   calc/custom/CustomSection.tsx     its `SectionKey`, under which users file calculators of their own
 *
 * Where one screen has several forms, a form that keeps its numbers while another one is shown is a
 * hook that gives `result` and `fields` (materials/Plaster.tsx); one that starts afresh is a component
 * (materials/Earthwork.tsx).
 */

export type ResultRow = {
  label: string;
  value: string;
  highlight?: boolean;
  /** Stays in view while the user types. A highlighted row does unless this is false. */
  pinned?: boolean;
};

/** Rows may be conditional: what is false is left out. */
type Result = { title?: string; rows: (ResultRow | false)[] };

export function CalculatorScreen(props: {
  description?: string;
  /** `hidden` leaves the card out as long as there is nothing to tell. */
  result?: Result & { hidden?: boolean };
  /** What belongs under the result card. */
  footer?: ReactNode;
  /** Ends the page with the user's own calculators of this section. */
  section?: SectionKey;
  children?: ReactNode;
}) {
  const { description, result, footer, section, children } = props;
  const { width, height } = useWindowDimensions();
  const wide = width >= 700;
  const outcome = (
    <Stack style={!wide && styles.outcome}>
      {result && !result.hidden && <ResultCard {...result} />}
      {footer}
      {section && <CustomSection sectionKey={section} />}
    </Stack>
  );
  // The fields keep their place in the tree when the phone is turned, and with it what they hold.
  return (
    <View style={[styles.page, wide && styles.columns]}>
      {result && !wide && <Answer rows={result.rows} width={width} />}
      <KeyboardAwareScrollView style={styles.column} contentContainerStyle={styles.sheet}>
        {description ? (
          <Txt kind="muted" style={styles.description}>
            {description}
          </Txt>
        ) : null}
        {children}
        {!wide && outcome}
      </KeyboardAwareScrollView>
      {wide && (
        <View style={styles.column}>
          {result && height < 500 && <Answer rows={result.rows} width={width / 2} />}
          <ScrollView contentContainerStyle={styles.sheet}>{outcome}</ScrollView>
        </View>
      )}
    </View>
  );
}

/** What the user came for, where no keyboard covers it. */
function Answer({ rows, width }: Pick<Result, 'rows'> & { width: number }) {
  const { fontScale } = useWindowDimensions();
  const shown = rows.filter((row) => !!row).filter((row) => row.pinned ?? row.highlight);

  // Half a cost is a wrong cost: the figures get smaller or take a second line, and show whole.
  const line = width - 2 * spacing.lg - (shown.length - 1) * (2 * spacing.sm + 1);
  const widthOf = ({ label, value }: ResultRow, size: number) =>
    fontScale *
    Math.max(emsOf(value) * size, ...label.split(' ').map((word) => word.length * LETTER));
  const sizes = [fontSize.xl, fontSize.lg, fontSize.md, fontSize.sm];
  const fitting = sizes.find(
    (size) => shown.reduce((sum, row) => sum + widthOf(row, size), 0) <= line,
  );
  const size = fitting ?? fontSize.md;
  return (
    <View aria-live="polite" style={[styles.answer, !fitting && { flexWrap: 'wrap' }]}>
      {shown.map((row, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two results may have the same label
        <Fragment key={i}>
          {i > 0 && <View style={styles.between} />}
          <View style={[styles.figure, { minWidth: widthOf(row, size) }]}>
            <Txt kind="muted" style={styles.figureLabel}>
              {row.label}
            </Txt>
            <Txt style={[styles.figureValue, { fontSize: size }]}>{row.value}</Txt>
          </View>
        </Fragment>
      ))}
    </View>
  );
}

/** The width of a letter of a figure's label, which breaks between its words. */
const LETTER = 8;

/** The width of a bold figure, in font sizes. */
function emsOf(value: string): number {
  const wide = value.replace(/[ .,]/g, '').length;
  return 0.7 * wide + 0.3 * (value.length - wide);
}

export function ResultCard({ title, rows }: Result) {
  return (
    <View style={styles.card}>
      {title ? <CardTitle>{title}</CardTitle> : null}
      {rows
        .filter((row) => !!row)
        .map(({ label, value, highlight }, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two results may have the same label
          <Row key={i} label={label} value={value} highlight={highlight} divided={i > 0} />
        ))}
    </View>
  );
}

function Row({ label, value, highlight, divided }: ResultRow & { divided: boolean }) {
  return (
    <View style={[styles.row, divided && styles.divided]}>
      <Txt kind="small">{label}</Txt>
      <Text style={[styles.rowValue, highlight && styles.highlight]}>{value}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.background, flex: 1 },
  columns: { flexDirection: 'row' },
  column: { flex: 1 },
  sheet: {
    backgroundColor: colors.surface,
    flexGrow: 1,
    padding: spacing.lg,
    paddingBottom: BUBBLE_TOP,
  },

  answer: {
    backgroundColor: colors.surface,
    borderBottomWidth: 1,
    borderColor: colors.borderStrong,
    flexDirection: 'row',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  between: { backgroundColor: colors.borderStrong, width: 1 },
  figure: { flexGrow: 1, flexShrink: 1, justifyContent: 'space-between' },
  figureLabel: { fontSize: 12, lineHeight: 18 },
  figureValue: { color: colors.primary, fontFamily: fonts.bold, lineHeight: 34 },

  description: { marginBottom: spacing.sm },
  outcome: { marginTop: spacing.lg },
  card: {
    backgroundColor: colors.surfaceAlt,
    borderRadius: radius.lg,
    padding: spacing.lg,
  },
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    justifyContent: 'space-between',
    minHeight: 44,
    paddingVertical: spacing.xs,
  },
  divided: { borderColor: colors.borderStrong, borderTopWidth: StyleSheet.hairlineWidth },
  rowValue: { ...font('semibold', 'md'), textAlign: 'right' },
  highlight: font('bold', 'lg', 'primary'),
});
