// Android's side of React Native's own fetch and WebSocket. Only the backend can be reached.
import { randomUUID } from 'node:crypto';
import WebSocket from 'ws';

type Emit = (event: string, payload: unknown) => void;
type BlobRef = { blobId: string };
type Body = { string?: string; base64?: string; blob?: BlobRef };

export function makeNetwork(backendUrl: string, emit: Emit, complain: (what: string) => void) {
  const blobs = new Map<string, Buffer>();
  const sockets = new Map<number, WebSocket>();
  // The requests that haven't completed yet. `busy` reads this set, and the phone's `settle` waits
  // while it isn't empty.
  const running = new Set<number>();
  let line = Promise.resolve();
  // Compares host and port; scheme and path play no part.
  const reaches = (url: string) => new URL(url).host === new URL(backendUrl).host;

  async function ask(id: number, url: string, request: RequestInit, as: string) {
    if (!reaches(url)) throw new Error(`Unable to resolve host of ${url}`);
    // Waits on the promise that `line` holds at this moment, so a request that has already passed
    // here isn't stopped by a later `holdBack`.
    await line;
    const answer = await fetch(url, request);
    const bytes = Buffer.from(await answer.arrayBuffer());
    // A screen may hide a failure; the backend's refusal and the app's own report give it away.
    if (!answer.ok) complain(`${request.method} ${url}: ${answer.status} ${bytes}`);
    if (request.method === 'POST' && url.includes('/error_logs')) complain(`${request.body}`);
    const blob = { blobId: randomUUID(), offset: 0, size: bytes.length };
    // Every answer is kept as a blob, whatever form was asked for.
    blobs.set(blob.blobId, bytes);
    const content = as === 'blob' ? blob : bytes.toString(as === 'base64' ? as : 'utf8');
    emit('didReceiveNetworkResponse', [id, answer.status, Object.fromEntries(answer.headers), url]);
    emit('didReceiveNetworkData', [id, content]);
  }

  const modules = {
    Networking: {
      sendRequest(
        method: string,
        url: string,
        id: number,
        ...rest: [[string, string][], Body, string]
      ) {
        const [headers, { string, base64, blob }, as] = rest;
        const bytes = blob ? blobs.get(blob.blobId) : base64 && Buffer.from(base64, 'base64');
        // Text wins over bytes, even when it is empty, because `??` passes over only null and
        // undefined. A blob in turn wins over base64.
        const body = string ?? (bytes ? new Uint8Array(bytes) : undefined);
        running.add(id);
        ask(id, url, { method, headers, body }, as)
          .then(() => null, String)
          .then((failure) => emit('didCompleteNetworkResponse', [id, failure]))
          .finally(() => running.delete(id));
      },
    },
    BlobModule: { getConstants: () => ({ BLOB_URI_SCHEME: 'content' }) },
    FileReaderModule: {
      readAsText: async ({ blobId }: BlobRef) => blobs.get(blobId)?.toString(),
      readAsDataURL: async ({ blobId }: BlobRef) =>
        `data:;base64,${blobs.get(blobId)?.toString('base64')}`,
    },
    WebSocketModule: {
      connect(url: string, protocols: string[] | null, _: object, id: number) {
        // For another host no socket is made and no event is sent; later `send` and `close` calls
        // with this id do nothing.
        if (!reaches(url)) return;
        const socket = new WebSocket(url, protocols ?? [])
          .on('open', () => emit('websocketOpen', { id }))
          .on('message', (data) => emit('websocketMessage', { id, type: 'text', data: `${data}` }))
          .on('error', ({ message }) => emit('websocketFailed', { id, message }))
          .on('close', (code) => emit('websocketClosed', { id, code }));
        sockets.set(id, socket);
      },
      send: (text: string, id: number) => sockets.get(id)?.send(text),
      close: (_: number, __: string, id: number) => sockets.get(id)?.close(),
    },
  };
  const stop = () => {
    // Drops the connections at once, without waiting for the closing handshake.
    for (const socket of sockets.values()) socket.terminate();
  };
  /** Calls wait, until the function that this gives lets them go. */
  function holdBack() {
    let release = () => {};
    // A promise runs its function immediately, so `release` is already the real one when it is
    // returned. Requests held here count as busy: a `settle` awaited before the release runs into
    // its deadline of 20 seconds and throws.
    line = new Promise((resolve) => {
      release = resolve;
    });
    return release;
  }
  return { modules, busy: () => running.size > 0, holdBack, stop };
}
