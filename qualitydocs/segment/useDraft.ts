import { useState } from 'react';
import { useLastChance } from '#/shell/storage/useLastChance';

/** For a field that is saved when its editing ends: on leaving the field, the screen or the app. */
export function useDraft(stored: string, save: (typed: string) => unknown) {
  const [edit, setEdit] = useState<{ text: string; was: string } | null>(null);
  const end = () => {
    if (!edit) return;
    // What is typed and taken back must not undo what a colleague has entered meanwhile.
    if (edit.text !== edit.was) save(edit.text);
    setEdit(null);
  };
  useLastChance(end);
  return {
    value: edit?.text ?? stored,
    onChange: (text: string) => setEdit((now) => ({ text, was: now?.was ?? stored })),
    onBlur: end,
  };
}

export type Draft = ReturnType<typeof useDraft>;
