import { openTestBackend } from './backend.ts';
import type { Database } from './shapes/types.ts';

// Tables and functions made to try this server; the app's own may change freely.
const { signUp, ...rest } = await openTestBackend<Database>('backend/tests/shapes', 1);
export const { admin, anonymous, backend, newClient, readCode } = rest;

export type Client = typeof admin;
export type Person = Awaited<ReturnType<typeof signUp>>;

export const newEmail = (name = 'somebody') =>
  `${name}-${crypto.randomUUID().slice(0, 8)}@example.com`;
export const newPerson = (name: string) => signUp(newEmail(name), { name });
