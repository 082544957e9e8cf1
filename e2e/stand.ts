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

async function build(): Promise<void> {
  const env = {
    ...process.env,
    EXPO_NO_TELEMETRY: '1',
    SUPABASE_URL: backendUrl,
    SUPABASE_ANON_KEY: (await localSettings()).anonKey,
    PIN_PREFIX: 'local-',
    GOOGLE_DRIVE_CLIENT_ID: 'stand-in',
  };
  const { status } = spawnSync('npx expo export --platform web', {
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

async function serve() {
  const backend = await startProcess({ PORT: String(appPort + 1), MEMORY: '1', SEED: '1' });
  const { preview } = await import('vite');
  const app = await preview({
    build: { outDir: 'dist' },
    preview: { port: appPort, strictPort: true },
  });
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
