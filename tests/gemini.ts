// A stand-in for the AI service. It answers requests in this process: `tests/ai.ts` puts it before
// unit tests, `e2e/standIns/ai.ts` before a browser.
import { GEMINI_URL } from '#/calc/assistant/providers';

export const GEMINI = new RegExp(`^${GEMINI_URL}/v1beta/models/(.+):generateContent$`);
export const AI_KEY = 'stand-in-key';

type Turn = { role: string; parts: Record<string, unknown>[] };
export type AiRequest = {
  model: string;
  body: { contents: Turn[]; systemInstruction?: { parts: [{ text: string }] }; tools?: object[] };
};

/** It may take its time, and may work out its reply from the request. */
export type Answer = (request: AiRequest, signal?: AbortSignal | null) => Promise<Response>;

const json =
  (body: object, status = 200): Answer =>
  async () =>
    new Response(JSON.stringify(body), { status });

const untilAborted = (signal?: AbortSignal | null) =>
  new Promise<never>((_, reject) =>
    signal?.addEventListener('abort', () => reject(new Error('Aborted'))),
  );

/** Texts, and parts such as those of `toolCall`. */
export const says = (...parts: (string | object)[]): Answer =>
  json({
    candidates: [
      { content: { parts: parts.map((text) => (typeof text === 'string' ? { text } : text)) } },
    ],
  });
export const toolCall = (name: string, args?: object) => ({ functionCall: { name, args } });
export const refuses = (code: number, message?: string, status?: string) =>
  json({ error: { code, message, status } }, code);
export const blocked = json({ promptFeedback: { blockReason: 'SAFETY' } });
export const nonsense: Answer = async () => new Response('<html>Log in to this Wi-Fi</html>');
export const silence: Answer = (_, signal) => untilAborted(signal);

const begins =
  (rest: (signal?: AbortSignal | null) => Promise<never>): Answer =>
  async (_, signal) =>
    Object.assign(new Response(), { text: () => rest(signal) });
/** The answer begins, and its body never comes. */
export const stalls = begins(untilAborted);
/** The connection breaks in the middle of the body. */
export const cutOff = begins(() => Promise.reject(new TypeError('Network request failed')));

export type Gemini = ReturnType<typeof newGemini>;

export function newGemini() {
  const waiting: Answer[] = [];
  const requests: AiRequest[] = [];
  return {
    requests,
    /** The answers to the next requests, one each. */
    will: (...answers: Answer[]) => void waiting.push(...answers),
    answer(url: string, { body, headers, signal }: RequestInit = {}): Promise<Response> {
      const request = { model: GEMINI.exec(url)?.[1] ?? '', body: JSON.parse(String(body)) };
      requests.push(request);
      const answer =
        new Headers(headers).get('x-goog-api-key') === AI_KEY
          ? (waiting.shift() ?? refuses(500, 'The stand-in has no answer left'))
          : refuses(400, 'API key not valid.', 'INVALID_ARGUMENT');
      return answer(request, signal);
    },
  };
}
