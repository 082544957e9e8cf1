/*
 * Draws the pieces of a page that show something: badges, a figure in a tile, the message for an
 * empty list, and loading placeholders. A `Tone` is looked up in `tones` for its strong and wash
 * colours. `StatusBadge` settles a label and a tone and leaves the drawing to `Badge`, as
 * `SkeletonCard` does with `Skeleton`. Only `Skeleton` holds something between renders: an
 * animated opacity that an effect starts and stops.
 */
import { useEffect, useState } from 'react';
import {
  ActivityIndicator,
  Animated,
  type DimensionValue,
  Platform,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { capitalised } from '#/i18n/words';
import { GhostButton } from './buttons';
import { Icon, isSymbolName } from './Icon';
import { type Tone, tones, ui } from './styles';
import { Text } from './Text';
import { Txt } from './Txt';
import { colors, fontSize } from './theme';

export function Badge({ label, tone = 'neutral' }: { label: string; tone?: Tone }) {
  const { strong, wash } = tones[tone];
  return (
    <View style={[ui.badge, { backgroundColor: wash }]}>
      <Text style={[ui.badgeText, { color: strong }]}>{label}</Text>
    </View>
  );
}

/** How each status of a record reads: `{ paid: ['Paid', 'success'] }`, or its tone alone. */
export type StatusTable = Readonly<Record<string, Tone | readonly [label: string, tone: Tone]>>;

/** A status without a label shows as its own word, and one that the table lacks is neutral. */
export function StatusBadge({ status, table }: { status: string; table: StatusTable }) {
  const entry = table[status] ?? 'neutral';
  // `on_hold` reaches `capitalised` as "on hold". The word is used when the table gives a tone
  // alone or nothing; a pair brings its own label.
  const word = capitalised(status.replaceAll('_', ' '));
  const [label, tone] = typeof entry === 'string' ? [word, entry] : entry;
  return <Badge label={label} tone={tone} />;
}

export function Spinner() {
  return <ActivityIndicator aria-label="Loading" color={colors.primary} style={ui.target} />;
}

export function StatTile(props: { label: string; value: number | string; tone?: Tone }) {
  const { label, value, tone } = props;
  // Counts characters, signs and commas included: "₹1,23,456" has 9 and keeps the large size,
  // "₹12,34,567" has 10 and gets the smaller one.
  const { length } = String(value);
  return (
    <View style={ui.tile}>
      <Text
        style={[
          ui.tileValue,
          // Three tiles stand in a row: a long amount must not break in the middle.
          length > 9 && { fontSize: fontSize.md },
          tone && { color: tones[tone].strong },
        ]}
      >
        {value}
      </Text>
      <Text style={ui.tileLabel}>{label}</Text>
    </View>
  );
}

/** What stands in place of an empty list. `icon`: a symbol's name or an emoji. */
export function EmptyState(props: {
  text: string;
  title?: string;
  icon?: string;
  actionLabel?: string;
  onAction?: () => void;
}) {
  // The button needs both `actionLabel` and `onAction`; with one of them missing, none is drawn.
  // An icon that isn't a symbol's name is drawn as text and hidden from screen readers.
  const { text, title, icon, actionLabel, onAction } = props;
  return (
    <View style={ui.empty}>
      {icon && isSymbolName(icon) ? (
        <View style={ui.emptyIcon}>
          <Icon name={icon} size={26} color={colors.textFaint} />
        </View>
      ) : null}
      {icon && !isSymbolName(icon) ? (
        <Text aria-hidden style={ui.emptyEmoji}>
          {icon}
        </Text>
      ) : null}
      {title ? (
        <Txt kind="heading" center>
          {title}
        </Txt>
      ) : null}
      <Text style={ui.emptyText}>{text}</Text>
      {actionLabel && onAction ? <GhostButton label={actionLabel} onPress={onAction} /> : null}
    </View>
  );
}

export function Skeleton(props: {
  width?: DimensionValue;
  height?: number;
  round?: number;
  style?: StyleProp<ViewStyle>;
}) {
  const { width = '100%', height = 14, round = 6, style } = props;
  // The initialiser runs once, so one animated value lasts as long as the component. The animation
  // writes to it directly, without rendering again.
  const [opacity] = useState(() => new Animated.Value(0.45));
  useEffect(() => {
    const fade = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: 700, useNativeDriver: Platform.OS !== 'web' });
    // One round takes 1.4 seconds, 700 ms each way. It ends at 0.45, where the value began, so the
    // loop repeats without a jump.
    const pulse = Animated.loop(Animated.sequence([fade(1), fade(0.45)]));
    pulse.start();
    // The loop has no end of its own and would run on after the component has gone.
    return () => pulse.stop();
  }, [opacity]);
  return (
    <Animated.View
      style={[
        { backgroundColor: colors.sunken, borderRadius: round, height, opacity, width },
        style,
      ]}
    />
  );
}

/**
 * The last bar is shorter, like the end of a paragraph: two lines give 90% and 60%, a single one
 * gives 60%, and zero leaves just the title bar.
 */
export function SkeletonCard({ lines = 2 }: { lines?: number }) {
  return (
    <View aria-hidden style={ui.card}>
      <Skeleton width="45%" height={16} />
      {Array.from({ length: lines }, (_, i) => (
        <Skeleton
          // biome-ignore lint/suspicious/noArrayIndexKey: bars have no identity but their place
          key={i}
          width={i === lines - 1 ? '60%' : '90%'}
        />
      ))}
    </View>
  );
}
