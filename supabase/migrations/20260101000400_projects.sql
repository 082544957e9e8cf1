-- Building projects, their members, and the invitations through which people join.

-- Tables ----------------------------------------------------------------------------------------
create table public.projects (
  id uuid primary key default gen_random_uuid(),
  org_id uuid not null references public.organizations on delete cascade,
  name text not null check (btrim(name) <> ''),
  project_type text,                           -- free text
  location text,
  geo jsonb,                                   -- {lat, lng, address}
  client_name text,
  status text not null default 'active',
  currency text not null default 'INR',        -- follows the agreement
  total_cost numeric(14, 2) not null default 0, -- follows the agreement
  start_date date,
  target_completion date,
  profile jsonb not null default '{}',         -- holds geo_fence {lat, lng, radiusM}
  quality_project_id text,                     -- the linked quality document; empty: the project's own id serves
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.projects (org_id, created_at desc);
create index on public.projects (created_by);

-- No other table refers to this one: a second path to `projects` would make the phone's joined reads ambiguous.
create table public.project_members (
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  project_role text not null check (project_role in
    ('builder', 'supervisor', 'engineer', 'client', 'consultant', 'supplier', 'subcontractor')),
  status text not null default 'active' check (status in ('active', 'removed')),
  created_at timestamptz not null default now(),
  primary key (project_id, user_id)
);
create index on public.project_members (user_id);

create table public.invitations (
  id uuid primary key default gen_random_uuid(),
  token text not null unique default encode(extensions.gen_random_bytes(24), 'hex'), -- whoever holds it may join
  project_id uuid references public.projects on delete cascade, -- null: the invited becomes owner of the organisation
  org_id uuid not null references public.organizations on delete cascade,
  invited_role text not null,                                   -- a project role, or "owner"
  email text,                                                   -- lower case
  mobile text,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'cancelled')),
  invited_by uuid references public.profiles on delete set null,
  accepted_by uuid references public.profiles on delete set null,
  accepted_at timestamptz,
  mails_sent integer not null default 0,
  last_mail_at timestamptz,
  created_at timestamptz not null default now(),
  expires_at timestamptz not null default now() + interval '14 days',
  check (email is not null or mobile is not null)
);
create index on public.invitations (project_id);
create index on public.invitations (org_id);
create index on public.invitations (invited_by);
create index on public.invitations (accepted_by);
create index on public.invitations (email) where status = 'pending';

-- Who may do what in a project ------------------------------------------------------------------
-- A membership decides. Without one, an owner of the organisation and an administrator count as builder.
create function private.project_role(project uuid) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return (
    select coalesce(
      (select project_role from public.project_members
       where project_id = project and user_id = auth.uid() and status = 'active'),
      (select 'builder' from public.projects where id = project and (private.owns_org(org_id) or private.is_app_admin())))
    where private.is_active()
  );
end $$;
create function private.is_member(project uuid) returns boolean
language sql stable security definer set search_path = '' return private.project_role(project) is not null;
create function private.has_project_role(project uuid, roles text[]) returns boolean
language sql stable security definer set search_path = ''
  return private.is_app_admin() or coalesce(private.project_role(project) = any (roles), false);
create function private.is_builder(project uuid) returns boolean
language sql stable security definer set search_path = ''
  return private.has_project_role(project, array['builder']);
create function private.is_management(project uuid) returns boolean
language sql stable security definer set search_path = ''
  return private.has_project_role(project, array['builder', 'supervisor']);
create function private.is_site_team(project uuid) returns boolean
language sql stable security definer set search_path = ''
  return private.has_project_role(project, array['builder', 'supervisor', 'engineer']);
create function private.is_client(project uuid) returns boolean
language sql stable security definer set search_path = ''
  return coalesce(private.project_role(project) = 'client', false);
create function private.sees_money(project uuid) returns boolean
language sql stable security definer set search_path = ''
  return private.is_builder(project) or private.is_client(project);

-- For row rules, where a question about one project would be asked for every row.
create function private.my_projects(roles text[] default null) returns setof uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
  select project_id from public.project_members
  where user_id = (select auth.uid()) and status = 'active' and (roles is null or project_role = any (roles))
    and (select private.is_active())
  union
  select id from public.projects p
  where (roles is null or 'builder' = any (roles)) and org_id in (select private.my_orgs(array['owner']))
    and not exists (select from public.project_members m
                    where m.project_id = p.id and m.user_id = (select auth.uid()) and m.status = 'active')
  union
  select id from public.projects where (select private.is_app_admin());
