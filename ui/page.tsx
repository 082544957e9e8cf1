import type { ReactNode } from 'react';
import {
  Pressable,
  ScrollView,
  type StyleProp,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { KeyboardAwareScrollView } from './KeyboardAwareScrollView';
import { Loaded, type Query } from './Loaded';
import { hasUrdu } from './readingOrder';
import { ui } from './styles';
import { Text } from './Text';
import { Txt } from './Txt';
import { colors, fontSize } from './theme';
import { type Refreshable, RefreshLink, useRefresh } from './useRefresh';

type ScreenProps<T> = {
  /** Stands first, also while the data loads: tabs, a search, a day. */
  top?: ReactNode;
  /** Keeps the focused input above the keyboard, unless turned off. */
  keyboard?: boolean;
  /** What it holds stands in the middle of the page: a `Message`. */
  centered?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  /** What a pull on the page loads again, if not `data`. */
  refresh?: Refreshable | Refreshable[];
} & (
  | { data: Query<T>; empty?: ReactNode; children: (data: NonNullable<T>) => ReactNode }
  | { data?: undefined; children: ReactNode }
);

/** The scrolling page of a screen. With `data` it is loading, failed, empty or filled. */
export function Screen<T>(props: ScreenProps<T>) {
  const { keyboard = true, refresh = props.data } = props;
  const refreshControl = useRefresh(refresh);
  const Scroll = keyboard ? KeyboardAwareScrollView : ScrollView;
  return (
    <Scroll
      style={ui.screen}
      contentContainerStyle={[
        ui.content,
        props.centered && { flexGrow: 1, justifyContent: 'center' },
        props.contentStyle,
      ]}
      keyboardShouldPersistTaps="handled"
      refreshControl={refreshControl}
    >
      {props.top}
      {props.data ? (
        <Loaded query={props.data} empty={props.empty}>
          {props.children}
        </Loaded>
      ) : (
        props.children
      )}
      <RefreshLink target={refresh} />
    </Scroll>
  );
}

/** A white band from edge to edge of the page. It spaces what it holds. */
export function Card(props: {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  onPress?: () => void;
  onLongPress?: () => void;
}) {
  const { children, style, onPress, onLongPress } = props;
  if (!onPress && !onLongPress) return <View style={[ui.card, style]}>{children}</View>;
  return (
    // A card may hold buttons, and a button must not lie inside another.
    <Pressable
      role="link"
      android_ripple={{ color: colors.ripple }}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[ui.card, style]}
    >
      {children}
    </Pressable>
  );
}

export function CardTitle(props: { children: ReactNode; style?: StyleProp<TextStyle> }) {
  return (
    <Txt role="heading" style={[ui.cardTitle, props.style]}>
      {props.children}
    </Txt>
  );
}

// Urdu has no capitals to make up for a small size, and its letters join.
const JOINED = { fontSize: fontSize.sm, letterSpacing: 0 };

export function SectionTitle(props: { title: string; style?: StyleProp<TextStyle> }) {
  return (
    <Txt role="heading" style={[ui.sectionTitle, hasUrdu(props.title) && JOINED, props.style]}>
      {props.title.toUpperCase()}
    </Txt>
  );
}

/** The band at the top of a page. `meta` may hold conditional lines: empty ones are left out. */
export function Hero(props: {
  title: string;
  badge?: string;
  meta?: (string | null | undefined | false)[];
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}) {
  return (
    <View style={[ui.hero, props.style]}>
      <View style={ui.heroRow}>
        <Txt kind="title" grow>
          {props.title}
        </Txt>
        {props.badge ? (
          <View style={ui.heroBadge}>
            <Text style={ui.heroBadgeText}>{props.badge}</Text>
          </View>
        ) : null}
      </View>
      {props.meta
        ?.filter((line) => !!line)
        .map((line, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines have no identity but their place
          <Txt key={i} kind="muted">
            {line}
          </Txt>
        ))}
      {props.children}
    </View>
  );
}
