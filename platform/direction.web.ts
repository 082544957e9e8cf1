import type { TextStyle } from 'react-native';

/** A page turns at once. Screen readers choose their voice by its language. */
export async function layOutFor({ code, rtl }: { code: string; rtl: boolean }): Promise<void> {
  document.documentElement.lang = code;
  document.documentElement.dir = rtl ? 'rtl' : 'ltr';
}

/** For what runs from left to right in every language, such as a keypad or a formula. */
export const leftToRight: TextStyle = { writingDirection: 'ltr' };
