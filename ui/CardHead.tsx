import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { Inline } from './layout';
import { CardTitle } from './page';
import { inks, spacing } from './theme';

/** A card's title with its symbol and badge. `children` are its `TextButton`s. */
export function CardHead(props: {
  title: string;
  icon?: string;
  badge?: ReactNode;
  children?: ReactNode;
}) {
  const { title, icon, badge, children } = props;
  return (
    <Inline>
      {icon ? <Icon name={icon} size={20} color={inks.primary} /> : null}
      <Inline grow wrap gap="xs">
        <CardTitle>{title}</CardTitle>
        {badge}
      </Inline>
      {children ? <Inline style={styles.buttons}>{children}</Inline> : null}
    </Inline>
  );
}

const styles = StyleSheet.create({
  // They reach into the card's padding, so that a head is as tall with them as without.
  buttons: { gap: 0, marginEnd: -spacing.sm, marginVertical: -10 },
});
