/*
 * Draws the calculator and passes its key presses on; the arithmetic and the editing of the text
 * are done in the keypad module. One Keypad object in state holds tab, expression and memory, and
 * display and result are worked out from it anew on each render. A press goes from PadKey through
 * Rows, or through the scrolling strip, to onPress, which replaces that object. Window size and
 * font scale decide how the parts are arranged and how large the display text is.
 */
import { useState } from 'react';
import {
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { useTranslation } from '#/i18n';
import { LeftToRight } from '#/ui/Direction';

import { Chip, Sideways, ui } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { colors, font, fontSize, fonts, inks, radius, spacing } from '#/ui/theme';
import {
  ERROR,
  type Key,
  type Keypad,
  NEW_KEYPAD,
  PADS,
  press,
  resultOf,
  shownExpression,
} from './keypad';

/** The keypad calculator: a scientific tab, and one that knows the units of a site. */
export function Calculator() {
  const { t } = useTranslation();
  const { width, height, fontScale } = useWindowDimensions();
  const { side } = useCoveredEdges();
  const [pad, setPad] = useState(NEW_KEYPAD);

  // The 0 is for display alone: the stored expression stays empty, so the first digit typed
  // doesn't follow a zero.
  const expression = shownExpression(pad) || '0';
  const { main, sub } = resultOf(pad);
  const { special, common } = PADS[pad.tab];
  // Changes the tab but keeps expression and memory, so a text typed in one tab is read by the
  // rules of the other.
  const open = (tab: Keypad['tab']) => setPad({ ...pad, tab });
  // Works from the state at the time of the update, not from the rendered `pad`: two presses
  // before the next render both count.
  const onPress = (key: Key) => setPad((now) => press(now, key));

  // A phone turned on its side has the digits beside the display instead of below it.
  const sideways = width > height;
  // A short one has no room for all rows: the tab's own keys stand in one line that scrolls.
  const short = !sideways && height < 700;
  // The covered edge is taken off twice, once for the left and once for the right.
  const room = width - 2 * side;
  const line = ((sideways ? room / 2 : room) - 2 * spacing.lg) / fontScale;
  // Of an expression over 60 characters the last 60 are shown, so that the end being typed stays
  // in view. ERROR is compared as a constant and translated only for display, because `press`
  // checks for it too. The strip has the tab as its key: changing tabs mounts a new one, which
  // doesn't keep the old scroll position.
  return (
    <LeftToRight>
      <ScrollView
        style={ui.screen}
        contentContainerStyle={[styles.page, sideways && styles.pageSideways]}
      >
        <View style={[styles.top, short && { flexGrow: 0 }, sideways && styles.half]}>
          <View style={styles.tabs}>
            <Chip
              label={t('calc.tabScientific')}
              active={pad.tab === 'sci'}
              onPress={() => open('sci')}
            />
            <Chip
              label={t('calc.tabConstruction')}
              active={pad.tab === 'con'}
              onPress={() => open('con')}
            />
            {pad.tab === 'sci' && (
              <Text aria-label="Angles in degrees" style={styles.degrees}>
                DEG
              </Text>
            )}
          </View>
          <View style={[styles.display, sideways && styles.displaySideways]}>
            <Text
              numberOfLines={2}
              style={[
                styles.expression,
                fitting(expression, line, sideways ? fontSize.lg : fontSize.xxl),
              ]}
            >
              {expression.length > 60 ? `…${expression.slice(-60)}` : expression}
            </Text>
            <View aria-live="polite">
              <Text
                numberOfLines={2}
                style={[styles.main, fitting(main, line, sideways ? fontSize.xl : fontSize.xxl)]}
              >
                {main === ERROR ? t('calc.error') : main}
              </Text>
              {sub ? <Text style={styles.sub}>{sub}</Text> : null}
            </View>
          </View>
          {short ? (
            <Sideways key={pad.tab} style={styles.strip} contentStyle={styles.inStrip}>
              {special.flat().map((key) => (
                <PadKey key={key.label} value={key} onPress={onPress} style={styles.stripKey} />
              ))}
            </Sideways>
          ) : (
            <Rows rows={special} onPress={onPress} />
          )}
        </View>
        <View style={[styles.bottom, sideways && styles.half]}>
          <Rows rows={common} onPress={onPress} />
        </View>
      </ScrollView>
    </LeftToRight>
  );
}

/**
 * The label of its first key identifies a row, and its own label a key, so neither may repeat
 * among its siblings.
 */
function Rows({ rows, onPress }: { rows: Key[][]; onPress: (key: Key) => void }) {
  return rows.map((row) => (
    <View key={row[0]?.label} style={styles.row}>
      {row.map((key) => (
        <PadKey key={key.label} value={key} onPress={onPress} />
      ))}
    </View>
  ));
}

/**
 * A `style` passed in replaces `sharing` instead of adding to it. In a row the keys divide the
 * width evenly; in the strip, which scrolls, they need the fixed width of `stripKey`.
 */
function PadKey(props: { value: Key; onPress: (key: Key) => void; style?: ViewStyle }) {
  const { value, onPress, style = styles.sharing } = props;
  const { label, kind } = value;
  // A colour set for the label wins, then the primary colour for signs. For other keys this stays
  // undefined, which also selects the darker text and the plain ripple, and leaves the background
  // to QUIET.
  const filled = FILLED[label] ?? (kind === 'op' ? colors.primary : undefined);
  return (
    <Pressable
      role="button"
      aria-label={SPOKEN[label] ?? label}
      android_ripple={{ color: filled ? colors.rippleOnPrimary : colors.ripple }}
      onPress={() => onPress(value)}
      style={({ pressed }) => [
        styles.key,
        style,
        { backgroundColor: filled ?? QUIET[kind] },
        pressed && styles.pressed,
      ]}
    >
      <Text
        maxFontSizeMultiplier={1.3}
        style={[
          styles.keyText,
          (kind === 'unit' || kind === 'fn') && styles.word,
          filled && styles.onFilled,
        ]}
      >
        {label}
      </Text>
    </Pressable>
  );
}

/**
 * Looked up by label, since "=" and C are of kind `act` like ⌫ and M+, which stay quiet.
 */
const FILLED: Partial<Record<string, string>> = { '=': inks.success, C: inks.error };
/**
 * The kind `op` needs no entry, as PadKey fills those keys before it looks here.
 */
const QUIET: Partial<Record<Key['kind'], string>> = {
  unit: colors.avatarBg,
  fn: colors.sunken,
  num: colors.surface,
  act: colors.surface,
};

/** What a screen reader says for a key whose label it would spell out or leave out. */
const SPOKEN: Partial<Record<string, string>> = {
  '+': 'plus',
  '−': 'minus',
  '×': 'times',
  '÷': 'divided by',
  '=': 'equals',
  '%': 'percent',
  '.': 'point',
  '(': 'open parenthesis',
  ')': 'close parenthesis',
  '+/-': 'change sign',
  '⌫': 'delete',
  C: 'clear',
  'M+': 'add to memory',
  MR: 'recall memory',
  π: 'pi',
  '√': 'square root',
  xʸ: 'to the power of',
  sin: 'sine',
  cos: 'cosine',
  tan: 'tangent',
  log: 'logarithm',
  ln: 'natural logarithm',
  m: 'metres',
  cm: 'centimetres',
  mm: 'millimetres',
  ft: 'feet',
  in: 'inches',
  'm²': 'square metres',
  'ft²': 'square feet',
  'in²': 'square inches',
  'mm²': 'square millimetres',
  acre: 'acres',
  'm³': 'cubic metres',
  'ft³': 'cubic feet',
  'in³': 'cubic inches',
  'mm³': 'cubic millimetres',
  L: 'litres',
};

/** The largest size at which a text fits into one line; two of the smallest take no more room. */
function fitting(text: string, width: number, largest: number) {
  // Must run from large to small, because `find` below takes the first size that fits.
  const sizes = [fontSize.xxl, fontSize.xl, fontSize.lg].filter((size) => size <= largest);
  // Counts each character as 0.62 of the font size wide, an estimate that saves measuring. Twenty
  // characters at size 24 come to 297.6, so they need a line wider than that. If no size fits, the
  // text gets the smallest and may wrap.
  return { fontSize: sizes.find((size) => text.length * size * 0.62 < width) ?? fontSize.md };
}

/**
 * Upright, `top` and `bottom` divide spare height 3 to 5. Sideways, `half` has to come after them
 * in the style arrays to override that with equal widths. The negative margin of `strip` cancels
 * the page padding, so keys scroll to the very edge, and `inStrip` puts the same space back
 * inside.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: spacing.xs, padding: spacing.sm },
  pageSideways: { flexDirection: 'row', gap: spacing.sm },
  top: { flexGrow: 3, gap: spacing.xs },
  bottom: { flexGrow: 5, gap: spacing.xs },
  half: { flexBasis: 0, flexGrow: 1 },
  tabs: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  degrees: { ...ui.muted, marginLeft: 'auto' },
  display: { minHeight: 112, paddingHorizontal: spacing.sm },
  displaySideways: { minHeight: 82 },
  expression: { color: inks.textMuted, flex: 1, fontFamily: fonts.medium, textAlign: 'right' },
  main: { color: colors.text, fontFamily: fonts.bold, textAlign: 'right' },
  sub: { ...ui.muted, textAlign: 'right' },
  row: { flexDirection: 'row', flexGrow: 1, gap: spacing.xs },
  key: {
    alignItems: 'center',
    borderRadius: radius.md,
    justifyContent: 'center',
    minHeight: 44,
    overflow: 'hidden',
  },
  sharing: { flex: 1 },
  strip: { marginHorizontal: -spacing.sm },
  inStrip: { gap: spacing.xs, paddingHorizontal: spacing.sm },
  stripKey: { width: 52 },
  pressed: { opacity: 0.7 },
  keyText: font('medium', 'xl'),
  word: { fontSize: fontSize.md },
  onFilled: { color: colors.surface },
});
