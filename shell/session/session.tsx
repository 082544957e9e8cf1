import type { Session } from '@supabase/supabase-js';
import type { Query } from '@tanstack/react-query';
import { router } from 'expo-router';
import {
  createContext,
  Fragment,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import { Pressable } from 'react-native';
import { secrets } from '#/platform/secrets';
import { ask, backend, isSupabaseConfigured } from '#/shell/data/backend';
import { removeCopies, useLive } from '#/shell/data/live';
import { SESSION_KEY } from '#/shell/data/phoneClock';
import { queries } from '#/shell/data/queries';
import { humanError } from '#/shell/errors/humanError';
import { showToast } from '#/shell/errors/toast';
import type { Database } from '#/supabase/types';
import { Avatar } from '#/ui/Avatar';
import { ui } from '#/ui/styles';

export type UserProfile = Database['public']['Tables']['profiles']['Row'];

type Auth = {
  /** False until it is known who is signed in, and that person's profile if it can be had. */
  ready: boolean;
  configured: boolean;
  session: Session | null;
  userId: string | null;
  profile: UserProfile | null;
  /** An administrator or a super administrator. */
  isAdmin: boolean;
  /** Whether the profile, still null, is on its way. */
  profileLoading: boolean;
  refreshProfile: () => Promise<void>;
  signOut: () => Promise<void>;
};

const AuthContext = createContext<Auth | null>(null);

export function useAuth(): Auth {
  const auth = useContext(AuthContext);
  if (!auth) throw new Error('useAuth must be used within AuthProvider');
  return auth;
}

// One key for the phone: whose profile it is says its id.
const PROFILE_COPY = 'auth.profile.cache.v1';

export const loadProfile = (userId: string): Promise<UserProfile> =>
  ask(backend.from('profiles').select().eq('id', userId).single());

/** Shows a profile that a change has just brought back; an answer still on its way would be older. */
export async function showProfile(profile: UserProfile): Promise<void> {
  const queryKey = ['profile', profile.id];
  await queries.cancelQueries({ queryKey });
  queries.setQueryData(queryKey, profile);
}

/**
 * The session as it lies on the phone. The client's own answer would wait for the network when the
 * session's token has run out, and then say that nobody is signed in.
 */
export async function storedSession(): Promise<Session | null> {
  try {
    const session: Session | null = JSON.parse((await secrets.get(SESSION_KEY)) ?? 'null');
    return session?.refresh_token && session.user?.id ? session : null;
  } catch {
    return null;
  }
}

/**
 * Lets the client know that nobody is signed in, and through it other windows. It may first wait long
 * for the network, and would then sign out whoever has come in meanwhile.
 */
async function tellClient(): Promise<void> {
  await backend.auth.initialize();
  if (!(await storedSession())) await backend.auth.signOut({ scope: 'local' });
}

/**
 * Removes something of a user from this phone. It runs when a session ends, with that session's last
 * token, and without one at a start with nobody signed in. Nobody waits for it or hears of its failure.
 */
type SessionEnd = (accessToken?: string) => Promise<unknown>;

type Props = { onSessionEnd?: SessionEnd[]; children: ReactNode };

/** Holds who is signed in, with their profile. */
export function AuthProvider({ onSessionEnd = [], children }: Props) {
  // Undefined until the phone's store has answered.
  const [session, setSession] = useState<Session | null | undefined>(
    isSupabaseConfigured ? undefined : null,
  );
  const [visit, setVisit] = useState({ count: 0, expired: false });
  const userId = session?.user.id ?? null;

  const profile = useLive<UserProfile>({
    name: 'profile',
    userId,
    load: loadProfile,
    copy: {
      key: PROFILE_COPY,
      fits: (value): value is UserProfile =>
        typeof value === 'object' && value !== null && 'id' in value && value.id === userId,
    },
    changes: [{ table: 'profiles', event: 'UPDATE', filter: `id=eq.${userId}` }],
    take: (mine, row) => ({ ...mine, ...row }),
  });

  const known = session !== undefined && (userId === null || profile.settled);
  const [ready, setReady] = useState(known);
  if (known && !ready) setReady(true);

  const clearUp = () =>
    Promise.allSettled([removeCopies(), ...onSessionEnd.map((end) => end(session?.access_token))]);

  /** Nothing that a user loaded or typed stays behind: all screens start afresh. */
  function leave(expired = false) {
    setSession(null);
    setVisit({ count: visit.count + 1, expired });
    queries.clear();
    return clearUp();
  }

  // Whoever was signed out from elsewhere, by a new PIN for instance, is told so.
  useEffect(() => {
    if (visit.expired) showToast(humanError(new Error('session expired')), 'error');
  }, [visit]);

  const follow = useEffectEvent((next: Session | null) => {
    if (session && session.user.id !== next?.user.id) void leave(next === null);
    else if (!next) void clearUp();
    setSession(next);
  });

  const start = useEffectEvent((stored: Session | null) => {
    setSession((current) => (current === undefined ? stored : current));
    if (!stored) void clearUp();
  });

  useEffect(() => {
    if (!isSupabaseConfigured) return;
    void storedSession().then((stored) => start(stored));
    const { data } = backend.auth.onAuthStateChange((event, next) => {
      if (next || event === 'SIGNED_OUT') follow(next);
    });
    return () => data.subscription.unsubscribe();
  }, []);

  // A new token brings the present profile, and whatever could not be loaded without it. This runs
  // after the client's event: inside it, a call to the backend would wait for itself.
  useEffect(() => {
    if (!session) return;
    const lacking = ({ queryKey, state }: Query) =>
      queryKey[0] === 'profile' || state.status === 'error';
    void queries.invalidateQueries({ predicate: lacking }, { cancelRefetch: false });
  }, [session]);

  async function signOut() {
    const token = session?.access_token;
    // Without a network the client would keep the session, for the next person on this phone.
    await secrets.remove(SESSION_KEY).catch(() => {});
    const cleared = leave();
    // The token is given back only when the clearing up has no more need of it.
    if (token) void cleared.then(() => backend.auth.admin.signOut(token, 'local'));
    void tellClient();
  }

  return (
    <AuthContext
      value={{
        ready,
        configured: isSupabaseConfigured,
        session: session ?? null,
        userId,
        profile: profile.data ?? null,
        isAdmin: ['admin', 'super_admin'].includes(profile.data?.app_role ?? ''),
        profileLoading: !profile.settled,
        refreshProfile: profile.refresh,
        signOut,
      }}
    >
      <Fragment key={visit.count}>{children}</Fragment>
    </AuthContext>
  );
}

/** The signed-in person's initials in the header; opens the account. */
export function ProfileAvatarButton() {
  const { profile } = useAuth();
  return (
    <Pressable
      role="button"
      aria-label="Profile"
      onPress={() => router.push('/me')}
      style={[ui.target, { marginHorizontal: 6 }]}
    >
      <Avatar name={profile?.full_name} size={32} />
    </Pressable>
  );
}
