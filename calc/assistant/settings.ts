import * as v from '@badrap/valita';
import { secrets } from '#/platform/secrets';
import { store } from '#/platform/store';
import { phoneValue } from '#/shell/storage/phone';
import { PROVIDERS } from './providers';

// The assistant's settings stay on this phone, the user's key in its secure store.

const keyName = (providerId: string) => `ai:key:${providerId}`;

export const getKey = (providerId: string) => secrets.get(keyName(providerId));
export const setKey = (providerId: string, key: string) => secrets.set(keyName(providerId), key);
export const clearKey = (providerId: string) => secrets.remove(keyName(providerId));

/** The next user of this phone must not spend the last one's key. */
export const forgetAiKeys = () => Promise.all(PROVIDERS.map(({ id }) => clearKey(id)));

export const getProvider = () => store.get('ai:provider');
export const setProvider = (providerId: string) => store.set('ai:provider', providerId);

export const getAssistant = async () => (await store.get('ai:assistant')) === '1';
export const setAssistant = (on: boolean) => store.set('ai:assistant', on ? '1' : '0');

/** The bubble's top left corner, in points from the window's. */
export const { get: getBubblePos, set: setBubblePos } = phoneValue(
  'ai:bubblePos',
  v.object({ x: v.number(), y: v.number() }).nullable(),
  null,
);
