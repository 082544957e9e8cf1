// Measures the backend with 50 clients for 10 seconds, on this machine only.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { call, startServer } from './server-process.ts';

const folder = mkdtempSync(join(tmpdir(), 'load-'));
const server = await startServer(join(folder, 'data'), 54391);
console.log(`first start ${server.milliseconds} ms`);

const email = 'load@example.com';
await call(server, '/auth/v1/admin/users', { email, password: 'password', email_confirm: true });
const { access_token: token } = await call(server, '/auth/v1/token?grant_type=password', {
  email,
  password: 'password',
});
const [list] = await call(server, '/rest/v1/lists', { name: 'Load' }, token);
await call(
  server,
  '/rest/v1/items',
  Array.from({ length: 200 }, (_, i) => ({ list_id: list.id, title: `item ${i}` })),
  token,
);

let inserted = 0;
const requests: Record<string, () => Promise<unknown>> = {
  'rpc over 200 rows': () => call(server, '/rest/v1/rpc/list_progress', { list: list.id }, token),
  'select with embed': () =>
    call(server, '/rest/v1/items?select=title,lists(name)&order=id&limit=20', undefined, token),
  insert: () =>
    call(server, '/rest/v1/items', { list_id: list.id, title: `new ${++inserted}` }, token),
};
const seconds = 10 / Object.keys(requests).length;
for (const [name, request] of Object.entries(requests)) {
  const times: number[] = [];
  const end = performance.now() + seconds * 1000;
  await Promise.all(
    Array.from({ length: 50 }, async () => {
      while (performance.now() < end) {
        const began = performance.now();
        await request();
        times.push(performance.now() - began);
      }
    }),
  );
  times.sort((a, b) => a - b);
  const at = (share: number) => Math.round(times[Math.floor(times.length * share)]);
  console.log(
    `${name}: ${Math.round(times.length / seconds)}/s, p50 ${at(0.5)} ms, p99 ${at(0.99)} ms`,
  );
}
await server.stop('SIGTERM');
rmSync(folder, { recursive: true });
