import { type Href, router, useSegments } from 'expo-router';
import { useEffect, useRef } from 'react';
import { useOpenCalculators } from '#/shell/data/backendReach';
import { type UserProfile, useAuth } from '#/shell/session/session';
import { MATERIAL_ITEMS } from '#/ui/menu';
import { takeRestoreStack } from './restore';

type Who = {
  signedIn: boolean;
  profile: Pick<UserProfile, 'status' | 'app_role' | 'role'> | null;
  /** The calculators need no account at the moment. */
  openCalculators: boolean;
};

/** An account that an administrator has closed. It can't lock administrators out. */
export const isRejected = (profile: Who['profile']): boolean =>
  profile?.status === 'rejected' && !['admin', 'super_admin'].includes(profile.app_role);

/** Where somebody has to go who may not stay on the present screen. */
export function redirectFor(segments: readonly string[], who: Who): Href | null {
  const [area = '', screen] = segments;
  if (!who.signedIn) {
    const open = area === 'auth' || area === 'invite' || (who.openCalculators && isTool(segments));
    return open ? null : '/auth/login';
  }
  if (isRejected(who.profile)) return screen === 'pending' ? null : '/auth/pending';
  const choosesRole = screen === 'onboarding' && who.profile?.role === 'student';
  return area === 'auth' && !choosesRole ? '/' : null;
}

// What holds nobody's work.
const TOOLS = [
  ...['/calculator', '/conversion', '/material', '/labour', '/steel'],
  ...MATERIAL_ITEMS.map(({ route }) => route),
];

const isTool = ([area = '', screen]: readonly string[]) =>
  ['', '(tabs)'].includes(area) ? !screen : TOOLS.includes(`/${area}`);

/**
 * Keeps everybody on their side of the sign-in, and brings back the screens of before a restart.
 * Answers whether the user is known and may stay where they are.
 */
export function useAccountRedirects(): boolean {
  const { ready, configured, session, profile } = useAuth();
  const segments = useSegments();
  const openCalculators = useOpenCalculators();

  const target =
    ready && configured
      ? redirectFor(segments, { signedIn: session !== null, profile, openCalculators })
      : null;
  useEffect(() => {
    if (!target) return;
    // No way back to what lies on the other side.
    if (router.canDismiss()) router.dismissAll();
    router.replace(target);
  }, [target]);

  const replayed = useRef(false);
  const signedIn = ready && session !== null;
  useEffect(() => {
    if (!signedIn || replayed.current) return;
    replayed.current = true;
    void takeRestoreStack().then((stack) => {
      // Onto the tabs, so that "back" ends there again.
      if (stack.length > 0 && router.canDismiss()) router.dismissAll();
      for (const href of stack) router.push(href);
    });
  }, [signedIn]);

  return ready && !target;
}
