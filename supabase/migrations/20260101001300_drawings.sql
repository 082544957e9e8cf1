-- The project's drawings, and what the site team asks of its consultants: a revised drawing, or the specification of a work.

-- Tables ----------------------------------------------------------------------------------------
create table public.project_drawings (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  title text not null check (btrim(title) <> ''),
  discipline text, revision text, note text,
  file_url text check (file_url ~* '^https?://'),
  drive_file_id text,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.project_drawings (project_id, created_at desc);
create index on public.project_drawings (created_by);

create table public.revision_requests (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  drawing_id uuid references public.project_drawings on delete set null,
  title text not null check (btrim(title) <> ''),
  message text,
  consultant_id uuid references public.profiles on delete set null,
  due_on date,
  raised_by uuid references public.profiles on delete set null,
  status text not null default 'open' check (status in ('open','in_progress','delivered','closed')),
  created_at timestamptz not null default now()
);
create index on public.revision_requests (project_id, created_at desc);
create index on public.revision_requests (drawing_id);
create index on public.revision_requests (consultant_id);
create index on public.revision_requests (raised_by);

create table public.revision_followups (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.revision_requests on delete cascade,
  author_id uuid references public.profiles on delete set null,
  body text not null check (btrim(body) <> ''),
  created_at timestamptz not null default now()
);
create index on public.revision_followups (request_id, created_at);
create index on public.revision_followups (author_id);

create table public.work_spec_requests (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  title text not null check (btrim(title) <> ''),
  message text,
  consultant_id uuid references public.profiles on delete set null,
  due_on date,
  raised_by uuid references public.profiles on delete set null,
  status text not null default 'open' check (status in ('open','in_progress','delivered','closed')),
  spec_snapshot jsonb,                       -- {summary, items}
  created_at timestamptz not null default now()
);
create index on public.work_spec_requests (project_id, created_at desc);
create index on public.work_spec_requests (wbs_node_id);
create index on public.work_spec_requests (consultant_id);
create index on public.work_spec_requests (raised_by);

create table public.work_spec_followups (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.work_spec_requests on delete cascade,
  author_id uuid references public.profiles on delete set null,
  body text not null check (btrim(body) <> ''),
  created_at timestamptz not null default now()
);
create index on public.work_spec_followups (request_id, created_at);
create index on public.work_spec_followups (author_id);

-- Row rules -------------------------------------------------------------------------------------
alter table public.project_drawings enable row level security;
alter table public.revision_requests enable row level security;   -- these four are reached
alter table public.revision_followups enable row level security;  -- through procedures only
alter table public.work_spec_requests enable row level security;
alter table public.work_spec_followups enable row level security;

grant select on public.project_drawings to authenticated;

create policy "members read the drawings" on public.project_drawings for select to authenticated
  using (project_id in (select private.my_projects()));

-- Procedures: drawings --------------------------------------------------------------------------
create function public.add_drawing(
  p_project uuid, p_title text, p_discipline text default null, p_revision text default null, p_note text default null,
  p_file_url text default null, p_drive_file_id text default null, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.has_project_role(p_project, array['builder', 'engineer']), 'builder or engineer only');
  added uuid;
begin
  if exists (select from public.project_drawings where id = p_id and project_id = p_project and created_by = caller) then
    return jsonb_build_object('id', p_id); -- sent again after a lost answer
  end if;
  -- Other members' phones open it: it must not start a call or another app.
  if private.trimmed(p_file_url) !~* '^https?://' then
    perform private.fail('invalid', 'link');
  end if;
  insert into public.project_drawings (id, project_id, title, discipline, revision, note, file_url, drive_file_id, created_by)
  values (coalesce(p_id, gen_random_uuid()), p_project, private.required(p_title, 'title'), private.trimmed(p_discipline),
    private.trimmed(p_revision), private.trimmed(p_note), private.trimmed(p_file_url), private.trimmed(p_drive_file_id), caller)
  returning id into added;
  return jsonb_build_object('id', added);
end $$;

-- What both kinds of request share --------------------------------------------------------------
create function private.request_status(status text) returns text
language sql set search_path = '' return private.one_of(status, array['open', 'in_progress', 'delivered', 'closed'], 'status');

create function private.member_role(project uuid, person uuid) returns text
language sql stable security definer set search_path = '' return (
  select project_role from public.project_members where project_id = project and user_id = person and status = 'active');

-- Whom a request is addressed to: a consultant of the project, or nobody.
create function private.addressee(project uuid, person uuid) returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  if person is not null and private.member_role(project, person) is distinct from 'consultant' then
    perform private.fail('invalid', 'consultant');
  end if;
  return person;
end $$;

-- A consultant's word goes to whoever asked, the site team's to the consultant; never to one who has left the project.
create function private.tell_other_side(project uuid, consultant uuid, raiser uuid, title text, body text, screen text)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  other uuid := case when private.project_role(project) = 'consultant' then raiser else coalesce(consultant, raiser) end;
begin
  return jsonb_build_object('notification_id', case when private.member_role(project, other) is not null
    then private.notify(other, title, body, private.project_route(project, screen)) end);
end $$;

-- Procedures: revision requests -----------------------------------------------------------------
create function private.sees_revisions(project uuid) returns boolean
language sql stable security definer set search_path = ''
return private.has_project_role(project, array['builder', 'supervisor', 'engineer', 'consultant']);

create function private.lock_revision(wanted uuid) returns public.revision_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.revision_requests;
begin
  select * into request from public.revision_requests where id = wanted and private.sees_revisions(project_id) for update;
  perform private.require(found, 'revision request');
  return request;
end $$;

create function public.list_revision_requests(p_project uuid, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, title text, message text, status text, consultant_name text, raiser_name text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select r.id, r.title, r.message, r.status, coalesce(consultant.full_name, consultant.email), raiser.full_name
    from public.revision_requests r
    left join public.profiles consultant on consultant.id = r.consultant_id
    left join public.profiles raiser on raiser.id = r.raised_by
    where r.project_id = p_project and (select private.sees_revisions(p_project))
    order by r.created_at desc, r.id limit p_limit offset p_offset;
end $$;
comment on function public.list_revision_requests is 'nullable: message, consultant_name, raiser_name';

create function public.raise_revision(
  p_project uuid, p_title text, p_message text default null, p_drawing_id uuid default null, p_consultant uuid default null,
  p_due_on date default null, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_site_team(p_project), 'site team only');
  request public.revision_requests;
begin
  if exists (select from public.revision_requests where id = p_id and project_id = p_project and raised_by = caller) then
    return jsonb_build_object('id', p_id, 'notification_id', null); -- sent again after a lost answer
  end if;
  if p_drawing_id is not null and not exists (select from public.project_drawings where id = p_drawing_id and project_id = p_project) then
    perform private.fail('invalid', 'drawing');
  end if;
  insert into public.revision_requests (id, project_id, drawing_id, title, message, consultant_id, due_on, raised_by)
  values (coalesce(p_id, gen_random_uuid()), p_project, p_drawing_id, private.required(p_title, 'title'), private.trimmed(p_message),
    private.addressee(p_project, p_consultant), p_due_on, caller)
  returning * into request;
  return jsonb_build_object('id', request.id)
    || private.tell_other_side(p_project, p_consultant, caller, 'Revision requested', request.title, 'drawings');
end $$;

create function public.list_revision_followups(p_request uuid) returns table (id uuid, author_name text, body text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select f.id, author.full_name, f.body
    from public.revision_followups f left join public.profiles author on author.id = f.author_id
    where f.request_id = p_request
      and (select private.sees_revisions(r.project_id) from public.revision_requests r where r.id = p_request)
    order by f.created_at, f.id;
end $$;
comment on function public.list_revision_followups is 'nullable: author_name';

create function public.add_revision_followup(p_request uuid, p_body text, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.revision_requests := private.lock_revision(p_request);
  reply text := private.required(p_body, 'reply', 2000);
begin
  if exists (select from public.revision_followups where id = p_id and request_id = p_request and author_id = auth.uid()) then
    return jsonb_build_object('notification_id', null); -- sent again after a lost answer
  end if;
  insert into public.revision_followups (id, request_id, author_id, body)
  values (coalesce(p_id, gen_random_uuid()), p_request, auth.uid(), reply);
  return private.tell_other_side(
    request.project_id, request.consultant_id, request.raised_by, 'Reply: ' || request.title, reply, 'drawings');
end $$;

create function public.respond_revision(p_request uuid, p_status text, p_note text default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock_revision(p_request);
  update public.revision_requests set status = private.request_status(p_status) where id = p_request;
  insert into public.revision_followups (request_id, author_id, body)
  select p_request, auth.uid(), btrim(p_note) where btrim(p_note) <> '';
end $$;

-- Procedures: work specs ------------------------------------------------------------------------
-- The site team, and a consultant where the request is addressed to them or to nobody.
create function private.sees_spec(request public.work_spec_requests) returns boolean
language sql stable security definer set search_path = ''
return private.is_site_team(request.project_id)
  or (private.project_role(request.project_id) = 'consultant' and coalesce(request.consultant_id, auth.uid()) = auth.uid());

create function private.lock_spec(wanted uuid) returns public.work_spec_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.work_spec_requests;
begin
  select * into request from public.work_spec_requests r where r.id = wanted and private.sees_spec(r) for update;
  perform private.require(found, 'work spec');
  return request;
end $$;

create function public.list_work_specs(p_project uuid, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, title text, message text, node_name text, consultant_name text, raiser_name text, status text,
  spec_snapshot jsonb)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select r.id, r.title, r.message, node.name, coalesce(consultant.full_name, consultant.email), raiser.full_name, r.status,
      r.spec_snapshot
    from public.work_spec_requests r
    left join public.project_wbs_nodes node on node.id = r.wbs_node_id
    left join public.profiles consultant on consultant.id = r.consultant_id
    left join public.profiles raiser on raiser.id = r.raised_by
    where r.project_id = p_project and ((select private.is_site_team(p_project)) -- `sees_spec`, asked once for all rows
      or (select private.project_role(p_project) = 'consultant') and coalesce(r.consultant_id = (select auth.uid()), true))
    order by r.created_at desc, r.id limit p_limit offset p_offset;
end $$;
comment on function public.list_work_specs is 'nullable: message, node_name, consultant_name, raiser_name, spec_snapshot';

create function public.raise_work_spec(
  p_project uuid, p_title text, p_message text default null, p_wbs_node_id uuid default null, p_consultant uuid default null,
  p_due_on date default null, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_site_team(p_project), 'site team only');
  request public.work_spec_requests;
begin
  if exists (select from public.work_spec_requests where id = p_id and project_id = p_project and raised_by = caller) then
    return jsonb_build_object('id', p_id, 'notification_id', null); -- sent again after a lost answer
  end if;
  insert into public.work_spec_requests (id, project_id, wbs_node_id, title, message, consultant_id, due_on, raised_by)
  values (coalesce(p_id, gen_random_uuid()), p_project, private.plan_node(p_project, p_wbs_node_id), private.required(p_title, 'title'),
    private.trimmed(p_message), private.addressee(p_project, p_consultant), p_due_on, caller)
  returning * into request;
  return jsonb_build_object('id', request.id)
    || private.tell_other_side(p_project, p_consultant, caller, 'Work spec requested', request.title, 'specs');
end $$;

create function public.list_spec_followups(p_request uuid) returns table (id uuid, author_name text, body text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select f.id, author.full_name, f.body
    from public.work_spec_followups f left join public.profiles author on author.id = f.author_id
    where f.request_id = p_request and (select private.sees_spec(r) from public.work_spec_requests r where r.id = p_request)
    order by f.created_at, f.id;
end $$;
comment on function public.list_spec_followups is 'nullable: author_name';

create function public.add_spec_followup(p_request uuid, p_body text, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.work_spec_requests := private.lock_spec(p_request);
  reply text := private.required(p_body, 'reply', 2000);
begin
  if exists (select from public.work_spec_followups where id = p_id and request_id = p_request and author_id = auth.uid()) then
    return jsonb_build_object('notification_id', null); -- sent again after a lost answer
  end if;
  insert into public.work_spec_followups (id, request_id, author_id, body)
  values (coalesce(p_id, gen_random_uuid()), p_request, auth.uid(), reply);
  return private.tell_other_side(
    request.project_id, request.consultant_id, request.raised_by, 'Reply: ' || request.title, reply, 'specs');
end $$;

-- `p_seen`: what the new spec takes the place of; {} for none.
create function public.respond_work_spec(
  p_request uuid, p_status text, p_note text default null, p_spec jsonb default null, p_seen jsonb default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.work_spec_requests := private.lock_spec(p_request);
  spec jsonb := coalesce(p_spec, request.spec_snapshot);
  unchanged boolean := (p_status, spec) is not distinct from (request.status, request.spec_snapshot);
begin
  perform private.request_status(p_status);
  if p_spec is not null then
    perform private.require(private.project_role(request.project_id) = 'consultant' or private.is_app_admin(), 'consultant only');
    if p_status <> 'delivered' or jsonb_typeof(p_spec -> 'summary') is distinct from 'string'
      or private.json_of('array', p_spec -> 'items', 'spec') @? 'strict $[*] ? (@.type() != "string")' then
      perform private.fail('invalid', 'spec');
    elsif p_seen <> coalesce(request.spec_snapshot, '{}') and p_spec <> request.spec_snapshot then
      perform private.fail('state', 'changed since it was opened');
    end if;
    update public.project_wbs_nodes set spec_snapshot = p_spec where id = request.wbs_node_id;
  elsif p_status = 'delivered' and spec is null then
    perform private.fail('state', 'no spec yet');
  end if;

  update public.work_spec_requests set (status, spec_snapshot) = (p_status, spec) where id = p_request;
  insert into public.work_spec_followups (request_id, author_id, body)
  select p_request, auth.uid(), btrim(p_note)
  where btrim(p_note) <> '' and not ( -- not twice, when a delivery is sent again after a lost answer
    unchanged and exists (
      select from public.work_spec_followups where request_id = p_request and author_id = auth.uid() and body = btrim(p_note)));

  -- A corrected spec is news though the status stays: the site builds by it.
  if unchanged then
    return jsonb_build_object('notification_id', null);
  end if;
  return private.tell_other_side(request.project_id, request.consultant_id, request.raised_by,
    'Work spec ' || replace(p_status, '_', ' '), request.title, 'specs');
end $$;

grant execute on function
  public.add_drawing, public.list_revision_requests, public.raise_revision, public.list_revision_followups,
  public.add_revision_followup, public.respond_revision,
  public.list_work_specs, public.raise_work_spec, public.list_spec_followups, public.add_spec_followup, public.respond_work_spec
  to authenticated;
