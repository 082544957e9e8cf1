import { StyleSheet, type TextProps } from 'react-native';
import { useTextStart } from './Direction';
import { type Tone, tones } from './styles';
import { Text } from './Text';
import { font } from './theme';

const kinds = StyleSheet.create({
  title: { ...font('bold', 'xl', 'textMax'), lineHeight: 32 },
  heading: font('bold', 'lg'),
  /** An amount or a count that the eye should find first. */
  figure: font('bold', 'lg', 'textMax'),
  strong: font('semibold', 'md'),
  body: font('regular', 'md'),
  label: font('medium', 'sm', 'textMuted'),
  small: font('regular', 'sm'),
  muted: font('regular', 'sm', 'textMuted'),
});

type Props = TextProps & {
  kind?: keyof typeof kinds;
  tone?: Tone;
  center?: boolean;
  /** Takes the free room of an `Inline`. */
  grow?: boolean;
};

/** Any text. Its lines begin where the layout begins, in whatever script they are. */
export function Txt({ kind = 'body', tone, center, grow, style, ...rest }: Props) {
  const start = useTextStart();
  return (
    <Text
      role={kind === 'title' || kind === 'heading' ? 'heading' : undefined}
      {...rest}
      style={[
        kinds[kind],
        { flexShrink: 1, textAlign: center ? 'center' : start },
        grow && { flex: 1 },
        tone && { color: tones[tone].strong },
        style,
      ]}
    />
  );
}
