-- The community: the open feed, the questions of a class, and each project's own talk.
-- The open feed and the classes share `posts`, so that one thread screen, one quest and one badge serve both.

-- Tables ----------------------------------------------------------------------------------------
create table public.posts (
  id uuid primary key default gen_random_uuid(),
  author_id uuid not null references public.profiles on delete cascade,
  body text not null check (length(body) <= 20000),
  scope text not null check (scope in ('batch', 'community')),
  batch_id uuid references public.batches on delete set null, -- of the scope "batch"
  is_query boolean not null default false,
  mentions uuid[] not null default '{}',  -- no table of its own: a second path to `profiles` would make `author` ambiguous
  source text check (source = 'ai'),      -- an answer of the assistant that somebody shared
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.posts (scope, created_at desc, id);
create index on public.posts (author_id, created_at);
create index on public.posts (batch_id);

create table public.post_replies (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references public.posts on delete cascade,
  author_id uuid not null references public.profiles on delete cascade,
  body text not null check (length(body) <= 20000),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.post_replies (post_id, created_at);
create index on public.post_replies (author_id, created_at);

create table public.project_posts (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  author_id uuid references public.profiles on delete set null,
  body text not null check (length(body) <= 20000),
  mentions uuid[] not null default '{}',
  created_at timestamptz not null default now()
);
create index on public.project_posts (project_id, created_at desc, id);
create index on public.project_posts (author_id);

create table public.project_post_replies (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references public.project_posts on delete cascade,
  author_id uuid references public.profiles on delete set null,
  body text not null check (length(body) <= 20000),
  created_at timestamptz not null default now()
);
create index on public.project_post_replies (post_id, created_at);
create index on public.project_post_replies (author_id);

-- Row rules -------------------------------------------------------------------------------------
alter table public.posts enable row level security;
alter table public.post_replies enable row level security;
alter table public.project_posts enable row level security;        -- reached through procedures only
alter table public.project_post_replies enable row level security; -- the same

grant select, delete on public.posts to authenticated;
grant select, update (body), delete on public.post_replies to authenticated;

-- Procedures ask the same of any person: `private.reads_post`.
create policy "people read the open feed, their class's posts and their own" on public.posts for select to authenticated
  using ((select private.is_active()) and (
    scope = 'community' or batch_id = (select private.my_batch())
    or author_id = (select auth.uid()) or (select private.is_app_admin())));
create policy "authors and administrators delete a post" on public.posts for delete to authenticated
  using (author_id = (select auth.uid()) or (select private.is_app_admin()));

create policy "who reads a post reads its replies" on public.post_replies for select to authenticated
  using (exists (select from public.posts where posts.id = post_id));
create policy "authors and administrators change a reply" on public.post_replies for update to authenticated
  using (author_id = (select auth.uid()) and (select private.is_active()) or (select private.is_app_admin()));
create policy "authors and administrators delete a reply" on public.post_replies for delete to authenticated
  using (author_id = (select auth.uid()) and (select private.is_active()) or (select private.is_app_admin()));

-- Triggers --------------------------------------------------------------------------------------
create function private.check_body() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.body := btrim(new.body, E' \t\r\n');
  if coalesce(new.body, '') = '' then
    raise exception 'Write something first.';
  elsif length(new.body) > 20000 then -- said here in words that the phone knows
    perform private.fail('invalid', 'the text is too long');
  end if;
  return new;
end $$;
create trigger check_body before insert or update of body on public.posts
  for each row execute function private.check_body();
create trigger check_body before insert or update of body on public.post_replies
  for each row execute function private.check_body();
create trigger check_body before insert on public.project_posts
  for each row execute function private.check_body();
create trigger check_body before insert on public.project_post_replies
  for each row execute function private.check_body();

create trigger stamp_update before update of body on public.posts
  for each row execute function private.stamp_update();
create trigger stamp_update before update of body on public.post_replies
  for each row execute function private.stamp_update();

-- Author cards ----------------------------------------------------------------------------------
-- People read no profile but their own. These two take the place of the foreign key in
-- `author:profiles(full_name, enrollment_no)`, and show of an author no more than that.
create view public.author_cards as select id, full_name, enrollment_no from public.profiles;

-- The row that a caller passes may be made up, so the card is given only for somebody who has written.
create function public.profiles(public.posts) returns setof public.author_cards rows 1
language sql stable security definer set search_path = '' as $$
  select card.* from public.author_cards card join public.posts p on p.author_id = card.id where p.id = $1.id
$$;
create function public.profiles(public.post_replies) returns setof public.author_cards rows 1
language sql stable security definer set search_path = '' as $$
  select card.* from public.author_cards card join public.post_replies r on r.author_id = card.id where r.id = $1.id
$$;
grant execute on function public.profiles(public.posts), public.profiles(public.post_replies) to authenticated;

-- Telling people --------------------------------------------------------------------------------
-- "Priya Nair replied to your post", over the first words of what she wrote.
create function private.notify_of_post(people uuid[], deed text, words text, route text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify(person, coalesce(me.full_name, 'Someone') || ' ' || deed,
    case when length(words) > 140 then left(words, 139) || '…' else words end, route, push => true)
  from unnest(people) person, public.profiles me where me.id = auth.uid();
end $$;

-- Procedures: the open feed and the classes -----------------------------------------------------
create function private.reads_post(person public.profiles, post public.posts) returns boolean
language sql immutable set search_path = '' return person.app_role <> 'user' or person.status <> 'rejected' and (
  post.scope = 'community' or person.id = post.author_id or coalesce(person.batch_id = post.batch_id, false));

-- Those of these people who can read the post, each once.
create function private.readers_among(people uuid[], post public.posts) returns uuid[]
language sql stable security definer set search_path = '' return array(
  select p.id from public.profiles p where p.id = any (people) and private.reads_post(p, post) order by p.id);

create function private.still_there(post_found boolean) returns void
language plpgsql set search_path = '' as $$
begin
  if not post_found then
    perform private.fail('gone', 'post');
  end if;
end $$;

-- Here and below `p_id` is made on the phone: what is sent again after a lost answer is stored and told once.
create function public.create_post(
  p_body text, p_scope text, p_is_query boolean default false, p_mentions uuid[] default '{}', p_source text default null,
  p_id uuid default null)
returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  post public.posts;
begin
  if exists (select from public.posts where id = p_id and author_id = caller) then
    return p_id;
  end if;
  post.author_id := caller;
  post.scope := p_scope;
  post.batch_id := case p_scope when 'batch' then private.my_batch() end;
  if p_scope is null or p_scope not in ('batch', 'community') then
    raise exception 'Unknown place to post.';
  elsif p_scope = 'batch' and post.batch_id is null then
    raise exception 'You are not in a batch yet.';
  elsif p_source <> 'ai' then
    perform private.fail('invalid', 'source');
  end if;
  insert into public.posts (id, author_id, body, scope, batch_id, is_query, mentions, source)
  values (coalesce(p_id, gen_random_uuid()), caller, p_body, p_scope, post.batch_id, coalesce(p_is_query, false),
    private.readers_among(p_mentions, post), p_source)
  returning * into post;

  perform private.notify_of_post(post.mentions, 'mentioned you', post.body, '/post/' || post.id);
  -- No screen lists the posts of a class: the notification is the way to them.
  perform private.notify_of_post(
    array(select p.id from public.profiles p
          where p.batch_id = post.batch_id and p.id <> all (post.mentions) and private.reads_post(p, post)),
    case when post.is_query then 'asked your batch' else 'posted to your batch' end, post.body, '/post/' || post.id);
  return post.id;
end $$;

-- The phone sends only the people picked during this edit: the earlier ones stay while the text names them.
create function public.update_post(p_post uuid, p_body text, p_mentions uuid[] default '{}') returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  earlier public.posts;
  post public.posts;
begin
  select * into earlier from public.posts where id = p_post for update;
  perform private.still_there(found);
  perform private.require(earlier.author_id = caller or private.is_app_admin(), 'authors only');
  update public.posts
  set body = p_body, mentions = private.readers_among(p_mentions || array(
    select p.id from public.profiles p
    where p.id = any (earlier.mentions) and strpos(p_body, '@' || coalesce(p.full_name, p.enrollment_no, '')) > 0), earlier)
  where id = p_post returning * into post;
  perform private.notify_of_post(
    array(select unnest(post.mentions) except select unnest(earlier.mentions)), 'mentioned you', post.body, '/post/' || p_post);
end $$;

create function public.reply_to_post(p_post uuid, p_body text, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  post public.posts;
  reply public.post_replies;
begin
  select * into post from public.posts where id = p_post for key share;
  perform private.still_there(found);
  perform private.require(caller = any (private.readers_among(array[caller], post)), 'readers only');
  if exists (select from public.post_replies where id = p_id and author_id = caller) then
    return p_id;
  end if;
  insert into public.post_replies (id, post_id, author_id, body)
  values (coalesce(p_id, gen_random_uuid()), p_post, caller, p_body) returning * into reply;
  perform private.notify_of_post(array[post.author_id], 'replied to your post', reply.body, '/post/' || p_post);
  return reply.id;
end $$;

create function public.search_users(q text, p_scope text) returns table (id uuid, full_name text, enrollment_no text)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  batch uuid := private.my_batch();
  everybody boolean := p_scope = 'community' or batch is null and private.is_app_admin();
  wanted text := lower(btrim(coalesce(q, '')));
begin
  return query
    select p.id, p.full_name, p.enrollment_no from public.profiles p
    where p.id <> caller and (p.status <> 'rejected' or p.app_role <> 'user') and (everybody or p.batch_id = batch)
      and (strpos(lower(coalesce(p.full_name, '')), wanted) > 0 or strpos(lower(p.enrollment_no), wanted) > 0)
    order by lower(p.full_name), p.id limit 8;
end $$;
comment on function public.search_users is 'nullable: full_name, enrollment_no';

create function public.list_community_posts()
returns table (id uuid, body text, author_name text, author_identity text, reply_count integer, created_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select post.id, post.body, author.full_name,
      case when private.owned_active_org(author.id) is not null then 'builder'
           when author.role in ('client', 'engineer', 'consultant', 'supplier') then author.role end,
      (select count(*)::int from public.post_replies r where r.post_id = post.id), post.created_at
    from (select * from public.posts p where p.scope = 'community' order by p.created_at desc, p.id limit 200) post
    join public.profiles author on author.id = post.author_id
    order by post.created_at desc, post.id;
end $$;
comment on function public.list_community_posts is 'nullable: author_name, author_identity';

create function public.create_community_post(p_body text, p_id uuid default null) returns uuid
language sql security definer set search_path = '' return public.create_post(p_body, 'community', p_id => p_id);

create function public.list_community_post_replies(p_post uuid)
returns table (id uuid, body text, author_name text, created_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select r.id, r.body, author.full_name, r.created_at
    from public.post_replies r
    join public.posts post on post.id = r.post_id and post.scope = 'community'
    join public.profiles author on author.id = r.author_id
    where r.post_id = p_post order by r.created_at, r.id;
end $$;
comment on function public.list_community_post_replies is 'nullable: author_name';

create function public.reply_community_post(p_post uuid, p_body text, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(
    not exists (select from public.posts where id = p_post and scope <> 'community'), 'readers only');
  return public.reply_to_post(p_post, p_body, p_id);
end $$;

-- Procedures: a project's feed ------------------------------------------------------------------
-- Those of these people who are on the project's team, each once.
create function private.members_among(people uuid[], project uuid) returns uuid[]
language sql stable security definer set search_path = '' return array(
  select m.user_id from public.project_members m join public.profiles p on p.id = m.user_id
  where m.project_id = project and m.user_id = any (people) and m.status = 'active'
    and (p.status <> 'rejected' or p.app_role <> 'user')
  order by m.user_id);

create function public.list_project_posts(p_project uuid)
returns table (id uuid, body text, author_name text, author_role text, reply_count integer, created_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_member(p_project), 'members only');
  return query
    select post.id, post.body, author.full_name, m.project_role,
      (select count(*)::int from public.project_post_replies r where r.post_id = post.id), post.created_at
    from (select * from public.project_posts p where p.project_id = p_project order by p.created_at desc, p.id limit 200) post
    left join public.profiles author on author.id = post.author_id
    left join public.project_members m on m.project_id = p_project and m.user_id = post.author_id and m.status = 'active'
    order by post.created_at desc, post.id;
end $$;
comment on function public.list_project_posts is 'nullable: author_name, author_role';

create function public.create_project_post(p_project uuid, p_body text, p_mentions uuid[] default '{}', p_id uuid default null)
returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_member(p_project), 'members only');
  post public.project_posts;
begin
  if exists (select from public.project_posts where id = p_id and author_id = caller) then
    return p_id;
  end if;
  insert into public.project_posts (id, project_id, author_id, body, mentions)
  values (coalesce(p_id, gen_random_uuid()), p_project, caller, p_body, private.members_among(p_mentions, p_project))
  returning * into post;
  perform private.notify_of_post(post.mentions, 'mentioned you', post.body, format('/project/%s/community', p_project));
  return post.id;
end $$;

create function public.list_project_post_replies(p_post uuid)
returns table (id uuid, body text, author_name text, created_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(
    private.is_member((select p.project_id from public.project_posts p where p.id = p_post)), 'members only');
  return query
    select r.id, r.body, author.full_name, r.created_at
    from public.project_post_replies r left join public.profiles author on author.id = r.author_id
    where r.post_id = p_post order by r.created_at, r.id;
end $$;
comment on function public.list_project_post_replies is 'nullable: author_name';

create function public.reply_project_post(p_post uuid, p_body text, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  post public.project_posts;
  reply public.project_post_replies;
begin
  select * into post from public.project_posts where id = p_post for key share;
  perform private.still_there(found);
  perform private.require(private.is_member(post.project_id), 'members only');
  if exists (select from public.project_post_replies where id = p_id and author_id = caller) then
    return p_id;
  end if;
  insert into public.project_post_replies (id, post_id, author_id, body)
  values (coalesce(p_id, gen_random_uuid()), p_post, caller, p_body) returning * into reply;
  perform private.notify_of_post(private.members_among(array[post.author_id], post.project_id),
    'replied to your post', reply.body, format('/project/%s/community', post.project_id));
  return reply.id;
end $$;

grant execute on function
  public.create_post, public.update_post, public.reply_to_post, public.search_users,
  public.list_community_posts, public.create_community_post, public.list_community_post_replies, public.reply_community_post,
  public.list_project_posts, public.create_project_post, public.list_project_post_replies, public.reply_project_post
  to authenticated;

-- Live feeds ------------------------------------------------------------------------------------
alter publication supabase_realtime add table public.post_replies;
