// The stand for journeys and pictures: the web build in dist/, and behind it an embedded backend in
// memory with fresh demo data, on ports of their own.

import { spawn } from 'node:child_process';
import { pathToFileURL } from 'node:url';
import { preview } from 'vite';

const appPort = Number(process.env.STAND_PORT ?? 4173);
export const appUrl = `http://localhost:${appPort}`;
export const backendUrl = `http://localhost:${appPort + 1}`;

async function stand(): Promise<void> {
  const backend = spawn('node', ['--stack-size=4000', 'backend/start.mjs'], {
    env: { ...process.env, PORT: String(appPort + 1), MEMORY: '1', SEED: '1' },
    stdio: 'inherit',
  });
  backend.on('exit', (code) => process.exit(code ?? 1));
  process.on('exit', () => backend.kill());
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit());
  const ready = () => fetch(`${backendUrl}/mailbox`).catch(() => null);
  while (!(await ready())) await new Promise((resolve) => setTimeout(resolve, 100));
  await preview({ build: { outDir: 'dist' }, preview: { port: appPort, strictPort: true } });
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await stand();
