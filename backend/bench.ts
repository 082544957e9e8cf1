/*
 * Measures how soon a backend is ready on a folder that already holds data, and how fast it
 * answers three kinds of requests. A first process fills a temporary folder and stops; the second
 * start on that folder gives the ready time. Signed in, every request then goes through the same
 * timing loop: a first round whose times are dropped, one client for the latency, many for the
 * rate. The second process and the folder are cleared away even when a call throws.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Call, startOn } from './tests/process.ts';

const clients = 50;
const seconds = 3;

/** Milliseconds of each call, made by so many clients at once for some seconds. */
async function timeCalls(call: () => Promise<Response>, clients: number, seconds: number) {
  const times: number[] = [];
  const end = performance.now() + seconds * 1000;
  // A client sends its next call only after reading the last answer in full, so at most `clients`
  // calls are open at once. A call begun just before `end` still counts.
  const client = async () => {
    while (performance.now() < end) {
      const began = performance.now();
      const answer = await call();
      await answer.text();
      // One failed answer ends the whole measurement, so quick errors can't pass for quick work.
      if (!answer.ok) throw new Error(`${answer.url} answered ${answer.status}`);
      times.push(performance.now() - began);
    }
  };
  await Promise.all(Array.from({ length: clients }, client));
  // Ascending order lets the caller pick the median by its index.
  return times.sort((a, b) => a - b);
}

async function signIn(call: Call): Promise<string> {
  const answer = await call('/auth/v1/token?grant_type=password', {
    email: 'builder@demo.kolvane.app',
    password: 'local-123456',
  });
  return (await answer.json()).access_token;
}

/** Figures of a backend of its own with the demo data, called as its builder: the row rules apply. */
export async function bench(): Promise<{ name: string; figure: string }[]> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const first = await startOn(folder);
  await first.stop('SIGTERM');
  const { call, stop, milliseconds } = await startOn(folder);
  try {
    const token = await signIn(call);
    const [project] = await (await call('/rest/v1/projects?select=id', undefined, token)).json();
    const kinds: Record<string, () => Promise<Response>> = {
      'a list with joined rows': () =>
        call('/rest/v1/project_members?select=*,projects(name,status)', undefined, token),
      'a procedure': () =>
        call('/rest/v1/rpc/list_project_members', { p_project: project.id }, token),
      'a new row': () =>
        call('/rest/v1/estimation_projects', { name: 'Bench', snapshot: {} }, token),
    };
    const figures = [
      { name: 'Backend ready, with data', figure: `${Math.round(milliseconds)} ms` },
    ];
    // Postgres is WebAssembly here: what runs often is still being compiled in the first seconds.
    for (const request of Object.values(kinds)) await timeCalls(request, clients, 2);
    for (const [name, request] of Object.entries(kinds)) {
      const idle = await timeCalls(request, 1, 1);
      const busy = await timeCalls(request, clients, seconds);
      // Of 5 times this takes index 2, the middle; of 4 also index 2, the upper of the middle two.
      const median = idle[Math.floor(idle.length / 2)] ?? Number.NaN;
      const rate = Math.round(busy.length / seconds);
      figures.push({
        name: `Backend, ${name}`,
        figure: `${median.toFixed(1)} ms when idle, ${rate}/s with ${clients} clients`,
      });
    }
    return figures;
  } finally {
    await stop('SIGTERM');
    rmSync(folder, { recursive: true });
  }
}
