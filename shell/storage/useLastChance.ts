import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';

/**
 * Runs when the screen closes and when the app leaves the front. Android takes no field's focus away
 * then, and may end the app without another word: what waits for the end of an editing is saved here.
 */
export function useLastChance(save: (when: 'closing' | 'leaving') => unknown): void {
  const latest = useEffectEvent(save);
  useEffect(() => {
    const front = AppState.addEventListener('change', (state) => {
      if (state !== 'active') latest('leaving');
    });
    return () => {
      front.remove();
      latest('closing');
    };
  }, []);
}
