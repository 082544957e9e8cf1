/**
 * Models write Markdown unasked. Its bullets become dots, and the text is cut at its headings and bold
 * words, which are every second piece. A star that multiplies stays.
 */
export const plainAndBold = (answer: string): string[] =>
  answer
    .replace(/^( *)\* +/gm, '$1• ')
    .replace(/^#{1,6} +(.+)$/gm, (_, title: string) => `**${title.replaceAll('**', '').trim()}**`)
    .split(/\B\*\*(\S(?:.*?\S)??)\*\*/);
