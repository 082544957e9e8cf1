import { type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** The app draws from edge to edge: this is what the system's bars and the camera's hole cover. */
export function useCoveredEdges() {
  // Absent only in a test that renders a screen by itself.
  const { top = 0, bottom = 0, left = 0, right = 0 } = useContext(SafeAreaInsetsContext) ?? {};
  // One margin for both sides, because Android swaps left and right in Urdu.
  return { top, bottom, side: Math.max(left, right) };
}

/**
 * The navigators put every screen into this frame, so no screen minds the bottom and side edges.
 * `overBar`: a tab bar already stands between the page and the bottom edge.
 */
export function PageFrame({ overBar, children }: { overBar?: boolean; children: ReactNode }) {
  const { bottom, side } = useCoveredEdges();
  return (
    <View style={{ flex: 1, paddingBottom: overBar ? 0 : bottom, paddingHorizontal: side }}>
      {children}
    </View>
  );
}

/** A stack's `screenLayout`. */
export const framed = ({ children }: { children: ReactNode }) => <PageFrame>{children}</PageFrame>;
