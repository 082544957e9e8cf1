import { now } from './clock';

/** A whole number from 0 up to, but not including, `below`. */
export const randomInt = (below: number): number => Math.floor(Math.random() * below);

/** An id made on this phone: prefix, time in milliseconds and six base-36 characters. */
export function newId(prefix: string): string {
  const tail = randomInt(36 ** 6)
    .toString(36)
    .padStart(6, '0');
  return `${prefix}_${now()}_${tail}`;
}

/** The id of a new record whose table wants a UUID, so that a repeated save never makes a second one. */
export const newUuid = (): string =>
  'xxxxxxxx-xxxx-4xxx-Nxxx-xxxxxxxxxxxx'.replace(/[xN]/g, (place) =>
    (place === 'x' ? randomInt(16) : 8 + randomInt(4)).toString(16),
  );
