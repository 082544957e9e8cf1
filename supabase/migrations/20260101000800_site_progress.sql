-- What happens on site: daily reports, the log of work done, and the issues that hold its value back.

-- Tables ----------------------------------------------------------------------------------------
create table public.daily_reports (
  id text primary key,                           -- from the phone: one per project, day and author
  project_id uuid not null references public.projects on delete cascade,
  report_date date not null,                     -- the phone's local day
  author_id uuid references public.profiles on delete set null,
  summary text,
  weather text,
  earned_cost numeric(14, 2) not null default 0, -- for display; it enters no total
  verified boolean not null default false,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.daily_reports (project_id, report_date desc);
create index on public.daily_reports (author_id);

-- The one store of work. Change its rows, then call `recalc_plan`: it writes `earned`, `earned_held` and the plan's figures.
create table public.work_log (
  id text primary key,                           -- from the phone; of a quality check: the check's own id
  project_id uuid not null references public.projects on delete cascade,
  work_date date not null,
  title text not null,
  qty numeric not null default 0 check (qty >= 0),
  unit text,
  location text,
  quality_status text not null default 'pending' check (quality_status in ('ok', 'issues', 'pending')),
  open_issues integer not null default 0,
  on_hold boolean not null generated always as (open_issues > 0 or quality_status = 'issues') stored,
  segment_ref text,
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  note text,
  source text not null default 'manual' check (source in ('manual', 'quality')),
  earned numeric(14, 2) not null default 0,      -- the whole value of the entry
  earned_held numeric(14, 2) not null default 0, -- the part held back
  author_id uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.work_log (project_id, work_date desc);
create index on public.work_log (wbs_node_id);
create index on public.work_log (author_id);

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
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  primary key (project_id, id)
);
create index on public.work_issues (work_log_id) where status = 'open';
create index on public.work_issues (raised_by);
create index on public.work_issues (resolved_by);

-- Row rules -------------------------------------------------------------------------------------
alter table public.daily_reports enable row level security;
alter table public.work_log enable row level security; -- reached through procedures only
alter table public.work_issues enable row level security;

grant select on public.daily_reports, public.work_issues to authenticated;

create policy "the site team and the client read the reports" on public.daily_reports for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'supervisor', 'engineer', 'client'])));
create policy "members read the issues" on public.work_issues for select to authenticated
  using (project_id in (select private.my_projects()));

-- Triggers --------------------------------------------------------------------------------------
create trigger stamp_update before update on public.daily_reports
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.work_log
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.work_issues
  for each row execute function private.stamp_update();

create function private.count_open_issues(project uuid, entry text) returns integer
language sql stable security definer set search_path = ''
  return (select count(*) from public.work_issues where project_id = project and work_log_id = entry and status = 'open');

-- An entry's value is held while it has an open issue, and released with the last one.
create function private.hold_work() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.work_log w
  set open_issues = issues.open,
    quality_status = case when issues.open > 0 then 'issues' when w.quality_status = 'issues' then 'ok' else w.quality_status end
  from (select entry, private.count_open_issues(new.project_id, entry) as open
        from unnest(array[new.work_log_id, old.work_log_id]) entry) issues
  where w.project_id = new.project_id and w.id = issues.entry;
  if found then
    perform private.recalc_plan(new.project_id);
  end if;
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
  insert into public.daily_reports as r (id, project_id, report_date, author_id, summary, weather, earned_cost, verified)
  values (p_id, p_project, private.required_day(p_date), caller, private.trimmed(p_summary), private.trimmed(p_weather),
    private.number(p_earned, 'value'), coalesce(p_verified, false))
  on conflict (id) do update set (report_date, summary, weather, earned_cost, verified) =
    (excluded.report_date, excluded.summary, excluded.weather, excluded.earned_cost, excluded.verified)
  where r.project_id = p_project and r.author_id = caller;
  perform private.require(found, 'report');
  return p_id;
end $$;

-- Procedures: work log --------------------------------------------------------------------------
-- A known id replaces its entry: a quality check sends its own id each time it is submitted.
create function public.log_work(
  p_id text, p_project uuid, p_date date, p_title text, p_qty numeric default 0, p_unit text default null,
  p_location text default null, p_quality_status text default 'pending', p_open_issues integer default 0,
  p_segment_ref text default null, p_wbs_node_id uuid default null, p_note text default null, p_source text default 'manual')
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_site_team(p_project), 'site team only');
  work text := private.required(p_title, 'title');
  day date := private.required_day(p_date);
  priced boolean := private.sees_money(p_project);
begin
  perform private.required(p_id, 'id');
  if p_source = 'manual' and p_quality_status = 'issues' then -- without an issue to resolve, its value would be held for good
    insert into public.work_issues (
      project_id, id, title, detail, segment_ref, work_log_id, source, raised_on, raised_by, raiser_name, raiser_role)
    select p_project, p_id || ':manual', work, private.trimmed(p_note), p_segment_ref, p_id, 'work_log', day,
      caller, full_name, private.project_role(p_project)
    from public.profiles where id = caller
    on conflict (project_id, id) do update
    set title = work, detail = excluded.detail, status = 'open', resolved_by = null, resolved_name = null, resolution = null;
  end if;

  insert into public.work_log as w (id, project_id, work_date, title, qty, unit, location, quality_status, open_issues,
    segment_ref, wbs_node_id, note, source, author_id)
  values (p_id, p_project, day, work, private.number(p_qty, 'quantity'), private.trimmed(p_unit), private.trimmed(p_location),
    private.one_of(p_quality_status, array['ok', 'issues', 'pending'], 'quality status'),
    greatest(p_open_issues, private.count_open_issues(p_project, p_id)), p_segment_ref,
    -- Quality documents keep node ids on the phone, also of nodes that have left the plan since.
    (select id from public.project_wbs_nodes where id = p_wbs_node_id and project_id = p_project),
    private.trimmed(p_note), private.one_of(p_source, array['manual', 'quality'], 'source'), caller)
  on conflict (id) do update set
    (work_date, title, qty, unit, location, quality_status, open_issues, segment_ref, wbs_node_id, note, source) =
    (day, work, excluded.qty, excluded.unit, excluded.location, excluded.quality_status, excluded.open_issues,
      excluded.segment_ref, excluded.wbs_node_id, excluded.note, excluded.source)
  where w.project_id = p_project;
  perform private.require(found, 'work entry');

  perform private.recalc_plan(p_project);
  return (
    select jsonb_build_object('id', id,
      'earned', case when priced then earned else 0 end, 'held', case when priced then earned_held else 0 end)
    from public.work_log where id = p_id);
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

grant execute on function public.save_daily_report, public.log_work, public.record_wbs_progress to authenticated;

alter publication supabase_realtime add table public.work_issues;
