/** "1 stage", "2 stages". */
export const counted = (count: number, one: string, many = `${one}s`) =>
  `${count} ${count === 1 ? one : many}`;

/** "half day" as "Half day". */
export const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** "other (site clerk)" as "Other (Site Clerk)". */
export const titleCased = (text: string) =>
  text.replace(/(^|[\s(])[a-z]/g, (start) => start.toUpperCase());

/** A name as it is compared with others: without its case and outer blanks. */
export const comparable = (name: string | null | undefined): string =>
  (name ?? '').trim().toLowerCase();

/** Whether a search for `part` finds `text`, whatever their case. */
export const contains = (text: string | null | undefined, part: string) =>
  (text ?? '').toLowerCase().includes(part.toLowerCase());

/** "Mason · ₹800/din": the parts that are there, on one line. */
export const joined = (...parts: (string | number | false | null | undefined)[]): string =>
  parts.filter(Boolean).join(' · ');
