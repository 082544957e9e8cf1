/** Each text that is not blank once, whatever its case, in the form that comes first. */
export function distinct(texts: readonly string[]): string[] {
  const seen = new Set(['']);
  return texts.filter((text) => {
    const plain = text.trim().toLowerCase();
    return !seen.has(plain) && seen.add(plain);
  });
}
