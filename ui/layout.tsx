import { Children, isValidElement, type ReactNode } from 'react';
import {
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { type Tone, tones } from './styles';
import { colors, radius, spacing } from './theme';

type Holder = { children: ReactNode; style?: StyleProp<ViewStyle> };
type Spaced = Holder & { gap?: keyof typeof spacing; grow?: boolean };

/** The smallest phones. */
export const useNarrow = () => useWindowDimensions().width < 360;

/** One under the other. Screens, cards and sheets do this by themselves. */
export function Stack({ children, gap = 'md', grow, style }: Spaced) {
  return <View style={[{ gap: spacing[gap] }, grow && styles.grow, style]}>{children}</View>;
}

/** One beside the other, each as wide as it needs; a child with `grow` takes the rest. */
export function Inline(props: Spaced & { wrap?: boolean; between?: boolean }) {
  const { children, gap = 'sm', grow, wrap, between, style } = props;
  return (
    <View
      style={[
        styles.inline,
        { gap: spacing[gap] },
        grow && styles.grow,
        wrap && { flexWrap: 'wrap' },
        between && { justifyContent: 'space-between' },
        style,
      ]}
    >
      {children}
    </View>
  );
}

/** Each child that is there, in a box of its own. */
const boxed = (children: ReactNode, styleAt: (place: number) => StyleProp<ViewStyle>) =>
  Children.toArray(children)
    .filter(isValidElement)
    .map((child, place) => (
      <View key={child.key} style={styleAt(place)}>
        {child}
      </View>
    ));

/** Fields or figures in equal columns; those that would be narrower than `min` go to the next line. */
export function Columns({
  children,
  min = 84,
  grow,
  style,
}: Omit<Spaced, 'gap'> & { min?: number }) {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={[styles.columns, grow && styles.grow, style]}>
      {boxed(children, () => [styles.column, { flexBasis: min * fontScale }])}
    </View>
  );
}

/** A short list inside a card, with hairlines between its rows. A long one is a `ListScreen`. */
export function Rows({ children, style }: Holder) {
  return (
    <View style={[styles.rows, style]}>
      {boxed(children, (place) => [styles.row, place > 0 && styles.divided])}
    </View>
  );
}

export const Divider = () => <View style={styles.divided} />;

/** A tinted box inside a card, for what belongs together. */
export function Panel({ children, tone = 'neutral', style }: Holder & { tone?: Tone }) {
  return (
    <View style={[styles.panel, { backgroundColor: tones[tone].wash }, style]}>{children}</View>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  inline: { alignItems: 'center', flexDirection: 'row' },
  columns: { columnGap: spacing.sm, flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.md },
  column: { flexGrow: 1, justifyContent: 'flex-end' },
  rows: { marginVertical: -spacing.sm },
  row: { gap: spacing.sm, paddingVertical: 10 },
  divided: { borderColor: colors.borderStrong, borderTopWidth: StyleSheet.hairlineWidth },
  panel: { borderRadius: radius.md, gap: spacing.sm, padding: spacing.md },
});
