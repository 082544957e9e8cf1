/*
 * Holds the Hindi table, which applyLanguage loads when Hindi is picked.
 */
import type { Translation } from './en';

const hi: Translation = {
  appName: 'Kol Vane',
};

export default hi;
