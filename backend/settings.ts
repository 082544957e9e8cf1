import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join as path } from 'node:path';
import { Access } from './access.ts';

const { env } = process;

/** Where the local backend listens, and where it keeps its data. */
export const port = Number(env.PORT ?? 54321);
export const folder = env.DATA ?? '.local';

/** Signs every token of the backend in `folder`; made on first use. */
export function localSecret(folder: string): string {
  const file = path(folder, 'secret');
  mkdirSync(folder, { recursive: true });
  try {
    writeFileSync(file, randomBytes(32).toString('hex'), { flag: 'wx', mode: 0o600 });
  } catch (error) {
    if (!(error instanceof Error && 'code' in error && error.code === 'EEXIST')) throw error;
  }
  return readFileSync(file, 'utf8');
}

/** What the app is built with: the same before, during and between runs. */
export async function localSettings() {
  const { anonKey, serviceKey } = await Access.create(localSecret(folder));
  return { url: `http://localhost:${port}`, anonKey, serviceKey };
}
