import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';

/** How far the open keyboard rises above the system's bar: a window from edge to edge stays as it is. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const events = [
      Keyboard.addListener('keyboardDidShow', (event) => setHeight(event.endCoordinates.height)),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => {
      for (const event of events) event.remove();
    };
  }, []);
  return height;
}
