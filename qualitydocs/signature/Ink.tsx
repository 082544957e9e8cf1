import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { colors } from '#/ui/theme';
import type { ViewBox } from './strokes';

/** Strokes over the whole of their parent: fitted to it with a box, as they are without. */
export function Ink({ paths, vb, pen }: { paths: string[]; vb?: ViewBox; pen: number }) {
  return (
    <View aria-hidden style={styles.sheet}>
      <Svg width="100%" height="100%" viewBox={vb && `0 0 ${vb[0]} ${vb[1]}`}>
        <Path
          d={paths.join(' ')}
          fill="none"
          stroke={colors.primary}
          strokeLinecap="round"
          strokeLinejoin="round"
          strokeWidth={pen}
          // A signature that filled the canvas would shrink to a hair.
          vectorEffect="non-scaling-stroke"
        />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({ sheet: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
