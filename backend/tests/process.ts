import { Access } from '../access.ts';
import { startProcess } from '../process.ts';
import { localSecret } from '../settings.ts';

export type Call = (path: string, body?: object, token?: string) => Promise<Response>;

/** Starts the backend as `npm start` does, on any free port. `call` speaks to it as its operator. */
export async function startOn(folder: string) {
  const began = performance.now();
  const { url, stop } = await startProcess({ DATA: folder, PORT: '0', SEED: '1' });
  const milliseconds = performance.now() - began;

  const { serviceKey } = await Access.create(localSecret(folder));
  const call: Call = (path, body, token = serviceKey) =>
    fetch(url + path, {
      method: body ? 'POST' : 'GET',
      headers: {
        apikey: serviceKey,
        authorization: `Bearer ${token}`,
        'content-type': 'application/json',
      },
      body: body && JSON.stringify(body),
    });
  return { call, stop, milliseconds };
}
