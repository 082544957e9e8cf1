/** Documents that the phone prints as PDF: bills, purchase orders, schedules, reports. */

/** Text that is markup already. Only `html` makes it. */
export class Html {
  constructor(readonly markup: string) {}
}

type Value = string | number | Html | false | null | undefined | Value[];

/**
 * Markup with values in it: html`<td>${name}</td>`. Texts are escaped, lists are put in one after
 * another, nothing stands for what is missing.
 */
export const html = (parts: TemplateStringsArray, ...values: Value[]): Html =>
  new Html(String.raw({ raw: parts }, ...values.map(markup)));

function markup(value: Value): string {
  if (value instanceof Html) return value.markup;
  if (Array.isArray(value)) return value.map(markup).join('');
  if (value === false || value == null) return '';
  return String(value).replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
