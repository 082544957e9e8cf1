import { focusManager, QueryClient } from '@tanstack/react-query';
import { AppState } from 'react-native';

// Whoever comes back to the app sees fresh data, on the phone too.
focusManager.setEventListener((focus) => {
  const subscription = AppState.addEventListener('change', (state) => focus(state === 'active'));
  return () => subscription.remove();
});

/** What the app has loaded from the backend. Emptied when the user signs out. */
export const queries = new QueryClient({
  defaultOptions: {
    // A phone doesn't know whether it has a network: a call is tried, and its failure is shown.
    queries: { networkMode: 'always', refetchOnReconnect: true, retry: false },
    mutations: { networkMode: 'always' },
  },
});
