import { useEffect, useRef, useState } from 'react';
import {
  type HostInstance,
  Keyboard,
  Platform,
  ScrollView,
  type ScrollViewProps,
  View,
} from 'react-native';
import { FieldOrder } from './FieldOrder';
import { useKeyboardHeight } from './useKeyboardHeight';

type Props = ScrollViewProps & {
  /** How far above the keyboard the focused input stays. */
  extraScroll?: number;
  /** A message at the end of the page, which scrolls there when it changes. */
  message?: string;
};

/** Keeps the focused input above the keyboard. */
export function KeyboardAwareScrollView(props: Props) {
  const { children, extraScroll = 24, message, onScroll, ...rest } = props;
  const keyboard = useKeyboardHeight();
  const [focused, setFocused] = useState<HostInstance | null>(null);
  const scroll = useRef<ScrollView>(null);
  const offset = useRef(0);

  useEffect(() => {
    if (message) scroll.current?.scrollToEnd({ animated: true });
  }, [message]);

  // When the keyboard comes, and when "Next" or a tap moves it to another input.
  useEffect(() => {
    if (!keyboard || !focused) return;
    // The spacer must be laid out before there is anything to scroll to.
    const settling = setTimeout(() => {
      focused.measureInWindow((_x, y, _width, height) => {
        const hidden = y + height + extraScroll - (Keyboard.metrics()?.screenY ?? Infinity);
        if (hidden > 0) scroll.current?.scrollTo({ y: offset.current + hidden, animated: true });
      });
    }, 60);
    return () => clearTimeout(settling);
  }, [keyboard, focused, extraScroll]);

  return (
    <ScrollView
      ref={scroll}
      // A browser scrolls by itself to the input that gets the focus, which must not take it away.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : 'on-drag'}
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      {...rest}
      onBlur={() => setFocused(null)}
      onFocus={({ target }) => setFocused(target)}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        onScroll?.(event);
      }}
    >
      <FieldOrder>{children}</FieldOrder>
      <View style={{ height: keyboard }} />
    </ScrollView>
  );
}
