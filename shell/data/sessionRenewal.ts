// The only place that reaches into the backend's client, for two things that a site without a network
// needs. Its options can't give them: none shortens the minute that it waits after a failed renewal,
// and `accessToken` would take away the sign-in that lives in the same client.
import type { SupabaseClient } from '@supabase/supabase-js';
import { fetchByPhoneClock } from './phoneClock';

type Auth = SupabaseClient['auth'];

const RENEWAL_LIMIT = 8_000;

/**
 * Every call asks `getSession` for its token. While the network is missing to renew an old session, the
 * client would try on for half a minute. Then, or when the session has ended, it would send the call as
 * nobody's, and the refusal would look like a missing right.
 */
export function failCallsWithoutRenewal(auth: Auth): void {
  const getSession = auth.getSession.bind(auth);
  auth.getSession = async () => {
    const late = new Promise<null>((resolve) => setTimeout(resolve, RENEWAL_LIMIT, null));
    const answer = await Promise.race([getSession(), late]);
    if (answer && !answer.error) return answer;
    const lasting = answer?.error?.name !== 'AuthRetryableFetchError' && answer?.error;
    throw Object.assign(lasting || new Error('Network request failed'), { code: 'ABORT_ERR' });
  };
}

export function renewAtOnce(auth: Auth): void {
  // biome-ignore lint/complexity/useLiteralKeys: the member is protected, and so its name is checked.
  auth['lastRefreshFailure'] = null;
  void auth.startAutoRefresh();
}

/**
 * Whoever is refused a renewal is signed out. "Too many requests" says nothing of the session, only that
 * a whole class shares one Wi-Fi: like a missing network, it is tried again.
 */
export async function fetchWithPatience(request: RequestInfo | URL, options?: RequestInit) {
  const answer = await fetchByPhoneClock(request, options);
  if (answer.status === 429 && String(request).includes('grant_type=refresh_token'))
    throw new Error('Network request failed');
  return answer;
}
