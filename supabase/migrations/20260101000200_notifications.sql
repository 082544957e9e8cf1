-- Notifications and their push, app sounds, the error log and app releases.

-- Tables ----------------------------------------------------------------------------------------
create table public.notifications (
  id uuid primary key default gen_random_uuid(),
  user_id uuid references public.profiles on delete cascade,   -- the addressee; null for a broadcast
  batch_id uuid references public.batches on delete cascade,   -- of a broadcast: its batch; null for all students
  sender_id uuid references public.profiles on delete set null,
  title text not null,
  body text,
  route text check (route like '/%' and route not like '%//%'),
  backend_push boolean not null default false,                 -- pushed from here, not by the phone of the sender
  pushed_at timestamptz,
  created_at timestamptz not null default now()
);
create index on public.notifications (user_id, created_at desc);
create index on public.notifications (created_at);
create index on public.notifications (batch_id);
create index on public.notifications (sender_id);

create table public.push_tokens (
  token text primary key,
  user_id uuid not null references public.profiles on delete cascade,
  session_id uuid references auth.sessions on delete cascade, -- a new PIN ends all other sessions, and so their pushes
  platform text not null,
  updated_at timestamptz not null default now()
);
create index on public.push_tokens (user_id);
create index on public.push_tokens (session_id);

create table public.app_sounds ( -- an event without a row has its default sound
  event text primary key check (event in ('notification', 'submission', 'acceptance', 'issue', 'push_channel')),
  url text check (url like 'http%/storage/v1/object/public/app-sounds/%'), -- played by every phone, from its own backend
  bundled text,                  -- name of a built-in chime
  updated_at timestamptz not null default now(),
  updated_by uuid references public.profiles on delete set null
);
create index on public.app_sounds (updated_by);

