import { useState } from 'react';
import { useLastChance } from '#/shell/storage/useLastChance';

/** For a field that is saved when its editing ends: on leaving the field, the screen or the app. */
export function useDraft(stored: string, save: (typed: string) => unknown) {
  const [typed, setTyped] = useState<string | null>(null);
  const end = () => {
    if (typed === null) return;
    save(typed);
    setTyped(null);
  };
  useLastChance(end);
  return { value: typed ?? stored, onChange: (text: string) => setTyped(text), onBlur: end };
}

export type Draft = ReturnType<typeof useDraft>;
