import type { Href } from 'expo-router';

/** Whether a text from outside (the phone's store, a notification) names a place in the app. */
export const isRoute = (text: unknown): text is Extract<Href, string> =>
  typeof text === 'string' && /^\/(?!\/)/.test(text);
