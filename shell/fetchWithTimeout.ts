const LIMIT = 20_000;
const STORAGE_LIMIT = 90_000;

/** The platform's fetch, given up after 20 s, or after 90 s when it moves files. */
export async function fetchWithTimeout(
  request: RequestInfo | URL,
  options: RequestInit = {},
): Promise<Response> {
  const address = request instanceof Request ? request.url : String(request);
  const ours = new AbortController();
  const abort = () => ours.abort();
  let late = false;
  const timer = setTimeout(
    () => {
      late = true;
      abort();
    },
    address.includes('/storage/v1/') ? STORAGE_LIMIT : LIMIT,
  );

  if (options.signal?.aborted) abort();
  else options.signal?.addEventListener('abort', abort, { once: true });

  try {
    return await fetch(request, { ...options, signal: ours.signal });
  } catch (error) {
    const failure = late ? new Error('Network request timed out') : error;
    // Without this code the backend client tries a failed read three times more, and the user waits.
    if (failure instanceof Error && !('code' in failure)) {
      Object.assign(failure, { code: 'ABORT_ERR' });
    }
    throw failure;
  } finally {
    clearTimeout(timer);
    options.signal?.removeEventListener('abort', abort);
  }
}
