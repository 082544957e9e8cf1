import type { ReactNode } from 'react';
import type { ViewStyle } from 'react-native';
import { Pressable, ScrollView, type StyleProp, Text, type TextStyle, View } from 'react-native';
import { KeyboardAwareScrollView } from './KeyboardAwareScrollView';
import { ui } from './styles';
import { colors } from './theme';
import { type Refreshable, useRefresh } from './useRefresh';

/** The scrolling page of a screen. `refresh`: what a pull on the page loads again. */
export function Screen(props: {
  children: ReactNode;
  keyboard?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  refresh?: Refreshable | Refreshable[];
}) {
  const refreshControl = useRefresh(props.refresh);
  const Scroll = props.keyboard ? KeyboardAwareScrollView : ScrollView;
  return (
    <Scroll
      style={ui.screen}
      contentContainerStyle={[ui.content, props.contentStyle]}
      keyboardShouldPersistTaps="handled"
      refreshControl={refreshControl}
    >
      {props.children}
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
    <Pressable
      role="button"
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
