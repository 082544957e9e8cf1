import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startOn } from './process.ts';

test('a backend killed while it writes has kept every row it acknowledged', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'kill-'));
  const first = await startOn(folder);
  await expect(startOn(folder)).rejects.toThrow(/Another backend \(process \d+\) uses/);

  // Server functions are TypeScript too, and run in this process as well as under the test runner.
  expect((await first.call('/functions/v1/send-push', {})).status).toBe(400);

  const acknowledged: string[] = [];
  let running = true;
  const writers = Array.from({ length: 20 }, async (_, writer) => {
    for (let i = 0; running; i++) {
      const email = `${writer}-${i}@kill.test`;
      const answer = await first.call('/auth/v1/admin/users', { email }).catch(() => undefined);
      if (answer?.ok) acknowledged.push(email);
    }
  });
  await expect.poll(() => acknowledged.length, { timeout: 10_000 }).toBeGreaterThan(50);
  await first.stop('SIGKILL');
  running = false;
  await Promise.all(writers);

  const second = await startOn(folder);
  const { users } = await (await second.call('/auth/v1/admin/users?per_page=10000')).json();
  const kept = new Set(users.map((user: { email: string }) => user.email));
  expect(acknowledged.filter((email) => !kept.has(email))).toEqual([]);
  await second.stop('SIGTERM');
  rmSync(folder, { recursive: true });
}, 120_000); // two starts with all migrations, perhaps on a busy machine
