/*
 * Starts the backend with settings from the environment, prints its addresses, and closes it on
 * SIGINT or SIGTERM before the process exits.
 */
import { startBackend } from './server.ts';
import { folder, localSecret, port } from './settings.ts';

const { url, close } = await startBackend({
  port,
  secret: localSecret(),
  folder: process.env.MEMORY ? undefined : folder,
  seed: Boolean(process.env.SEED),
});
console.log(`Backend ready at ${url}\nE-mailed codes   ${url}/mailbox`);
for (const signal of ['SIGINT', 'SIGTERM'])
  process.on(signal, () => close().finally(() => process.exit(0)));
