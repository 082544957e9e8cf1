/** For callers that need to know whether the work was done, and not why it wasn't. */
export const succeeded = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );
