// Starts the embedded backend with its demo data, then the app in development mode.
import { type ChildProcess, spawn } from 'node:child_process';
import { networkInterfaces } from 'node:os';
import { localSettings } from '#/backend/settings';

const backendPort = 54321;
const appPort = 8081;

const lan = Object.values(networkInterfaces())
  .flat()
  .find((address) => address?.family === 'IPv4' && !address.internal)?.address;
const host = lan ?? 'localhost';
const backendUrl = process.env.SUPABASE_URL ?? `http://${host}:${backendPort}`;

const children: ChildProcess[] = [];
let stopping = false;

function stop(code = 0): void {
  if (stopping) return;
  stopping = true;
  for (const child of children) child.kill('SIGTERM');
  setTimeout(() => process.exit(code), 300);
}

function run(command: string, args: string[], env: Record<string, string>): void {
  const child = spawn(command, args, { stdio: 'inherit', env: { ...process.env, ...env } });
  child.on('exit', (code) => stop(code ?? 0));
  children.push(child);
}

async function answers(url: string): Promise<boolean> {
  return fetch(url).then(
    (answer) => answer.ok,
    () => false,
  );
}

process.on('SIGINT', () => stop());
process.on('SIGTERM', () => stop());

run('node', ['--stack-size=4000', 'backend/start.mjs'], {
  PORT: String(backendPort),
  SEED: '1',
});
while (!(await answers(`http://localhost:${backendPort}/mailbox`))) {
  await new Promise((resolve) => setTimeout(resolve, 200));
}

console.log(`
  Kol Vane

  In a browser   http://localhost:${appPort}
  On a phone     install "Expo Go", join the same network, open exp://${host}:${appPort}

  Sign in as     builder@demo.kolvane.app   (also: supervisor, engineer, client, supplier,
                 subcontractor, student, admin, super)   PIN 123456
  E-mailed codes ${`http://localhost:${backendPort}`}/mailbox
`);
run('npx', ['expo', 'start', '--port', String(appPort)], {
  EXPO_NO_TELEMETRY: '1',
  SUPABASE_URL: backendUrl,
  SUPABASE_ANON_KEY: (await localSettings()).anonKey,
  PIN_PREFIX: process.env.PIN_PREFIX ?? 'local-',
});
