import { useContext } from 'react';
import { type ColorValue, Platform, type StyleProp, Text, type TextStyle } from 'react-native';
import { RightToLeft } from './Direction';
import { hasIcons } from './fonts';
import { colors } from './theme';

type Props = {
  /** A Material Symbols name, such as "folder_open". */
  name: string;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

const POINTS_ASIDE = /(arrow|chevron)_(back|forward|left|right)|^log(in|out)$/;
const web = Platform.OS === 'web';
const fontFamily = web ? 'MaterialSymbols_400Regular, NoWords' : 'MaterialSymbols_400Regular';

/** The icon font's ligatures turn the symbol's name into its glyph. */
export function Icon({ name, size = 22, color = colors.navy, style }: Props) {
  const mirrored = useContext(RightToLeft) && POINTS_ASIDE.test(name);
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      style={[
        { color, fontFamily, fontSize: size, includeFontPadding: false, lineHeight: size },
        // Keeps its place while a browser still fetches the font.
        web && { flexShrink: 0, height: size, overflow: 'hidden', width: size },
        mirrored && { transform: [{ scaleX: -1 }] },
        style,
      ]}
    >
      {hasIcons() ? name : null}
    </Text>
  );
}

/** Tells a symbol's name from an emoji, for components that take either. */
export const isSymbolName = (text: string) => /^[a-z0-9_]+$/.test(text);
