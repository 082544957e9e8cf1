/*
 * Gives the admin routes one stack with the shared header, page frame and background, and a
 * translated title for each.
 */
import { Stack } from 'expo-router';
import { useTranslation } from '#/i18n';
import { headerOptions } from '#/shell/navigation/header';
import { framed } from '#/ui/PageFrame';
import { colors } from '#/ui/theme';

/** The administrators' area: a stack of its own under the common header. */
export default function AdminLayout() {
  const { t } = useTranslation();
  // The names must match the route files beside this layout; a bracketed one such as batch/[id]
  // covers all ids with a single title. contentStyle comes after the spread so that it wins over
  // one in headerOptions.
  return (
    <Stack
      screenLayout={framed}
      screenOptions={{ ...headerOptions, contentStyle: { backgroundColor: colors.background } }}
    >
      <Stack.Screen name="index" options={{ title: t('screens.adminPortal') }} />
      <Stack.Screen name="batches" options={{ title: t('screens.batches') }} />
      <Stack.Screen name="batch/[id]" options={{ title: t('screens.batch') }} />
      <Stack.Screen name="assignment/[aid]" options={{ title: t('screens.markHomework') }} />
      <Stack.Screen name="notify" options={{ title: t('screens.sendNotification') }} />
      <Stack.Screen name="lecture/[id]" options={{ title: t('activity.manageTitle') }} />
    </Stack>
  );
}
