const LIMIT = 20_000;
const STORAGE_LIMIT = 90_000;

/** The platform's fetch, given up after 20 s, or after 90 s when it moves files: the body counts too. */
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
  const end = () => {
    clearTimeout(timer);
    options.signal?.removeEventListener('abort', abort);
  };

  if (options.signal?.aborted) abort();
  else options.signal?.addEventListener('abort', abort, { once: true });

  const fail = (error: unknown): never => {
    end();
    const failure = late ? new Error('Network request timed out') : error;
    // Without this code the backend client tries a failed read three times more, and the user waits.
    if (failure instanceof Error && !('code' in failure)) {
      Object.assign(failure, { code: 'ABORT_ERR' });
    }
    throw failure;
  };

  const target = request instanceof Request ? request : address;
  const answer = await fetch(target, { ...options, signal: ours.signal }).catch(fail);
  // A platform names a body that breaks off in its own way.
  const broken = (error: unknown) =>
    fail(ours.signal.aborted ? error : new Error('Network request failed'));
  for (const part of ['arrayBuffer', 'blob', 'text'] as const) {
    const read = answer[part].bind(answer);
    Object.assign(answer, { [part]: () => read().finally(end).catch(broken) });
  }
  answer.json = async () => JSON.parse(await answer.text());
  return answer;
}
