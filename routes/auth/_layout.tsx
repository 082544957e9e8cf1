import { Stack } from 'expo-router';
import { colors } from '#/ui/theme';

export default function AuthLayout() {
  return (
    <Stack
      screenOptions={{ contentStyle: { backgroundColor: colors.background }, headerShown: false }}
    />
  );
}
