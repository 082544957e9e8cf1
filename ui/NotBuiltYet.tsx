import { View } from 'react-native';
import { EmptyState, ui } from './kit';

/** Stands in for a screen that isn't built yet. */
export function NotBuiltYet() {
  return (
    <View style={ui.center}>
      <EmptyState icon="construction" text="This screen is being built. It comes with an update." />
    </View>
  );
}
