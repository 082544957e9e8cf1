import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { text } from 'node:stream/consumers';
import { Access } from '../access.ts';
import { localSecret } from '../settings.ts';

export type Call = (path: string, body?: object, token?: string) => Promise<Response>;

/** Starts the backend as a process of its own, as `npm start` does, on any free port, and waits until it answers. */
export async function startProcess(folder: string) {
  const began = performance.now();
  const child = spawn('node', ['--stack-size=4000', 'backend/start.mjs'], {
    env: { ...process.env, DATA: folder, PORT: '0', SEED: '1' },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const failure = text(child.stderr);
  const [ready] = await Promise.race([once(child.stdout, 'data'), once(child, 'exit')]);
  if (typeof ready === 'number') throw new Error(await failure);
  const milliseconds = performance.now() - began;
  const [url] = /http:\S+/.exec(String(ready)) ?? [];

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
  const stop = async (signal: 'SIGTERM' | 'SIGKILL') => {
    child.kill(signal);
    await once(child, 'exit');
  };
  return { call, stop, milliseconds };
}
