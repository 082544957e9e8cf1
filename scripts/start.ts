// Starts the embedded backend with its demo data, then the app in development mode.
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { networkInterfaces } from 'node:os';
import { startProcess } from '#/backend/process';
import { localSettings } from '#/backend/settings';

const { PORT = '54321', APP_PORT = '8081', PIN_PREFIX = 'local-' } = process.env;

function end(problem: string): never {
  console.error(problem);
  process.exit(1);
}

/** Whether a program listens there already. */
const isTaken = (port: string): Promise<boolean> =>
  new Promise((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(true))
      .listen(Number(port), () => probe.close(() => resolve(false)));
  });

for (const port of [PORT, APP_PORT]) {
  if (await isTaken(port)) {
    end(`Port ${port} is in use. If another "npm start" runs here, stop it, else choose other ports:
PORT=54331 APP_PORT=8091 npm start`);
  }
}

const backend = await startProcess({ PORT, SEED: '1' }).catch((error) => end(error.message));

// Phones in the same network reach this computer by its address there.
const host =
  Object.values(networkInterfaces())
    .flat()
    .find((address) => address?.family === 'IPv4' && !address.internal)?.address ?? 'localhost';

console.log(`
  Kol Vane

  In a browser    http://localhost:${APP_PORT}
  On a phone      install Expo Go for SDK 57 (https://expo.dev/go), join the same network,
                  open exp://${host}:${APP_PORT}

  Sign in as      builder@demo.kolvane.app, PIN 123456
  Other people    supervisor@, engineer@, client@, consultant@, supplier@, subcontractor@,
                  student@, newcomer@, banned@, admin@ and super@, with the same ending and PIN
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
let ending = false;
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    ending = true;
    app.kill(signal);
  });
}
app.on('exit', () => {
  ending = true;
  backend.stop().then(() => process.exit());
});
backend.ended.then(() => {
  if (!ending) console.error('The backend has ended unexpectedly, and the app ends with it.');
  app.kill();
});
