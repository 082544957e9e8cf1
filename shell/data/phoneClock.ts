// A phone's clock may be hours off, or put right one day. The sign-in service says by its own clock when a
// token runs out, and the client would compare that with the phone's: it would renew good tokens with
// every call, or go on sending dead ones. Here a token's life is counted by the phone's clock alone.
import { now } from '#/platform/clock';
import { secrets } from '#/platform/secrets';
import { fetchWithTimeout } from './fetchWithTimeout';

/** Where the session lies in the secure store. */
export const SESSION_KEY = 'auth.session.v1';

/** Leaves out the service's time: the client then takes the phone's and adds the token's life. */
export async function fetchByPhoneClock(request: RequestInfo | URL, options?: RequestInit) {
  const answer = await fetchWithTimeout(request, options);
  if (String(request).includes('/auth/v1/')) {
    const json = answer.json.bind(answer);
    answer.json = async () => ({ ...(await json()), expires_at: undefined });
  }
  return answer;
}

export const sessionStore = {
  getItem: async (key: string): Promise<string | null> => {
    const text = await secrets.get(key);
    return text !== null && key === SESSION_KEY ? endWhenSetBack(text) : text;
  },
  setItem: secrets.set,
  removeItem: secrets.remove,
};

/** A token with more time left than a new one has was stored before the clock was set back. */
function endWhenSetBack(text: string): string {
  try {
    const session = JSON.parse(text);
    const mostLeft = session.expires_in + 60;
    const tooLong = session.expires_at - now() / 1000 > mostLeft;
    return tooLong ? JSON.stringify({ ...session, expires_at: 1 }) : text;
  } catch {
    return text;
  }
}
