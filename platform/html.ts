// Documents that the phone prints as PDF: reports, schedules, bills, purchase orders.

/** Markup, made only by `html`; everything else is text and gets escaped. */
class Html {
  constructor(readonly markup: string) {}
}

type Value = string | number | Html | false | null | undefined | Value[];

/**
 * Markup around values: html`<td>${name}</td>`. A list puts its values one after another; false,
 * null and undefined leave nothing.
 */
export const html = (markup: TemplateStringsArray, ...values: Value[]): Html =>
  new Html(String.raw({ raw: markup }, ...values.map(toMarkup)));

/** A whole A4 page; `style` adds to its style sheet. */
export const htmlPage = (title: string, content: Html, style = ''): string =>
  html`<!DOCTYPE html>
<html>
<head><meta charset="utf-8"><title>${title}</title><style>${new Html(STYLE + style)}</style></head>
<body>${content}</body>
</html>`.markup;

function toMarkup(value: Value): string {
  if (value instanceof Html) return value.markup;
  if (Array.isArray(value)) return value.map(toMarkup).join('');
  if (value === false || value == null) return '';
  return String(value).replace(/[&<>"']/g, (character) => ENTITIES[character] ?? character);
}

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

// Printers drop backgrounds unless told not to, and white header text with them.
const STYLE = `
@page { size: A4; margin: 0 }
body { margin: 0; padding: 24px; box-decoration-break: clone; font: 13px/1.4 system-ui, sans-serif; color: #1A1A1A; print-color-adjust: exact; -webkit-print-color-adjust: exact }
h1 { margin: 0 0 4px; font-size: 22px; color: #A3155C }
table { width: 100%; border-collapse: collapse; font-size: 12px }
tr { break-inside: avoid }
th { padding: 8px; text-align: left; color: #fff; background: #A3155C }
td { padding: 6px 8px; border-bottom: 1px solid #eee }
.group td { font-weight: bold; color: #A3155C; background: #F4E3EB; break-after: avoid }
.number { text-align: right; white-space: nowrap; font-variant-numeric: tabular-nums }
.muted { margin: 0 0 16px; font-size: 12px; color: #666 }
`;
