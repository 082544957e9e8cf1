/*
 * Plays out posts, replies, mentions, edits and deletions in the open community and in a project's
 * team feed, often with two people's browsers side by side. The locators at the top find the same
 * fields in the different feeds, and chooseFeed switches between these. Several tests hold, cut or
 * fake single calls to the backend, then check that drafts survive, errors are told and nothing is
 * stored twice. Stored rows are read through the admin client where the screen cannot show them.
 */
import { randomUUID } from 'node:crypto';
import { expect, type Locator, type Page } from '@playwright/test';
import { cutOff, holdBack, loseAnswers } from '#/e2e/network';
import { admin, newPerson, newSite, phoneOf } from '#/e2e/people';
import { button, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

const composer = (page: Page) => page.getByPlaceholder(/^Share /);
/**
 * Without the exact match this would also find "Write a reply…", the field of the thread page,
 * because loose matching ignores case and accepts a part.
 */
const replyField = (page: Page) => page.getByPlaceholder('Reply…', { exact: true });
const editField = (page: Page) => page.getByRole('textbox', { name: 'Edit' });
/** A text on the page, not in a field. */
const shown = (page: Page, text: string) =>
  page.getByText(text, { exact: true }).and(page.locator('div'));
const [EDIT, DELETE] = ['✏️ Edit', '🗑️ Delete'];

async function chooseFeed(page: Page, name: string) {
  await page.getByRole('button', { name: /^Feed, / }).click();
  await button(page, name).click();
  // The list gives the focus back last: what is typed before is lost.
  await expect(page.getByRole('button', { name: /^Feed, / })).toBeFocused();
}

test('a team post mentions the engineer, who is notified and replies once', async ({ browser }) => {
  test.slow();
  const site = await newSite();
  const builder = await phoneOf(browser, site.builder, '/community');
  await chooseFeed(builder, 'Test Villa');
  await expect(builder.getByText('No posts yet. Be the first to share.')).toBeVisible();
  // Typed key by key, so that the suggestions react as they do to a person typing.
  await composer(builder).pressSequentially('@cli');
  await builder.getByRole('button', { name: /^Client/ }).click();
  await button(builder, '@Client ✕').click();
  await composer(builder).pressSequentially('@eng');
  await builder.getByRole('button', { name: /^Engineer/ }).click();
  // Typed straight after the pick. The expected text has a space after the name, so the pick must
  // have added it.
  await composer(builder).pressSequentially('check the steel');
  await button(builder, 'Post').click();
  await expect(shown(builder, '@Client @Engineer check the steel')).toBeVisible();
  await expect(composer(builder)).toHaveValue('');
  const { data } = await admin
    .from('project_posts')
    .select('mentions')
    .eq('project_id', site.project);
  expect(data).toEqual([{ mentions: [site.engineer.id] }]);

  const engineer = await phoneOf(browser, site.engineer, '/me/notifications');
  await engineer.getByText('Builder mentioned you').click();
  await button(engineer, 'Reply').click();
  await replyField(engineer).fill('At nine');
  // A double tap on a slow line, which breaks before the thread is read again.
  const release = await holdBack(engineer, '**/rpc/reply_project_post');
  // The reply itself is saved and only the reading of the thread fails. That must not be reported
  // as a failed reply, or the engineer would send it again.
  await cutOff(engineer, '**/rpc/list_project_post_replies');
  await button(engineer, 'Send').dblclick();
  release();
  await expect(button(engineer, '1 reply')).toBeVisible();
  // Sending must be over before the missing error means anything, as a message could still come up
  // until then.
  await expect(button(engineer, 'Send')).toHaveAttribute('aria-busy', 'false');
  await expect(replyField(engineer)).toHaveValue('');
  await expect(engineer.getByText('Could not reply')).toHaveCount(0);

  await button(builder, 'Refresh').click();
  await button(builder, '1 reply').click();
  await expect(builder.getByText('At nine')).toBeVisible();
});

test('a post that ends after a change of scope leaves the new scope alone', async ({ browser }) => {
  const site = await newSite();
  const page = await phoneOf(browser, site.client, '/community');
  const news = `News ${randomUUID()}`;
  // The post is kept waiting while the scope changes and a new draft is typed, so that its success
  // arrives in the wrong feed.
  const release = await holdBack(page, '**/rpc/create_community_post');
  await composer(page).fill(news);
  await button(page, 'Post').click();
  await chooseFeed(page, 'Test Villa');
  await expect(composer(page)).toHaveValue('');
  await composer(page).fill('For the team');
  // Set up before the release, as the response might otherwise come before anyone waits for it.
  const posted = page.waitForResponse('**/rpc/create_community_post');
  release();
  await posted;
  // After a fresh read the team feed must still be empty, and the late success must not have
  // cleared the new draft.
  await button(page, 'Refresh').click();
  await expect(page.getByText('No posts yet. Be the first to share.')).toBeVisible();
  await expect(composer(page)).toHaveValue('For the team');
  await chooseFeed(page, 'All (open community)');
  await expect(page.getByText(news)).toBeVisible();
});

test('a failed post stays typed, and an older backend takes it without mentions', async ({
  browser,
}) => {
  const site = await newSite();
  const page = await phoneOf(browser, site.builder, `/project/${site.project}/community`);
  await composer(page).pressSequentially('@eng');
  await page.getByRole('button', { name: /^Engineer/ }).click();
  await cutOff(page, '**/rpc/create_project_post');
  await button(page, 'Post').click();
  await expect(page.getByText('Post nahi hua')).toBeVisible();
  await button(page, 'OK').click();

  // Playwright asks the handler added last first, and continue goes directly to the network, so
  // the cut above no longer applies. A call with mentions gets PostgREST's answer for an unknown
  // function, and the same call without them goes through.
  await page.route('**/rpc/create_project_post', (route) =>
    route.request().postData()?.includes('p_mentions')
      ? route.fulfill({ status: 404, json: { code: 'PGRST202', message: 'No such function' } })
      : route.continue(),
  );
  await button(page, 'Post').click();
  await expect(page.getByText(/^Post ho gaya, par mention/)).toBeVisible();
  await button(page, 'OK').click();
  await expect(shown(page, '@Engineer')).toBeVisible();
});

test('a thread shows replies live, and an edit keeps and adds mentions', async ({ browser }) => {
  test.slow();
  // The random end makes the name unique, so the suggestions can offer this one person.
  const name = `Zoya${randomUUID().slice(0, 6)}`;
  const [asha, ravi, zoya] = [
    await newPerson('Asha'),
    await newPerson('Ravi'),
    await newPerson(name),
  ];
  const post = { p_body: '@Ravi how long to cure?', p_scope: 'community', p_mentions: [ravi.id] };
  const { data: id } = await asha.client.rpc('create_post', post).throwOnError();
  const author = await phoneOf(browser, asha, `/post/${id}`);
  await expect(author.getByText('No replies yet. Start the conversation.')).toBeVisible();

  const other = await phoneOf(browser, ravi, `/post/${id}`);
  await other.getByPlaceholder('Write a reply…').fill('Seven days');
  // Asha's post is the only text so far, and Ravi may not edit it. The edit button he uses below
  // belongs to his own reply.
  await expect(button(other, EDIT)).toHaveCount(0);
  await button(other, 'Send').click();
  // Asha's page has not been reloaded, so the reply must have reached it by itself. She still sees
  // one delete button, that of her own post.
  await expect(author.getByText('Seven days')).toBeVisible();
  await expect(button(author, DELETE)).toHaveCount(1);
  await button(other, EDIT).click();
  await editField(other).fill('Ten days');
  await button(other, 'Save').click();
  await expect(shown(other, 'Ten days')).toBeVisible();

  await button(author, EDIT).click();
  await editField(author).fill(`@Ravi how long? @${name.slice(0, -1)}`);
  await button(author, name).click();
  await button(author, 'Save').click();
  await expect(shown(author, `@Ravi how long? @${name}`)).toBeVisible();
  const { data } = await admin.from('posts').select('mentions').eq('id', id).single();
  // Ravi must be kept although he was not picked again, and Zoya added. Both lists are sorted
  // because the stored order does not matter here.
  expect(data?.mentions.sort()).toEqual([ravi.id, zoya.id].sort());

  await button(author, DELETE).click();
  await button(author, 'Delete').click();
  await expect(author).not.toHaveURL(/\/post\//);
  await other.reload();
  await expect(other.getByText('This post is no longer available.')).toBeVisible();
});

test('an administrator may change everything, and is told when that is refused', async ({
  browser,
}) => {
  const [asha, clerk] = [await newPerson('Asha'), await newPerson('Clerk', { app_role: 'admin' })];
  const { data: p_post } = await asha.client
    .rpc('create_community_post', { p_body: 'Sand' })
    .throwOnError();
  // Sent one after the other, so "Spam" is the last reply and the last delete button is its own.
  for (const p_body of ['Rate?', 'Spam'])
    await asha.client.rpc('reply_to_post', { p_post, p_body }).throwOnError();
  const page = await phoneOf(browser, clerk, `/post/${p_post}`);
  // One post and two replies, none of them the clerk's, each with an edit button.
  await expect(button(page, EDIT)).toHaveCount(3);
  await button(page, DELETE).last().click();
  await button(page, 'Delete').click();
  await expect(page.getByText('Spam')).toHaveCount(0);

  // What the row rules block changes no row, and is no error.
  await page.route('**/rest/v1/post*', (route) =>
    route.request().method() === 'GET' ? route.continue() : route.fulfill({ json: [] }),
  );
  // The faked answer reports success with an empty list of changed rows. The page must look at
  // that list, since the status alone would pass for a deletion.
  await button(page, DELETE).first().click();
  await button(page, 'Delete').click();
  await expect(page.getByText('Could not delete')).toBeVisible();
  await button(page, 'OK').click();
  await button(page, EDIT).last().click();
  await editField(page).fill('Price?');
  await button(page, 'Save').click();
  await expect(page.getByText('Couldn’t post')).toBeVisible();
  await button(page, 'OK').click();
  // The refused edit stays open with the new words in it, so they can be sent again.
  await expect(editField(page)).toHaveValue('Price?');
});

test('what is sent again after a lost answer stands once, and earns its quest and badge', async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  const page = await phoneOf(browser, site.client, '/community');
  async function sendTwice(field: Locator, send: string, failure: string) {
    const text = `Words ${randomUUID()}`;
    await field.fill(text);
    // The pattern covers the calls that create posts and those that reply, in the community and in
    // a project alike.
    await loseAnswers(page, '**/rpc/{create,reply}_*');
    await button(page, send).click();
    await told(page, failure);
    // The second tap must get its answer, so the interception is taken off first.
    await page.unrouteAll();
    await button(page, send).click();
    await expect(field).toHaveValue('');
    // Counting waits until sending is over. A text that shows twice then means that the repeat was
    // stored as a second entry.
    await expect(button(page, send)).toHaveAttribute('aria-busy', 'false');
    await expect(shown(page, text)).toHaveCount(1);
    return text;
  }
  async function postAndReply() {
    const text = await sendTwice(composer(page), 'Post', 'Post nahi hua');
    // Climbs two levels from the text to the block around it and uses its one button, so that the
    // reply goes to this post and not to another in the feed.
    await shown(page, text).locator('../..').getByRole('button').click();
    await sendTwice(replyField(page), 'Send', 'Could not reply');
  }
  await postAndReply();
  await chooseFeed(page, 'Test Villa');
  await postAndReply();
  // single gives a row only if exactly one matches, so a doubled community post would fail here
  // too. The team post is kept in another table and does not count.
  const { data } = await admin.from('posts').select('id').eq('author_id', site.client.id).single();
  await page.goto(`/post/${data?.id}`);
  // The thread page has its own field and its own failure message, so sending twice is tried there
  // as well.
  await sendTwice(page.getByPlaceholder('Write a reply…'), 'Send', 'Couldn’t post');

  await page.goto('/me/progress');
  await expect(page.getByRole('checkbox', { name: 'Post or reply in community' })).toBeChecked();
  // Five texts were sent, each with two taps, and the repeats may add neither points nor badges.
  for (const text of ['5/100 XP to Helper', 'BADGES (1/11)']) await see(page, text);
});
