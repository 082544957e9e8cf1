import type { Told } from './process.ts';
import { startBackend } from './server.ts';
import { folder, localSecret, port } from './settings.ts';

// MEMORY=1 is for tests: nothing is kept, and nobody waits for the next code.
const forTests = Boolean(process.env.MEMORY);

/** To the process that has started this one, else to the user. */
async function tell(told: Told, text: string): Promise<void> {
  if (process.send) await new Promise((sent) => process.send?.(told, sent));
  else console.log(text);
}

try {
  const { url, close } = await startBackend({
    port,
    secret: localSecret(folder),
    seed: Boolean(process.env.SEED),
    ...(forTests ? { secondsBetweenMails: 0 } : { folder }),
  });
  await tell({ url }, `Backend ready at ${url}\nE-mailed codes   ${url}/mailbox`);
  for (const signal of ['SIGINT', 'SIGTERM'])
    process.on(signal, () => close().finally(() => process.exit()));
} catch (error) {
  const problem = `The backend did not start. ${error instanceof Error ? error.message : error}`;
  await tell({ problem }, problem);
  process.exit(1);
}
