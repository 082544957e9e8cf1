import { getLocales } from 'expo-localization';
import i18n, { type DefaultNamespace, type Namespace } from 'i18next';
import { layOutFor } from '#/platform/direction';
import { store } from '#/platform/store';
import en, { type Translation } from './en';

export type LanguageOption = { code: string; label: string; native: string; rtl: boolean };

const ENGLISH: LanguageOption = { code: 'en', label: 'English', native: 'English', rtl: false };

/** The app's languages, as the picker lists them. */
export const LANGUAGES: readonly LanguageOption[] = [
  ENGLISH,
  { code: 'hi', label: 'Hindi', native: 'हिन्दी', rtl: false },
  { code: 'ur', label: 'Urdu', native: 'اردو', rtl: true },
  { code: 'te', label: 'Telugu', native: 'తెలుగు', rtl: false },
];

const CHOICE = 'app.language';

// A table is loaded when its language is first shown.
const tables: Record<string, () => Promise<{ default: Translation }>> = {
  hi: () => import('./hi'),
  ur: () => import('./ur'),
  te: () => import('./te'),
};

i18n.init({
  lng: ENGLISH.code,
  fallbackLng: ENGLISH.code,
  resources: { en: { translation: en } },
  interpolation: { escapeValue: false },
  returnNull: false,
});

let wanted = ENGLISH.code;

/**
 * Shows the app in a language, and remembers it as the user's choice unless `persist` is false. Fails,
 * with nothing changed, where a browser can't load the texts.
 */
export async function applyLanguage(code: string, persist = true): Promise<void> {
  const language = LANGUAGES.find((option) => option.code === code) ?? ENGLISH;
  wanted = language.code;
  const texts = await tables[language.code]?.();
  // While the texts were loading, the user may have chosen another language.
  if (wanted !== language.code) return;
  if (texts) i18n.addResourceBundle(language.code, 'translation', texts.default);
  await i18n.changeLanguage(language.code);
  if (persist) await store.set(CHOICE, language.code).catch(() => {});
  await layOutFor(language, persist);
}

function deviceLanguage(): string {
  try {
    return getLocales()[0].languageCode ?? ENGLISH.code;
  } catch {
    return ENGLISH.code;
  }
}

/** At the start: the language the user chose, else the phone's, else English. */
export async function loadSavedLanguage(): Promise<void> {
  const saved = await store.get(CHOICE).catch(() => null);
  await applyLanguage(saved ?? deviceLanguage(), false);
}

type KeyMadeAtRunTime = <Key extends string>(
  key: Record<never, 1> extends Record<Key, 1> ? Key : never,
  values?: Record<string, unknown>,
) => string;

declare module 'i18next' {
  // A key that the English table lacks doesn't compile; one that only the running app knows does.
  interface CustomTypeOptions {
    resources: { translation: typeof en };
  }
  interface TFunction<Ns extends Namespace = DefaultNamespace, KPrefix = undefined>
    extends KeyMadeAtRunTime {}
}

export { useTranslation } from './useTranslation';
export default i18n;
