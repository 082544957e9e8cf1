/*
 * Checks on a fake clock when fetchWithTimeout gives a request up, and which message its caller
 * then gets. The stubs of the global fetch either never answer or begin a body without finishing
 * it, and they obey the signal passed to them, through which the function ends a request.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetchWithTimeout } from './fetchWithTimeout';

// A server that never answers; only an abort ends the request.
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: { signal: AbortSignal }) =>
      new Promise((_, reject) => {
        const fail = () => reject(new DOMException('aborted', 'AbortError'));
        // A signal that is aborted already fires no further event, so the listener below would
        // wait forever.
        if (signal.aborted) fail();
        signal.addEventListener('abort', fail);
      }),
  );
});
afterEach(() => vi.useRealTimers());

test.each([
  ['http://x/rest/v1/projects', 20_000],
  ['http://x/storage/v1/object/public/a.mp3', 90_000],
])('%s is given up after %i ms', async (address, limit) => {
  const failed = vi.fn();
  fetchWithTimeout(address).catch((error) => failed(error.message));
  await vi.advanceTimersByTimeAsync(limit - 1);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(failed).toHaveBeenCalledWith('Network request timed out');
});

test("a caller's own abort is no time-out", async () => {
  // The abort is passed on before the request starts and the timer hasn't fired, so the original
  // message stays.
  await expect(fetchWithTimeout('http://x', { signal: AbortSignal.abort() })).rejects.toThrow(
    'aborted',
  );
});

test.each([
  ['stops coming', (_: ReadableStreamDefaultController) => {}, 'Network request timed out'],
  [
    'breaks off',
    (body: ReadableStreamDefaultController) => body.error(new TypeError('terminated')),
    'Network request failed',
  ],
])('a body that %s', async (_, go, message) => {
  vi.stubGlobal('fetch', async (_: string, { signal }: { signal: AbortSignal }) => {
    const start = (body: ReadableStreamDefaultController) => {
      signal.addEventListener('abort', () => body.error(new DOMException('aborted', 'AbortError')));
      go(body);
    };
    return new Response(new ReadableStream({ start }));
  });
  const answer = await fetchWithTimeout('http://x/rest/v1/projects');
  // Attached before the clock moves, so that the rejection finds a handler; awaited here, the
  // silent body would hang.
  const read = expect(answer.json()).rejects.toThrow(message);
  await vi.advanceTimersByTimeAsync(20_000);
  await read;
});
