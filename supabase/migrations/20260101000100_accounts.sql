-- Accounts: profiles, administrators, the students' batches, organisations and their builders.
-- It also holds what every later file leans on: default rights, error texts and the caller's standing.

-- Hosted projects grant nothing on new tables, older self-hosted ones everything. Here both start from the same:
-- the service key may use every table, everybody else only what a file grants by name.
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon, authenticated, service_role;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges revoke execute on functions from public;

-- Helpers of row rules and procedures. The REST service does not expose this schema.
create schema private;
grant usage on schema private to authenticated;

-- Tables ----------------------------------------------------------------------------------------
create table public.batches (                -- a class of students
  id uuid primary key default gen_random_uuid(),
  name text not null check (btrim(name) <> ''),
  code text not null unique,                 -- upper case, prefix of the enrolment numbers
  created_by uuid,
  created_at timestamptz not null default now()
);

create table public.profiles (               -- one row per account
  id uuid primary key references auth.users on delete cascade,
  full_name text check (length(full_name) <= 120),
  email text,                                -- copy of the account's address, lower case
  mobile text check (length(mobile) <= 20),  -- as typed, unverified
  role text not null default 'student',      -- a label that people choose themselves; it gives no right
  role_other text,                           -- free text that goes with the role "other"
  app_role text not null default 'user' check (app_role in ('user', 'admin', 'super_admin')),
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected')),
  batch_id uuid references public.batches on delete set null,
  enrollment_no text unique,
  answers jsonb not null default '{}' check (jsonb_typeof(answers) = 'object'),           -- state, district, city
  admin_powers jsonb not null default '{}' check (jsonb_typeof(admin_powers) = 'object'), -- an absent power is off
  created_at timestamptz not null default now()
);
create index on public.profiles (created_at desc);
create index on public.profiles (batch_id);
create index on public.profiles (lower(email));
create index on public.profiles (app_role) where app_role <> 'user';
alter table public.batches add foreign key (created_by) references public.profiles on delete set null;
create index on public.batches (created_by);

create table public.organizations (
  id uuid primary key default gen_random_uuid(),
  name text not null check (btrim(name) <> '' and length(name) <= 120),
  status text not null default 'active' check (status in ('active', 'suspended')),
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.organizations (created_by);
create index on public.organizations (created_at desc);

-- A membership ends by its status, never by deleting the row: the live feed applies no row rules to deletions.
create table public.organization_members (
  org_id uuid not null references public.organizations on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  org_role text not null check (org_role in ('owner', 'member')),
  status text not null default 'active' check (status in ('active', 'removed')),
  created_at timestamptz not null default now(),
  primary key (org_id, user_id)
);
create index on public.organization_members (user_id);

create table public.builder_requests (
  user_id uuid primary key references public.profiles on delete cascade,
  status text not null default 'pending' check (status in ('pending', 'approved')),
  created_at timestamptz not null default now()
);

-- Errors and texts ------------------------------------------------------------------------------
-- The phone recognises an error by these words and shows a short text of its own.
create function private.fail(kind text, reason text) returns void
language plpgsql set search_path = '' as $$
begin
  case kind
    when 'inactive' then raise exception '% is not active', reason using errcode = '42501';
    when 'denied' then raise exception 'permission denied: %', reason using errcode = '42501';
    when 'exists' then raise exception 'already exists: %', reason using errcode = '23505';
    when 'invalid' then raise exception 'invalid input: %', reason using errcode = '22023';
    when 'state' then raise exception 'not possible now: %', reason;
    when 'gone' then raise exception 'no longer exists: %', reason;
  end case;
end $$;

-- Whether an entry of this status, null for none, was sent before and only its answer lost. Then it is done, also when it was
-- accepted since. When it was rejected nobody waits for it any more: by this refusal the phone knows to send a new one.
create function private.sent_before(status text) returns boolean
language plpgsql set search_path = '' as $$
begin
  if status in ('rejected', 'cancelled', 'superseded') then
    perform private.fail('state', 'rejected in between');
  end if;
  return status is not null;
end $$;

-- A text that must be there: trimmed, neither empty nor too long.
create function private.required(value text, what text, longest int default 200) returns text
language plpgsql set search_path = '' as $$
begin
  if coalesce(btrim(value), '') = '' or length(btrim(value)) > longest then
    perform private.fail('invalid', what);
  end if;
  return btrim(value);
end $$;

create function private.site_day(moment timestamptz) returns date
language sql immutable set search_path = '' return (moment at time zone 'Asia/Kolkata')::date;
create function private.today() returns date
language sql stable set search_path = '' return private.site_day(now());

create function private.stamp_update() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := now();
  return new;
end $$;

-- The caller's standing -------------------------------------------------------------------------
-- PL/pgSQL, since row rules ask these: it keeps their plans, where an SQL function is planned anew in
-- every query, which took three quarters of its time.
-- A rejected account counts as nobody, unless it is an administrator's.
create function private.is_active() returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select from public.profiles
                 where id = (select auth.uid()) and (status <> 'rejected' or app_role <> 'user'));
