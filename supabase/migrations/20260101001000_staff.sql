-- Who was on site, and what the staff (a project's supervisors and engineers) earn by it: check-ins, leave, payroll.

-- Tables ----------------------------------------------------------------------------------------
create table public.site_attendance (
  id text primary key,                         -- from the phone
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  work_date date not null,                     -- the UTC date of the check-in, by which the phone finds its row
  in_at timestamptz,
  out_at timestamptz,
  in_lat double precision,
  in_lng double precision,
  out_lat double precision,
  out_lng double precision,
  in_inside boolean,                           -- worked out here, from position and fence
  out_inside boolean,
  in_claimed boolean,                          -- what the phone said
  out_claimed boolean,
  in_photo text,                               -- "sb://attendance/<path>", or a file on the phone that took it
  out_photo text,
  unique (project_id, user_id, work_date)
);
create index on public.site_attendance (project_id, work_date);
create index on public.site_attendance (user_id);

create table public.staff_employment (
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  salary_type text not null check (salary_type in ('monthly', 'daily')),
  salary_amount numeric(14, 2) not null check (salary_amount >= 0),
  joined_on date,
  weekly_off smallint check (weekly_off between 0 and 6), -- 0 is Sunday
  active boolean not null default true,
  inactive_on date,                            -- the last day that can be paid
  updated_by uuid references public.profiles on delete set null,
  updated_at timestamptz not null default now(),
  primary key (project_id, user_id)
);
create index on public.staff_employment (user_id);
create index on public.staff_employment (updated_by);

-- The builder's marks only. Check-ins, weekly offs and leave write nothing here, so they never overwrite one.
create table public.staff_day_status (
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  work_date date not null,
  status text not null check (status in
    ('present', 'absent', 'half_day', 'paid_leave', 'leave', 'week_off', 'holiday')), -- "leave" is unpaid
  note text,
  marked_by uuid references public.profiles on delete set null,
  updated_at timestamptz not null default now(),
  primary key (project_id, user_id, work_date)
);
create index on public.staff_day_status (user_id);
create index on public.staff_day_status (marked_by);

create table public.leave_requests (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  from_date date not null,
  to_date date not null,
  leave_type text not null check (leave_type in ('casual', 'sick', 'unpaid', 'other')),
  reason text,
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected', 'cancelled')),
  decision_note text,
  decided_by uuid references public.profiles on delete set null,
  decided_at timestamptz,
  created_at timestamptz not null default now(),
  check (to_date >= from_date)
);
create index on public.leave_requests (project_id, created_at desc);
create index on public.leave_requests (user_id, project_id);
create index on public.leave_requests (decided_by);

create table public.salary_payments (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid references public.profiles on delete set null,
  period text not null check (period ~ '^\d{4}-\d{2}$'),
  amount numeric(14, 2) not null check (amount > 0),
  note text,
  paid_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.salary_payments (project_id, period);
create index on public.salary_payments (user_id);
create index on public.salary_payments (paid_by);

-- The terms of a month that was over and paid, in whole or part, when the terms were changed.
create table public.past_salaries (
  project_id uuid not null references public.projects on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  period text not null check (period ~ '^\d{4}-\d{2}$'),
  salary_type text not null check (salary_type in ('monthly', 'daily')),
  salary_amount numeric(14, 2) not null check (salary_amount >= 0),
  weekly_off smallint check (weekly_off between 0 and 6),
  primary key (project_id, user_id, period)
);
create index on public.past_salaries (user_id);

-- Row rules -------------------------------------------------------------------------------------
alter table public.site_attendance enable row level security;
alter table public.staff_employment enable row level security; -- these five are reached through procedures only
alter table public.staff_day_status enable row level security;
alter table public.leave_requests enable row level security;
alter table public.salary_payments enable row level security;
alter table public.past_salaries enable row level security;

grant select on public.site_attendance to authenticated;
create policy "people read their own check-ins" on public.site_attendance for select to authenticated
  using (user_id = (select auth.uid()) and (select private.is_active()));

create function private.owns_photo(path text) returns boolean
language sql stable security definer set search_path = ''
  return path ~ ('^' || auth.uid()::text || '/[\w-][\w.-]*$') and private.is_active();
create function private.sees_photo(path text) returns boolean
language sql stable security definer set search_path = '' return private.owns_photo(path) or private.is_app_admin() or exists (
  select from public.site_attendance
  where project_id in (select private.my_projects(array['builder'])) and 'sb://attendance/' || path in (in_photo, out_photo));
grant execute on function private.owns_photo, private.sees_photo to authenticated;

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('attendance', 'attendance', false, 10 * 1024 * 1024, array['image/jpeg']);
create policy "owners and their builders see check-in photos" on storage.objects for select to authenticated
  using (bucket_id = 'attendance' and (select private.sees_photo(name)));
create policy "people add their check-in photos" on storage.objects for insert to authenticated
  with check (bucket_id = 'attendance' and (select private.owns_photo(name)));
create policy "people replace their check-in photos" on storage.objects for update to authenticated
  using (bucket_id = 'attendance' and (select private.owns_photo(name)));

-- Triggers --------------------------------------------------------------------------------------
create trigger stamp_update before update on public.staff_employment
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.staff_day_status
  for each row execute function private.stamp_update();

create function private.is_staff(project uuid, person uuid) returns boolean
language sql stable security definer set search_path = '' return exists (
  select from public.project_members
  where project_id = project and user_id = person and status = 'active' and project_role in ('supervisor', 'engineer'));

-- Whoever leaves the staff stops earning that day, or his weekly offs would be paid for ever.
create function private.end_employment() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.staff_employment set active = false, inactive_on = private.today()
  where project_id = old.project_id and user_id = old.user_id and active and not private.is_staff(project_id, user_id);
  return null;
end $$;
create trigger end_employment after update on public.project_members
  for each row execute function private.end_employment();

-- Procedures: the fence, check-in and check-out -------------------------------------------------
create function private.check_position(lat double precision, lng double precision) returns void
language plpgsql set search_path = '' as $$
begin
  if (lat between -90 and 90 and lng between -180 and 180) is not true then
    perform private.fail('invalid', 'position');
  end if;
end $$;

create function public.set_project_geofence(p_project uuid, p_lat double precision, p_lng double precision, p_radius numeric)
returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock_as_builder(p_project);
  perform private.check_position(p_lat, p_lng);
  update public.projects set profile = profile || jsonb_build_object(
    'geo_fence', jsonb_build_object('lat', p_lat, 'lng', p_lng, 'radiusM', private.above_zero(p_radius, 'radius')))
  where id = p_project;
end $$;

-- By the great-circle distance, on an earth 12,742 km across. Without a fence everybody is outside.
create function private.inside_fence(project uuid, lat double precision, lng double precision) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(bool_or(12742000 * asin(least(1, sqrt(
    sind((inside_fence.lat - fence.lat) / 2) ^ 2
    + cosd(inside_fence.lat) * cosd(fence.lat) * sind((inside_fence.lng - fence.lng) / 2) ^ 2))) <= fence."radiusM"), false)
  from public.projects, jsonb_to_record(profile -> 'geo_fence') fence (lat double precision, lng double precision, "radiusM" numeric)
  where id = project and jsonb_typeof(profile -> 'geo_fence') = 'object'
$$;

-- First line of a check-in and a check-out; answers who is calling.
create function private.lock_for_shift(project uuid, lat double precision, lng double precision, photo text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(project,
    private.has_project_role(project, array['builder', 'supervisor', 'engineer', 'subcontractor']), 'people of the site only');
begin
  perform private.check_position(lat, lng);
  if not private.owns_photo(substring(photo from '^sb://attendance/(.*)')) then -- null for any other text
    perform private.fail('invalid', 'photo');
  end if;
  return caller;
end $$;

create function private.utc_today() returns date
language sql stable set search_path = '' return (now() at time zone 'UTC')::date;

create function public.check_in(
  p_id text, p_project uuid, p_lat double precision, p_lng double precision, p_inside boolean, p_photo text default null)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_for_shift(p_project, p_lat, p_lng, p_photo);
  shift public.site_attendance;
begin
  select * into shift from public.site_attendance
  where project_id = p_project and user_id = caller and work_date = private.utc_today();
  if shift.out_at is not null then
    perform private.fail('state', 'already checked out today');
  elsif shift.id is null then -- else a repeat after a lost answer
    insert into public.site_attendance (id, project_id, user_id, work_date, in_at, in_lat, in_lng, in_inside, in_claimed, in_photo)
    values (private.required(p_id, 'id'), p_project, caller, private.utc_today(), now(), p_lat, p_lng,
      private.inside_fence(p_project, p_lat, p_lng), p_inside, p_photo);
  end if;
end $$;

-- Reports carry the phone's day and a shift the UTC day, so a report of any day that the shift touches counts.
create function private.has_reported(shift public.site_attendance) returns boolean
language sql stable security definer set search_path = '' return exists (
  select from public.daily_reports
  join (values (shift.work_date), (private.site_day(shift.in_at)),
    (private.site_day(coalesce(shift.out_at, least(now(), shift.in_at + interval '24 hours'))))) touched (day) on day = report_date
  where project_id = shift.project_id and author_id = shift.user_id and verified);

create function public.check_out(
  p_project uuid, p_lat double precision, p_lng double precision, p_inside boolean, p_photo text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_for_shift(p_project, p_lat, p_lng, p_photo);
  shift public.site_attendance;
begin
  select * into shift from public.site_attendance -- a night shift began on the UTC day before
  where project_id = p_project and user_id = caller and in_at > now() - interval '24 hours' order by work_date desc limit 1;
  if shift.id is null or shift.out_at is not null then
    perform private.fail('state', 'no open check-in');
  elsif private.is_staff(p_project, caller) and not private.has_reported(shift) then
    raise exception 'DPR not submitted: submit the day''s report before checking out';
  end if;
  update public.site_attendance
  set out_at = now(), out_lat = p_lat, out_lng = p_lng, out_inside = private.inside_fence(p_project, p_lat, p_lng),
    out_claimed = p_inside, out_photo = p_photo
  where id = shift.id;
end $$;

create function public.get_attendance_summary(p_project uuid, p_date date default null) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_member(p_project), 'members only');
  return (
    select jsonb_build_object(
      'on_site', count(in_at) filter (where out_at is null), 'checked_in', count(in_at), 'checked_out', count(out_at))
    from public.site_attendance where project_id = p_project and work_date = coalesce(p_date, private.utc_today()));
end $$;

create function public.list_attendance(p_project uuid, p_date date default null)
returns table (
  id text, user_id uuid, user_name text, role text, in_at timestamptz, out_at timestamptz, minutes integer,
  dpr_done boolean, in_inside boolean, in_photo text, out_photo text)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  sees_all boolean := private.is_builder(p_project);
  sees_own boolean := private.is_staff(p_project, caller);
begin
  return query
    select a.id, a.user_id, p.full_name, coalesce(m.project_role, 'builder'), a.in_at, a.out_at,
      floor(extract(epoch from coalesce(a.out_at, now()) - a.in_at) / 60)::integer,
      private.has_reported(a), a.in_inside, a.in_photo, a.out_photo
    from public.site_attendance a
    join public.profiles p on p.id = a.user_id
    left join public.project_members m on m.project_id = a.project_id and m.user_id = a.user_id
    where a.project_id = p_project and a.work_date = coalesce(p_date, private.utc_today())
      and (sees_all or sees_own and a.user_id = caller)
    order by a.in_at, a.id;
end $$;
comment on function public.list_attendance is 'nullable: user_name, in_at, out_at, minutes, in_inside, in_photo, out_photo';

-- Procedures: staff and their days --------------------------------------------------------------
-- Each day with its status, both ends included. The first that applies: the builder's mark, a check-in, the weekly off,
-- an approved leave. Else null.
create function private.staff_days(project uuid, person uuid, first date, last date) returns table (day date, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
    select d.day, coalesce(
      (select mark.status from public.staff_day_status mark where project_id = project and user_id = person and work_date = d.day),
      case
        when d.day < e.joined_on then null
        when exists (select from public.site_attendance where project_id = project and user_id = person
                     and work_date between d.day - 1 and d.day and private.site_day(in_at) = d.day) then 'present'
        when extract(dow from d.day) = case when past.period is null then e.weekly_off else past.weekly_off end
          and d.day between coalesce(e.joined_on, private.site_day(m.created_at)) and coalesce(e.inactive_on, d.day) then 'week_off'
        else (select case leave_type when 'unpaid' then 'leave' else 'paid_leave' end from public.leave_requests l
              where project_id = project and user_id = person and l.status = 'approved' and d.day between from_date and to_date
              order by decided_at desc, id limit 1)
      end)
    from public.project_members m left join public.staff_employment e using (project_id, user_id)
    cross join lateral (select first + n as day from generate_series(0, last - first) n) d
    left join public.past_salaries past on (past.project_id, past.user_id, past.period) = (project, person, to_char(d.day, 'YYYY-MM'))
    where m.project_id = project and m.user_id = person;
end $$;
create function private.staff_day(project uuid, person uuid, day date) returns text
language sql stable security definer set search_path = '' return (select status from private.staff_days(project, person, day, day));

create function private.require_staff(project uuid, person uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_staff(project, person) then
    perform private.fail('invalid', 'not a supervisor or engineer of this project');
  end if;
end $$;

create function private.check_span(first date, last date) returns void
language plpgsql set search_path = '' as $$
begin
  if private.required_day(last) - private.required_day(first) not between 0 and 365 then
    perform private.fail('invalid', 'dates');
  end if;
end $$;

create function public.list_staff(p_project uuid, p_date date default null)
returns table (
  user_id uuid, full_name text, email text, project_role text, has_employment boolean, salary_type text,
  salary_amount numeric, joined_on date, weekly_off smallint, active boolean, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_builder(p_project), 'builders only');
  return query
    select m.user_id, p.full_name, p.email, m.project_role, e.user_id is not null, coalesce(e.salary_type, 'monthly'),
      coalesce(e.salary_amount, 0), case when e.user_id is null then private.site_day(m.created_at) else e.joined_on end,
      e.weekly_off, coalesce(e.active, true), private.staff_day(p_project, m.user_id, coalesce(p_date, private.today()))
    from public.project_members m
    join public.profiles p on p.id = m.user_id
    left join public.staff_employment e on e.project_id = m.project_id and e.user_id = m.user_id
    where m.project_id = p_project and private.is_staff(p_project, m.user_id)
    order by lower(coalesce(p.full_name, p.email)), m.user_id;
end $$;
comment on function public.list_staff is 'nullable: full_name, email, joined_on, weekly_off, status';

create function public.set_staff_employment(
  p_project uuid, p_user uuid, p_salary_type text, p_salary_amount numeric, p_joined_on date default null,
  p_weekly_off int default null, p_active boolean default true) returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
begin
  perform private.require_staff(p_project, p_user);
  -- Else a raise or a new weekly off would put every paid month back on the list, for the difference.
  insert into public.past_salaries (project_id, user_id, period, salary_type, salary_amount, weekly_off)
  select distinct project_id, user_id, period, salary_type, salary_amount, weekly_off
  from public.staff_employment join public.salary_payments using (project_id, user_id)
  where project_id = p_project and user_id = p_user and period < to_char(private.today(), 'YYYY-MM')
  on conflict do nothing;

  insert into public.staff_employment as terms (
    project_id, user_id, salary_type, salary_amount, joined_on, weekly_off, active, inactive_on, updated_by)
  values (p_project, p_user, private.one_of(p_salary_type, array['monthly', 'daily'], 'salary type'),
    private.number(p_salary_amount, 'salary'), case when p_joined_on is not null then private.required_day(p_joined_on) end,
    private.number_or_null(p_weekly_off, 'weekly off', 6), p_active is not false,
    case when not p_active then private.today() end, caller)
  on conflict (project_id, user_id) do update
  set salary_type = excluded.salary_type, salary_amount = excluded.salary_amount, joined_on = excluded.joined_on,
    weekly_off = excluded.weekly_off, active = excluded.active, updated_by = caller,
    inactive_on = case when not excluded.active then coalesce(terms.inactive_on, excluded.inactive_on) end;
end $$;

-- A class has a procedure of this name too. They are told apart by their parameters' names and number: share no name.
create function public.mark_attendance(
  p_project uuid, p_user uuid, p_date date, p_status text, p_note text default null, p_unmarked boolean default false)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
begin
  perform private.require_staff(p_project, p_user);
  if private.required_day(p_date) > private.today() then
    perform private.fail('invalid', 'date');
  elsif p_unmarked and private.staff_day(p_project, p_user, p_date) is not null then -- he has a status by now
    return;
  end if;
  insert into public.staff_day_status (project_id, user_id, work_date, status, note, marked_by)
  values (p_project, p_user, p_date,
    private.one_of(p_status, array['present', 'absent', 'half_day', 'paid_leave', 'leave', 'week_off', 'holiday'], 'status'),
    private.trimmed(p_note), caller)
  on conflict (project_id, user_id, work_date) do update set status = excluded.status, note = excluded.note, marked_by = caller;
end $$;

create function public.list_attendance_range(p_project uuid, p_user uuid, p_from date, p_to date)
returns table (work_date date, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(
    private.is_builder(p_project) or p_user = auth.uid() and private.is_staff(p_project, p_user), 'builders only');
  perform private.check_span(p_from, p_to);
  return query
    select s.day, s.status from private.staff_days(p_project, p_user, p_from, least(p_to, private.today())) s
    where s.status is not null order by 1;
end $$;

-- Procedures: leave -----------------------------------------------------------------------------
-- "10 Mar – 12 Mar · sick"
create function private.leave_text(request public.leave_requests) returns text
language sql stable set search_path = '' return concat_ws(' – ',
  to_char(request.from_date, 'FMDD Mon'), to_char(nullif(request.to_date, request.from_date), 'FMDD Mon'))
  || ' · ' || request.leave_type;

create function public.request_leave_v2(
  p_project uuid, p_from date, p_to date, p_type text default 'casual', p_reason text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_staff(p_project, auth.uid()), 'supervisors and engineers only');
  request public.leave_requests;
begin
  perform private.check_span(p_from, p_to);
  select * into request from public.leave_requests
  where project_id = p_project and user_id = caller and status in ('pending', 'approved')
    and (from_date, to_date, leave_type) = (p_from, p_to, p_type) and reason is not distinct from private.trimmed(p_reason);
  if found then -- a repeat after a lost answer
    return jsonb_build_object('id', request.id, 'notification_ids', '[]'::jsonb);
  end if;

  insert into public.leave_requests (project_id, user_id, from_date, to_date, leave_type, reason)
  values (p_project, caller, p_from, p_to,
    private.one_of(p_type, array['casual', 'sick', 'unpaid', 'other'], 'leave type'), private.trimmed(p_reason))
  returning * into request;
  return jsonb_build_object('id', request.id, 'notification_ids', private.notify_roles(
    p_project, array['builder'], 'Leave request', concat_ws(': ', private.my_name(), private.leave_text(request)),
    private.project_route(p_project, 'staff?tab=leaves')));
end $$;

create function public.decide_leave_v2(p_leave uuid, p_approve boolean, p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder((select project_id from public.leave_requests where id = p_leave));
  request public.leave_requests;
begin
  update public.leave_requests
  set status = private.required(case p_approve when true then 'approved' when false then 'rejected' end, 'decision'),
    decision_note = private.trimmed(p_note), decided_by = caller, decided_at = now()
  where id = p_leave and status = 'pending' returning * into request;
  if not found then
    perform private.fail('state', 'already decided');
  end if;
  return jsonb_build_object('notification_ids', array_remove(array[private.notify(
    request.user_id, 'Leave ' || request.status, concat_ws(' · ', private.leave_text(request), request.decision_note),
    private.project_route(request.project_id, 'attendance'))], null));
end $$;

-- The names that older phones call.
create function public.request_leave(
  p_project uuid, p_from date, p_to date, p_type text default 'casual', p_reason text default null) returns uuid
language sql set search_path = '' return (public.request_leave_v2(p_project, p_from, p_to, p_type, p_reason) ->> 'id')::uuid;
create function public.decide_leave(p_leave uuid, p_approve boolean, p_note text default null) returns void
language plpgsql set search_path = '' as $$
begin
  perform public.decide_leave_v2(p_leave, p_approve, p_note);
end $$;

create function public.cancel_leave(p_leave uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(
    exists (select from public.leave_requests where id = p_leave and user_id = auth.uid()), 'own requests only');
  update public.leave_requests set status = 'cancelled' where id = p_leave and status in ('pending', 'cancelled');
  if not found then
    perform private.fail('state', 'already decided');
  end if;
end $$;

create function public.list_leave_requests(
  p_project uuid, p_status text default null, p_limit integer default null, p_offset integer default 0)
returns table (
  id uuid, user_name text, from_date date, to_date date, leave_type text, reason text, status text, decision_note text)
language plpgsql stable security definer set search_path = '' as $$
declare
  caller uuid := private.require_active();
  sees_all boolean := private.is_builder(p_project);
  sees_own boolean := private.is_staff(p_project, caller);
begin
  return query
    select r.id, p.full_name, r.from_date, r.to_date, r.leave_type, r.reason, r.status, r.decision_note
    from public.leave_requests r join public.profiles p on p.id = r.user_id
    where r.project_id = p_project and (sees_all or sees_own and r.user_id = caller) and (p_status is null or r.status = p_status)
    order by r.created_at desc, r.id limit p_limit offset p_offset;
end $$;
comment on function public.list_leave_requests is 'nullable: user_name, reason, decision_note';

-- Procedures: payroll ---------------------------------------------------------------------------
create function public.get_payroll(p_project uuid, p_month text)
returns table (
  user_id uuid, full_name text, salary_type text, salary_amount numeric, computed_amount numeric, payable_days numeric,
  present_days integer, half_days integer, paid_leaves integer, week_offs integer, holidays integer, unpaid_days integer,
  paid_amount numeric)
language plpgsql stable security definer set search_path = '' as $$
declare
  first_day date;
  last_day date;
begin
  perform private.require(private.is_builder(p_project), 'builders only');
  if (p_month ~ '^[1-9]\d{3}-(0[1-9]|1[0-2])$') is not true then
    perform private.fail('invalid', 'month');
  end if;
  first_day := (p_month || '-01')::date;
  last_day := (first_day + interval '1 month')::date - 1;
  return query
    select e.user_id, p.full_name, salary.type, salary.amount,
      round(salary.amount * days.payable / case salary.type when 'monthly' then last_day - first_day + 1 else 1 end, 2),
      days.*, paid.total
    from public.staff_employment e
    join public.profiles p on p.id = e.user_id
    left join public.past_salaries past on past.project_id = p_project and past.user_id = e.user_id and past.period = p_month
    cross join lateral (
      select coalesce(past.salary_type, e.salary_type) as type, coalesce(past.salary_amount, e.salary_amount) as amount) salary
    cross join lateral (
      select count(*) filter (where status in ('present', 'paid_leave', 'week_off', 'holiday'))
          + 0.5 * count(*) filter (where status = 'half_day') as payable,
        count(*) filter (where status = 'present')::integer,
        count(*) filter (where status = 'half_day')::integer,
        count(*) filter (where status = 'paid_leave')::integer,
        count(*) filter (where status = 'week_off')::integer,
        count(*) filter (where status = 'holiday')::integer,
        count(*) filter (where status in ('absent', 'leave'))::integer
      from private.staff_days(p_project, e.user_id, greatest(first_day, e.joined_on), least(last_day, e.inactive_on, private.today()))) days
    cross join lateral (
      select coalesce(sum(s.amount), 0) as total from public.salary_payments s
      where s.project_id = p_project and s.user_id = e.user_id and s.period = p_month) paid
    -- Who has left stays for the months that he worked, so that his last wages can be paid.
    where e.project_id = p_project and (e.salary_amount > 0 and (e.active or days.payable > 0) or paid.total > 0)
    order by lower(p.full_name), e.user_id;
end $$;
comment on function public.get_payroll is 'nullable: full_name';

create function public.pay_salary(p_project uuid, p_user uuid, p_period text, p_amount numeric, p_note text default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
  paid numeric := private.above_zero(round(p_amount, 2), 'amount');
  due numeric;
  person text;
  payment uuid;
begin
  select computed_amount - paid_amount, full_name into due, person
  from public.get_payroll(p_project, p_period) where user_id = p_user;
  if not found then
    perform private.fail('invalid', 'not on the payroll');
  elsif paid > due + 1 then -- the 1 allows for paying whole rupees
    perform private.fail('state', 'already paid');
  end if;
  insert into public.salary_payments (project_id, user_id, period, amount, note, paid_by)
  values (p_project, p_user, p_period, paid, private.trimmed(p_note), caller) returning id into payment;
  perform private.book_ledger(p_project, 'salary', payment::text, 'expense', paid, 'Salary', person, private.today());
  return jsonb_build_object('id', payment);
end $$;

-- Grants ----------------------------------------------------------------------------------------
grant execute on function
  public.set_project_geofence, public.check_in, public.check_out, public.get_attendance_summary, public.list_attendance,
  public.list_staff, public.set_staff_employment, public.mark_attendance(uuid, uuid, date, text, text, boolean),
  public.list_attendance_range, public.request_leave_v2, public.decide_leave_v2, public.request_leave, public.decide_leave,
  public.cancel_leave, public.list_leave_requests, public.get_payroll, public.pay_salary
  to authenticated;
