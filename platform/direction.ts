import { I18nManager, type ViewStyle } from 'react-native';
import { restartApp } from './restart';

type Language = { code: string; rtl: boolean };

/**
 * Lays the app out in the direction of a language. That shows after a restart:
 * with `restart` at once, where the app can restart itself, else when it is next opened.
 */
export async function layOutFor({ rtl }: Language, restart: boolean): Promise<void> {
  // Said also when nothing seems to change: an earlier choice may still wait for its restart.
  I18nManager.allowRTL(rtl);
  I18nManager.forceRTL(rtl);
  if (restart && I18nManager.isRTL !== rtl) await restartApp().catch(() => {});
}

/** For what runs from left to right in every language, such as a keypad or a formula. */
export const leftToRight: ViewStyle = { direction: 'ltr' };
