// Starts the embedded backend with its demo data, then the app in development mode.
import { spawn } from 'node:child_process';
import { networkInterfaces } from 'node:os';
import { startProcess } from '#/backend/process';
import { localSettings } from '#/backend/settings';

const { PORT = '54321', APP_PORT = '8081', PIN_PREFIX = 'local-' } = process.env;

const backend = await startProcess({ PORT, SEED: '1' }).catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});

// Phones in the same network reach this computer by its address there.
const host =
  Object.values(networkInterfaces())
    .flat()
    .find((address) => address?.family === 'IPv4' && !address.internal)?.address ?? 'localhost';

console.log(`
  Kol Vane

  In a browser    http://localhost:${APP_PORT}
  On a phone      install "Expo Go", join the same network, open exp://${host}:${APP_PORT}

  Sign in as      builder@demo.kolvane.app, PIN 123456
  or instead of   builder: supervisor, engineer, client, supplier, subcontractor, student, admin, super
  E-mailed codes  ${backend.url}/mailbox
`);

// Not through `npx`, which would die of a signal without passing it on.
const app = spawn(process.execPath, ['node_modules/expo/bin/cli', 'start', '--port', APP_PORT], {
  stdio: 'inherit',
  env: {
    ...process.env,
    EXPO_NO_TELEMETRY: '1',
    SUPABASE_URL: `http://${host}:${PORT}`,
    SUPABASE_ANON_KEY: (await localSettings()).anonKey,
    PIN_PREFIX,
  },
});
// Whichever ends first, or Ctrl+C, ends both.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => app.kill(signal));
app.on('exit', () => backend.stop().then(() => process.exit()));
backend.ended.then(() => app.kill());
