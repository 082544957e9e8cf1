import { router } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { timestamp } from '#/platform/clock';
import { inTurn } from '#/platform/inTurn';
import {
  allowPush,
  devicePushToken,
  onPushTap,
  receivesPush,
  setPushChannel,
} from '#/platform/push';
import { ask, backend } from '#/shell/data/backend';
import { isRoute } from '#/shell/navigation/isRoute';
import { BUNDLED_CHIMES, channelOf } from './chimes';

/** What the backend has accepted in this run. */
let registered: { userId: string; token: string } | null = null;

/** Makes the channels and asks for the permission. */
async function prepare(): Promise<boolean> {
  if (!receivesPush()) return false;
  await setPushChannel('default', 'Default');
  for (const { key, label } of BUNDLED_CHIMES) {
    await setPushChannel(channelOf(key), `Kol Vane — ${label}`, `${key}.wav`).catch(() => {});
  }
  return allowPush();
}

// In turn with `forgetPushToken`, so that a sign-out never overtakes the registration that it ends.
const register = (userId: string, attempt: { cancelled: boolean }) =>
  inTurn('push token', async () => {
    const token = await devicePushToken();
    if (attempt.cancelled || !token) return;
    if (registered?.userId === userId && registered.token === token) return;
    const updated_at = timestamp();
    const row = { user_id: userId, token, platform: 'android', updated_at };
    await ask(backend.from('push_tokens').upsert(row, { onConflict: 'token' }));
    registered = { userId, token };
  });

/** Ends the pushes to this phone. The session is gone by now, so its last token is sent by hand. */
export const forgetPushToken = (accessToken?: string): Promise<void> =>
  inTurn('push token', async () => {
    const known = registered?.token;
    registered = null;
    if (!accessToken || !receivesPush()) return;
    // An earlier run may have registered what this one could not.
    const row = backend
      .from('push_tokens')
      .delete()
      .eq('token', known ?? (await devicePushToken()));
    await ask(row.setHeader('Authorization', `Bearer ${accessToken}`));
  });

/** Makes this phone reachable for a user. What fails is silent, and tried again on return to the app. */
export function usePushRegistration(userId: string | null): void {
  useEffect(() => {
    if (!userId) return;
    const attempt = { cancelled: false };
    const prepared = prepare();
    const tryNow = () =>
      prepared.then((allowed) => (allowed ? register(userId, attempt) : undefined)).catch(() => {});
    void tryNow();
    const returns = AppState.addEventListener('change', (state) => {
      if (state === 'active') void tryNow();
    });
    return () => {
      attempt.cancelled = true;
      returns.remove();
    };
  }, [userId]);
}

/** Opens the screen of a tapped notification, as soon as it is `settled` who may see what. */
export function usePushTaps(settled: boolean): void {
  const [tap, setTap] = useState<{ url: unknown }>();
  const opened = useRef(tap);
  useEffect(() => onPushTap((url) => setTap({ url })), []);
  useEffect(() => {
    if (!tap || tap === opened.current || !settled) return;
    opened.current = tap;
    router.push(isRoute(tap.url) ? tap.url : '/me/notifications');
  }, [tap, settled]);
}
