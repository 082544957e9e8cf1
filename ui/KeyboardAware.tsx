import type { ReactNode } from 'react';
import { KeyboardAvoidingView, type StyleProp, type ViewStyle } from 'react-native';
import { FieldOrder } from './FieldOrder';
import { useCoveredEdges } from './PageFrame';

const HEADER = 56;

/** Fills its parent and ends above the keyboard: for screens with a bar at the bottom. */
export function KeyboardAware(props: { children: ReactNode; style?: StyleProp<ViewStyle> }) {
  const { top } = useCoveredEdges();
  return (
    <KeyboardAvoidingView
      behavior="padding"
      keyboardVerticalOffset={top + HEADER}
      style={[{ flex: 1 }, props.style]}
    >
      <FieldOrder>{props.children}</FieldOrder>
    </KeyboardAvoidingView>
  );
}
