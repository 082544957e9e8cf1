import * as v from '@badrap/valita';
import { lenient } from '#/shell/data/lenient';
import { type AiProvider, GEMINI_URL } from './providers';
import { runTool } from './tools';

export type AiMessage = {
  role: 'user' | 'assistant';
  content: string;
  /** `data` is the file as base64. */
  attachment?: { mimeType: string; data: string };
};

export type AiRequestOptions = {
  systemInstruction?: string;
  tools?: readonly object[];
  generationConfig?: object;
};

/** Each has a quota of its own, and some keys know only some of them. */
const MODELS = [
  'gemini-2.5-flash',
  'gemini-2.0-flash',
  'gemini-2.0-flash-lite',
  'gemini-1.5-flash',
  'gemini-1.5-flash-8b',
];
const TIME_LIMIT = 60_000;
const MOST_EXCHANGES = 6;

const text = lenient(v.string(), '');
const Part = v.object({
  text,
  functionCall: v.object({ name: text, args: lenient(v.record(), {}) }).optional(),
});
const Reply = v.object({
  candidates: v
    .tuple([v.object({ content: v.object({ parts: v.array(v.unknown()) }) })])
    .concat(v.array(v.unknown())),
});
const Refusal = v.object({ error: v.object({ message: text, status: text }) });

function read<T>(shape: v.Type<T>, value: unknown): T | undefined {
  const result = shape.try(value, { mode: 'strip' });
  return result.ok ? result.value : undefined;
}

/**
 * Sends a conversation with the user's own key and answers the reply's text, which is empty where
 * the service withheld it. The calculators that the model asks for on the way are run here.
 */
export async function askAI(
  _provider: AiProvider,
  key: string,
  messages: readonly AiMessage[],
  { systemInstruction, tools, generationConfig }: AiRequestOptions = {},
): Promise<string> {
  const contents: object[] = messages.map(({ role, content, attachment }) => ({
    role: role === 'assistant' ? 'model' : 'user',
    parts: [...(attachment ? [{ inlineData: attachment }] : []), { text: content }],
  }));
  const request = {
    systemInstruction: systemInstruction ? { parts: [{ text: systemInstruction }] } : undefined,
    tools: tools?.length ? [{ functionDeclarations: tools }] : undefined,
    generationConfig,
    contents,
  };

  for (let exchange = 0; exchange < MOST_EXCHANGES; exchange++) {
    const received = await geminiGenerate(key, JSON.stringify(request));
    const parts = received.map((part) => read(Part, part));
    const calls = parts.flatMap((part) => part?.functionCall ?? []);
    if (calls.length === 0) {
      const texts = parts.flatMap((part) => part?.text || []);
      return texts.join('\n').trim();
    }
    const results = calls.map(({ name, args }) => ({
      functionResponse: { name, response: { result: runTool(name, args) } },
    }));
    // The model wants its own parts back as they came, with all that is not read here.
    contents.push({ role: 'model', parts: received }, { role: 'user', parts: results });
  }
  return '…';
}

/** The parts of the reply of the first model that is there and has quota left. */
async function geminiGenerate(key: string, body: string): Promise<unknown[]> {
  let message = '';
  for (const model of MODELS) {
    const { ok, status, json } = await post(model, key, body);
    if (ok) return read(Reply, json)?.candidates[0].content.parts ?? [];
    const error = read(Refusal, json)?.error;
    message = error?.message || `Error ${status}`;
    const anotherMay =
      [429, 404].includes(status) ||
      ['RESOURCE_EXHAUSTED', 'NOT_FOUND'].includes(error?.status ?? '');
    if (!anotherMay) break;
  }
  throw new Error(message);
}

/** The time runs until the whole body is read: a connection can stall half-way. */
async function post(model: string, key: string, body: string) {
  const attempt = new AbortController();
  const timer = setTimeout(() => attempt.abort(), TIME_LIMIT);
  try {
    const answer = await fetch(`${GEMINI_URL}/v1beta/models/${model}:generateContent`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', 'x-goog-api-key': key },
      body,
      signal: attempt.signal,
    });
    return { ok: answer.ok, status: answer.status, json: parseJson(await answer.text()) };
  } catch (error) {
    if (!attempt.signal.aborted) throw error;
    throw new Error('AI request timed out — internet check karke dobara try karein.');
  } finally {
    clearTimeout(timer);
  }
}

/** Undefined for what is no JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
