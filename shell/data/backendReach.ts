import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useTranslation } from '#/i18n';
import { useAuth } from '#/shell/session/session';
import { askSignInService, isSupabaseConfigured } from './backend';

const ASK_AGAIN = 15_000;
const PATIENCE = 1_000;
const SILENCE = 5_000;

async function askForLife(): Promise<true> {
  const silence = new Promise<never>((_, reject) => {
    setTimeout(reject, SILENCE, new Error('The backend is silent'));
  });
  const { ok, status } = await Promise.race([askSignInService('health'), silence]);
  if (!ok) throw new Error(`The backend answered with ${status}`);
  return true;
}

/** Whether the backend answers. */
function useSignOfLife() {
  const { ready } = useAuth();
  return useQuery({
    queryKey: ['sign of life'],
    queryFn: askForLife,
    enabled: isSupabaseConfigured && ready,
    retry: false,
    staleTime: Number.POSITIVE_INFINITY,
    refetchInterval: ({ state }) => (state.status === 'error' ? ASK_AGAIN : false),
  });
}

/** What people can't do without the backend, in one sentence; null while it answers. */
export function useBackendProblem(): string | null {
  const { t } = useTranslation();
  const { session } = useAuth();
  const { isError, isPending, errorUpdateCount } = useSignOfLife();
  if (!isSupabaseConfigured) return t('auth.setupPending');
  // While it is asked again, the last answer holds.
  const silent = isError || (isPending && errorUpdateCount > 0);
  if (!silent) return null;
  return session
    ? 'The server does not answer: the calculators work, the rest is as this phone last saw it.'
    : 'The server does not answer: you can use the calculators, but not sign in.';
}

/**
 * Whether the calculators are open without an account: from the moment when the backend could not be
 * reached until the next start, so that nobody is taken away from their numbers. At the start the
 * backend gets a second to answer.
 */
export function useOpenCalculators(): boolean {
  const { errorUpdateCount, isPending } = useSignOfLife();
  const [patient, setPatient] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setPatient(false), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  return errorUpdateCount > 0 || (isPending && patient);
}
