/*
 * Loads the assistant's stored settings once, when the screen that uses them mounts, and keeps a
 * copy in state for display. Changes go to storage and to that copy.
 */
import { useEffect, useState } from 'react';
import { useAction } from '#/shell/data/useAction';
import { reportError } from '#/shell/errors/reportError';
import { providerById } from './providers';
import { clearKey, getAssistant, getKey, getProvider, setAssistant, setKey } from './settings';

/** The provider, the user's key for it and the App Assistant switch, as this phone keeps them. */
export function useAiSettings() {
  // The default provider stands here until the stored choice has been read.
  const [provider, showProvider] = useState(providerById(null));
  const [key, showKey] = useState<string | null>(null);
  const [assistant, showAssistant] = useState(false);

  useEffect(() => {
    const read = async () => {
      // The provider comes first because keys are stored by provider id; the key and the switch
      // can then be read together.
      const chosen = providerById(await getProvider());
      const [stored, on] = await Promise.all([getKey(chosen.id), getAssistant()]);
      showProvider(chosen);
      showKey(stored);
      showAssistant(on);
    };
    read().catch((error) => reportError('assistant settings', error));
  }, []);

  // Null or empty text removes the key. The shown key changes after the save, not before it.
  const changeKey = useAction(
    (next: string | null) => (next ? setKey(provider.id, next) : clearKey(provider.id)),
    { failed: 'Could not save', reloads: false, after: (_, next) => showKey(next) },
  );
  const switchAssistant = (on: boolean) => {
    showAssistant(on);
    setAssistant(on).catch((error) => reportError('assistant settings', error));
  };
  return { provider, key, assistant, changeKey: changeKey.run, switchAssistant };
}
