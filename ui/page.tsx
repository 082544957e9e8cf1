import { type ReactNode, useContext } from 'react';
import type { ViewStyle } from 'react-native';
import { Pressable, ScrollView, type StyleProp, Text, type TextStyle, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { KeyboardAwareScrollView } from './KeyboardAwareScrollView';
import { ui } from './styles';
import { colors, spacing } from './theme';
import { type Refreshable, RefreshLink, useRefresh } from './useRefresh';

/** The scrolling page of a screen. `refresh`: what a pull on the page loads again. */
export function Screen(props: {
  children: ReactNode;
  keyboard?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  refresh?: Refreshable | Refreshable[];
}) {
  const refreshControl = useRefresh(props.refresh);
  // Absent only in a test that renders a screen by itself.
  const bottom = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const Scroll = props.keyboard ? KeyboardAwareScrollView : ScrollView;
  return (
    <Scroll
      style={ui.screen}
      contentContainerStyle={[
        ui.content,
        { paddingBottom: spacing.xxl + bottom },
        props.contentStyle,
      ]}
      keyboardShouldPersistTaps="handled"
      refreshControl={refreshControl}
    >
      {props.children}
      <RefreshLink target={props.refresh} />
    </Scroll>
  );
}

/** A white band from edge to edge of the page. */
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
    <Text role="heading" style={[ui.cardTitle, props.style]}>
      {props.children}
    </Text>
  );
}

export function SectionTitle(props: { title: string; style?: StyleProp<TextStyle> }) {
  return (
    <Text role="heading" style={[ui.sectionTitle, props.style]}>
      {props.title.toUpperCase()}
    </Text>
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
        <Text role="heading" style={ui.heroTitle}>
          {props.title}
        </Text>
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
          <Text key={i} style={ui.heroMeta}>
            {line}
          </Text>
        ))}
      {props.children}
    </View>
  );
}
