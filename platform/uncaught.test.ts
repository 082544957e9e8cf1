import { expect, test, vi } from 'vitest';
// The phone's twin: the full file name passes over uncaught.web.ts.
import { onUncaughtError } from '#/platform/uncaught.ts';

test('an uncaught error is told and still reaches the handler of the platform', () => {
  const platform = vi.fn();
  let handler = platform;
  vi.stubGlobal('ErrorUtils', {
    getGlobalHandler: () => handler,
    setGlobalHandler: (next: typeof platform) => {
      handler = next;
    },
  });
  const tell = vi.fn();
  onUncaughtError(tell);
  const error = new Error('fatal');
  handler(error, true);
  expect(tell).toHaveBeenCalledExactlyOnceWith(error, true);
  expect(platform).toHaveBeenCalledExactlyOnceWith(error, true);
});