end $$;
create function private.is_app_admin() returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select from public.profiles where id = (select auth.uid()) and app_role in ('admin', 'super_admin'));
end $$;
create function private.is_super_admin() returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select from public.profiles where id = (select auth.uid()) and app_role = 'super_admin');
end $$;
create function private.has_power(power text) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select from public.profiles where id = (select auth.uid())
                 and (app_role = 'super_admin' or app_role = 'admin' and admin_powers -> power = 'true'));
end $$;
create function private.my_batch() returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return (
    select batch_id from public.profiles where id = (select auth.uid()) and (select private.is_active())
  );
end $$;
create function private.my_orgs(roles text[] default array['owner', 'member']) returns setof uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
  select org_id from public.organization_members
  where user_id = (select auth.uid()) and status = 'active' and org_role = any (roles) and (select private.is_active());
end $$;
create function private.owns_org(org uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return org in (select private.my_orgs(array['owner']));
end $$;

-- First line of every procedure: refuses strangers and rejected accounts, and answers who is calling.
create function private.require_active() returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  if auth.uid() is null then
    raise exception 'not authenticated' using errcode = '28000';
  elsif not private.is_active() then
    perform private.fail('inactive', 'account');
  end if;
  return auth.uid();
end $$;
-- The same where the caller also needs a right: `perform private.require(private.is_app_admin(), 'administrators only')`.
create function private.require(allowed boolean, reason text) returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  if allowed is not true then
    perform private.fail('denied', reason);
  end if;
  return auth.uid();
end $$;

grant execute on function
  private.fail, private.is_active, private.is_app_admin, private.my_batch, private.my_orgs to authenticated;

-- Row rules -------------------------------------------------------------------------------------
alter table public.batches enable row level security;
alter table public.profiles enable row level security;
alter table public.organizations enable row level security;
alter table public.organization_members enable row level security;
alter table public.builder_requests enable row level security; -- reached through procedures only

grant select, insert (name, code, created_by) on public.batches to authenticated;
grant select, update (full_name, mobile, role, answers) on public.profiles to authenticated;
grant select on public.organizations, public.organization_members to authenticated;

create policy "people read their own profile, administrators all" on public.profiles for select to authenticated
  using (id = (select auth.uid()) or (select private.is_app_admin()));
create policy "people change their own profile" on public.profiles for update to authenticated
  using (id = (select auth.uid()) and (select private.is_active()));

create policy "students read their batch, administrators all" on public.batches for select to authenticated
  using (id = (select private.my_batch()) or (select private.is_app_admin()));
create policy "administrators add batches" on public.batches for insert to authenticated
  with check ((select private.is_app_admin()));

create policy "members read their organisation, administrators all" on public.organizations for select to authenticated
  using (id in (select private.my_orgs()) or (select private.is_app_admin()));
create policy "people read their memberships, owners their organisation's" on public.organization_members
  for select to authenticated using (
    user_id = (select auth.uid()) and (select private.is_active())
    or org_id in (select private.my_orgs(array['owner']))
    or (select private.is_app_admin()));

-- Triggers --------------------------------------------------------------------------------------
-- Every account has a profile from its first moment. User data is typed by strangers: it names a person, no more.
create function private.add_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  typed jsonb := new.raw_user_meta_data;
begin
  insert into public.profiles (id, email, full_name, mobile) values (
    new.id,
    lower(new.email),
    left(coalesce(nullif(btrim(typed ->> 'full_name'), ''), nullif(btrim(typed ->> 'name'), '')), 120),
    left(nullif(btrim(typed ->> 'mobile'), ''), 20))
  on conflict (id) do update set full_name = excluded.full_name, mobile = excluded.mobile where tg_op = 'UPDATE';
  return null;
end $$;
create trigger add_profile after insert on auth.users for each row execute function private.add_profile();
-- Anybody can sign up with any address: until it is confirmed, the profile follows the latest sign-up.
create trigger renew_profile after update of raw_user_meta_data on auth.users
  for each row when (old.email_confirmed_at is null and old.raw_user_meta_data is distinct from new.raw_user_meta_data)
  execute function private.add_profile();

create function private.copy_email() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.profiles set email = lower(new.email) where id = new.id;
  return null;
end $$;
create trigger copy_email after update of email on auth.users
  for each row when (old.email is distinct from new.email) execute function private.copy_email();

-- People pick their label from the role cards; procedures may set any.
create function private.check_role() returns trigger
language plpgsql set search_path = '' as $$
begin
  if current_user = 'authenticated' and new.role not in ('builder', 'client', 'engineer', 'consultant', 'supplier') then
    perform private.fail('invalid', 'role');
  end if;
  return new;
end $$;
create trigger check_role before update of role on public.profiles
  for each row when (old.role is distinct from new.role) execute function private.check_role();

create function private.check_batch() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null then -- the row rule is asked only after this trigger, whose answers tell which codes exist
    perform private.require(private.is_app_admin(), 'administrators only');
  end if;
  new.name := btrim(new.name);
  new.code := upper(btrim(new.code));
  new.created_by := coalesce(auth.uid(), new.created_by);
  if coalesce(new.name, '') = '' or coalesce(new.code, '') = '' then
    raise exception 'Enter both name and code.';
  elsif exists (select from public.batches b where b.code = new.code) then
    raise exception 'This code is already used by another batch.';
  end if;
  return new;
end $$;
create trigger check_batch before insert on public.batches for each row execute function private.check_batch();

-- Procedures: accounts --------------------------------------------------------------------------
create function private.lock_profile(target uuid) returns public.profiles
language plpgsql security definer set search_path = '' as $$
declare
  person public.profiles;
begin
  select * into person from public.profiles where id = target for update;
  if person.id is null then
    raise exception 'This record is no longer available.';
  end if;
  return person;
end $$;

-- Gives the student the batch's lowest free number; without a batch the student leaves the class.
create function private.join_batch(student uuid, batch uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  prefix text;
  number int := 1;
begin
  if batch is null then
    update public.profiles set batch_id = null, enrollment_no = null where id = student;
    return;
  end if;
  select code || '-' into prefix from public.batches where id = batch for update;
  if prefix is null then
    raise exception 'This batch no longer exists.';
  end if;
  while exists (select from public.profiles
                where enrollment_no = prefix || lpad(number::text, greatest(3, length(number::text)), '0')) loop
    number := number + 1;
  end loop;
  update public.profiles
  set batch_id = batch, enrollment_no = prefix || lpad(number::text, greatest(3, length(number::text)), '0')
  where id = student and batch_id is distinct from batch;
end $$;

create function public.approve_user(target uuid, batch uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(private.is_app_admin(), 'administrators only');
  perform private.lock_profile(target);
  update public.profiles set status = 'approved' where id = target;
  if batch is not null then
    perform private.join_batch(target, batch);
  end if;
end $$;

create function public.reject_user(target uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  person public.profiles;
begin
  perform private.require(private.is_app_admin(), 'administrators only');
  person := private.lock_profile(target);
  if person.app_role <> 'user' then -- the caller's own account included
    perform private.fail('denied', 'remove the admin role first');
  end if;
  update public.profiles set status = 'rejected' where id = target;
end $$;

-- `seen`: the batch that the student was shown in. A colleague may have moved him since.
create function public.set_student_batch(target uuid, batch uuid default null, seen uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  student public.profiles;
begin
  perform private.require(private.is_app_admin(), 'administrators only');
  student := private.lock_profile(target);
  if seen <> student.batch_id and student.batch_id is distinct from batch then
    raise exception 'This student is no longer in this batch.';
  end if;
  perform private.join_batch(target, batch);
end $$;

create function public.set_app_role(target uuid, new_role text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  person public.profiles;
begin
  perform private.require(private.is_super_admin(), 'super administrators only');
  if new_role is null or new_role not in ('admin', 'user') then
    perform private.fail('invalid', 'role');
  end if;
  person := private.lock_profile(target);
  if person.app_role = 'super_admin' then
    perform private.fail('denied', 'super admin role cannot be changed here');
  elsif person.status = 'rejected' and new_role = 'admin' then
    perform private.fail('inactive', 'account');
  end if;
  update public.profiles
  set app_role = new_role, admin_powers = case new_role when 'admin' then admin_powers else '{}' end
  where id = target;
end $$;

-- A power that is left out stays as it is.
create function public.set_admin_powers(target uuid, p_powers jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  person public.profiles;
begin
  perform private.require(private.is_super_admin(), 'super administrators only');
  if jsonb_typeof(p_powers) is distinct from 'object' then
    perform private.fail('invalid', 'powers');
  elsif exists (select from jsonb_each(p_powers)
                where key not in ('can_create_orgs', 'can_suspend_orgs') or jsonb_typeof(value) <> 'boolean') then
    perform private.fail('invalid', 'powers');
  end if;
  person := private.lock_profile(target);
  if person.app_role <> 'admin' then
    perform private.fail('denied', 'not an admin');
  end if;
  update public.profiles set admin_powers = admin_powers || p_powers where id = target;
end $$;

-- Procedures: organisations and builders --------------------------------------------------------
create function private.make_owner(org uuid, person uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.organization_members (org_id, user_id, org_role) values (org, person, 'owner')
  on conflict (org_id, user_id) do update set org_role = 'owner', status = 'active';
  update public.builder_requests set status = 'approved' where user_id = person;
  update public.profiles set role = 'builder' where id = person;
end $$;

create function private.make_organization(name text, new_id uuid default null) returns uuid
language sql security definer set search_path = '' as $$
  insert into public.organizations (id, name, created_by)
  values (coalesce(new_id, gen_random_uuid()), private.required(make_organization.name, 'name', 120), auth.uid()) returning id
$$;

create function public.create_organization(p_name text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.has_power('can_create_orgs'), 'no right to create organizations');
  org uuid := private.make_organization(p_name);
begin
  perform private.make_owner(org, caller);
  return org;
end $$;

create function public.onboard_builder(p_org_name text, p_owner_email text, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.has_power('can_create_orgs'), 'no right to create organizations');
  address text := lower(private.required(p_owner_email, 'email'));
  person public.profiles;
  org uuid;
  token text;
begin
  if address ~ '[[:space:][:cntrl:]]' then
    perform private.fail('invalid', 'email');
  end if;
  -- A double tap sends the same words twice: the second call waits here and then finds the organisation.
  perform pg_advisory_xact_lock(hashtextextended('onboard_builder ' || address, 0));
  -- No other screen shows an owner's link: it is handed out again when its answer was lost or it has expired.
  update public.invitations i set invited_by = caller, expires_at = default
  from public.organizations o
  where o.id = i.org_id and lower(o.name) = lower(btrim(p_org_name))
    and i.email = address and i.invited_role = 'owner' and i.status = 'pending'
    and (i.id = p_id or i.expires_at <= now())
  returning i.org_id, i.token into org, token;
  if found then
    return jsonb_build_object('organization_id', org, 'invitation_token', token);
  elsif exists (select from public.organizations where id = p_id) then -- sent again, and it has its owner
    return jsonb_build_object('organization_id', p_id, 'invitation_token', null);
  elsif exists (
    select from public.organizations o
    where lower(o.name) = lower(btrim(p_org_name)) and (
      exists (select from public.organization_members m join public.profiles p on p.id = m.user_id
              where m.org_id = o.id and m.org_role = 'owner' and m.status = 'active' and lower(p.email) = address)
      or exists (select from public.invitations i
                 where i.org_id = o.id and i.email = address and i.invited_role = 'owner' and i.status = 'pending'))
  ) then
    perform private.fail('exists', 'organization');
  end if;

  org := private.make_organization(p_org_name, p_id);
  select p.* into person from public.profiles p join auth.users u on u.id = p.id
  where lower(p.email) = address and u.email_confirmed_at is not null;
  if person.id is null then
    insert into public.invitations (id, org_id, invited_role, email, invited_by)
    values (coalesce(p_id, gen_random_uuid()), org, 'owner', address, caller)
    returning invitations.token into token;
  elsif person.status = 'rejected' then
    perform private.fail('inactive', 'account');
  else
    perform private.make_owner(org, person.id);
  end if;
  return jsonb_build_object('organization_id', org, 'invitation_token', token);
end $$;

create function public.list_org_members(p_org uuid)
returns table (user_id uuid, full_name text, email text, org_role text, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.owns_org(p_org) or private.is_app_admin(), 'owners only');
  return query
    select m.user_id, p.full_name, p.email, m.org_role, m.status
    from public.organization_members m join public.profiles p on p.id = m.user_id
    where m.org_id = p_org and m.status = 'active' order by m.created_at, m.user_id;
end $$;
comment on function public.list_org_members is 'nullable: full_name, email';

create function private.owned_active_org(person uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select o.id from public.organization_members m join public.organizations o on o.id = m.org_id
  where m.user_id = person and m.org_role = 'owner' and m.status = 'active' and o.status = 'active'
  order by m.created_at, o.id limit 1
$$;

create function public.request_builder() returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
begin
  if private.owned_active_org(caller) is not null then
    return;
  end if;
  insert into public.builder_requests as r (user_id) values (caller)
  on conflict (user_id) do update set status = 'pending', created_at = now() where r.status <> 'pending';
  if not found then
    return;
  end if;
  update public.profiles set role = 'builder' where id = caller;
  perform private.notify(admin.id, 'New builder request', coalesce(me.full_name, me.email), '/console', push => true)
  from public.profiles admin, public.profiles me
  where admin.app_role <> 'user' and me.id = caller;
end $$;

create function public.list_builder_requests() returns table (id uuid, full_name text, email text, mobile text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_app_admin(), 'administrators only');
  return query
    select p.id, p.full_name, p.email, p.mobile
    from public.builder_requests r join public.profiles p on p.id = r.user_id
    where r.status = 'pending' order by r.created_at desc, p.id;
end $$;
comment on function public.list_builder_requests is 'nullable: full_name, email, mobile';

-- Approving the same person twice answers the same organisation.
create function public.approve_builder(target uuid, p_org_name text default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  person public.profiles;
  org uuid;
begin
  perform private.require(private.has_power('can_create_orgs'), 'no right to create organizations');
  person := private.lock_profile(target);
  if person.status = 'rejected' then
    perform private.fail('inactive', 'account');
  end if;
  org := coalesce(
    private.owned_active_org(target),
    private.make_organization(coalesce(
      nullif(btrim(p_org_name), ''), nullif(btrim(person.full_name), ''), split_part(person.email, '@', 1))));
  perform private.make_owner(org, target);
  return org;
end $$;

grant execute on function
  public.approve_user, public.reject_user, public.set_student_batch, public.set_app_role, public.set_admin_powers,
  public.create_organization, public.onboard_builder, public.list_org_members,
  public.request_builder, public.list_builder_requests, public.approve_builder
  to authenticated;

-- PIN guard -------------------------------------------------------------------------------------
-- A PIN has only a million values. The sign-in service shows this function each password attempt, and after
-- 5 wrong ones in 15 minutes the account is refused for 15 minutes, also with the right PIN.
create table private.pin_guard (
  user_id uuid primary key references auth.users on delete cascade,
  wrong_at timestamptz[] not null default '{}', -- within the last 15 minutes
  refused_until timestamptz
);

create function private.check_password_attempt(event jsonb) returns jsonb
language plpgsql set search_path = '' as $$
declare
  account uuid := (event ->> 'user_id')::uuid;
  guard private.pin_guard;
begin
  insert into private.pin_guard (user_id) values (account) on conflict do nothing;
  select * into guard from private.pin_guard where user_id = account for update; -- parallel guesses wait here
  if guard.refused_until > now() then
    return jsonb_build_object('decision', 'reject', 'should_logout_user', false,
      'message', 'Too many attempts. Please try again in a little while.');
  end if;

  guard.wrong_at := case when (event ->> 'valid')::boolean then '{}' else
    array(select at from unnest(guard.wrong_at) at where at > now() - interval '15 minutes') || now() end;
  update private.pin_guard
  set wrong_at = guard.wrong_at,
      refused_until = case when cardinality(guard.wrong_at) >= 5 then now() + interval '15 minutes' end
  where user_id = account;
  return jsonb_build_object('decision', 'continue');
end $$;

-- An e-mailed code proves more than a PIN does: whoever comes in by one, or sets a new PIN, starts anew.
create function private.forget_wrong_pins() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.pin_guard where user_id = new.id;
  return null;
end $$;
create trigger forget_wrong_pins after update of last_sign_in_at, encrypted_password on auth.users
  for each row when (old.last_sign_in_at is distinct from new.last_sign_in_at
    or old.encrypted_password is distinct from new.encrypted_password)
  execute function private.forget_wrong_pins();

grant usage on schema private to supabase_auth_admin;
grant select, insert, update on private.pin_guard to supabase_auth_admin;
grant execute on function private.check_password_attempt to supabase_auth_admin;

-- Live feeds ------------------------------------------------------------------------------------
alter publication supabase_realtime add table public.profiles, public.organization_members;
