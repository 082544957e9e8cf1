import { spawn } from 'node:child_process';
import { once } from 'node:events';

type Settings = { PORT: string; DATA?: string; MEMORY?: '1'; SEED?: '1' };

/** What the new process tells its parent: where it answers, or why it doesn't. */
export type Told = { url: string } | { problem: string };

/** Starts the backend as a process of its own and waits until it answers. */
export async function startProcess(settings: Settings) {
  const child = spawn('node', ['--stack-size=4000', 'backend/start.mjs'], {
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
  });
  const ended = once(child, 'exit');
  const told = await Promise.race([
    once(child, 'message').then(([message]): Told => message),
    ended.then((): Told => ({ problem: 'The backend ended while it started.' })),
  ]);
  if ('problem' in told) {
    await ended;
    throw new Error(told.problem);
  }
  const kill = () => child.kill();
  process.on('exit', kill);
  const stop = async (signal: NodeJS.Signals = 'SIGTERM') => {
    process.off('exit', kill);
    child.kill(signal);
    await ended;
  };
  return { url: told.url, stop, ended };
}
