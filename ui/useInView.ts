import { NavigationContext } from 'expo-router/react-navigation';
import { useContext, useSyncExternalStore } from 'react';

/** False while another screen or tab covers this one. What floats over all screens is always in view. */
export function useInView(): boolean {
  const screen = useContext(NavigationContext);
  const follow = (changed: () => void) => {
    const stops = [screen?.addListener('focus', changed), screen?.addListener('blur', changed)];
    return () => {
      for (const stop of stops) stop?.();
    };
  };
  return useSyncExternalStore(follow, () => screen?.isFocused() ?? true);
}
