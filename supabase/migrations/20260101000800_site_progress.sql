-- What happens on site: daily reports, the log of work done, its proof of quality, and the issues that hold its value back.

-- Tables ----------------------------------------------------------------------------------------
create table public.daily_reports (
  place bigint generated always as identity primary key,
  id text not null,                              -- from the phone, which makes it of project, day and author
  project_id uuid not null references public.projects on delete cascade,
  report_date date not null,                     -- the phone's local day
  author_id uuid references public.profiles on delete set null,
  summary text,
  weather text,
  earned_cost numeric(14, 2) not null default 0, -- for display; it enters no total
  verified boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (project_id, author_id, id)             -- anybody can work out an id: it is its author's alone
);
create index on public.daily_reports (project_id, report_date desc);
create index on public.daily_reports (author_id);

-- The one store of work. Change its rows, then call `recalc_plan`: it writes the plan's figures.
create table public.work_log (
  id text primary key,                           -- from the phone; of a quality check: the check's own id
  project_id uuid not null references public.projects on delete cascade,
  work_date date not null,
  title text not null,
  qty numeric not null default 0 check (qty >= 0),
  qty_at text,                                   -- of a quality check: when it was typed, by the phone's clock
  unit text,
  location text,
  quality_status text not null default 'pending' check (quality_status in ('ok', 'issues', 'pending')),
  open_issues integer not null default 0,
  on_hold boolean not null generated always as (open_issues > 0 or quality_status = 'issues') stored,
  segment_ref text,
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  note text,
  source text not null default 'manual' check (source in ('manual', 'quality')),
  author_id uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.work_log (project_id, work_date desc);
create index on public.work_log (wbs_node_id);
create index on public.work_log (author_id);

-- Each entry with its whole value, as its node is priced now, and the part that is held back.
create view private.valued_work as
select w.*, value.earned, case when w.on_hold then value.earned else 0 end as earned_held
from public.work_log w left join public.project_wbs_nodes n on n.id = w.wbs_node_id,
  lateral (select coalesce(round(w.qty * n.planned_value / nullif(n.total_qty, 0), 2), 0) as earned) value;

-- The copy of a quality check as it was last submitted or approved.
create table public.work_quality_checks (
  project_id uuid not null references public.projects on delete cascade,
  id text not null,
  stage text not null check (stage in ('before', 'during', 'after')),
  check_date date not null,
  segment_ref text,
  segment_name text,
  floor_name text,
  work_log_id text,                              -- of a during check
  coverage text,
  qty numeric not null default 0,
  unit text,
  lines jsonb not null default '[]',             -- [{id, text, checked, na, remark, photos: [{fileId, link, backend}], verdicts, deleted}]
  note text,
  synced_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  primary key (project_id, id)
);
create index on public.work_quality_checks (project_id, segment_ref);
create index on public.work_quality_checks (synced_by);

create table public.work_issues (
  project_id uuid not null references public.projects on delete cascade,
  id text not null default gen_random_uuid()::text, -- from a check: "<check id>:<line id>"
  title text not null check (btrim(title) <> ''),
  detail text,
  segment_ref text,
  work_log_id text,
  check_id text,
  source text not null check (source in ('quality', 'member', 'work_log')),
  raised_on date not null,
  raised_by uuid references public.profiles on delete set null,
  raiser_name text,
  raiser_role text,
  status text not null default 'open' check (status in ('open', 'resolved')),
  resolved_by uuid references public.profiles on delete set null,
  resolved_name text,
  resolution text,
  resolved_at timestamptz,
  withdrawn boolean not null default false,      -- closed because its check dropped it; only such an issue opens again
  verdicts jsonb not null default '[]',          -- of a check: what phones have said of its line
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  primary key (project_id, id)
);
create index on public.work_issues (work_log_id) where status = 'open';
create index on public.work_issues (project_id) where status = 'open';
create index on public.work_issues (id);
create index on public.work_issues (raised_by);
create index on public.work_issues (resolved_by);

-- Row rules -------------------------------------------------------------------------------------
alter table public.daily_reports enable row level security;
alter table public.work_log enable row level security; -- reached through procedures only
alter table public.work_quality_checks enable row level security;
alter table public.work_issues enable row level security;

grant select on public.daily_reports, public.work_quality_checks, public.work_issues to authenticated;

create policy "the team and the client read; staff no amount of others" on public.daily_reports
  for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'client']))
    or project_id in (select private.my_projects(array['supervisor', 'engineer']))
      and (earned_cost = 0 or author_id = (select auth.uid())));
