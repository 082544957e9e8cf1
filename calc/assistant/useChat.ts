/*
 * Holds the messages of one chat in memory and sends the whole list to the provider with each
 * question. What goes along is chosen by `options`: the drawing's instruction, or a prompt built
 * from the student's figures together with the calculators, or nothing. Failures end up as a
 * message in the chat.
 */
import { useRef, useState } from 'react';
import { useTranslation } from '#/i18n';
import { buildUserContext, type Learner } from '#/learning/progress/studentContext';
import { textOf } from '#/shell/errors/humanError';
import { type AiMessage, type AiRequestOptions, askAI } from './client';
import { buildSystemPrompt, DRAWING_INSTRUCTION } from './prompt';
import type { AiProvider } from './providers';
import { TOOL_DECLARATIONS } from './tools';

/** Begins the message that stands in place of an answer. */
export const WARNING = '⚠️';

/** One conversation: about a drawing, else with a student's figures and the calculators, else plain. */
export function useChat(setting: {
  provider: AiProvider;
  key: string | null;
  attachment?: AiMessage['attachment'];
  student: Learner | null;
}) {
  const { provider, key, attachment, student } = setting;
  const { t } = useTranslation();
  const [messages, setMessages] = useState<AiMessage[]>([]);
  // A ref, because it changes at once: a second tap before the next render would still see the old
  // state and ask twice.
  const asking = useRef(false);
  const knownPrompt = useRef<string>(null);

  async function promptFor(learner: Learner) {
    if (knownPrompt.current) return knownPrompt.current;
    const missing: string[] = [];
    const context = await buildUserContext(learner, (name) => missing.push(name));
    // Sorted, since the names arrive in the order in which the reads fail, and the prompt
    // shouldn't depend on that.
    const prompt = buildSystemPrompt(context, missing.sort());
    // Figures with a gap are read again for the next question.
    if (missing.length === 0) knownPrompt.current = prompt;
    return prompt;
  }

  async function options(): Promise<AiRequestOptions> {
    if (attachment) return { systemInstruction: DRAWING_INSTRUCTION };
    if (!student) return {};
    return { systemInstruction: await promptFor(student), tools: TOOL_DECLARATIONS };
  }

  async function ask(question: string) {
    if (!key || asking.current) return;
    asking.current = true;
    // The file goes with the first question and stays in the list, so later requests still carry
    // it.
    const asked: AiMessage[] = [
      ...messages,
      { role: 'user', content: question, attachment: messages.length ? undefined : attachment },
    ];
    setMessages(asked);
    // `options` is part of the chain, so a failure to gather the figures is told in the same way
    // as one of the service.
    const content = await options()
      .then((chosen) => askAI(provider, key, asked, chosen))
      .catch((error) => `${WARNING} ${t('ai.error')}: ${textOf(error)}`);
    setMessages([...asked, { role: 'assistant', content: content || '…' }]);
    asking.current = false;
  }

  function forgetStudent() {
    knownPrompt.current = null;
  }

  // A user's message at the end means that its answer is still awaited.
  return { messages, busy: messages.at(-1)?.role === 'user', ask, forgetStudent };
}
