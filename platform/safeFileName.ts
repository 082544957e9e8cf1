/** A name as part of a file's name: "Tower B / 2nd slab" gives "tower-b-2nd-slab", and one without Latin letters or digits `fallback`. */
export const safeFileName = (name: string, fallback: string): string =>
  (name.match(/[A-Za-z0-9]+/g)?.join('-') ?? fallback).toLowerCase();