end $$;
grant execute on function private.my_projects, private.is_builder to authenticated;

-- Notifies every active member with one of these roles, but not the caller; answers the notifications' ids.
create function private.notify_roles(
  project uuid, roles text[], title text, body text, route text, push boolean default false) returns jsonb
language sql security definer set search_path = '' as $$
  select coalesce(jsonb_agg(sent) filter (where sent is not null), '[]')
  from public.project_members m
  cross join lateral private.notify(m.user_id, notify_roles.title, notify_roles.body, notify_roles.route, push) sent
  where m.project_id = project and m.status = 'active' and m.project_role = any (roles)
$$;

-- Row rules -------------------------------------------------------------------------------------
alter table public.projects enable row level security;
alter table public.project_members enable row level security;
alter table public.invitations enable row level security; -- no one reads it: the token is a secret

-- Not the price: that is between builder and client, who read it in the agreement.
grant delete,
  select (id, org_id, name, project_type, location, geo, client_name, status, currency, start_date, target_completion, profile,
    quality_project_id, created_by, created_at, updated_at),
  update (name, project_type, location, geo, client_name, start_date, target_completion, updated_at)
  on public.projects to authenticated;
grant select on public.project_members to authenticated;

create policy "members read their projects" on public.projects for select to authenticated
  using (id in (select private.my_projects()));
-- Every member passes these two; the trigger below then tells all but builders that they may not.
create policy "members try to change a project" on public.projects for update to authenticated
  using (id in (select private.my_projects()));
create policy "members try to delete a project" on public.projects for delete to authenticated
  using (id in (select private.my_projects()));

create policy "people read their memberships, members their project's" on public.project_members
  for select to authenticated using (
    user_id = (select auth.uid()) and (select private.is_active())
    or project_id in (select private.my_projects()));

-- Triggers --------------------------------------------------------------------------------------
create function private.guard_project() returns trigger
language plpgsql set search_path = '' as $$
begin
  -- Two steps: Postgres asks for the right to call a function that stands in a condition, needed or not.
  if current_user = 'authenticated' then
    if not private.is_builder(old.id) then
      perform private.fail('denied', 'project');
    end if;
  end if;
  return case tg_op when 'DELETE' then old else new end;
end $$;
create trigger guard_project before update or delete on public.projects
  for each row execute function private.guard_project();
create trigger stamp_update before update on public.projects
  for each row execute function private.stamp_update();

-- Many mail and chat apps don't open links of the app's own scheme, so an invitation also waits under the bell.
create function private.announce_invitations() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify_invited(i, new.id) from public.invitations i
  where i.email = new.email and i.status = 'pending' and i.expires_at > now();
  return null;
end $$;
create trigger announce_invitations after insert on public.profiles
  for each row execute function private.announce_invitations();

