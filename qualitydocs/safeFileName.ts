/** A name as part of a file's name: "Tower B / 2nd slab" gives "tower-b-2nd-slab". */
export const safeFileName = (name: string): string =>
  (name.match(/[A-Za-z0-9]+/g)?.join('-') ?? 'segment').toLowerCase();
