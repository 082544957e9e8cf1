import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Txt } from './Txt';
import { inks, spacing, TARGET } from './theme';

/**
 * A head (a text or a `Row`, without buttons) that opens its body, which is mounted only then.
 * Without `open` it remembers by itself.
 */
export function Fold(props: {
  head: ReactNode;
  open?: boolean;
  onToggle?: (open: boolean) => void;
  /** A field before the head, such as the name of what it holds. */
  before?: ReactNode;
  /** Buttons at the head's side. */
  beside?: ReactNode;
  children: ReactNode;
}) {
  const [own, setOwn] = useState(false);
  const { head, open = own, onToggle, before, beside, children } = props;
  return (
    <View style={styles.fold}>
      <View style={styles.top}>
        {before ? <View style={styles.before}>{before}</View> : null}
        <Pressable
          role="button"
          aria-expanded={open}
          onPress={() => {
            setOwn(!open);
            onToggle?.(!open);
          }}
          style={styles.head}
        >
          <View style={styles.words}>
            {typeof head === 'string' ? <Txt kind="strong">{head}</Txt> : head}
          </View>
          <Icon name={open ? 'expand_less' : 'expand_more'} color={inks.textMuted} />
        </Pressable>
        {beside}
      </View>
      {open ? children : null}
    </View>
  );
}

const styles = StyleSheet.create({
  fold: { gap: spacing.md },
  top: { alignItems: 'center', flexDirection: 'row', marginVertical: -6 },
  before: { flex: 1, flexDirection: 'row', marginEnd: spacing.md },
  head: {
    alignItems: 'center',
    flex: 1,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: TARGET,
    paddingVertical: 6,
  },
  words: { flex: 1, gap: spacing.xs },
});
