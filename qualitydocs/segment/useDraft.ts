import { useEffect, useEffectEvent, useState } from 'react';

/** For a field that is saved when its editing ends: on leaving the field, or the screen. */
export function useDraft(stored: string, save: (typed: string) => unknown) {
  const [typed, setTyped] = useState<string | null>(null);
  const end = () => {
    if (typed === null) return;
    save(typed);
    setTyped(null);
  };
  // The phone's back button takes a field away without telling it.
  const leave = useEffectEvent(end);
  useEffect(() => () => leave(), []);
  return { value: typed ?? stored, onChange: (text: string) => setTyped(text), onBlur: end };
}

export type Draft = ReturnType<typeof useDraft>;
