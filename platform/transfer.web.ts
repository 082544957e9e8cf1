import { whileMoving } from './whileMoving';

// A browser has no files of its own: a `uri` is a data or blob address. Nor does its fetch tell how
// far an upload is, so here a transfer has its 90 s in all.

type Headers = Record<string, string>;

const bytesOf = async (uri: string) => (await fetch(uri)).arrayBuffer();

function toBase64(bytes: Uint8Array): string {
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

export const uploadFile = (
  url: string,
  uri: string,
  headers: Headers,
): Promise<{ status: number; body: string }> =>
  whileMoving(async ({ signal }) => {
    const answer = await fetch(url, { method: 'POST', headers, body: await bytesOf(uri), signal });
    return { status: answer.status, body: await answer.text() };
  });

export const downloadFile = (url: string, _name: string, headers: Headers): Promise<string> =>
  whileMoving(async ({ signal }) => {
    const answer = await fetch(url, { headers, signal });
    if (!answer.ok) throw new Error(`The download was refused with ${answer.status}`);
    const type = answer.headers.get('content-type') ?? 'application/octet-stream';
    return `data:${type};base64,${toBase64(new Uint8Array(await answer.arrayBuffer()))}`;
  });

export const cacheText = async (_name: string, text: string): Promise<string> =>
  `data:text/plain;base64,${toBase64(new TextEncoder().encode(text))}`;

export const readBase64 = async (uri: string): Promise<string> =>
  toBase64(new Uint8Array(await bytesOf(uri)));
