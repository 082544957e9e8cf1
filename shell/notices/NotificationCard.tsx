/*
 * Shows one notification as a card, with its age in words and, where its route allows, a way to
 * open it. The caller works out the age and whether it is new, so the card reads no clock.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { isRoute } from '#/shell/navigation/isRoute';
import { Card, Inline, Txt } from '#/ui/kit';
import { colors, radius, spacing } from '#/ui/theme';
import { type Notification, relativeTime } from './notification';

/** `age` in milliseconds. */
export function NotificationCard(props: { item: Notification; age: number; isNew: boolean }) {
  const { t } = useTranslation();
  const { title, body, route } = props.item;
  // Gives a translation key and its number, which leaves the wording to `t`.
  const { key, count } = relativeTime(props.age);
  // Without a usable route the card gets no press handler and the hint to tap is left out. '/me'
  // can be opened, '//me' can't.
  const open = isRoute(route) ? () => router.push(route) : undefined;
  return (
    <Card onPress={open} style={[styles.card, props.isNew && styles.tinted]}>
      <Inline>
        {props.isNew && <View role="img" aria-label="New" style={styles.dot} />}
        <Txt kind="strong" grow numberOfLines={2}>
          {title}
        </Txt>
      </Inline>
      {body ? <Txt kind="small">{body}</Txt> : null}
      <Inline between>
        <Txt kind="muted">{t(key, { count })}</Txt>
        {open && (
          <Txt kind="label" tone="primary">
            {t('notifications.tapToOpen')}
          </Txt>
        )}
      </Inline>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.xs },
  tinted: { backgroundColor: colors.avatarBg },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: colors.primary },
});
