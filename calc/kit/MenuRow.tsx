/*
 * Draws one pressable row of a menu: an emoji on a coloured square, a title cut to one line, and a
 * mark at the end. Whether `onPress` is given decides several things together: with it the row can
 * be pressed, has full opacity and ends in a chevron; without it the row is disabled, dimmed and
 * ends in a translated badge. The row holds no state of its own.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { Icon } from '#/ui/Icon';
import { Badge } from '#/ui/kit';
import { colors, font, fontSize, radius, spacing } from '#/ui/theme';

/** A calculator in a list. Without `onPress` it is still to come. */
export function MenuRow(props: {
  /** An emoji, on a square of `color`. */
  icon: string;
  color: string;
  title: string;
  /** A hairline above, for all rows but the first. */
  divided: boolean;
  onPress?: () => void;
}) {
  const { icon, color, title, divided, onPress } = props;
  const { t } = useTranslation();
  return (
    <Pressable
      role="link"
      android_ripple={{ color: colors.ripple }}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.row, divided && styles.divided, !onPress && styles.soon]}
    >
      <View style={[styles.square, { backgroundColor: color }]}>
        <Text aria-hidden style={styles.icon}>
          {icon}
        </Text>
      </View>
      <Text numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {onPress ? (
        <Icon color={colors.textFaint} name="chevron_right" />
      ) : (
        <View>
          <Badge label={t('menu.comingSoon')} />
        </View>
      )}
    </Pressable>
  );
}

/**
 * The square stays 40 by 40 while `flex: 1` gives the title the remaining width, which pushes the
 * mark to the end.
 */
const styles = StyleSheet.create({
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.md, minHeight: 56 },
  divided: { borderColor: colors.border, borderTopWidth: StyleSheet.hairlineWidth },
  soon: { opacity: 0.55 },
  square: {
    alignItems: 'center',
    borderRadius: radius.md,
    height: 40,
    justifyContent: 'center',
    width: 40,
  },
  icon: { fontSize: fontSize.lg },
  title: { ...font('medium', 'md'), flex: 1 },
});
