// The stand for journeys, pictures and measurements: the web build in dist/, and behind it an
// embedded backend in memory with fresh demo data, on ports of their own.
//
//   tsx e2e/stand.ts build   makes the build        tsx e2e/stand.ts   serves it
import { spawnSync } from 'node:child_process';
import { pathToFileURL } from 'node:url';
import { startProcess } from '#/backend/process';
import { localSettings } from '#/backend/settings';

const appPort = Number(process.env.STAND_PORT ?? 4173);
export const appUrl = `http://localhost:${appPort}`;
export const backendUrl = `http://localhost:${appPort + 1}`;

async function build(folder = 'dist', routes = './routes'): Promise<void> {
  const env = {
    ...process.env,
    EXPO_NO_TELEMETRY: '1',
    SUPABASE_URL: backendUrl,
    SUPABASE_ANON_KEY: (await localSettings()).anonKey,
    PIN_PREFIX: 'local-',
    GOOGLE_DRIVE_CLIENT_ID: 'stand-in',
    ROUTES_FOLDER: routes,
  };
  const { status } = spawnSync(`npx expo export --platform web --output-dir ${folder}`, {
    env,
    shell: true,
    stdio: 'inherit',
  });
  if (status !== 0) throw new Error('The web build failed');
}

/** Builds the app as it is now and serves it until `close` is called. */
export async function openStand(): Promise<{ close: () => Promise<void> }> {
  await build();
  return serve();
}

/** Builds and serves an app of one empty screen, in the same way. */
export async function openEmptyApp() {
  await build('dist-empty', './e2e/emptyApp');
  const app = await serveFiles('dist-empty', appPort + 2);
  return { url: `http://localhost:${appPort + 2}`, close: () => app.close() };
}

async function serveFiles(outDir: string, port: number) {
  const { preview } = await import('vite');
  return preview({ build: { outDir }, preview: { port, strictPort: true } });
}

async function serve() {
  const backend = await startProcess({ PORT: String(appPort + 1), MEMORY: '1', SEED: '1' });
  const app = await serveFiles('dist', appPort);
  return {
    close: async () => {
      await app.close();
      await backend.stop();
    },
  };
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  if (process.argv[2] === 'build') await build();
  else {
    await serve();
    for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit());
  }
}
