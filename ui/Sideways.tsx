import { type ReactNode, useContext, useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  Platform,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { RightToLeft } from './Direction';
import { Icon } from './Icon';
import { colors, inks, radius, spacing } from './theme';

const MARK = 24;

/**
 * What may be wider than the page: it scrolls, and an arrow at its edge says that it goes on.
 * `reveal`: how far from its start it must be in view; `Infinity` for its end.
 */
export function Sideways(props: {
  children: ReactNode;
  reveal?: number;
  style?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
}) {
  const { children, reveal = 0, style, contentStyle } = props;
  const scroll = useRef<ScrollView>(null);
  const [width, setWidth] = useState(0);
  const [length, setLength] = useState(0);
  const [atEnd, setAtEnd] = useState(false);
  const hidden = width && Math.max(0, length - width);

  // From right to left, a browser counts from the right edge and Android from the left.
  const rtl = useContext(RightToLeft);
  const turned = (x: number) => (rtl ? (Platform.OS === 'web' ? 0 : hidden) - x : x);

  const show = useEffectEvent((x: number) =>
    scroll.current?.scrollTo({ x: turned(x), animated: false }),
  );
  const beyond = reveal && Math.min(hidden, reveal + MARK + spacing.sm - width);
  useEffect(() => {
    if (beyond > 0) show(beyond);
  }, [beyond]);

  return (
    <View style={[styles.frame, style]}>
      <ScrollView
        ref={scroll}
        horizontal
        contentContainerStyle={contentStyle}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={setLength}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        onScroll={({ nativeEvent }) =>
          setAtEnd(turned(nativeEvent.contentOffset.x) > hidden - spacing.sm)
        }
        scrollEventThrottle={50}
        showsHorizontalScrollIndicator={false}
        style={styles.scroll}
      >
        {children}
      </ScrollView>
      {hidden > spacing.sm && !atEnd ? (
        <View style={styles.mark}>
          <Icon name="chevron_right" size={20} color={inks.text} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' }, // for the arrow's glow
  // A browser's dialog gives its first focus to what scrolls, and would frame it.
  scroll: { outlineStyle: 'solid', outlineWidth: 0 },
  mark: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderRadius: radius.pill,
    boxShadow: `0 0 8px 8px ${colors.surface}`,
    end: 0,
    height: 36,
    justifyContent: 'center',
    pointerEvents: 'none',
    position: 'absolute',
    top: spacing.xs,
    width: MARK,
  },
});
