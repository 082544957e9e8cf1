import { createClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import { startBackend } from '../server.ts';

// Node 20 has none of its own.
Object.assign(globalThis, { WebSocket: globalThis.WebSocket ?? WebSocket });

/** Starts a backend in memory on a project's folder, with clients of the real library. */
export async function openTestBackend<Schema>(project: string, secondsBetweenMails = 0) {
  const backend = await startBackend({ project, secondsBetweenMails });
  return { backend, ...clientsOf<Schema>(backend) };
}

export type Clients<Schema> = ReturnType<typeof clientsOf<Schema>>;

/** Clients of the real library for a backend that runs. */
export function clientsOf<Schema>(backend: { url: string; anonKey: string; serviceKey: string }) {
  const newClient = (key = backend.anonKey) =>
    createClient<Schema>(backend.url, key, {
      auth: { persistSession: false, autoRefreshToken: false },
    });

  /** The latest code mailed to an address. */
  async function readCode(email: string): Promise<string> {
    const answer = await fetch(`${backend.url}/mailbox.json?to=${encodeURIComponent(email)}`);
    const mails: { code?: string }[] = await answer.json();
    const code = mails.find((mail) => mail.code)?.code;
    return code ?? Promise.reject(new Error(`No code was mailed to ${email}`));
  }

  /** A person with a confirmed address, and a client signed in as them. */
  async function signUp(email: string, data: Record<string, unknown> = {}) {
    const client = newClient();
    const asked = await client.auth.signInWithOtp({ email, options: { data } });
    if (asked.error) throw asked.error;
    const checked = await client.auth.verifyOtp({
      email,
      token: await readCode(email),
      type: 'email',
    });
    if (checked.error || !checked.data.user)
      throw checked.error ?? new Error(`No user for ${email}`);
    return { client, email, id: checked.data.user.id, session: checked.data.session };
  }

  return {
    newClient,
    readCode,
    signUp,
    /** A new client signed in as somebody who has an account. */
    asUser: async (email: string) => (await signUp(email)).client,
    /** Skips every row rule, as server functions do. */
    admin: newClient(backend.serviceKey),
    /** Nobody is signed in. */
    anonymous: newClient(),
  };
}
