/** The present moment in milliseconds. Every decision that depends on time asks here. */
export const now = (): number => Date.now();

/** The present moment as it is stored and sent. */
export const timestamp = (): string => new Date(now()).toISOString();

export const DAY = 86_400_000;
