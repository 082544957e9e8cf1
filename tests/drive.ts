import { vi } from 'vitest';
import { secrets } from '#/platform/secrets';
import { GOOGLE, type Google, newGoogle } from './google';

/** Lets a stand-in answer for Google during this test, as a rule with the user's Drive connected. */
export async function standInForGoogle({ connected = true } = {}): Promise<Google> {
  const google = newGoogle();
  const others = fetch;
  vi.stubGlobal('fetch', (url: string, init?: RequestInit) =>
    GOOGLE.test(String(url)) ? google.answer(url, init) : others(url, init),
  );
  if (connected) {
    for (const [key, value] of Object.entries(google.grant())) await secrets.set(key, value);
  }
  return google;
}