create table public.error_logs (
  id bigint generated always as identity primary key,
  scope text not null check (length(scope) <= 120),
  message text not null check (length(message) <= 1000),
  stack text check (length(stack) <= 2000),
  platform text,
  app_version text,
  user_id uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.error_logs (created_at);
create index on public.error_logs (user_id, created_at);

create table public.app_releases ( -- written by the operator only: the link installs software on every phone
  id bigint generated always as identity primary key,
  platform text not null default 'android',
  version_name text not null,
  apk_url text not null check (apk_url like 'https://%'),
  notes text,
  mandatory boolean not null default false,
  created_at timestamptz not null default now()
);
create index on public.app_releases (platform, created_at desc);

-- Row rules -------------------------------------------------------------------------------------
alter table public.notifications enable row level security;
alter table public.push_tokens enable row level security;
alter table public.app_sounds enable row level security;
alter table public.error_logs enable row level security;
alter table public.app_releases enable row level security;

grant select on public.notifications to authenticated;
grant select, insert, update, delete on public.push_tokens to authenticated;
grant select, insert, update on public.app_sounds to authenticated;
grant select on public.error_logs to authenticated;
grant insert (scope, message, stack, platform, app_version, user_id) on public.error_logs to anon, authenticated;
grant select on public.app_releases to anon, authenticated;

-- The phone lists and follows notifications without a filter, so this rule alone keeps them private.
create policy "people read what is meant for them" on public.notifications for select to authenticated using (
  (select private.is_active()) and (
    user_id = (select auth.uid())
    or user_id is null and (
      batch_id = (select private.my_batch())
      or batch_id is null and (select private.my_batch()) is not null
      or (select private.is_app_admin()))));

create policy "people read their devices" on public.push_tokens for select to authenticated
  using (user_id = (select auth.uid()) and (select private.is_active()));
create policy "people add their devices" on public.push_tokens for insert to authenticated
  with check (user_id = (select auth.uid()) and (select private.is_active()));
create policy "people change their devices" on public.push_tokens for update to authenticated
  using (user_id = (select auth.uid()) and (select private.is_active()));
create policy "people remove their devices" on public.push_tokens for delete to authenticated
  using (user_id = (select auth.uid()) and (select private.is_active()));

create policy "everybody hears the sounds" on public.app_sounds for select to authenticated
  using ((select private.is_active()));
create policy "administrators add sounds" on public.app_sounds for insert to authenticated
  with check ((select private.is_app_admin()));
create policy "administrators change sounds" on public.app_sounds for update to authenticated
  using ((select private.is_app_admin()));

create policy "administrators read errors" on public.error_logs for select to authenticated
  using ((select private.is_app_admin()));
create policy "everybody reports errors" on public.error_logs for insert to anon, authenticated
  with check (user_id is null or user_id = (select auth.uid()));
create policy "everybody reads releases" on public.app_releases for select to anon, authenticated using (true);

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('app-sounds', 'app-sounds', true, 5 * 1024 * 1024, array['audio/*']);
create policy "administrators read sound files" on storage.objects for select to authenticated
  using (bucket_id = 'app-sounds' and (select private.is_app_admin()));
create policy "administrators add sound files" on storage.objects for insert to authenticated
  with check (bucket_id = 'app-sounds' and (select private.is_app_admin()));
create policy "administrators replace sound files" on storage.objects for update to authenticated
  using (bucket_id = 'app-sounds' and (select private.is_app_admin()));

-- Triggers --------------------------------------------------------------------------------------
create function private.stamp_device() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.session_id := (auth.jwt() ->> 'session_id')::uuid;
  new.updated_at := now();
  return new;
end $$;
create trigger stamp_device before insert or update on public.push_tokens
  for each row execute function private.stamp_device();
create trigger stamp_update before insert or update on public.app_sounds
  for each row execute function private.stamp_update();

-- A phone has one owner: whoever signs in on it takes its token over.
create function private.take_over_device() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.push_tokens where token = new.token and user_id <> new.user_id;
  return new;
end $$;
create trigger take_over_device before insert on public.push_tokens
  for each row execute function private.take_over_device();

-- Anybody may report an error without an account, so reports are limited: each person's, and all nameless ones together.
create function private.limit_reports() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if (select count(*) from public.error_logs
      where (user_id = new.user_id or user_id is null and new.user_id is null)
        and created_at > now() - interval '1 minute') >= 60 then
    raise exception 'too many requests';
  end if;
  return new;
end $$;
create trigger limit_reports before insert on public.error_logs
  for each row execute function private.limit_reports();

-- Push ------------------------------------------------------------------------------------------
-- Notifies one person, never the caller. `push` is true where no id goes back to the phone, which then can't ask for it.
create function private.notify(person uuid, title text, body text, route text, push boolean default false) returns uuid
language sql security definer set search_path = '' as $$
  insert into public.notifications (user_id, sender_id, title, body, route, backend_push)
  select person, auth.uid(), left(notify.title, 200), left(notify.body, 2000), notify.route, push
  where person is distinct from auth.uid() and person is not null
  returning id
$$;

-- Proves to the server function that the database asks. The secret itself, `push_secret`, never leaves the vault.
create function private.push_signature(notification uuid) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return (select encode(extensions.hmac(notification::text, decrypted_secret, 'sha256'), 'hex')
          from vault.decrypted_secrets where name = 'push_secret');
end $$;

-- Asks the server function for the push; a failure never disturbs the work that notifies.
-- The operator keeps the project's address in the vault too (`project_url`): without the two no push is asked for.
create function private.request_push() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform net.http_post(
    url := decrypted_secret || '/functions/v1/send-push',
    body := jsonb_build_object('notification_id', new.id, 'signature', private.push_signature(new.id)))
  from vault.decrypted_secrets where name = 'project_url';
  return null;
exception when others then
  raise warning 'no push for notification %: %', new.id, sqlerrm;
  return null;
end $$;
create trigger request_push after insert on public.notifications
  for each row when (new.backend_push) execute function private.request_push();

-- The server function's part in the database: the devices to reach, and nothing when the notification was pushed before.
create function public.start_push(p_notification uuid, p_sender uuid default null, p_signature text default null)
returns table (token text, title text, body text, url text, channel text)
language plpgsql security definer set search_path = '' as $$
declare
  message public.notifications;
begin
  select * into message from public.notifications where id = p_notification;
  if not found then
    return;
  elsif (p_sender = message.sender_id or p_signature = private.push_signature(p_notification)) is not true then
    perform private.fail('denied', 'only the sender pushes a notification');
  end if;
  update public.notifications set pushed_at = now()
  where id = p_notification and pushed_at is null and created_at > now() - interval '10 minutes';
  if not found then
    return;
  end if;
  return query
    select device.token, message.title, message.body, message.route, 'kolvane_' || coalesce(
      (select bundled from public.app_sounds where event = 'push_channel' and bundled ~ '^chime[1-4]$'), 'chime1')
    from public.push_tokens device join public.profiles p on p.id = device.user_id
    where (p.status <> 'rejected' or p.app_role <> 'user') and case
      when message.user_id is not null then p.id = message.user_id
      else p.id is distinct from message.sender_id
        and (p.app_role <> 'user' or p.batch_id = coalesce(message.batch_id, p.batch_id)) end;
end $$;
comment on function public.start_push is 'nullable: body, url';
grant execute on function public.start_push to service_role;

-- Procedures ------------------------------------------------------------------------------------
-- `p_id` is made on the phone: a notice sent again after a lost answer arrives once.
create function public.post_notification(
  p_title text, p_body text default null, p_batch uuid default null, p_route text default null, p_id uuid default null)
returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_app_admin(), 'administrators only');
  notice uuid;
begin
  if exists (select from public.notifications where id = p_id and sender_id = caller) then
    return p_id;
  elsif coalesce(btrim(p_title), '') = '' then
    raise exception 'Enter a title.';
  elsif p_route not like '/%' or p_route like '%//%' then
    raise exception 'Invalid link.';
  elsif p_batch is not null and not exists (select from public.batches where id = p_batch) then
    raise exception 'This batch no longer exists.';
  end if;
  insert into public.notifications (id, sender_id, batch_id, title, body, route)
  values (coalesce(p_id, gen_random_uuid()), caller, p_batch, btrim(p_title), nullif(btrim(p_body), ''), p_route)
  returning id into notice;
  return notice;
end $$;

create function public.purge_old_notifications() returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(private.is_app_admin(), 'administrators only');
  delete from public.notifications where created_at < now() - interval '30 days';
end $$;

grant execute on function public.post_notification, public.purge_old_notifications to authenticated;

-- Every night -----------------------------------------------------------------------------------
create function private.clean_up() returns void
language sql security definer set search_path = '' as $$
  delete from public.notifications where created_at < now() - interval '30 days';
  delete from public.error_logs where created_at < now() - interval '90 days';
$$;

-- The platform's scheduler and its HTTP client, where they exist.
do $$ begin
  if exists (select from pg_available_extensions where name = 'pg_cron') then
    create extension if not exists pg_cron;
    perform cron.schedule('clean-up', '30 20 * * *', 'select private.clean_up()'); -- 02:00 in India
  end if;
  if exists (select from pg_available_extensions where name = 'pg_net') then
    create extension if not exists pg_net;
  end if;
end $$;

alter publication supabase_realtime add table public.notifications;
