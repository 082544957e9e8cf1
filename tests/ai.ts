import { vi } from 'vitest';
import { setKey } from '#/calc/assistant/settings';
import { AI_KEY, GEMINI, type Gemini, newGemini } from './gemini';

/** Lets a stand-in answer for the AI service during this test, as a rule with the user's key stored. */
export async function standInForAi({ withKey = true } = {}): Promise<Gemini> {
  const gemini = newGemini();
  const others = fetch;
  vi.stubGlobal('fetch', (url: string, init?: RequestInit) =>
    GEMINI.test(String(url)) ? gemini.answer(url, init) : others(url, init),
  );
  if (withKey) await setKey('gemini', AI_KEY);
  return gemini;
}
