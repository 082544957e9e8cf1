import * as v from '@badrap/valita';
import { askAI, parseJson } from '#/calc/assistant/client';
import { providerById } from '#/calc/assistant/providers';
import { getKey } from '#/calc/assistant/settings';
import { store } from '#/platform/store';
import { STAGES } from '#/qualitydocs/model/document';
import { lenient } from '#/shell/data/lenient';
import { readStored } from '#/shell/storage/readStored';
import { promptFor, REQUEST_OPTIONS } from './prompt';

export const NO_ANSWER = 'AI se jawab nahi mila — dobara try karein.';

// An object in place of an item would read "[object Object]": it is dropped like a blank one.
const item = v.unknown().map((one) => (typeof one === 'object' ? '' : String(one).trim()));
const items = lenient(
  v.array(item).map((texts) => texts.filter((text) => text !== '')),
  [],
);
const stagePack = v
  .object({ before: items, during: items, after: items })
  .assert((pack) => STAGES.some((stage) => pack[stage].length > 0));
const variants = v.object({ cpwd: stagePack, nbc: stagePack });

export type StagePack = v.Infer<typeof stagePack>;
export type ChecklistVariants = v.Infer<typeof variants>;

function validated(value: unknown): ChecklistVariants | null {
  const read = variants.try(value, { mode: 'strip' });
  return read.ok ? read.value : null;
}

/** Models wrap their JSON in fences and prose, whatever they were told. */
function jsonIn(answer: string): unknown {
  const text = /```(?:json)?([\s\S]*?)```/i.exec(answer)?.[1] ?? answer;
  return parseJson(text.slice(text.indexOf('{'), text.lastIndexOf('}') + 1));
}

/**
 * A checklist after CPWD and after NBC, from the user's own AI or from its last answer for this name
 * and group. `error` is "no_key", "parse" or what went wrong in words.
 */
export async function generateChecklist(
  name: string,
  category: string,
  { bypassCache = false } = {},
): Promise<ChecklistVariants | { error: string }> {
  const key = await getKey('gemini');
  if (!key) return { error: 'no_key' };

  const cacheKey = `ai.checklist.${category.trim()}::${name.trim()}`.toLowerCase();
  const cached = !bypassCache && validated(await readStored(cacheKey));
  if (cached) return cached;

  try {
    const question = { role: 'user', content: promptFor(name.trim(), category.trim()) } as const;
    const answer = await askAI(providerById('gemini'), key, [question], REQUEST_OPTIONS);
    const made = validated(jsonIn(answer));
    if (!made) return { error: 'parse' };
    await store.set(cacheKey, JSON.stringify(made)).catch(() => {});
    return made;
  } catch (error) {
    return { error: (error instanceof Error && error.message) || NO_ANSWER };
  }
}
