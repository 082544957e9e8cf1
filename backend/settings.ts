import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join as path } from 'node:path';
import { Access } from './access.ts';

const { env } = process;

/** Where the local backend listens and what it keeps. */
export const port = Number(env.PORT ?? 54321);
export const folder = env.DATA ?? '.local';

/** Signs every token of this machine's backend; made on first use, and kept when the data is reset. */
export function localSecret(): string {
  const file = path(folder, 'secret');
  mkdirSync(folder, { recursive: true });
  try {
    writeFileSync(file, randomBytes(32).toString('hex'), { flag: 'wx', mode: 0o600 });
  } catch (error) {
    if (!(error instanceof Error && 'code' in error && error.code === 'EEXIST')) throw error;
  }
  return readFileSync(file, 'utf8');
}

/** What the app is built with. It never changes, and is known before the backend runs. */
export async function localSettings() {
  const { anonKey } = await Access.create(localSecret());
  return { url: `http://localhost:${port}`, anonKey };
}
