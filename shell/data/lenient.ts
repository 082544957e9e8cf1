import * as v from '@badrap/valita';

/**
 * For a field of JSON that another phone wrote: what is missing or has another form reads as
 * `fallback`, so that one odd record doesn't take a whole screen down.
 */
export const lenient = <T, F = T>(shape: v.Type<T>, fallback: F) =>
  v
    .unknown()
    .optional()
    .map((value): T | F => {
      const read = shape.try(value, { mode: 'strip' });
      return read.ok ? read.value : fallback;
    });
