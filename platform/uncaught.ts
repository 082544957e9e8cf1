type Handler = (error: unknown, isFatal?: boolean) => void;

/**
 * Calls `tell` for every error that nobody caught. The platform's own handler doesn't get it: it ends
 * a release on the spot, before a report has left the phone.
 */
export function onUncaughtError(tell: (error: unknown, isFatal: boolean) => void): void {
  const { ErrorUtils } = globalThis as { ErrorUtils?: { setGlobalHandler(h: Handler): void } };
  ErrorUtils?.setGlobalHandler((error, isFatal = false) => tell(error, isFatal));
}
