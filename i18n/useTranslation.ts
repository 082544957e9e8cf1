import i18n from 'i18next';
import { useSyncExternalStore } from 'react';

function subscribe(redraw: () => void): () => void {
  i18n.on('languageChanged', redraw);
  return () => i18n.off('languageChanged', redraw);
}

/** The translate function `t` and the present language; the component redraws when that changes. */
export function useTranslation() {
  const language = useSyncExternalStore(subscribe, () => i18n.language);
  return { t: i18n.getFixedT(language), language, dir: i18n.dir(language) };
}
