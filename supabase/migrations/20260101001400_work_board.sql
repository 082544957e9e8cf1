-- The work board: an open market between people who need work done and tradesmen who quote.
-- Quotes are blind, and contacts pass only on award, between the poster and the winner.

-- Tables ----------------------------------------------------------------------------------------
create table public.sub_profiles (
  user_id uuid primary key references public.profiles on delete cascade,
  trades text[] not null check (cardinality(trades) > 0),
  city text not null check (btrim(city) <> ''),
  bio text,
  available boolean not null default true,
  updated_at timestamptz not null default now()
);
create index on public.sub_profiles using gin (trades);

create table public.work_posts (
  id uuid primary key default gen_random_uuid(),
  poster_id uuid not null references public.profiles on delete cascade,
  title text not null check (btrim(title) <> ''),
  trade text not null,
  trade_label text,
  qty numeric,
  unit text,
  city text not null check (btrim(city) <> ''),
  location_hint text,
  description text,
  quote_by date,
  status text not null default 'open' check (status in ('open','awarded','closed')),
  created_at timestamptz not null default now()
);
create index on public.work_posts (status, created_at desc);
create index on public.work_posts (poster_id);

create table public.work_quotes (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references public.work_posts on delete cascade,
  quoter_id uuid not null references public.profiles on delete cascade,
  rate numeric(14,2) not null check (rate > 0),
  rate_type text not null default 'per_unit' check (rate_type in ('per_unit','lumpsum')),
  days numeric,
  crew numeric,
  note text,
  status text not null default 'submitted' check (status in ('submitted','awarded','rejected','withdrawn')),
  updated_at timestamptz not null default now(),
  unique (post_id, quoter_id)
);
create index on public.work_quotes (quoter_id);

-- Row rules -------------------------------------------------------------------------------------
alter table public.sub_profiles enable row level security;
alter table public.work_posts enable row level security;  -- these two are reached
alter table public.work_quotes enable row level security; -- through procedures only

grant select on public.sub_profiles to authenticated;

create policy "people read their own" on public.sub_profiles for select to authenticated
  using (user_id = (select auth.uid()) and (select private.is_active()));

-- Procedures: the work profile ------------------------------------------------------------------
create function private.trade(key text) returns text
language sql set search_path = '' return private.one_of(key, array[
  'excavation', 'rcc', 'shuttering', 'steel_fixing', 'brickwork', 'plaster', 'tiles', 'stone', 'painting', 'false_ceiling',
  'electrical', 'plumbing', 'waterproofing', 'fabrication', 'aluminium', 'carpentry', 'grill_railing', 'labour_supply',
  'demolition', 'road_paver', 'boring_piling', 'solar', 'interior', 'turnkey', 'other'], 'trade');

create function public.set_sub_profile(p_trades text[], p_city text, p_bio text default null, p_available boolean default true)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  chosen text[] := array(select private.trade(key) from unnest(p_trades) with ordinality _ (key, place) group by key order by min(place));
begin
  if cardinality(chosen) = 0 then
    perform private.fail('invalid', 'trade');
  end if;
  insert into public.sub_profiles as old (user_id, trades, city, bio, available)
  values (caller, chosen, private.required(p_city, 'city'), btrim(p_bio), coalesce(p_available, true))
  on conflict (user_id) do update set (trades, city, bio, available, updated_at) =
    (excluded.trades, excluded.city, coalesce(excluded.bio, old.bio), excluded.available, now());
end $$;

-- Procedures: posts -----------------------------------------------------------------------------
-- Whatever changes a post or its quotes takes this lock first.
create function private.lock_open_post(wanted uuid, as_poster boolean) returns public.work_posts
language plpgsql security definer set search_path = '' as $$
declare
  post public.work_posts;
begin
  select * into post from public.work_posts where id = wanted and (poster_id = auth.uid()) = as_poster for update;
  perform private.require(found, 'work post');
  if post.status <> 'open' then
    perform private.fail('state', 'the post is ' || post.status);
  end if;
  return post;
end $$;

-- Tells everybody whose quote still stands, and answers the notifications' ids.
create function private.notify_quoters(post public.work_posts, title text) returns jsonb
language sql security definer set search_path = '' as $$
  select coalesce(jsonb_agg(private.notify(q.quoter_id, title, post.title, '/workboard')), '[]')
  from public.work_quotes q where q.post_id = post.id and q.status = 'submitted'
$$;

