export type AiProvider = {
  id: string;
  name: string;
  /** Where a user gets a key. */
  keyUrl: string;
};

const GEMINI: AiProvider = {
  id: 'gemini',
  name: 'Gemini (Google)',
  keyUrl: 'https://aistudio.google.com/apikey',
};

export const GEMINI_URL = 'https://generativelanguage.googleapis.com';

export const PROVIDERS: readonly AiProvider[] = [GEMINI];

/** A stored choice that names no provider any more gives the first. */
export const providerById = (id: string | null): AiProvider =>
  PROVIDERS.find((provider) => provider.id === id) ?? GEMINI;
