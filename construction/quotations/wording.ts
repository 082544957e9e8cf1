import { textOf } from '#/shell/errors/humanError';

/** Why the phone could not store, print or share, in its own words. */
export const reasonOf = (error: unknown): string => textOf(error) || 'Try again.';
