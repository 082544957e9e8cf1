import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { askSignInService, backendConfigured } from './backend';
import { useAuth } from './session';

const ASK_AGAIN = 15_000;
const PATIENCE = 1_000;

async function askForLife(): Promise<true> {
  const { ok, status } = await askSignInService('health');
  if (!ok) throw new Error(`The backend answered with ${status}`);
  return true;
}

/** Whether the backend answers; asked only while nobody is signed in. */
function useSignOfLife() {
  const { ready, session } = useAuth();
  return useQuery({
    queryKey: ['sign of life'],
    queryFn: askForLife,
    enabled: backendConfigured && ready && !session,
    retry: false,
    staleTime: Number.POSITIVE_INFINITY,
    refetchInterval: ({ state }) => (state.status === 'error' ? ASK_AGAIN : false),
  });
}

/** What keeps people from signing in, in one sentence; null while nothing does. */
export function useBackendProblem(): string | null {
  const { t } = useTranslation();
  const { isError } = useSignOfLife();
  if (!backendConfigured) return t('auth.setupPending');
  return isError
    ? 'The server does not answer: you can use the calculators, but not sign in.'
    : null;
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
