import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { type Tone, tones } from './styles';
import { Txt } from './Txt';
import { spacing } from './theme';

/** A small line behind a symbol, both in one tone: a place, a state, a warning. */
export function IconLine(props: { icon: string; text: string; tone?: Tone; oneLine?: boolean }) {
  const { icon, text, tone = 'neutral', oneLine } = props;
  return (
    <View style={styles.line}>
      <Icon name={icon} size={16} color={tones[tone].strong} style={styles.icon} />
      <Txt kind="small" tone={tone} numberOfLines={oneLine ? 1 : undefined}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { alignItems: 'flex-start', flexDirection: 'row', flexShrink: 1, gap: spacing.xs },
  icon: { marginTop: 2 }, // level with the first line of a text that wraps
});
