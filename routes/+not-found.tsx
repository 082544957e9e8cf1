/*
 * Offers a way out of an unknown route; the button replaces this screen, so going back does not
 * lead to it again.
 */
import { router, Stack } from 'expo-router';
import { View } from 'react-native';
import { EmptyState, ui } from '#/ui/kit';

/** Where a link ends that leads nowhere. */
export default function NotFound() {
  return (
    <View style={ui.center}>
      <Stack.Screen options={{ title: 'Not found' }} />
      <EmptyState
        icon="link_off"
        text="This link leads to no screen of the app."
        actionLabel="Open the calculators"
        onAction={() => router.replace('/')}
      />
    </View>
  );
}