-- Procedures: projects --------------------------------------------------------------------------
create function private.require_active_org(org uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if not exists (select from public.organizations where id = org and status = 'active') then
    perform private.fail('inactive', 'organization');
  end if;
end $$;

-- `p_id` is made on the phone: a repeat after a lost answer makes no second project, and stores what was corrected since.
create function public.create_project(
  p_org uuid, p_name text, p_type text default null, p_location text default null, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.owns_org(p_org) or private.is_app_admin(), 'owners only');
  project uuid;
begin
  perform private.require_active_org(p_org);
  insert into public.projects as p (id, org_id, name, project_type, location, created_by)
  values (coalesce(p_id, gen_random_uuid()), p_org, private.required(p_name, 'project name'), p_type, p_location, caller)
  on conflict (id) do update set name = excluded.name, project_type = p_type, location = p_location
    where p.org_id = p_org and p.created_by = caller
  returning id into project;
  perform private.require(found, 'not your project');
  -- An administrator makes it for the organisation's owners: a membership of his own would outlast his office.
  insert into public.project_members (project_id, user_id, project_role)
  select project, user_id, 'builder' from public.organization_members
  where org_id = p_org and org_role = 'owner' and status = 'active' and (user_id = caller or not private.owns_org(p_org))
  on conflict do nothing;
  return project;
end $$;

create function public.list_project_members(p_project uuid)
returns table (user_id uuid, full_name text, email text, project_role text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_member(p_project), 'members only');
  return query
    select m.user_id, p.full_name, p.email, m.project_role
    from public.project_members m join public.profiles p on p.id = m.user_id
    where m.project_id = p_project and m.status = 'active'
    order by m.project_role <> 'builder', lower(coalesce(p.full_name, p.email)), m.user_id;
end $$;
comment on function public.list_project_members is 'nullable: full_name, email';

-- Procedures: invitations -----------------------------------------------------------------------
create function private.role_label(role text) returns text
language sql immutable set search_path = '' return case role
  when 'supervisor' then 'Site Supervisor'
  when 'consultant' then 'Consultant / Designer'
  when 'supplier' then 'Material Supplier'
  when 'subcontractor' then 'Sub-contractor'
  when 'owner' then 'Builder'
  else initcap(role) end;

create function private.notify_invited(invitation public.invitations, person uuid) returns uuid
language sql security definer set search_path = '' as $$
  select private.notify(person, 'You are invited',
    format('Join "%s" as %s.', coalesce(p.name, o.name), private.role_label(invitation.invited_role)),
    '/invite/' || invitation.token)
  from public.organizations o left join public.projects p on p.id = invitation.project_id
  where o.id = invitation.org_id
$$;

-- The last ten digits of an Indian mobile number, however it was typed.
create function private.mobile_digits(mobile text) returns text
language sql immutable set search_path = ''
  return (regexp_match(regexp_replace(mobile, '\D', '', 'g'), '\d{10}$'))[1];
create index on public.profiles (private.mobile_digits(mobile));
grant execute on function private.mobile_digits to authenticated, service_role; -- whoever writes the column feeds the index

-- Nobody verifies a mobile number, so anyone could claim another's: it finds only people the organisation works with.
create function private.find_person(org uuid, address text, mobile text) returns uuid
language sql stable security definer set search_path = '' as $$
  select case
    when address is not null then (select id from public.profiles where lower(email) = address order by created_at limit 1)
    else (select m.user_id from public.project_members m join public.projects on projects.id = m.project_id
          where projects.org_id = org and m.status = 'active' and m.user_id = (
            select min(p.id::text)::uuid from public.profiles p
            where private.mobile_digits(p.mobile) = private.mobile_digits(find_person.mobile) having count(*) = 1)
          limit 1) end
$$;

create function public.invite_to_project(p_project uuid, p_role text, p_email text default null, p_mobile text default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_builder(p_project), 'builders only');
  address text := lower(nullif(btrim(p_email), ''));
  phone text := nullif(btrim(p_mobile), '');
  org uuid;
  person uuid;
  invitation public.invitations;
begin
  select org_id into org from public.projects where id = p_project for no key update; -- a double tap waits here
  perform private.require_active_org(org);
  if p_role is null or p_role not in ('supervisor', 'engineer', 'client', 'consultant', 'supplier', 'subcontractor') then
    perform private.fail('invalid', 'role');
  elsif address is null and phone is null or address ~ '[[:space:][:cntrl:]]' then
    perform private.fail('invalid', 'contact');
  end if;
  person := private.find_person(org, address, phone);
  if exists (select from public.project_members where project_id = p_project and user_id = person and status = 'active') then
    perform private.fail('exists', 'member');
  end if;

  -- Inviting the same contact again renews the link that was already handed out.
  update public.invitations
  set invited_role = p_role, invited_by = caller, expires_at = now() + interval '14 days'
  where id = (
    select id from public.invitations
    where project_id = p_project and status = 'pending' and case
      when address is not null then email = address
      else email is null and coalesce(private.mobile_digits(mobile), mobile) = coalesce(private.mobile_digits(phone), phone) end
    order by created_at limit 1)
  returning * into invitation;
  if invitation.id is null then
    insert into public.invitations (project_id, org_id, invited_role, email, mobile, invited_by)
    values (p_project, org, p_role, address, phone, caller) returning * into invitation;
  end if;
  return jsonb_build_object(
    'invitation_id', invitation.id, 'token', invitation.token,
    'invitee_user_id', person, 'notification_id', private.notify_invited(invitation, person));
end $$;

create function public.list_project_invitations(p_project uuid)
returns table (id uuid, token text, email text, invited_role text, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query -- empty for all but builders, since each row carries a working link
    select i.id, i.token, i.email, i.invited_role, case when i.expires_at > now() then i.status else 'expired' end
    from public.invitations i
    where i.project_id = p_project and i.status = 'pending' and private.is_builder(p_project)
    order by i.created_at desc, i.id;
end $$;
comment on function public.list_project_invitations is 'nullable: email';

create function public.invitation_info(p_token text) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return (
    select jsonb_build_object(
      'status', i.status, 'expired', i.expires_at <= now(),
      'project_id', i.project_id, 'project_name', p.name, 'org_name', o.name,
      'role', case i.invited_role when 'owner' then 'builder' else i.invited_role end, 'inviter', inviter.full_name)
    from public.invitations i
    join public.organizations o on o.id = i.org_id
    left join public.projects p on p.id = i.project_id
    left join public.profiles inviter on inviter.id = i.invited_by
    where i.token = p_token);
end $$;

create function public.accept_invitation(p_token text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  invitation public.invitations;
  given text;
begin
  select * into invitation from public.invitations where token = p_token for update;
  if invitation.status = 'accepted' and invitation.accepted_by = caller then
    return jsonb_build_object('project_id', invitation.project_id, 'organization_id', invitation.org_id);
  elsif invitation.status is distinct from 'pending'
    or exists (select from public.profiles where id = invitation.invited_by and status = 'rejected' and app_role = 'user') then
    raise exception 'invalid invitation token';
  elsif invitation.expires_at <= now() then
    raise exception 'invitation token has expired';
  end if;
  perform private.require_active_org(invitation.org_id);

  if invitation.project_id is null then
    perform private.make_owner(invitation.org_id, caller);
  else
    -- A member who opens another link stays what he is, also a builder who is so only as the organisation's owner.
    -- An administrator joins as invited: a builder's membership would outlast his office.
    given := coalesce(
      (select project_role from public.project_members
       where project_id = invitation.project_id and user_id = caller and status = 'active'),
      case when private.owns_org(invitation.org_id) then 'builder' end,
      invitation.invited_role);
    insert into public.project_members (project_id, user_id, project_role) values (invitation.project_id, caller, given)
    on conflict (project_id, user_id) do update set status = 'active', project_role = given;
    update public.profiles set role = given
    where id = caller and role = 'student' and given in ('client', 'engineer', 'consultant', 'supplier');
  end if;
  update public.invitations set status = 'accepted', accepted_by = caller, accepted_at = now() where id = invitation.id;
  return jsonb_build_object('project_id', invitation.project_id, 'organization_id', invitation.org_id);
end $$;

-- Kept apart from the invitations, which their maker can delete with the project.
create table private.daily_mails (
  sender uuid primary key references public.profiles on delete cascade,
  day date not null,
  sent integer not null
);

-- The mail function's part in the database: who may send, how often, and what the mail says.
create function public.start_invitation_mail(p_invitation uuid)
returns table (recipient text, place text, role text, inviter text, link text)
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  invitation public.invitations;
begin
  select * into invitation from public.invitations where id = p_invitation for update;
  perform private.require(
    invitation.invited_by = caller or case when invitation.project_id is null then private.has_power('can_create_orgs')
      else private.is_builder(invitation.project_id) end, 'only the inviter sends this mail');
  if invitation.status <> 'pending' or invitation.expires_at <= now() or invitation.email is null then
    perform private.fail('state', 'the invitation is not open or has no e-mail address');
  elsif invitation.mails_sent >= 3 or invitation.last_mail_at > now() - interval '1 minute' then
    raise exception 'too many requests';
  end if;
  insert into private.daily_mails as d (sender, day, sent) values (caller, private.today(), 1)
  on conflict (sender) do update set day = excluded.day, sent = case d.day when excluded.day then d.sent + 1 else 1 end
  where d.day <> excluded.day or d.sent < 200;
  if not found then
    raise exception 'too many requests';
  end if;
  update public.invitations set mails_sent = mails_sent + 1, last_mail_at = now() where id = p_invitation;
  return query
    select invitation.email, coalesce(p.name, o.name), private.role_label(invitation.invited_role),
      coalesce(me.full_name, me.email), 'tarnwick://invite/' || invitation.token
    from public.profiles me
    join public.organizations o on o.id = invitation.org_id
    left join public.projects p on p.id = invitation.project_id
    where me.id = caller;
end $$;

grant execute on function
  public.create_project, public.list_project_members, public.invite_to_project, public.list_project_invitations,
  public.invitation_info, public.accept_invitation, public.start_invitation_mail
  to authenticated;

alter publication supabase_realtime add table public.project_members;
