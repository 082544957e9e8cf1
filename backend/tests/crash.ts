// Kills the backend in the middle of writes, three times, and looks for acknowledged rows that are gone.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { call, startServer } from './server-process.ts';

const folder = mkdtempSync(join(tmpdir(), 'crash-'));
const acknowledged = new Set<number>();
let server = await startServer(join(folder, 'data'), 54392);
await startServer(join(folder, 'data'), 54393).then(
  () => {
    throw new Error('A second backend was let into the same folder');
  },
  () => console.log('second backend on the same folder: refused'),
);
const { id: owner_id } = await call(server, '/auth/v1/admin/users', {
  email: 'crash@example.com',
  password: 'password',
});
const [list] = await call(server, '/rest/v1/lists', { name: 'Crash', owner_id });

for (let round = 1; round <= 3; round++) {
  let alive = true;
  const writers = Array.from({ length: 20 }, async () => {
    while (alive) {
      const rows = await call(server, '/rest/v1/items', {
        list_id: list.id,
        title: crypto.randomUUID(),
      }).catch(() => []);
      for (const row of rows) acknowledged.add(row.id);
    }
  });
  await new Promise((resolve) => setTimeout(resolve, 1000 + Math.random() * 500));
  await server.stop('SIGKILL');
  alive = false;
  await Promise.all(writers);

  server = await startServer(join(folder, 'data'), 54392);
  const kept = new Set<number>();
  for (
    let offset = 0, page;
    (page = await call(server, `/rest/v1/items?select=id&order=id&offset=${offset}`)).length;
    offset += page.length
  ) {
    for (const row of page) kept.add(row.id);
  }
  const lost = [...acknowledged].filter((id) => !kept.has(id));
  console.log(
    `kill ${round}: ${acknowledged.size} rows acknowledged, ${lost.length} lost, restart ${server.milliseconds} ms`,
  );
  if (lost.length) process.exitCode = 1;
}
await server.stop('SIGTERM');
rmSync(folder, { recursive: true });
