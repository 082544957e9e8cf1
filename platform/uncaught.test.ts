/*
 * Puts a stub in place of the global `ErrorUtils` that keeps one handler, and checks that
 * `onUncaughtError` replaces the former handler instead of calling it too: `endOfTheApp` must stay
 * uncalled when the error arrives.
 */
import { expect, test, vi } from 'vitest';
// The phone's twin: the full file name passes over uncaught.web.ts.
import { onUncaughtError } from '#/platform/uncaught.ts';

test('an uncaught error is told, and the app lives on to report it', () => {
  const endOfTheApp = vi.fn();
  let handler: (error: unknown, isFatal: boolean) => void = endOfTheApp;
  vi.stubGlobal('ErrorUtils', {
    getGlobalHandler: () => handler,
    setGlobalHandler: (next: typeof handler) => {
      handler = next;
    },
  });
  const tell = vi.fn();
  onUncaughtError(tell);
  const error = new Error('fatal');
  handler(error, true);
  expect(tell).toHaveBeenCalledExactlyOnceWith(error, true);
  expect(endOfTheApp).not.toHaveBeenCalled();
});
