import { useEffect, useRef, useState } from 'react';
import {
  Keyboard,
  Platform,
  ScrollView,
  type ScrollViewProps,
  TextInput,
  View,
} from 'react-native';
import { FieldOrder } from './FieldOrder';

type Props = ScrollViewProps & {
  /** How far above the keyboard the focused input stays. */
  extraScroll?: number;
  /** A message at the end of the page, which scrolls there when it changes. */
  message?: string;
};

/** Keeps the focused input above the keyboard. */
export function KeyboardAwareScrollView(props: Props) {
  const { children, extraScroll = 24, message, onScroll, ...rest } = props;
  const [spacer, setSpacer] = useState(0);
  const scroll = useRef<ScrollView>(null);
  const offset = useRef(0);

  useEffect(() => {
    if (message) scroll.current?.scrollToEnd({ animated: true });
  }, [message]);

  useEffect(() => {
    let settling: ReturnType<typeof setTimeout> | undefined;
    const shown = Keyboard.addListener('keyboardDidShow', ({ endCoordinates: keyboard }) => {
      setSpacer(keyboard.height);
      // The spacer must be laid out before there is anything to scroll to.
      settling = setTimeout(() => {
        TextInput.State.currentlyFocusedInput()?.measureInWindow((_x, y, _width, height) => {
          const hidden = y + height + extraScroll - keyboard.screenY;
          if (hidden > 0) scroll.current?.scrollTo({ y: offset.current + hidden, animated: true });
        });
      }, 60);
    });
    const gone = Keyboard.addListener('keyboardDidHide', () => setSpacer(0));
    return () => {
      clearTimeout(settling);
      shown.remove();
      gone.remove();
    };
  }, [extraScroll]);

  return (
    <ScrollView
      ref={scroll}
      // A browser scrolls by itself to the input that gets the focus, which must not take it away.
      keyboardDismissMode={Platform.OS === 'web' ? 'none' : 'on-drag'}
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      {...rest}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        onScroll?.(event);
      }}
    >
      <FieldOrder>{children}</FieldOrder>
      <View style={{ height: spacer }} />
    </ScrollView>
  );
}
