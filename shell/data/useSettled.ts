import { useEffect, useState } from 'react';

/** A search as the backend should hear it: once the typing rests, and at once when it is emptied. */
export function useSettled(text: string, rest = 300): string {
  const [settled, setSettled] = useState(text);
  if (text === '' && settled !== '') setSettled('');
  useEffect(() => {
    const timer = setTimeout(() => setSettled(text), rest);
    return () => clearTimeout(timer);
  }, [text, rest]);
  return settled;
}
