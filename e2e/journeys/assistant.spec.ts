import { type BrowserContext, expect } from '@playwright/test';
import { admin, newPerson, signInAs } from '#/e2e/people';
import { standInForAi } from '#/e2e/standIns/ai';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { button } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { AI_KEY, type AiRequest, blocked, refuses, says, toolCall } from '#/tests/gemini';

async function asStudent(context: BrowserContext, ai?: { withKey: boolean }) {
  const student = await newPerson('Meena');
  await signInAs(context, student);
  const page = await context.newPage();
  const gemini = await standInForAi(context, ai);
  const type = (question: string) => page.getByLabel('Ask anything…').fill(question);
  async function ask(question: string, answer: string) {
    await type(question);
    await button(page, 'Send').click();
    await expect(page.getByText(answer, { exact: true })).toBeVisible();
    // The answer is on the screen by now, so the last request is the one that led to it. After a
    // tool call that is the request carrying the result.
    return gemini.requests.at(-1)?.body;
  }
  return { student, page, gemini, type, ask };
}

const instructionOf = (body?: AiRequest['body']) => body?.systemInstruction?.parts[0].text;

test('a student connects a key, hears how many bricks a wall takes and shares it', async ({
  context,
}) => {
  const { student, page, gemini, ask } = await asStudent(context, { withKey: false });
  await page.goto('/ai');
  const connect = async () => {
    // The blanks around the key imitate a careless paste and must not spoil it.
    await page.getByLabel('Paste your API key').fill(` ${AI_KEY} `);
    await button(page, 'Save & start').click();
  };
  await connect();

  // Without the switch nothing but the conversation leaves the phone.
  gemini.will(refuses(503, 'Overloaded'));
  const plain = await ask('Hello', '⚠️ Couldn’t get a reply: Overloaded');
  expect(Object.keys(plain ?? {})).toEqual(['contents']);
  const share = button(page, '↗ Share to community');
  // An error message is not an answer, so there is nothing to share yet.
  await expect(share).toHaveCount(0);

  await page.getByRole('checkbox', { name: 'App Assistant' }).click();
  // The first reply asks the app to calculate for 6 m³. The second takes the number out of the
  // app's next request, so the 3000 on the screen is the app's own result. Without one the reply
  // would read "undefined bricks."
  gemini.will(says(toolCall('calc_brick', { wallVolume: 6 })), (request) => {
    const [, bricks] = /"numberOfBricks":(\d+)/.exec(JSON.stringify(request.body.contents)) ?? [];
    return says(`**${bricks}** bricks.`)(request);
  });
  const assisted = await ask('Bricks for a wall of 6 m³?', '3000 bricks.');
  expect(instructionOf(assisted)).toMatch(/STUDENT DATA \(JSON\):\n\{"name":"Meena",.*\}$/);

  await button(page, 'Remove API key').click();
  await connect();
  // Sharing is still offered after the key was removed and entered again, so the conversation has
  // outlasted the change.
  await share.click();
  await button(page, 'Batch').click();
  await expect(page.getByText('You are not in a batch yet.')).toBeVisible();
  await button(page, 'OK').click();
  await share.click();
  await button(page, 'Community').click();
  await expect(page.getByText('Shared to community!')).toBeVisible();
  const posts = await admin
    .from('posts')
    .select('body, is_query, source')
    .eq('author_id', student.id);
  // One post is expected, so the refused attempt to share with a batch has left none. The bold
  // marks of the reply are dropped.
  expect(posts.data).toEqual([
    { body: '❓ Bricks for a wall of 6 m³?\n\n🤖 3000 bricks.', is_query: true, source: 'ai' },
  ]);
  await page.goto('/community');
  await expect(page.getByText('🤖 3000 bricks.').first()).toBeVisible();
});

test('figures that could not be read are named as such, and read again until they are whole', async ({
  context,
}) => {
  const { page, gemini, ask } = await asStudent(context);
  let reads = 0;
  // The first reading fails, and later ones go on to the backend.
  await page.route('**/rest/v1/attendance?*', (route) =>
    ++reads === 1 ? route.fulfill({ status: 500, json: {} }) : route.fallback(),
  );
  await page.goto('/ai');
  await page.getByRole('checkbox', { name: 'App Assistant' }).click();
  gemini.will(says('One'), says('Two'), blocked);
  expect(instructionOf(await ask('My score?', 'One'))).toMatch(
    /\nNot available right now: attendance\. Say so instead of reporting zero\.$/,
  );
  expect(instructionOf(await ask('And now?', 'Two'))).not.toContain('Not available');
  await ask('And now?', '…');
  // Three questions cause two readings: the first failed, the second succeeded, and the third
  // question uses the figures already read.
  expect(reads).toBe(2);
});

test('a colleague’s drawing goes with the first question, and one that did not load is not spoken of', async ({
  context,
}) => {
  const { page, gemini, type, ask } = await asStudent(context);
  const google = await standInForGoogle(context, { connected: false });
  const bytes = Buffer.from('%PDF-1.7 a footing');
  const pdf = { name: 'a.pdf', mimeType: 'application/pdf', parents: [], bytes };
  google.files.push({ ...pdf, id: 'open', public: true }, { ...pdf, id: 'shut', public: false });
  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  // Requests to Drive wait for arrive(), which keeps the drawing in its loading state for as long
  // as the checks need.
  await page.route(/drive\.google\.com/, (route) => arrived.then(() => route.fallback()));

  await page.goto('/ai?drawingFileId=open&drawingName=Footing R1');
  await expect(page.getByText('Loading Footing R1…')).toBeVisible();
  await page.getByRole('checkbox', { name: 'App Assistant' }).click();
  await type('Dimensions batao');
  // A question sent now would go out without the drawing.
  await expect(button(page, 'Send')).toBeDisabled();
  arrive();
  await expect(page.getByText('Analyzing: Footing R1')).toBeVisible();
  gemini.will(says('One'), says('Two'), says('Three'));
  await ask('Dimensions batao', 'One');
  const second = await ask('Aur steel?', 'Two');
  expect(instructionOf(second)).toContain('attached a construction drawing');
  // The assistant is switched on, yet a conversation about a drawing offers the model no tools.
  expect(second?.tools).toBeUndefined();
  // The three entries are the first question, its answer and the second question. The drawing
  // stays with the first and is not attached again.
  expect(second?.contents.map(({ parts }) => parts[0]?.inlineData)).toEqual([
    { mimeType: 'application/pdf', data: bytes.toString('base64') },
    undefined,
    undefined,
  ]);

  await page.goto('/ai?drawingFileId=shut&drawingName=Footing R2');
  await expect(page.getByText('Drawing load nahi hua.')).toBeVisible();
  await button(page, 'OK').click();
  await expect(page.getByText('Footing R2')).toBeHidden();
  // After the failed load neither the instruction nor the conversation may mention a drawing, or
  // the model would be asked about one it cannot see.
  expect(JSON.stringify(await ask('Dimensions batao', 'Three'))).not.toMatch(/attached|inlineData/);
});