-- Who hears of a post: its trade, in every city.
create function private.audience(post public.work_posts) returns setof uuid
language sql stable security definer set search_path = '' as $$
  select s.user_id from public.sub_profiles s join public.profiles p on p.id = s.user_id
  where s.trades @> array[post.trade] and s.available and s.user_id <> post.poster_id and p.status <> 'rejected'
$$;

create function public.create_work_post(
  p_title text, p_trade text, p_trade_label text default null, p_qty numeric default null, p_unit text default null,
  p_city text default null, p_location_hint text default null, p_description text default null, p_quote_by date default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  post public.work_posts;
  notified jsonb;
begin
  select * into post from public.work_posts where id = p_id and poster_id = caller;
  if found then -- sent again after a lost answer
    return jsonb_build_object('id', p_id, 'notified', (select count(*) from private.audience(post)), 'notification_ids', '[]'::jsonb);
  elsif p_quote_by < private.today() then -- nobody would ever see it
    perform private.fail('invalid', 'deadline');
  end if;
  insert into public.work_posts (id, poster_id, title, trade, trade_label, qty, unit, city, location_hint, description, quote_by)
  values (coalesce(p_id, gen_random_uuid()), caller, private.required(p_title, 'title'), private.trade(p_trade), private.trimmed(p_trade_label),
    private.number_or_null(p_qty, 'quantity'), private.trimmed(p_unit), private.required(p_city, 'city'),
    private.trimmed(p_location_hint), private.trimmed(p_description), p_quote_by)
  returning * into post;

  select coalesce(jsonb_agg(private.notify(
    person, 'Naya kaam: ' || coalesce(post.trade_label, post.trade), post.title || ' · ' || post.city, '/workboard')), '[]')
  into notified from private.audience(post) person;
  return jsonb_build_object('id', post.id, 'notified', jsonb_array_length(notified), 'notification_ids', notified);
end $$;

create function public.list_open_work_posts()
returns table (id uuid, title text, trade text, city text, location_hint text, qty numeric, unit text, quote_by date,
  description text, poster_name text, is_mine boolean, my_status text, my_rate numeric, my_rate_type text, my_quote_id uuid)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
begin
  return query
    select w.id, w.title, w.trade, w.city, w.location_hint, w.qty, w.unit, w.quote_by, w.description, poster.full_name,
      w.poster_id = caller, mine.status, mine.rate, mine.rate_type, mine.id
    from public.work_posts w
    join public.profiles poster on poster.id = w.poster_id
    left join public.work_quotes mine on mine.post_id = w.id and mine.quoter_id = caller
    where w.status = 'open'
      and (w.quote_by is null or w.quote_by >= (select private.today()) or w.poster_id = caller or mine.id is not null)
    order by w.created_at desc, w.id;
end $$;
comment on function public.list_open_work_posts is
  'nullable: location_hint, qty, unit, quote_by, description, poster_name, my_status, my_rate, my_rate_type, my_quote_id';

create function public.list_my_work_posts()
returns table (id uuid, title text, trade text, city text, qty numeric, unit text, status text, quote_count integer,
  awarded_name text, awarded_mobile text, awarded_email text)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
begin
  return query
    select w.id, w.title, w.trade, w.city, w.qty, w.unit, w.status,
      (select count(*)::integer from public.work_quotes q where q.post_id = w.id and q.status <> 'withdrawn'),
      coalesce(winner.full_name, winner.email), winner.mobile, winner.email
    from public.work_posts w
    left join public.work_quotes won on won.post_id = w.id and won.status = 'awarded'
    left join public.profiles winner on winner.id = won.quoter_id
    where w.poster_id = caller
    order by w.created_at desc, w.id;
end $$;
comment on function public.list_my_work_posts is 'nullable: qty, unit, awarded_name, awarded_mobile, awarded_email';

create function public.close_work_post(p_post uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  post public.work_posts := private.lock_open_post(p_post, as_poster => true);
begin
  update public.work_posts set status = 'closed' where id = p_post;
  return jsonb_build_object('notification_ids', private.notify_quoters(post, 'Post band ho gayi'));
end $$;

-- Procedures: quotes ----------------------------------------------------------------------------
create function public.submit_work_quote(
  p_post uuid, p_rate numeric, p_rate_type text default 'per_unit', p_days numeric default null, p_crew numeric default null,
  p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  post public.work_posts := private.lock_open_post(p_post, as_poster => false);
begin
  if post.quote_by < private.today() then
    perform private.fail('state', 'the deadline has passed');
  end if;
  insert into public.work_quotes (post_id, quoter_id, rate, rate_type, days, crew, note)
  values (p_post, auth.uid(), private.above_zero(round(p_rate, 2), 'rate'),
    private.one_of(p_rate_type, array['per_unit', 'lumpsum'], 'rate type'),
    private.number_or_null(p_days, 'days'), private.number_or_null(p_crew, 'crew'), private.trimmed(p_note))
  on conflict (post_id, quoter_id) do update set (rate, rate_type, days, crew, note, status, updated_at) =
    (excluded.rate, excluded.rate_type, excluded.days, excluded.crew, excluded.note, 'submitted', now());
  return jsonb_build_object('notification_id',
    private.notify(post.poster_id, 'Naya quote aaya', concat_ws(' · ', post.title, private.my_name()), '/workboard'));
end $$;

create function public.withdraw_work_quote(p_quote uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.work_posts w join public.work_quotes q on q.post_id = w.id
  where q.id = p_quote and q.quoter_id = auth.uid() for update of w;
  perform private.require(found, 'quote');
  update public.work_quotes set (status, updated_at) = ('withdrawn', now()) where id = p_quote and status = 'submitted';
  if not found then
    perform private.fail('state', 'the quote no longer stands');
  end if;
end $$;

create function public.list_post_quotes(p_post uuid)
returns table (id uuid, sub_name text, sub_city text, rate numeric, rate_type text, days numeric, crew numeric, note text,
  status text, sub_mobile text)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
begin
  return query
    select q.id, quoter.full_name, s.city, q.rate, q.rate_type, q.days, q.crew, q.note, q.status,
      case when q.status = 'awarded' then quoter.mobile end
    from public.work_posts w
    join public.work_quotes q on q.post_id = w.id
    join public.profiles quoter on quoter.id = q.quoter_id
    left join public.sub_profiles s on s.user_id = q.quoter_id
    where w.id = p_post and w.poster_id = caller
    order by q.status = 'awarded' desc, q.status = 'withdrawn', q.rate_type desc, q.rate, q.id;
end $$;
comment on function public.list_post_quotes is 'nullable: sub_name, sub_city, days, crew, note, sub_mobile';

create function public.list_my_quotes()
returns table (id uuid, post_title text, post_trade text, post_city text, rate numeric, rate_type text, days numeric,
  crew numeric, note text, status text, poster_name text, poster_mobile text, poster_email text)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
begin
  return query
    select q.id, w.title, w.trade, w.city, q.rate, q.rate_type, q.days, q.crew, q.note, q.status,
      poster.full_name, poster.mobile, poster.email
    from public.work_quotes q
    join public.work_posts w on w.id = q.post_id
    left join public.profiles poster on poster.id = w.poster_id and q.status = 'awarded'
    where q.quoter_id = caller
    order by q.updated_at desc, q.id;
end $$;
comment on function public.list_my_quotes is 'nullable: days, crew, note, poster_name, poster_mobile, poster_email';

-- With the offer that the poster saw, it awards no other: the quoter may have changed it since.
create function public.award_work_quote(
  p_quote uuid, p_rate numeric default null, p_rate_type text default null, p_rest jsonb default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  post public.work_posts := private.lock_open_post((select post_id from public.work_quotes where id = p_quote), as_poster => true);
  winner uuid;
  notified jsonb;
begin
  if exists (select from public.work_quotes where id = p_quote and (rate <> p_rate or rate_type <> p_rate_type)) then
    perform private.fail('state', 'the rate has changed');
  elsif exists (select from public.work_quotes
                where id = p_quote and p_rest <> jsonb_build_object('days', days, 'crew', crew, 'note', note)) then
    perform private.fail('state', 'the offer has changed');
  end if;
  update public.work_quotes set (status, updated_at) = ('awarded', now()) where id = p_quote and status = 'submitted'
  returning quoter_id into winner;
  if not found then
    perform private.fail('state', 'the quote no longer stands');
  end if;
  notified := jsonb_build_array(private.notify(winner, '🎉 Kaam aapko mila', post.title, '/workboard'))
    || private.notify_quoters(post, 'Kaam kisi aur ko mila');
  update public.work_quotes set status = 'rejected' where post_id = post.id and status = 'submitted';
  update public.work_posts set status = 'awarded' where id = post.id;
  return jsonb_build_object('winner_name', (select full_name from public.profiles where id = winner), 'notification_ids', notified);
end $$;

grant execute on function
  public.set_sub_profile, public.create_work_post, public.list_open_work_posts, public.list_my_work_posts, public.close_work_post,
  public.submit_work_quote, public.withdraw_work_quote, public.list_post_quotes, public.list_my_quotes, public.award_work_quote
  to authenticated;
