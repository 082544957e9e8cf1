/** The present moment in milliseconds. Every decision that depends on time asks here. */
export const now = (): number => Date.now();
