import { Platform } from 'react-native';

/** Tells a screen reader which of several buttons is the chosen one, in its platform's own word. */
export const markChosen = (chosen: boolean) =>
  Platform.OS === 'web' ? { 'aria-pressed': chosen } : { 'aria-selected': chosen };
