/** A table as CSV text. An empty row gives an empty line. */
export const csv = (rows: (string | number)[][]): string =>
  rows.map((row) => row.map(cell).join(',')).join('\n');

function cell(value: string | number): string {
  const text = String(value);
  return /[",\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/** A file name made of a title: "Plinth beam B1" gives plinth-beam-b1. */
export const fileStem = (title: string, fallback: string): string =>
  title
    .replace(/[^a-z0-9]+/gi, '-')
    .replace(/^-|-$/g, '')
    .toLowerCase() || fallback;
