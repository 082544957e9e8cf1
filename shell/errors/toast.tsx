import { useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon } from '#/ui/Icon';
import { Text } from '#/ui/Text';
import { colors, elevation, font, radius, spacing } from '#/ui/theme';
import { useKeyboardHeight } from '#/ui/useKeyboardHeight';

const KINDS = {
  success: { icon: 'check_circle', color: '#7ADC7A', stays: 2200 },
  error: { icon: 'error', color: '#FF8A8A', stays: 3500 },
  info: { icon: 'info', color: '#9DB8E8', stays: 2200 },
} as const;

/** A long text stays for so many milliseconds a letter. */
const READING = 50;

type Kind = keyof typeof KINDS;
type Toast = { text: string; kind: Kind };

let host: ((toast: Toast) => void) | undefined;

/** Shows one short message near the bottom of the screen, in place of the one before. */
export function showToast(text: string, kind: Kind = 'success'): void {
  host?.({ text, kind });
}

const useNativeDriver = Platform.OS !== 'web';

/** Draws the toasts. Mounted once, over everything else. */
export function ToastHost() {
  const { bottom } = useSafeAreaInsets();
  const keyboard = useKeyboardHeight();
  const [toast, setToast] = useState<Toast | null>(null);
  const [shown] = useState(() => new Animated.Value(0));

  useEffect(() => {
    host = (next) => setToast({ ...next });
    return () => {
      host = undefined;
    };
  }, []);

  // Each toast is a new record, so each springs in and gets its own full time.
  useEffect(() => {
    if (!toast) return;
    shown.setValue(0);
    Animated.spring(shown, { toValue: 1, speed: 18, bounciness: 6, useNativeDriver }).start();
    const stays = Math.max(KINDS[toast.kind].stays, toast.text.length * READING);
    const timer = setTimeout(() => {
      Animated.timing(shown, { toValue: 0, duration: 180, useNativeDriver }).start(
        // The next toast may have come, and not be drawn yet.
        () => setToast((present) => (present === toast ? null : present)),
      );
    }, stays);
    return () => clearTimeout(timer);
  }, [toast, shown]);

  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [24, 0] });
  return (
    // Always there: a screen reader tells what changes in a place it knows.
    <View aria-live="polite" style={[styles.place, { bottom: bottom + keyboard + 24 }]}>
      {toast ? (
        <Animated.View style={[styles.pill, { opacity: shown, transform: [{ translateY }] }]}>
          <Icon color={KINDS[toast.kind].color} name={KINDS[toast.kind].icon} size={18} />
          <Text style={styles.text}>{toast.text}</Text>
        </Animated.View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    start: 0,
    end: 0,
    alignItems: 'center',
    elevation: 40,
    pointerEvents: 'none',
    zIndex: 1100,
  },
  pill: {
    ...elevation.high,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    maxWidth: '86%',
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
    backgroundColor: colors.text,
    borderRadius: radius.xl,
  },
  text: { ...font('medium', 'sm', 'onCta'), flexShrink: 1 },
});
