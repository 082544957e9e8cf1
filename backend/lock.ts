/*
 * Keeps a process id in a file beside the data folder, so that a second process refuses to start
 * while the first still runs. `lock` takes over a file whose owner has ended, is this very process
 * or wrote it before the machine last started.
 */
import { existsSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { uptime } from 'node:os';

const lockFile = (folder: string) => `${folder}.lock`;

/** Two processes on one data folder would destroy it. */
export function lock(folder: string) {
  mkdirSync(folder, { recursive: true });
  const file = lockFile(folder);
  const owner = existsSync(file) ? Number(readFileSync(file, 'utf8')) : 0;
  if (owner && owner !== process.pid && isRunning(owner) && !isFromLastBoot(file)) {
    throw new Error(
      `Another backend (process ${owner}) uses ${folder}. Stop it first. If that process is something else, delete ${file}.`,
    );
  }
  rmSync(file, { force: true });
  // `wx` fails if the file exists, so a process that slipped in after the removal makes this one
  // throw.
  writeFileSync(file, String(process.pid), { flag: 'wx' });
}

export const unlock = (folder: string) => rmSync(lockFile(folder), { force: true });

/**
 * With 1000 seconds of uptime, a file older than 1060 seconds counts: its number may by now belong
 * to another process.
 */
const isFromLastBoot = (file: string) =>
  statSync(file).mtimeMs < Date.now() - (uptime() + 60) * 1000;

/** Killed, but on Linux still in the list of processes until its parent takes note. */
function isZombie(pid: number): boolean {
  const file = `/proc/${pid}/stat`;
  return existsSync(file) && /\) Z/.test(readFileSync(file, 'utf8'));
}

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0) && !isZombie(pid);
  } catch (error) {
    // EPERM means that the process exists but belongs to another user.
    return error instanceof Error && 'code' in error && error.code === 'EPERM';
  }
}
