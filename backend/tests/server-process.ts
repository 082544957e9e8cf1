import { spawn } from 'node:child_process';
import { once } from 'node:events';

/** Starts the backend as a process of its own, as a developer does, and waits until it answers. */
export async function startServer(folder: string, port: number) {
  const began = performance.now();
  const child = spawn(
    process.execPath,
    ['--stack-size=4000', '--import', 'tsx', 'backend/start.ts'],
    {
      env: { ...process.env, DATA: folder, PORT: String(port) },
      stdio: ['ignore', 'pipe', 'inherit'],
    },
  );
  let output = '';
  for await (const chunk of child.stdout.setEncoding('utf8').iterator({ destroyOnReturn: false })) {
    output += chunk;
    if (output.includes('mailbox')) break;
  }
  const serviceKey = /service key +(\S+)/.exec(output)?.[1];
  if (!serviceKey) throw new Error(`The backend did not start: ${output}`);
  const stop = async (signal: 'SIGTERM' | 'SIGKILL') => {
    child.kill(signal);
    await once(child, 'exit');
  };
  return {
    url: `http://127.0.0.1:${port}`,
    serviceKey,
    milliseconds: Math.round(performance.now() - began),
    child,
    stop,
  };
}

export const call = async (
  server: { url: string; serviceKey: string },
  path: string,
  body?: unknown,
  token = server.serviceKey,
) => {
  const response = await fetch(server.url + path, {
    method: body ? 'POST' : 'GET',
    body: body ? JSON.stringify(body) : undefined,
    headers: {
      apikey: server.serviceKey,
      authorization: `Bearer ${token}`,
      'content-type': 'application/json',
      prefer: 'return=representation',
    },
  });
  const answer = await response.json();
  if (!response.ok) throw new Error(`${path}: ${JSON.stringify(answer)}`);
  return answer;
};