create policy "members read the checks" on public.work_quality_checks for select to authenticated
  using (project_id in (select private.my_projects()));
create policy "members read the issues" on public.work_issues for select to authenticated
  using (project_id in (select private.my_projects()));

-- Triggers --------------------------------------------------------------------------------------
create trigger stamp_update before update on public.daily_reports
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.work_log
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.work_quality_checks
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.work_issues
  for each row execute function private.stamp_update();

create function private.count_open_issues(project uuid, entry text) returns integer
language sql stable security definer set search_path = ''
  return (select count(*) from public.work_issues where project_id = project and work_log_id = entry and status = 'open');

-- An entry's value is held while it has an open issue, and released with the last one.
create function private.hold_or_release(project uuid, entries text[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.work_log w
  set open_issues = issues.open,
    quality_status = case when issues.open > 0 then 'issues' when w.quality_status = 'issues' then 'ok' else w.quality_status end
  from (select entry, private.count_open_issues(project, entry) as open from unnest(entries) entry) issues
  where w.project_id = project and w.id = issues.entry
    and (w.open_issues, w.quality_status = 'issues') <> (issues.open, issues.open > 0);
  if found then
    perform private.recalc_plan(project);
  end if;
end $$;

create function private.hold_work() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_or_release(new.project_id, array[new.work_log_id, old.work_log_id]);
  return null;
end $$;
create trigger hold_work after insert or update of status, work_log_id on public.work_issues
  for each row execute function private.hold_work();

-- Procedures: daily reports ---------------------------------------------------------------------
create function private.required_day(day date) returns date
language plpgsql set search_path = '' as $$
begin
  if isfinite(day) is not true then
    perform private.fail('invalid', 'date');
  end if;
  return day;
end $$;

create function public.save_daily_report(
  p_id text, p_project uuid, p_date date, p_summary text default null, p_weather text default null,
  p_earned numeric default 0, p_verified boolean default false) returns text
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_site_team(p_project), 'site team only');
begin
  perform private.required(p_id, 'id');
  insert into public.daily_reports (id, project_id, report_date, author_id, summary, weather, earned_cost, verified)
  values (p_id, p_project, private.required_day(p_date), caller, private.trimmed(p_summary), private.trimmed(p_weather),
    private.number(p_earned, 'value'), coalesce(p_verified, false))
  on conflict (project_id, author_id, id) do update set (report_date, summary, weather, earned_cost, verified) =
    (excluded.report_date, excluded.summary, excluded.weather, excluded.earned_cost, excluded.verified);
  return p_id;
end $$;

-- Procedures: work log --------------------------------------------------------------------------
-- A known id replaces its entry: a quality check sends its own id each time it is submitted.
create function public.log_work(
  p_id text, p_project uuid, p_date date, p_title text, p_qty numeric default 0, p_unit text default null,
  p_location text default null, p_quality_status text default 'pending', p_open_issues integer default 0,
  p_segment_ref text default null, p_wbs_node_id uuid default null, p_note text default null, p_source text default 'manual',
  p_qty_at text default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_site_team(p_project), 'site team only');
  work text := private.required(p_title, 'title');
  day date := private.required_day(p_date);
  priced boolean := private.sees_money(p_project);
  sent text := private.one_of(p_quality_status, array['ok', 'issues', 'pending'], 'quality status');
  unresolved integer;
  done numeric;
begin
  perform private.required(p_id, 'id');
  if p_source = 'manual' and p_quality_status = 'issues' then -- without an issue to resolve, its value would be held for good
    delete from public.work_issues -- of a deleted entry, which is now entered anew
    where project_id = p_project and id = p_id || ':manual' and not exists (select from public.work_log where id = p_id);
    insert into public.work_issues (
      project_id, id, title, detail, segment_ref, work_log_id, source, raised_on, raised_by, raiser_name, raiser_role)
    select p_project, p_id || ':manual', work, private.trimmed(p_note), p_segment_ref, p_id, 'work_log', day,
      caller, full_name, private.project_role(p_project)
    from public.profiles where id = caller
    on conflict (project_id, id) do update set title = work, detail = excluded.detail;
    if private.count_open_issues(p_project, p_id) = 0 then -- resolved before the entry was sent again
      sent := 'ok';
    end if;
  end if;

  -- A check knows nothing of the issues that members have raised on its work.
  unresolved := private.count_open_issues(p_project, p_id);
  insert into public.work_log as w (id, project_id, work_date, title, qty, unit, location, quality_status, open_issues,
    segment_ref, wbs_node_id, note, source, author_id, qty_at)
  values (p_id, p_project, day, work, private.number(p_qty, 'quantity'), private.trimmed(p_unit), private.trimmed(p_location),
    case when unresolved > 0 then 'issues' else sent end, greatest(p_open_issues, unresolved), p_segment_ref,
    -- Quality documents keep node ids on the phone, also of nodes that have left the plan since.
    (select id from public.project_wbs_nodes where id = p_wbs_node_id and project_id = p_project),
    private.trimmed(p_note), private.one_of(p_source, array['manual', 'quality'], 'source'), caller, p_qty_at)
  on conflict (id) do update set
    (work_date, title, unit, location, quality_status, open_issues, segment_ref, wbs_node_id, note, source) =
    (day, work, excluded.unit, excluded.location, excluded.quality_status, excluded.open_issues,
      excluded.segment_ref, excluded.wbs_node_id, excluded.note, excluded.source),
    -- Of two members on one visit, who has not heard of the quantity must not take it back.
    (qty, qty_at) = (case when p_qty_at < w.qty_at then w.qty else excluded.qty end, greatest(w.qty_at, p_qty_at))
  where w.project_id = p_project
  returning qty into done;
  perform private.require(found, 'work entry');

  if done = 0 then -- the phone books no material for such an entry, so nothing else would take the earlier booking back
    delete from public.material_consumption where project_id = p_project and work_log_id = p_id and source = 'auto' and not dismissed;
  end if;
  perform private.recalc_plan(p_project);
  return (
    select jsonb_build_object('id', id,
      'earned', case when priced then earned else 0 end, 'held', case when priced then earned_held else 0 end)
    from private.valued_work where id = p_id);
end $$;

create function public.list_work_log(p_project uuid, p_date date default null)
returns table (id text, work_date date, title text, qty numeric, unit text, location text, quality_status text,
  open_issues integer, segment_ref text, wbs_node_id uuid, note text, source text, earned numeric, earned_held numeric)
language plpgsql stable security definer set search_path = '' as $$
declare
  priced boolean := private.sees_money(p_project);
begin
  perform private.require_active();
  return query
    select w.id, w.work_date, w.title, w.qty, w.unit, w.location, w.quality_status, w.open_issues, w.segment_ref,
      w.wbs_node_id, w.note, w.source, case when priced then w.earned else 0 end, case when priced then w.earned_held else 0 end
    from private.valued_work w
    where w.project_id = p_project and (select priced or private.is_site_team(p_project))
      and w.work_date between coalesce(p_date, '-infinity') and coalesce(p_date, 'infinity')
    order by w.work_date desc, w.created_at, w.id;
end $$;
comment on function public.list_work_log is 'nullable: unit, location, segment_ref, wbs_node_id, note';

create function private.my_name() returns text
language sql stable security definer set search_path = '' return (select full_name from public.profiles where id = auth.uid());

create function public.delete_work_log(p_id text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  entry public.work_log;
begin
  select * into entry from public.work_log where id = p_id;
  if not found then -- somebody was quicker
    return;
  end if;
  perform private.lock_project(entry.project_id, private.is_site_team(entry.project_id), 'site team only');
  perform private.require(entry.source = 'manual', 'the entry belongs to a quality check');

  delete from public.work_log where id = p_id;
  delete from public.material_consumption where project_id = entry.project_id and work_log_id = p_id and source = 'auto';
  update public.work_issues
  set status = 'resolved', resolved_by = caller, resolved_name = private.my_name(), resolved_at = now(), resolution = 'Work entry deleted'
  where project_id = entry.project_id and work_log_id = p_id and status = 'open';
  perform private.recalc_plan(entry.project_id);
end $$;

-- A node's quantity in a daily report is a work entry like any other, so a repeat replaces it.
create function public.record_wbs_progress(
  p_node_id uuid, p_report_id text, p_date date, p_qty_today numeric, p_checklist_ok boolean default true,
  p_summary text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  node public.project_wbs_nodes;
  logged jsonb;
begin
  select * into node from public.project_wbs_nodes where id = p_node_id;
  perform private.lock_project(node.project_id, private.is_site_team(node.project_id), 'site team only');
  logged := public.log_work(
    concat_ws(':', 'wp', private.required(p_report_id, 'report'), node.id, to_char(p_date, 'YYYY-MM-DD')),
    node.project_id, p_date, node.name, private.above_zero(p_qty_today, 'quantity'), node.qty_unit, node.floor_label,
    case when p_checklist_ok is false then 'issues' else 'ok' end, p_wbs_node_id => node.id, p_note => p_summary);
  return logged - 'id' || jsonb_build_object('qty_done', (select qty_done from public.project_wbs_nodes where id = node.id));
end $$;

-- Procedures: work issues -----------------------------------------------------------------------
-- A value for a route's query: ids come from phones, and may hold any character.
create function private.url_part(value text) returns text
language sql immutable strict set search_path = '' as $$
  select string_agg(case when letter ~ '[A-Za-z0-9_.~-]' then letter
    else regexp_replace(encode(convert_to(letter, 'UTF8'), 'hex'), '..', '%\&', 'g') end, '' order by place)
  from regexp_split_to_table(value, '') with ordinality _ (letter, place)
$$;

-- Tells the members of these roles, and `also` one person. Who may not open the progress screen is led to the work itself.
create function private.notify_of_issue(
  project uuid, roles text[], title text, body text, entry text, segment text, also uuid default null) returns jsonb
language sql security definer set search_path = '' as $$
  select coalesce(jsonb_agg(sent) filter (where sent is not null), '[]')
  from public.project_members m
  cross join lateral private.notify(m.user_id, title, body, private.project_route(project,
    case when m.project_role in ('builder', 'supervisor', 'engineer', 'client')
      then concat('progress', '?seg=' || private.url_part(segment))
      else concat('work?log=', private.url_part(entry), '&seg=', private.url_part(segment)) end)) sent
  where m.project_id = project and m.status = 'active' and (m.project_role = any (roles) or m.user_id = also)
$$;

create function public.raise_issue(
  p_project uuid, p_title text, p_detail text default null, p_work_log_id text default null, p_segment_ref text default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_member(p_project), 'members only');
  issue public.work_issues;
begin
  if exists (select from public.work_issues where id = p_id::text and project_id = p_project and raised_by = caller) then
    return jsonb_build_object('id', p_id, 'notification_ids', '[]'::jsonb); -- sent again after a lost answer
  end if;
  insert into public.work_issues (
    id, project_id, title, detail, segment_ref, work_log_id, source, raised_on, raised_by, raiser_name, raiser_role)
  values (coalesce(p_id, gen_random_uuid()), p_project, private.required(p_title, 'title'), private.trimmed(p_detail),
    private.trimmed(p_segment_ref), private.trimmed(p_work_log_id), 'member', private.today(),
    caller, private.my_name(), private.project_role(p_project))
  returning * into issue;
  return jsonb_build_object('id', issue.id, 'notification_ids', private.notify_of_issue(p_project,
    array['builder', 'supervisor', 'engineer', 'client'], 'New issue on site',
    concat_ws(' · ', issue.title, issue.raiser_name), issue.work_log_id, issue.segment_ref));
end $$;

create function public.resolve_work_issue(p_id text, p_resolution text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  -- An id is unique within its project only.
  project uuid := (
    select project_id from public.work_issues where id = p_id and private.is_site_team(project_id)
    order by status = 'open' desc, created_at desc limit 1);
  caller uuid := private.lock_project(project, project is not null, 'issue not found');
  issue public.work_issues;
begin
  update public.work_issues
  set status = 'resolved', resolved_by = caller, resolved_name = private.my_name(), resolved_at = now(),
    resolution = private.trimmed(p_resolution)
  where project_id = project and id = p_id and status = 'open' returning * into issue;
  -- Resolved before is no failure: the copy of its check may have brought the news first.
  return jsonb_build_object('notification_ids', case when issue.id is null then '[]' else private.notify_of_issue(project,
    array['builder'], 'Issue resolved', concat_ws(' · ', issue.title, issue.resolved_name),
    issue.work_log_id, issue.segment_ref, also => issue.raised_by) end);
end $$;

-- With both a segment and a work entry, the issues of either.
create function public.list_work_issues(
  p_project uuid, p_segment_ref text default null, p_status text default null, p_work_log_id text default null)
returns table (id text, title text, detail text, segment_ref text, work_log_id text, check_id text, source text,
  raised_on date, raiser_name text, raiser_role text, status text, resolved_name text, resolution text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select i.id, i.title, i.detail, i.segment_ref, i.work_log_id, i.check_id, i.source,
      i.raised_on, i.raiser_name, i.raiser_role, i.status, i.resolved_name, i.resolution
    from public.work_issues i
    where i.project_id = p_project and (select private.is_member(p_project))
      and (coalesce(p_segment_ref, p_work_log_id) is null or i.segment_ref = p_segment_ref or i.work_log_id = p_work_log_id)
      and (p_status is null or i.status = p_status)
    order by i.raised_on desc, i.created_at desc, i.id;
end $$;
comment on function public.list_work_issues is
  'nullable: detail, segment_ref, work_log_id, check_id, raiser_name, raiser_role, resolved_name, resolution';

-- Procedures: quality checks --------------------------------------------------------------------
-- A phone may have waited for a network, and know less than the project does. So each line has its verdicts, and the project
-- merges them as phones do: the last that stands holds. An issue ends when its line has passed later, or somebody resolves it.

-- Of a verdict that both have, the signed copy counts, else the later one: it may have been taken back.
create function private.merged_verdicts(known jsonb, sent jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  select coalesce(jsonb_agg(verdict order by verdict ->> 'id'), '[]') from (
    select distinct on (verdict ->> 'id') verdict
    from jsonb_array_elements(coalesce(known, '[]') || coalesce(sent, '[]')) verdict
    order by verdict ->> 'id', verdict ? 'signed' desc, verdict ->> 'at' desc) _
$$;

create function private.last_verdict(verdicts jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  select verdict from jsonb_array_elements(verdicts) verdict where not verdict ? 'deleted'
  order by verdict ->> 'at' desc, verdict ->> 'id' desc limit 1
$$;

-- Whether the last verdict is a defect; null where phones have said nothing.
create function private.fails(verdicts jsonb) returns boolean
language sql immutable set search_path = '' as $$
  select case when verdicts <> '[]' then coalesce(not last ? 'passed' and last ->> 'remark' ~ '\S', false) end
  from private.last_verdict(verdicts) last
$$;

-- The lines as sent, but for those of which the project knows a later verdict, or the phone nothing at all.
create function private.merged_lines(known jsonb, sent jsonb) returns jsonb
language sql immutable set search_path = '' as $$
  select coalesce(jsonb_agg(
    case when s.line is null or private.last_verdict(s.line -> 'verdicts') is distinct from last
        and private.last_verdict(k.line -> 'verdicts') = last then k.line else s.line end
      || jsonb_build_object('verdicts', verdicts) order by s.place), '[]')
  from jsonb_array_elements(sent) with ordinality s (line, place)
  full join jsonb_array_elements(known) k (line) on k.line ->> 'id' = s.line ->> 'id',
  lateral private.merged_verdicts(k.line -> 'verdicts', s.line -> 'verdicts') verdicts, lateral private.last_verdict(verdicts) last
  where s.line is not null or verdicts <> '[]'
$$;

-- All that phones have said of the line of an issue: with it now or before, or with its check.
create function private.issue_verdicts(project uuid, of_check text, issue text, sent jsonb) returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.merged_verdicts(
    coalesce(sent, '[]') || coalesce((select i.verdicts from public.work_issues i where i.project_id = project and i.id = issue), '[]'),
    (select line -> 'verdicts' from public.work_quality_checks c, jsonb_array_elements(c.lines) line
     where c.project_id = project and c.id = of_check and issue = of_check || ':' || (line ->> 'id') limit 1))
$$;

-- Takes in all issues of an activity as one phone knows them, and answers how many that opened. What somebody resolved
-- stays resolved, and only issues of the sent check can be withdrawn by their absence.
create function private.take_issues(project uuid, sent_check text, segment text, day date, issues jsonb) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  me text := private.my_name();
  opened integer;
begin
  update public.work_issues set status = 'resolved', withdrawn = true, resolved_at = now(), resolution = 'Withdrawn'
  where project_id = project and check_id = sent_check and status = 'open'
    and not issues @> jsonb_build_array(jsonb_build_object('id', id))
    and private.fails(private.issue_verdicts(project, sent_check, id, null)) is not true;

  with taken as (
    insert into public.work_issues as known (project_id, id, title, detail, segment_ref, work_log_id, check_id, source,
      raised_on, raised_by, raiser_name, raiser_role, status, resolved_by, resolved_name, resolved_at, resolution, verdicts)
    select distinct on (i.id) project, private.required(i.id, 'issue'),
      coalesce(left(private.trimmed(i.title), 200), 'Quality issue'), left(private.trimmed(i.detail), 2000),
      segment, i.work_log_id, i.check_id, 'quality', private.required_day(coalesce(i.raised_on, day)),
      auth.uid(), me, private.project_role(project), case when i.resolved then 'resolved' else 'open' end,
      case when i.resolved then auth.uid() end, case when i.resolved then me end, case when i.resolved then now() end,
      case when i.resolved then left(private.trimmed(i.resolution), 2000) end, said
    from jsonb_to_recordset(issues)
      i (id text, title text, detail text, resolved boolean, resolution text, raised_on date, work_log_id text, check_id text,
        verdicts jsonb), lateral private.issue_verdicts(project, i.check_id, i.id, i.verdicts) said
    where i.resolved or private.fails(said) is not false
    on conflict (project_id, id) do update set
      (detail, status, resolved_by, resolved_name, resolved_at, resolution, withdrawn, verdicts) =
      (excluded.detail, excluded.status, excluded.resolved_by, excluded.resolved_name, excluded.resolved_at, excluded.resolution,
        false, excluded.verdicts)
    where known.source = 'quality' and (known.withdrawn or known.status = 'open' and excluded.status = 'resolved')
    returning status)
  select count(*) filter (where status = 'open') into opened from taken;

  -- A remark that was reworded, or a line that failed again.
  update public.work_issues known
  set (detail, verdicts) = (left(private.trimmed(private.last_verdict(said) ->> 'remark'), 2000), said)
  from jsonb_to_recordset(issues) i (id text, check_id text, verdicts jsonb),
    lateral private.issue_verdicts(project, i.check_id, i.id, i.verdicts) said
  where known.project_id = project and known.id = i.id and known.status = 'open' and private.fails(said) and said <> known.verdicts;

  -- The old copy may also have logged its entry with issues that are long resolved.
  perform private.hold_or_release(project, array(select distinct issue ->> 'work_log_id' from jsonb_array_elements(issues) issue));
  return opened;
end $$;

create function public.sync_quality_check(
  p_id text, p_project uuid, p_stage text, p_date date, p_segment_ref text default null, p_segment_name text default null,
  p_floor_name text default null, p_work_log_id text default null, p_coverage text default null, p_qty numeric default 0,
  p_unit text default null, p_lines jsonb default '[]', p_note text default null, p_issues jsonb default '[]') returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project,
    private.has_project_role(p_project, array['builder', 'supervisor', 'engineer', 'consultant']), 'site team and consultant only');
  opened integer;
begin
  perform private.required(p_id, 'id');
  -- Other members' phones open these links.
  if jsonb_path_exists(private.json_of('array', p_lines, 'lines'),
      '$[*].photos[*].link ? (@.type() != "null" && (@.type() != "string" || !(@ starts with "https://")))') then
    perform private.fail('invalid', 'photo link');
  end if;

  insert into public.work_quality_checks as c (project_id, id, stage, check_date, segment_ref, segment_name, floor_name,
    work_log_id, coverage, qty, unit, lines, note, synced_by)
  values (p_project, p_id, private.one_of(p_stage, array['before', 'during', 'after'], 'stage'), private.required_day(p_date),
    p_segment_ref, private.trimmed(p_segment_name), private.trimmed(p_floor_name), p_work_log_id, private.trimmed(p_coverage),
    -- Its work entry, which came first, has the latest quantity.
    coalesce((select qty from public.work_log where project_id = p_project and id = p_work_log_id), private.number(p_qty, 'quantity')),
    private.trimmed(p_unit), p_lines, private.trimmed(p_note), caller)
  on conflict (project_id, id) do update set
    (stage, check_date, segment_ref, segment_name, floor_name, work_log_id, coverage, qty, unit, lines, note, synced_by) =
    (p_stage, p_date, p_segment_ref, excluded.segment_name, excluded.floor_name, p_work_log_id, excluded.coverage, excluded.qty,
      excluded.unit, private.merged_lines(c.lines, p_lines), excluded.note, caller);

  opened := private.take_issues(p_project, p_id, p_segment_ref, p_date, private.json_of('array', p_issues, 'issues'));
  return jsonb_build_object('new_issues', opened, 'notification_ids', case when opened = 0 then '[]' else private.notify_of_issue(
    p_project, array['builder', 'supervisor', 'engineer', 'client'],
    case opened when 1 then 'New quality issue' else opened || ' new quality issues' end,
    concat_ws(' · ', p_segment_name, p_floor_name, private.my_name()), p_work_log_id, p_segment_ref) end);
end $$;

-- With `p_day`, all checks of the segments that this day's view shows: those worked on, and those with an open issue.
create function public.list_quality_checks(
  p_project uuid, p_segment_ref text default null, p_work_log_id text default null, p_day date default null)
returns table (id text, stage text, check_date date, segment_ref text, segment_name text, floor_name text, work_log_id text,
  coverage text, qty numeric, unit text, lines jsonb, note text)
language plpgsql stable security definer set search_path = '' as $$
declare
  shown text[] := array(
    select w.segment_ref from public.work_log w where w.project_id = p_project and w.work_date = p_day
    union select i.segment_ref from public.work_issues i where i.project_id = p_project and i.status = 'open' and p_day is not null);
begin
  perform private.require_active();
  return query
    select c.id, c.stage, c.check_date, c.segment_ref, c.segment_name, c.floor_name, c.work_log_id,
      c.coverage, c.qty, c.unit, c.lines, c.note
    from public.work_quality_checks c
    where c.project_id = p_project and (select private.is_member(p_project))
      and (p_segment_ref is null or c.segment_ref = p_segment_ref) and (p_work_log_id is null or c.work_log_id = p_work_log_id)
      and (p_day is null or c.segment_ref = any (shown))
    order by c.check_date, array_position(array['before', 'during', 'after'], c.stage), c.id collate "C";
end $$;
comment on function public.list_quality_checks is
  'nullable: segment_ref, segment_name, floor_name, work_log_id, coverage, unit, note';

grant execute on function
  public.save_daily_report, public.log_work, public.list_work_log, public.delete_work_log, public.record_wbs_progress,
  public.raise_issue, public.resolve_work_issue, public.list_work_issues, public.sync_quality_check, public.list_quality_checks
  to authenticated;

alter publication supabase_realtime add table public.work_quality_checks, public.work_issues;
