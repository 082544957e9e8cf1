import { startBackend } from './server.ts';
import { folder, localSecret, port } from './settings.ts';

// MEMORY=1 is for tests: nothing is kept, and nobody waits for the next code.
const forTests = Boolean(process.env.MEMORY);

try {
  const { url, close } = await startBackend({
    port,
    secret: localSecret(folder),
    seed: Boolean(process.env.SEED),
    ...(forTests ? { secondsBetweenMails: 0 } : { folder }),
  });
  console.log(`Backend ready at ${url}\nE-mailed codes   ${url}/mailbox`);
  for (const signal of ['SIGINT', 'SIGTERM'])
    process.on(signal, () => close().finally(() => process.exit()));
} catch (error) {
  console.error(`The backend did not start. ${error instanceof Error ? error.message : error}`);
  process.exit(1);
}
