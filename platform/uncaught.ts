type Handler = (error: unknown, isFatal?: boolean) => void;
type ErrorUtils = { getGlobalHandler(): Handler | undefined; setGlobalHandler(h: Handler): void };

/** Calls `tell` for every error that nobody caught, then the platform's own handler. */
export function onUncaughtError(tell: (error: unknown, isFatal: boolean) => void): void {
  const { ErrorUtils } = globalThis as { ErrorUtils?: ErrorUtils };
  const earlier = ErrorUtils?.getGlobalHandler();
  ErrorUtils?.setGlobalHandler((error, isFatal = false) => {
    tell(error, isFatal);
    // This one restarts the app after a fatal error, or shows it.
    earlier?.(error, isFatal);
  });
}
