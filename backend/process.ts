import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { text } from 'node:stream/consumers';

type Settings = { PORT: string; DATA?: string; MEMORY?: '1'; SEED?: '1' };

/** Starts the backend as a process of its own and waits until it answers. */
export async function startProcess(settings: Settings) {
  const child = spawn('node', ['--stack-size=4000', 'backend/start.mjs'], {
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  const complaint = text(child.stderr);
  const ended = once(child, 'exit');
  const [ready] = await Promise.race([once(child.stdout, 'data'), ended]);
  if (!Buffer.isBuffer(ready)) throw new Error((await complaint).trim());
  const kill = () => child.kill();
  process.on('exit', kill);
  const stop = async (signal: NodeJS.Signals = 'SIGTERM') => {
    process.off('exit', kill);
    child.kill(signal);
    await ended;
  };
  return { url: /http:\S+/.exec(String(ready))?.[0] ?? '', stop, ended };
}
