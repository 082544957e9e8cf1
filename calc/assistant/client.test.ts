/*
 * Runs `askAI` against a scripted service: a test queues answers with `ai.will`, asks, and then
 * checks the text and the recorded requests. That covers the request's form, the walk through the
 * models, tool calls, failures and the time limit. The last test is about the stored key alone.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { standInForAi } from '#/tests/ai';
import {
  AI_KEY,
  type Answer,
  blocked,
  cutOff,
  nonsense,
  refuses,
  says,
  silence,
  stalls,
  toolCall,
} from '#/tests/gemini';
import { type AiMessage, type AiRequestOptions, askAI } from './client';
import { providerById } from './providers';
import { forgetAiKeys, getKey } from './settings';

const ask = (
  messages: AiMessage[] = [{ role: 'user', content: '?' }],
  options?: AiRequestOptions,
) => askAI(providerById('gemini'), AI_KEY, messages, options);

// Runs after a failed test too, so faked timers can't stall the next one.
afterEach(() => void vi.useRealTimers());

test('sends the conversation, a file before its text, and no empty options', async () => {
  const ai = await standInForAi();
  ai.will(says(' One', '', 'two '));
  const attachment = { mimeType: 'application/pdf', data: 'JVBERg==' };
  const messages: AiMessage[] = [
    { role: 'user', content: 'Plan?', attachment },
    { role: 'assistant', content: 'Yes' },
  ];
  // The empty part is dropped, the others are joined by a line break, and only the ends of the
  // whole are trimmed.
  expect(await ask(messages, { systemInstruction: '', tools: [] })).toBe('One\ntwo');
  expect(ai.requests[0]?.body).toEqual({
    contents: [
      { role: 'user', parts: [{ inlineData: attachment }, { text: 'Plan?' }] },
      { role: 'model', parts: [{ text: 'Yes' }] },
    ],
  });
});

test('answers tool calls in their order, and each request begins with the first model', async () => {
  const ai = await standInForAi();
  // The client doesn't read `thoughtSignature`. It is here to show that the model's parts go back
  // as they came, not as they were parsed.
  const paint = { ...toolCall('calc_paint', { area: 11 }), thoughtSignature: 'abc' };
  // Three answers make two exchanges: the first model refuses with 429, the second asks for tools,
  // and the next exchange starts at the first model again.
  ai.will(refuses(429), says('Let me see', paint, toolCall('x')), says('2 litres'));
  expect(await ask()).toBe('2 litres');
  const models = ai.requests.map(({ model }) => model);
  expect(models).toEqual(['gemini-2.5-flash', 'gemini-2.0-flash', 'gemini-2.5-flash']);
  const result = (name: string, result: object) => ({
    functionResponse: { name, response: { result } },
  });
  expect(ai.requests[2]?.body.contents.slice(1)).toEqual([
    { role: 'model', parts: [{ text: 'Let me see' }, paint, toolCall('x')] },
    {
      role: 'user',
      parts: [result('calc_paint', { litres: 2 }), result('x', { error: 'Unknown tool: x' })],
    },
  ]);
});

const times = (count: number, answer: Answer) => Array<Answer>(count).fill(answer);
const TIMED_OUT = 'fails: AI request timed out — internet check karke dobara try karein.';

// Each row gives the answers, the outcome and the number of requests. Seven tool calls are queued
// but the client stops after 6 exchanges. A 503 ends the walk at the first model, while NOT_FOUND
// moves on even with status 400, so the fifth model's "Quota" is the error reported.
test.each([
  ['tools without end', times(7, says(toolCall('calc_brick'))), '…', 6],
  ['a blocked question', [blocked], '', 1],
  ['a page in place of an answer', [nonsense], '', 1],
  ['an overloaded service', [refuses(503, 'Overloaded')], 'fails: Overloaded', 1],
  ['a refusal without words', [refuses(500)], 'fails: Error 500', 1],
  [
    'no model left',
    [...times(4, refuses(400, '', 'NOT_FOUND')), refuses(429, 'Quota')],
    'fails: Quota',
    5,
  ],
  ['a broken connection', [cutOff], 'fails: Network request failed', 1],
  ['no answer', [silence], TIMED_OUT, 1],
  ['an answer that stalls', [stalls], TIMED_OUT, 1],
])('%s', async (_, answers, outcome, requests) => {
  const ai = await standInForAi();
  ai.will(...answers);
  // Only the client's timeout is faked; other timers and I/O run as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Caught before the clock moves, so that a rejection during the advance already has its handler.
  const asked = ask().catch((error: Error) => `fails: ${error.message}`);
  if (outcome === TIMED_OUT) await vi.advanceTimersByTimeAsync(60_000);
  expect(await asked).toBe(outcome);
  expect(ai.requests).toHaveLength(requests);
});

test('the key can be forgotten for the next user', async () => {
  await standInForAi();
  await forgetAiKeys();
  expect(await getKey('gemini')).toBeNull();
});
