import { AppState, type AppStateStatus } from 'react-native';
import { vi } from 'vitest';

/** Answers this test's calls to the backend with `body`, or as without a network while `offline`. */
export function standInForBackend(body: unknown = null) {
  const state = { body, offline: false, calls: [] as { url: string; body: unknown }[] };
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => {
    state.calls.push({ url: String(url), body: JSON.parse(String(init?.body ?? null)) });
    if (state.offline) throw new TypeError('Network request failed');
    return Response.json(state.body);
  });
  return state;
}

/** Gives the function that sends the app to the background and back in this test. */
export function steerAppState() {
  const listeners = new Set<(state: AppStateStatus) => void>();
  vi.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  });
  return (state: AppStateStatus) => {
    for (const listener of listeners) listener(state);
  };
}
