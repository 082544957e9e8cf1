import { type ColorValue, Platform, type StyleProp, Text, type TextStyle } from 'react-native';
import { colors } from './theme';

type Props = {
  /** A Material Symbols name, such as "folder_open". */
  name: string;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

const web = Platform.OS === 'web';
const fontFamily = web ? 'MaterialSymbols_400Regular, NoWords' : 'MaterialSymbols_400Regular';

/** The icon font's ligatures turn the symbol's name into its glyph. */
export function Icon({ name, size = 22, color = colors.navy, style }: Props) {
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      style={[
        { color, fontFamily, fontSize: size, includeFontPadding: false, lineHeight: size },
        // Keeps its place while a browser still fetches the font.
        web && { width: size },
        style,
      ]}
    >
      {name}
    </Text>
  );
}

/** Tells a symbol's name from an emoji, for components that take either. */
export const isSymbolName = (text: string) => /^[a-z0-9_]+$/.test(text);
