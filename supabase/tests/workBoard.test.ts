/*
 * Plays the work board through its database functions, with one poster and two people who quote.
 * Each test calls `start` for new people and a new post, then acts through their own clients, so
 * every refusal depends on who asks and on the state of the post. The admin client is used only to
 * move a deadline into the past.
 */
import { randomUUID } from 'node:crypto';
import * as v from '@badrap/valita';
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { TRADES } from '#/construction/workboard/trades';
import { newPerson, ok, refusal } from './people';
import { day } from './project';

type Person = Awaited<ReturnType<typeof newPerson>>;
/**
 * Parsing in strip mode drops other fields, so a test can compare the whole answer with just these
 * two.
 */
const Posted = v.object({ id: v.string(), notified: v.number() });
const DENIED = /^permission denied/;

async function start(p_trade = 'rcc') {
  const poster = await newPerson('Poster', { mobile: '9000000001' });
  const asha = await newPerson('Asha', { mobile: '9000000002' });
  const babu = await newPerson('Babu', { mobile: '9000000003' });
  const post = async (p_id = randomUUID()) =>
    Posted.parse(
      await ok(
        poster.client.rpc('create_work_post', { p_title: 'Slab', p_trade, p_city: 'Indore', p_id }),
      ),
      { mode: 'strip' },
    );
  const p_post = (await post()).id;
  // Returns the query unsent and its error unraised, so that a test can await it as a success or
  // as a refusal.
  const submit = ({ client }: Person, p_rate = 10) =>
    client.rpc('submit_work_quote', { p_post, p_rate });
  async function quote(who: Person, rate: number) {
    await ok(submit(who, rate));
    // `single` fails unless there is exactly one row, so this works only while the person has
    // quoted on one post.
    return { p_quote: (await ok(who.client.rpc('list_my_quotes').single())).id };
  }
  /** All that the board tells somebody. */
  const told = async ({ client }: Person) =>
    JSON.stringify([
      (await ok(client.rpc('list_open_work_posts'))).filter(({ id }) => id === p_post),
      await ok(client.rpc('list_my_work_posts')),
      await ok(client.rpc('list_post_quotes', { p_post })),
      await ok(client.rpc('list_my_quotes')),
    ]);
  return { poster, asha, babu, p_post, post, submit, quote, told };
}

test('quotes are blind, and contacts pass only between the poster and the winner', async () => {
  const { poster, asha, babu, submit, quote, told } = await start();
  const won = await quote(asha, 21.25);
  const lost = await quote(babu, 33.75);
  // The mobiles differ only in their last digit, so the pattern finds a string that begins with
  // any of them, and the @ finds an email address.
  for (const who of [poster, asha, babu]) expect(await told(who)).not.toMatch(/"900000000|@/);
  expect(await told(babu)).not.toMatch(/21\.25|Asha/);
  expect(await refusal(babu.client.from('work_quotes').select())).toMatch(DENIED);
  expect(await refusal(submit(poster))).toMatch(DENIED);
  expect(await refusal(asha.client.rpc('award_work_quote', won))).toMatch(DENIED);
  expect(await refusal(babu.client.rpc('withdraw_work_quote', won))).toMatch(DENIED);

  expect(await ok(poster.client.rpc('award_work_quote', won))).toMatchObject({
    winner_name: 'Asha',
    notification_ids: [expect.any(String), expect.any(String)],
  });
  // The award settles the post for everybody: no second winner, no way back for the first, and no
  // new rate from the loser.
  for (const late of [
    poster.client.rpc('award_work_quote', lost),
    asha.client.rpc('withdraw_work_quote', won),
    submit(babu),
  ])
    expect(await refusal(late)).toMatch(/^not possible now/);
  expect(await told(poster)).toContain('9000000002');
  expect(await told(poster)).not.toContain('9000000003');
  expect(await told(asha)).toContain('9000000001');
  expect(await told(babu)).toContain('rejected');
  expect(await told(babu)).not.toMatch(/"900000000|@/);
});

test('a withdrawn quote wins nothing, and a deadline ends the quoting', async () => {
  const { poster, asha, babu, p_post, submit, quote, told } = await start();
  const quoted = await quote(asha, 20);
  await ok(asha.client.rpc('withdraw_work_quote', quoted));
  expect(await ok(poster.client.rpc('list_my_work_posts'))).toMatchObject([{ quote_count: 0 }]);
  expect(await refusal(poster.client.rpc('award_work_quote', quoted))).toMatch(/^not possible now/);
  // Quoting again after a withdrawal revives the same quote under its old id, now at 19.
  expect(await quote(asha, 19)).toEqual(quoted);
  // The poster sends along the offer as seen. 20 is the rate before the withdrawal; 19 is right,
  // but not as a lump sum.
  for (const seen of [{ p_rate: 20 }, { p_rate: 19, p_rate_type: 'lumpsum' }])
    expect(await refusal(poster.client.rpc('award_work_quote', { ...quoted, ...seen }))).toMatch(
      /rate has changed/,
    );
  const p_rest = { days: 9, crew: null, note: null };
  expect(await refusal(poster.client.rpc('award_work_quote', { ...quoted, p_rest }))).toMatch(
    'the offer has changed',
  );

  await ok(
    admin
      .from('work_posts')
      .update({ quote_by: day(-1) })
      .eq('id', p_post),
  );
  expect(await refusal(submit(babu))).toMatch(/deadline/);
  // Past the deadline the post leaves the open list, so Babu, who never quoted, loses sight of it.
  // Asha still finds it through her quote.
  expect(await told(babu)).not.toContain(p_post);
  expect(await told(asha)).toContain(p_post);
  expect(await refusal(asha.client.rpc('close_work_post', { p_post }))).toMatch(DENIED);
  expect(await ok(poster.client.rpc('close_work_post', { p_post }))).toEqual({
    notification_ids: [expect.any(String)],
  });
});

test('a post reaches the available people of its trade in every city', async () => {
  const { poster, asha, babu, post } = await start('solar');
  const profile = { p_trades: TRADES.map(({ key }) => key), p_city: 'Bhopal' };
  for (const who of [poster, asha, babu])
    await ok(who.client.rpc('set_sub_profile', { ...profile, p_available: who !== babu }));
  const id = randomUUID();
  // The same id is sent twice, as by a phone that lost the first answer. Both calls report one
  // person, and below Asha has one notification, not two. Babu is unavailable, and the poster
  // isn't told of their own post, though available.
  for (const _ of ['lost', 'answered']) expect(await post(id)).toEqual({ id, notified: 1 });
  expect(await ok(asha.client.from('notifications').select('title'))).toEqual([
    { title: 'Naya kaam: solar' },
  ]);
  // Three profiles were saved, but a person reads only their own.
  expect(await ok(asha.client.from('sub_profiles').select('user_id'))).toEqual([
    { user_id: asha.id },
  ]);
  for (const p_trades of [[], ['magic']])
    expect(await refusal(asha.client.rpc('set_sub_profile', { ...profile, p_trades }))).toBe(
      'invalid input: trade',
    );
});
