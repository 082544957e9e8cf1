/*
 * Stacks the sign-in pages without a header, in the common frame and background.
 */
import { Stack } from 'expo-router';
import { framed } from '#/ui/PageFrame';
import { colors } from '#/ui/theme';

export default function AuthLayout() {
  return (
    <Stack
      screenLayout={framed}
      screenOptions={{ contentStyle: { backgroundColor: colors.background }, headerShown: false }}
    />
  );
}
