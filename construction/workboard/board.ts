/*
 * Carries the work board's reads and writes to the backend: the sub-contractor's profile, the
 * posts and the quotes. Each list has a plain function that fetches it and a query built on that
 * for useData. The writes take objects in the app's naming and turn them into the backend's
 * parameters, sending null or a default for what was left out.
 */
import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

/**
 * The row types follow from what the fetching functions return, so they change along with the
 * backend's types.
 */
export type SubProfile = NonNullable<Awaited<ReturnType<typeof getMySubProfile>>>;
export type OpenPost = Awaited<ReturnType<typeof listOpenWorkPosts>>[number];
export type WorkPost = Awaited<ReturnType<typeof listMyWorkPosts>>[number];
export type WorkQuote = Awaited<ReturnType<typeof listPostQuotes>>[number];
export type MyQuote = Awaited<ReturnType<typeof listMyQuotes>>[number];

/**
 * Null means either that nobody is signed in or that the user has no profile yet; maybeSingle
 * gives null rather than an error when no row matches.
 */
export async function getMySubProfile() {
  const { session } = (await backend.auth.getSession()).data;
  if (!session) return null;
  return ask(
    backend
      .from('sub_profiles')
      .select('user_id, trades, city, bio, available')
      .eq('user_id', session.user.id)
      .maybeSingle(),
  );
}
export const mySubProfile = query('work profile', getMySubProfile);

/**
 * Writes the whole profile. A bio left out is sent as null and availability as true, so a caller
 * that wants to keep them must pass them.
 */
export const setSubProfile = (profile: {
  trades: string[];
  city: string;
  bio?: string | null;
  available?: boolean;
}) =>
  call('set_sub_profile', {
    p_trades: profile.trades,
    p_city: profile.city,
    p_bio: profile.bio ?? null,
    p_available: profile.available ?? true,
  });

/**
 * The answer is checked against the shape given last, since NewPost relies on the notified count
 * for its message.
 */
export const createWorkPost = (post: {
  id?: string;
  title: string;
  trade: string;
  tradeLabel?: string | null;
  qty?: number | null;
  unit?: string | null;
  city: string;
  locationHint?: string | null;
  description?: string | null;
  quoteBy?: string | null;
}) =>
  call(
    'create_work_post',
    {
      p_title: post.title,
      p_trade: post.trade,
      p_trade_label: post.tradeLabel ?? null,
      p_qty: post.qty ?? null,
      p_unit: post.unit ?? null,
      p_city: post.city,
      p_location_hint: post.locationHint ?? null,
      p_description: post.description ?? null,
      p_quote_by: post.quoteBy ?? null,
      p_id: post.id ?? null,
    },
    v.object({ id: v.string(), notified: v.number() }),
  );

export const listOpenWorkPosts = () => call('list_open_work_posts');
export const openWorkPosts = query('open work posts', listOpenWorkPosts);

export const listMyWorkPosts = () => call('list_my_work_posts');
export const myWorkPosts = query('my work posts', listMyWorkPosts);

export const closeWorkPost = (p_post: string) => call('close_work_post', { p_post });

/**
 * Used for a first quote and for an update alike. Fields left out go as null, not as "unchanged",
 * so send the full quote each time.
 */
export const submitWorkQuote = (quote: {
  postId: string;
  rate: number;
  rateType?: string;
  days?: number | null;
  crew?: number | null;
  note?: string | null;
}) =>
  call('submit_work_quote', {
    p_post: quote.postId,
    p_rate: quote.rate,
    p_rate_type: quote.rateType ?? 'per_unit',
    p_days: quote.days ?? null,
    p_crew: quote.crew ?? null,
    p_note: quote.note ?? null,
  });

export const withdrawWorkQuote = (p_quote: string) => call('withdraw_work_quote', { p_quote });

/**
 * The post's id is the argument of the query too, so each post's quotes are asked for separately.
 */
export const listPostQuotes = (p_post: string) => call('list_post_quotes', { p_post });
export const postQuotesOf = query('post quotes', listPostQuotes);

export const listMyQuotes = () => call('list_my_quotes');
export const myQuotes = query('my quotes', listMyQuotes);

/** Refused when the quote is no longer what the poster saw. */
export const awardWorkQuote = ({ id, rate, rate_type, days, crew, note }: WorkQuote) =>
  call(
    'award_work_quote',
    { p_quote: id, p_rate: rate, p_rate_type: rate_type, p_rest: { days, crew, note } },
    v.object({ winner_name: v.string().nullable() }),
  );
