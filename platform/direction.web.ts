import type { TextStyle } from 'react-native';

/** A page turns at once. */
export async function setRightToLeft(rtl: boolean): Promise<void> {
  document.documentElement.dir = rtl ? 'rtl' : 'ltr';
}

/** For what runs from left to right in every language, such as a keypad or a formula. */
export const leftToRight: TextStyle = { writingDirection: 'ltr' };
