/** Calls `tell` for every error that nobody caught. None of them ends a page. */
export function onUncaughtError(tell: (error: unknown, isFatal: boolean) => void): void {
  addEventListener('error', ({ error }) => tell(error, false));
  addEventListener('unhandledrejection', ({ reason }) => tell(reason, false));
}
