import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { clearKey } from '#/calc/assistant/settings';
import { secrets } from '#/platform/secrets';
import { standInForAi } from '#/tests/ai';
import { blocked, cutOff, nonsense, refuses, says } from '#/tests/gemini';
import { AiPanel } from './AiPanel';
import { generateChecklist, NO_ANSWER } from './generateChecklist';
import { newItem } from './items';
import { StageItems } from './StageItems';

/**
 * Fills only `after`, which is enough: a pack needs an item in just one of its stages. `pack()` is
 * the empty one that gets refused.
 */
const pack = (...after: string[]) => ({ before: [], during: [], after });
const both = { cpwd: pack('Level'), nbc: pack('Load test') };
const json = JSON.stringify;
const PARSE = { error: 'parse' };

// Each row has a name, the AI's answer and the expected result. In "untidy items" a `before` that
// is no list and the absent `during` both read as empty; " a " is trimmed, 25 becomes "25", and
// the blank, null and {} are dropped. "Half an answer" still contains a closing brace, that of
// `cpwd`, but the outer object stays open and doesn't parse.
test.each([
  ['a fence in prose', says(`Sure {ok}:\n\`\`\`JSON\n${json(both)}\n\`\`\` Done {}`), both],
  ['prose alone', says(`Yeh lijiye ${json(both)} bas.`), both],
  [
    'untidy items',
    says(json({ ...both, cpwd: { before: 'no list', after: [' a ', 25, ' ', null, {}] } })),
    { ...both, cpwd: pack('a', '25') },
  ],
  ['no nbc', says(json({ cpwd: both.cpwd })), PARSE],
  ['an empty variant', says(json({ ...both, cpwd: pack() })), PARSE],
  ['half an answer', says(json(both).slice(0, -20)), PARSE],
  ['a blocked question', blocked, PARSE],
  ['nonsense', nonsense, PARSE],
  ['a refusal', refuses(503, 'Overloaded'), { error: 'Overloaded' }],
  ['a broken connection', cutOff, { error: 'Network request failed' }],
])('reads %s', async (_, answer, expected) => {
  (await standInForAi()).will(answer);
  expect(await generateChecklist('Lift', '')).toEqual(expected);
});

test('a good answer is kept for its name and group, but not for a user without a key', async () => {
  const ai = await standInForAi();
  const newer = { ...both, nbc: pack('Brakes') };
  // Three answers for the three calls that reach the AI: the first and the two that bypass the
  // cache. The calls between them must be served from the cache.
  ai.will(says(json(both)), nonsense, says(json(newer)));
  await generateChecklist(' Lift ', 'MEP');
  expect(ai.requests[0]?.body.contents[0]?.parts[0]?.text).toMatch(
    /^Checklist banao: "Lift" \(category: "MEP"\)\.\n\nDO/,
  );
  expect(await generateChecklist('Lift', 'MEP', { bypassCache: true })).toEqual(PARSE);
  // Finds the first answer although case and spaces differ, and shows that the nonsense just
  // received has not replaced it.
  expect(await generateChecklist('LIFT', ' mep')).toEqual(both);
  await generateChecklist('Lift', 'MEP', { bypassCache: true });
  expect(await generateChecklist('Lift', 'MEP')).toEqual(newer);
  // The key is asked for before the cache, so even a kept answer isn't given without one.
  await clearKey('gemini');
  expect(await generateChecklist('Lift', 'MEP')).toEqual({ error: 'no_key' });
});

test('a key that cannot be read ends the waiting and leaves the lists alone', async () => {
  // The failure comes before the `try` in `generateChecklist`, so it is the panel's own `catch`
  // that must end the spinner.
  vi.spyOn(secrets, 'get').mockRejectedValue(new Error('Keystore'));
  const onItems = vi.fn();
  render(<AiPanel name="Lift" group="" onItems={onItems} />);
  await userEvent.click(screen.getByText('✨ AI se checklist banayein'));
  await screen.findByText(NO_ANSWER);
  expect(onItems).not.toHaveBeenCalled();
});

/**
 * Holds the items and the waiting text, which `StageItems` leaves to its caller.
 */
function BeforeWork() {
  const [items, setItems] = useState(['Plumb', 'Level'].map(newItem));
  const [text, setText] = useState('');
  const next = { value: text, onChange: setText };
  return <StageItems stage="before" value={items} onChange={setItems} next={next} />;
}

test('a double tap deletes one item, and never the one that was just added', async () => {
  // Stops the clock, so the presses lie at the same moment however slowly the test runs.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  render(<BeforeWork />);
  const press = (name: string) => userEvent.click(screen.getByLabelText(`Before work: ${name}`));
  await press('remove item 1');
  // "Level" has become item 1 by now, and would be gone if this press counted.
  await press('remove item 1');
  await screen.findByText('Level');

  await userEvent.type(screen.getByLabelText('Before work: new item'), 'Cured');
  await press('add item');
  // The list is now "Level", "Cured", so this press falls on the item just added, as the second
  // tap of a double tap could.
  await press('remove item 2');
  await screen.findByText('Cured');
});
