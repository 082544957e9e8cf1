-- Who works on site: the gangs' head counts, and each sub-contractor's order with its account, bills and instructions.
-- Rates are private between the two sides: the site team reads every order, a sub-contractor his own, nobody else any.

-- Tables ----------------------------------------------------------------------------------------
-- One row is one work order, and one gang.
create table public.project_subcontractors (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  name text,
  email text,                                    -- lower case; links the order when its owner joins
  subcontractor_user_id uuid references public.profiles on delete set null,
  scope_of_work text,
  rate numeric(14, 2) check (rate > 0),
  rate_basis text check (rate_basis in ('per_sqft', 'per_sqm', 'per_cum', 'per_rmt', 'per_unit', 'per_day', 'lumpsum')),
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  planned_crew jsonb,                            -- {mason, maleHelper, femaleHelper, others}
  planned_days numeric check (planned_days >= 0), -- 0: none
  accepted_by_sub boolean not null default false,
  accepted_at timestamptz,
  accepted_terms jsonb,                          -- terms and plan as they were last accepted
  status text not null default 'active' check (status in ('active', 'removed')),
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.project_subcontractors (project_id);
create index on public.project_subcontractors (subcontractor_user_id);
create index on public.project_subcontractors (wbs_node_id);
create index on public.project_subcontractors (created_by);

-- A day may hold several rows of one gang: readers add them up.
create table public.labour_attendance (
  id text primary key,                           -- from the phone
  project_id uuid not null references public.projects on delete cascade,
  work_date date not null,                       -- the phone's local day
  subcontractor_id uuid references public.project_subcontractors on delete set null, -- null: the general gang
  skilled integer not null default 0 check (skilled >= 0),
  unskilled integer not null default 0 check (unskilled >= 0),
  mason integer not null default 0 check (mason >= 0),
  others integer not null default 0 check (others >= 0),
  notes text,
  status text not null check (status in ('approved', 'pending', 'rejected')),
  created_by uuid references public.profiles on delete set null,
  decided_by uuid references public.profiles on delete set null,
  decided_at timestamptz,
  created_at timestamptz not null default now()
);
create index on public.labour_attendance (project_id, work_date desc);
create index on public.labour_attendance (subcontractor_id, work_date desc);
create index on public.labour_attendance (created_by);
create index on public.labour_attendance (decided_by);

create table public.subcontractor_bills (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  subcontractor_id uuid not null references public.project_subcontractors on delete cascade,
  amount numeric(14, 2) not null check (amount > 0),
  basis text not null default 'work',
  qty numeric check (qty > 0),                   -- in the plan node's unit; man-days of an order paid by the day
  claimed_qty numeric not null default 0,        -- the verified work that it claims, as `new_claim` told it when it was raised,
  claimed_value numeric not null default 0,      -- and what that was worth: a new rate changes neither
  period_from date,
  period_to date,
  attendance_ref text,
  note text,
  excess text check (excess in ('', 'qty', 'amount')), -- as `check_bills` last told it; null while it waits
  status text not null default 'raised' check (status in ('raised', 'approved', 'rejected', 'paid')),
  raised_by uuid references public.profiles on delete set null,
  decided_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.subcontractor_bills (project_id, created_at desc);
create index on public.subcontractor_bills (subcontractor_id);
create index on public.subcontractor_bills (raised_by);
create index on public.subcontractor_bills (decided_by);

create table public.subcontractor_payments (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  subcontractor_id uuid not null references public.project_subcontractors on delete cascade,
  kind text not null check (kind in ('advance', 'payment', 'deduction')),
  amount numeric(14, 2) not null check (amount > 0),
  paid_on date not null,
  note text,
  bill_id uuid references public.subcontractor_bills on delete cascade, -- of a row that paying a bill made
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.subcontractor_payments (project_id);
create index on public.subcontractor_payments (subcontractor_id);
create index on public.subcontractor_payments (bill_id);
create index on public.subcontractor_payments (created_by);

create table public.work_instructions (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  subcontractor_id uuid references public.project_subcontractors on delete cascade,
  work_log_id text references public.work_log on delete set null,
  instruction text not null check (btrim(instruction) <> ''),
  given_by uuid references public.profiles on delete set null,
  giver_role text,
  status text not null default 'open' check (status in ('open', 'done')),
  done_by uuid references public.profiles on delete set null,
  done_at timestamptz,
  done_note text,
  created_at timestamptz not null default now()
);
create index on public.work_instructions (project_id, created_at desc);
create index on public.work_instructions (subcontractor_id);
create index on public.work_instructions (work_log_id);
create index on public.work_instructions (given_by);
create index on public.work_instructions (done_by);

-- Row rules -------------------------------------------------------------------------------------
alter table public.labour_attendance enable row level security;
-- Reached through procedures only.
alter table public.project_subcontractors enable row level security;
alter table public.subcontractor_bills enable row level security;
alter table public.subcontractor_payments enable row level security;
alter table public.work_instructions enable row level security;

grant select on public.labour_attendance to authenticated;

create policy "members read the head counts" on public.labour_attendance for select to authenticated
  using (project_id in (select private.my_projects()));

-- Whose order it is -----------------------------------------------------------------------------
-- Gives a project's orders to the sub-contractors among its members whose confirmed address they name.
create function private.link_orders(project uuid) returns void
language sql security definer set search_path = '' as $$
  update public.project_subcontractors o set subcontractor_user_id = m.user_id
  from public.project_members m join auth.users u on u.id = m.user_id
  where o.project_id = project and o.subcontractor_user_id is null
    and m.project_id = project and m.status = 'active' and m.project_role = 'subcontractor'
    and u.email_confirmed_at is not null and lower(u.email) = o.email
$$;

create function private.link_new_subcontractor() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.link_orders(new.project_id);
  return null;
end $$;
create trigger link_new_subcontractor after insert or update of status, project_role on public.project_members
  for each row when (new.status = 'active' and new.project_role = 'subcontractor')
  execute function private.link_new_subcontractor();

create function private.is_own_order(o public.project_subcontractors) returns boolean
language sql stable security definer set search_path = ''
  return coalesce(o.subcontractor_user_id = auth.uid() and private.project_role(o.project_id) = 'subcontractor', false);

create function private.sees_order(o public.project_subcontractors) returns boolean
language sql stable security definer set search_path = '' return private.is_site_team(o.project_id) or private.is_own_order(o);

-- `sees_order`, asked once for all of a project: for lists of what belongs to orders.
create function private.seen_orders(project uuid) returns uuid[]
language sql stable security definer set search_path = ''
  return array(select id from public.project_subcontractors where project_id = project and ((select private.is_site_team(project))
    or subcontractor_user_id = (select auth.uid()) and (select private.project_role(project)) = 'subcontractor'));

-- The order of this id in this project, or in whichever it lies. Null gives a row of nulls, in which nobody has a right.
create function private.work_order(wanted uuid, project uuid default null) returns public.project_subcontractors
language plpgsql stable security definer set search_path = '' as $$
declare
  o public.project_subcontractors;
begin
  perform private.require_active();
  select * into o from public.project_subcontractors
  where id = wanted and project_id = coalesce(project, project_id) and status = 'active';
  perform private.require(found or wanted is null, 'work order');
  return o;
end $$;

-- Somebody who has left the project hears no more of it.
create function private.notify_subcontractor(o public.project_subcontractors, title text, body text, push boolean default false)
returns uuid
language sql security definer set search_path = '' as $$
  select private.notify(user_id, title, body, private.project_route(project_id, 'subcontractor'), push)
  from public.project_members where project_id = o.project_id and user_id = o.subcontractor_user_id and status = 'active'
$$;

-- Procedures: gangs -----------------------------------------------------------------------------
-- A sub-contractor books his counts on a row of this list, so he gets no other's.
create function public.list_subcontractors(p_project uuid)
returns table (id uuid, name text, user_name text, scope_of_work text, rate numeric, rate_basis text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select o.id, o.name, p.full_name, o.scope_of_work, case when priced then o.rate end, case when priced then o.rate_basis end
    from public.project_subcontractors o
    left join public.profiles p on p.id = o.subcontractor_user_id
    cross join lateral (select private.is_management(p_project) or private.is_own_order(o) as priced) _
    where o.project_id = p_project and o.status = 'active' and (priced or private.project_role(p_project) <> 'subcontractor')
    order by o.created_at, o.id;
end $$;
comment on function public.list_subcontractors is 'nullable: name, user_name, scope_of_work, rate, rate_basis';

create function private.rate_basis(basis text) returns text
language sql set search_path = '' return case when basis is not null then
  private.one_of(basis, array['per_sqft', 'per_sqm', 'per_cum', 'per_rmt', 'per_unit', 'per_day', 'lumpsum'], 'rate basis') end;
create function private.rate_or_null(rate numeric) returns numeric
language sql set search_path = '' return case when rate is not null then private.above_zero(round(rate, 2), 'rate') end;

create function public.add_subcontractor(
  p_project uuid, p_name text, p_email text default null, p_scope text default null, p_rate numeric default null,
  p_basis text default null, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_management(p_project), 'management only');
  address text := lower(private.trimmed(p_email));
  org uuid := (select org_id from public.projects where id = p_project);
  person uuid := private.find_person(org, address, null);
  added uuid := coalesce(p_id, gen_random_uuid());
  invitation public.invitations;
begin
  if exists (select from public.project_subcontractors where id = p_id and project_id = p_project and created_by = caller) then
    return jsonb_build_object('id', p_id, 'notification_id', null); -- sent again after a lost answer
  elsif address !~ '^[^[:space:][:cntrl:]@]+@[^[:space:][:cntrl:]@]+$' then
    perform private.fail('invalid', 'e-mail');
  end if;
  insert into public.project_subcontractors (id, project_id, name, email, scope_of_work, rate, rate_basis, created_by)
  values (added, p_project, private.required(p_name, 'name'), address, private.trimmed(p_scope),
    private.rate_or_null(p_rate), private.rate_basis(p_basis), caller);
  perform private.link_orders(p_project);

  if address is not null
    and not exists (select from public.project_members where project_id = p_project and user_id = person and status = 'active')
    and not exists (select from public.invitations
                    where project_id = p_project and email = address and status = 'pending' and expires_at > now()) then
    perform private.require_active_org(org);
    insert into public.invitations (project_id, org_id, invited_role, email, invited_by)
    values (p_project, org, 'subcontractor', address, caller) returning * into invitation;
  end if;
  return jsonb_build_object('id', added, 'notification_id', private.notify_invited(invitation, person));
end $$;

create function private.heads(gang public.labour_attendance) returns integer
language sql immutable set search_path = '' return gang.skilled + gang.unskilled + gang.mason + gang.others;
create function private.whole_heads(typed numeric) returns integer
language sql set search_path = '' return floor(private.number(coalesce(typed, 0), 'head count', 100000));
create function private.count_text(gang public.labour_attendance) returns text
language sql stable set search_path = ''
  return format('%s · %s workers', to_char(gang.work_date, 'FMDD Mon YYYY'), private.heads(gang));

-- A known id replaces the counts that are sent. Without an id, the general gang's count of that day is meant, whoever began
-- it. A sub-contractor's counts wait for approval.
create function public.save_labour_attendance(
  p_project uuid, p_date date, p_subcontractor_id uuid default null, p_skilled numeric default null,
  p_unskilled numeric default null, p_mason numeric default null, p_others numeric default null, p_notes text default null,
  p_id text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  o public.project_subcontractors := private.work_order(p_subcontractor_id, p_project);
  manages boolean := private.is_management(p_project);
  caller uuid := private.lock_project(p_project, manages or case private.project_role(p_project)
    when 'engineer' then o.id is null
    when 'subcontractor' then private.is_own_order(o) or o.id is null and not exists (select from public.list_subcontractors(p_project))
    else false end, 'not your gang');
  entry text := coalesce(p_id, (
    select id from public.labour_attendance
    where project_id = p_project and work_date = p_date and o.id is null and subcontractor_id is null and status = 'approved'
    order by created_at desc, id limit 1), gen_random_uuid()::text);
  known boolean := exists (select from public.labour_attendance where id = entry);
  saved public.labour_attendance;
begin
  perform private.required(entry, 'id');
  if not private.is_site_team(p_project) then -- somebody else decides on his count, perhaps before it is sent again
    select * into saved from public.labour_attendance
    where id = p_id and project_id = p_project and created_by = caller and status <> 'pending';
    if private.sent_before(saved.status) then
      return jsonb_build_object('id', p_id, 'status', saved.status, 'notification_ids', '[]'::jsonb);
    end if;
  end if;
  insert into public.labour_attendance as a
    (id, project_id, work_date, subcontractor_id, skilled, unskilled, mason, others, notes, status, created_by)
  values (entry, p_project, private.required_day(p_date), o.id, private.whole_heads(p_skilled), private.whole_heads(p_unskilled),
    private.whole_heads(p_mason), private.whole_heads(p_others), private.trimmed(p_notes),
    case when private.is_site_team(p_project) then 'approved' else 'pending' end, caller)
  on conflict (id) do update set (skilled, unskilled, mason, others, notes, status) =
    (coalesce(floor(p_skilled), a.skilled), coalesce(floor(p_unskilled), a.unskilled), coalesce(floor(p_mason), a.mason),
      coalesce(floor(p_others), a.others), coalesce(excluded.notes, a.notes), excluded.status)
  where (a.project_id, a.work_date, a.subcontractor_id) is not distinct from (p_project, p_date, o.id)
    and (manages or a.status = excluded.status and (a.status = 'approved' or a.created_by = caller))
  returning * into saved;
  perform private.require(found, 'head count');

  return jsonb_build_object('id', entry, 'status', saved.status, 'notification_ids',
    case when known or saved.status <> 'pending' then '[]' else private.notify_roles(p_project, array['builder', 'supervisor'],
      'Labour count to approve', concat_ws(' · ', coalesce(o.name, private.my_name()), private.count_text(saved)),
      private.project_route(p_project, 'labour')) end);
end $$;

-- The heads: those that the caller saw.
create function public.decide_labour_attendance(
  p_id text, p_approve boolean, p_skilled integer default null, p_unskilled integer default null, p_mason integer default null,
  p_others integer default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.labour_attendance where id = p_id);
  caller uuid := private.lock_project(project, private.is_management(project), 'management only');
  verdict text := private.required(case p_approve when true then 'approved' when false then 'rejected' end, 'decision');
  decided public.labour_attendance;
begin
  update public.labour_attendance set status = verdict, decided_by = caller, decided_at = now()
  where id = p_id and status = 'pending' returning * into decided;
  if not found then
    perform private.fail('state', 'already decided');
  elsif (decided.skilled, decided.unskilled, decided.mason, decided.others) <> (p_skilled, p_unskilled, p_mason, p_others) then
    perform private.fail('state', 'the count has changed');
  end if;
  return jsonb_build_object('notification_ids', array_remove(array[private.notify(
    decided.created_by, 'Labour count ' || verdict, private.count_text(decided), private.project_route(project, 'labour'))], null));
end $$;

create function public.get_day_headcount(p_project uuid, p_date date default null) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  day date := coalesce(p_date, private.today());
begin
  perform private.require(private.is_site_team(p_project) or private.is_client(p_project), 'site team and client only');
  return (
    select jsonb_build_object(
      'staff_present', (
        select count(*) from public.project_members m
        where m.project_id = p_project and private.is_staff(p_project, m.user_id)
          and private.staff_day(p_project, m.user_id, day) in ('present', 'half_day')),
      'skilled', coalesce(sum(a.skilled), 0), 'unskilled', coalesce(sum(a.unskilled), 0),
      'mason', coalesce(sum(a.mason), 0), 'others', coalesce(sum(a.others), 0), 'gang_total', coalesce(sum(private.heads(a)), 0))
    from public.labour_attendance a where a.project_id = p_project and a.work_date = day and a.status = 'approved');
end $$;

-- The approved counts of each order's newest days, from which its pace is told.
create function public.list_recent_crews(p_project uuid, p_days integer) returns setof public.labour_attendance
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select a.* from unnest(private.seen_orders(p_project)) gang cross join lateral (
      select distinct work_date from public.labour_attendance
      where subcontractor_id = gang and status = 'approved' order by work_date desc limit p_days) newest
    join public.labour_attendance a on a.subcontractor_id = gang and a.work_date = newest.work_date and a.status = 'approved'
    order by a.work_date desc, a.id;
end $$;

-- The account of an order -----------------------------------------------------------------------
-- - A gang that is alone on its item has earned all the verified work there, at the present rate.
-- - The work log doesn't say which of several gangs did what: each has earned what its bills claim, as far as that is verified, the
--   oldest bill first. What no bill has claimed is then nobody's.
-- - A bill claims the quantity that its amount pays for. Paying it hands over what is due, not again what advances have covered.
--
-- At a rate of 10:                                        earned   received   due
--   a gang alone has done 100 units                         1000          0  1000
--   it gets an advance of 300                               1000        300   700
--   its bill of 1000 claims the 100, and is paid with 700   1000       1000     0
--   another joins, 60 units are done, and it bills 400       400          0   400   20 units are nobody's
--
-- What is asked for each order of a list is plpgsql, which keeps its query plans: an SQL function is planned at every call.

-- How many units of a rate make one unit of the plan: 1 unless both measure the same thing.
create function private.rate_units(basis text, plan_unit text) returns numeric
language plpgsql immutable set search_path = '' as $$
begin
  return coalesce((
    select size from (values
      ('per_sqft', '{sqm, m2, m²}'::text[], 10.7639),
      ('per_sqm', '{sqft, sft, ft2, ft²}', 1 / 10.7639),
      ('per_cum', '{cft, cuft, ft3, ft³}', 1 / 35.3147),
      ('per_rmt', '{rft, ft}', 0.3048)) _ (rated, units, size)
    where rated = basis and translate(lower(plan_unit), '. ', '') = any (units)), 1);
end $$;

-- What a quantity is worth: of the order's plan node, or of man-days where it is paid by the day. Not rounded.
create function private.order_value(o public.project_subcontractors, qty numeric) returns numeric
language plpgsql stable security definer set search_path = '' as $$
declare
  n public.project_wbs_nodes;
begin
  select * into n from public.project_wbs_nodes where id = o.wbs_node_id;
  return coalesce(o.rate * case
    when o.rate_basis is distinct from 'lumpsum' then qty * private.rate_units(o.rate_basis, n.qty_unit)
    when n.total_qty > 0 then least(1, qty / n.total_qty) end, 0);
end $$;

create function private.mandays(o public.project_subcontractors) returns numeric
language sql stable security definer set search_path = '' return (
  select coalesce(sum(skilled + unskilled + mason + others), 0) -- not `heads`: a call for each of years of rows
  from public.labour_attendance where subcontractor_id = o.id and status = 'approved');

-- What an order's rate pays for.
create function private.verified_qty(o public.project_subcontractors) returns numeric
language sql stable security definer set search_path = '' return case o.rate_basis when 'per_day' then private.mandays(o)
  else coalesce((select qty_done - qty_held from public.project_wbs_nodes where id = o.wbs_node_id), 0) end;

-- Man-days are each gang's own. A gang that was removed still counts: some of the work is its own.
create function private.is_alone(o public.project_subcontractors) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return o.rate_basis is not distinct from 'per_day'
    or not exists (select from public.project_subcontractors other where other.wbs_node_id = o.wbs_node_id and other.id <> o.id);
end $$;

-- What a unit of an order's work is worth. Null where nothing tells: without a rate, and where others do a part of a lump sum's item.
create function private.unit_value(o public.project_subcontractors) returns numeric
language plpgsql stable security definer set search_path = '' as $$
begin
  return case when o.rate_basis is distinct from 'lumpsum' or private.is_alone(o) then nullif(private.order_value(o, 1), 0) end;
end $$;

-- The bills on each order's work, its `own` and those of other gangs. `left_qty`: the verified work that the bills before it have left. One
-- that claims no quantity, but a new rate for work that was billed before, is earned at once.
create view private.bills_on_work as
  select *, claimed_value * least(1, left_qty / nullif(claimed_qty, 0)) as earned from (
    select o.id as order_id, gang.id = o.id as own, b.id, b.excess, b.amount, b.qty, b.claimed_qty, b.claimed_value,
      greatest(0, verified - coalesce(sum(b.claimed_qty) over earlier, 0)) as left_qty,
      coalesce(sum(b.amount) filter (where gang.id = o.id) over earlier, 0) as billed_before
    from public.project_subcontractors o join public.project_subcontractors gang on gang.id = o.id
      or gang.wbs_node_id = o.wbs_node_id and ('per_day' in (gang.rate_basis, o.rate_basis)) is not true
    cross join lateral (select private.verified_qty(o) as verified offset 0) _ -- `offset 0`: once for a gang, not for each of its bills
    join public.subcontractor_bills b on b.subcontractor_id = gang.id and b.status <> 'rejected'
    window earlier as (partition by o.id order by b.created_at, b.id rows between unbounded preceding and 1 preceding)) _;

-- `verified_value`: what the gang has earned. What no bill has claimed is its `unbilled_qty` if it is alone, or else the `shared_qty`.
create function private.order_account(o public.project_subcontractors,
  out verified_value numeric, out advance_total numeric, out payment_total numeric, out deduction_total numeric,
  out balance_due numeric, out billed_total numeric, out suggested_bill numeric, out unbilled_qty numeric, out shared_qty numeric,
  out mandays numeric)
language plpgsql stable security definer set search_path = '' as $$
declare
  verified numeric := private.verified_qty(o);
begin
  mandays := private.mandays(o);
  select coalesce(sum(amount) filter (where kind = 'advance'), 0), coalesce(sum(amount) filter (where kind = 'payment'), 0),
    coalesce(sum(amount) filter (where kind = 'deduction'), 0)
  into advance_total, payment_total, deduction_total from public.subcontractor_payments where subcontractor_id = o.id;

  if private.is_alone(o) then
    verified_value := private.order_value(o, verified);
    select coalesce(sum(amount), 0), greatest(0, verified - coalesce(sum(claimed_qty), 0)) into billed_total, unbilled_qty
    from public.subcontractor_bills where subcontractor_id = o.id and status <> 'rejected';
  else
    unbilled_qty := 0;
    select coalesce(sum(amount) filter (where own), 0), coalesce(sum(earned) filter (where own), 0),
      greatest(0, verified - coalesce(sum(claimed_qty), 0))
    into billed_total, verified_value, shared_qty from private.bills_on_work where order_id = o.id;
    if o.rate_basis = 'lumpsum' then -- nobody measures its part: it is earned as the whole item goes on
      verified_value := least(verified_value, private.order_value(o, verified));
    elsif shared_qty < 1 / private.unit_value(o) then -- what bills in whole rupees left
      shared_qty := 0;
    end if;
  end if;
  verified_value := round(verified_value, 2);
  unbilled_qty := round(unbilled_qty, 3);
  shared_qty := round(shared_qty, 3);
  balance_due := verified_value - advance_total - payment_total - deduction_total;
  suggested_bill := greatest(0, verified_value - billed_total);
end $$;

-- What a new bill claims, and what that is worth. The suggested one claims all unbilled work for all that is owed, which a new rate may
-- have changed. Another amount claims as much more or less as it pays for, but never more than the quantity that was typed.
create function private.new_claim(
  o public.project_subcontractors, amount numeric, typed_qty numeric, out qty numeric, out value numeric)
language plpgsql stable security definer set search_path = '' as $$
declare
  a record := private.order_account(o);
  unit_value numeric := private.unit_value(o);
  qty_paid_for numeric := a.unbilled_qty + trunc(amount - a.suggested_bill) / unit_value; -- bills are in whole rupees
begin
  qty := greatest(0, case when typed_qty > qty_paid_for + 1 / unit_value then qty_paid_for else coalesce(typed_qty, qty_paid_for) end);
  value := case when o.rate is null and typed_qty is null then 0 -- it names no work at all
    else greatest(0, least(amount, a.suggested_bill + (qty - a.unbilled_qty) * unit_value)) end;
end $$;

-- What of each waiting bill is more than the verified work allows: its quantity, its amount, or nothing (''). A rupee more is none: bills
-- are in whole ones. Of a gang alone the amount tells, as it may bill a new rate's addition to work that it billed before.
create function private.check_bills(o public.project_subcontractors) returns table (id uuid, excess text)
language plpgsql stable security definer set search_path = '' as $$
declare
  alone boolean := private.is_alone(o);
  verified numeric := private.verified_qty(o);
  rupee_qty numeric := coalesce(1 / private.unit_value(o), 0);
begin
  return query
  select b.id, case
    when b.qty > round(most_qty + rupee_qty, 3) then 'qty'
    when b.amount < most_amount + 1 then ''
    when b.qty is null then 'qty'
    when o.rate is null then '' -- nothing tells what it is worth
    else 'amount' end
  from private.bills_on_work b, lateral (
    select case when alone and o.rate > 0 then verified else b.left_qty end as most_qty,
      case when alone or o.rate_basis = 'lumpsum' then private.order_value(o, verified) - b.billed_before
        else least(b.claimed_value, private.order_value(o, b.left_qty)) end as most_amount) _
  where b.order_id = o.id and b.own and b.excess is null;
end $$;

-- What is handed over when a bill is paid. It counts as earned also where its work is on hold, or not yet written down.
create function private.bill_due(bill public.subcontractor_bills) returns numeric
language sql stable security definer set search_path = '' return (
  select greatest(0, least(bill.amount,
    greatest(a.verified_value, paid_bills + bill.amount) - a.advance_total - a.payment_total - a.deduction_total))
  from public.project_subcontractors o, private.order_account(o) a, lateral (
    select coalesce(sum(amount), 0) as paid_bills from public.subcontractor_bills
    where subcontractor_id = o.id and status = 'paid' and id <> bill.id) _
  where o.id = bill.subcontractor_id);

create function public.get_sub_account(p_subcontractor_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return (select to_jsonb(private.order_account(o)) from public.project_subcontractors o
          where o.id = p_subcontractor_id and private.sees_order(o));
end $$;

-- The same for all orders that the caller sees, by their ids.
create function public.get_sub_accounts(p_project uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return (select coalesce(jsonb_object_agg(o.id, private.order_account(o)), '{}') from public.project_subcontractors o
          where o.id in (select unnest(private.seen_orders(p_project))) and o.status = 'active');
end $$;

-- What several gangs did together is money of none of them.
create function public.get_sub_daily_earnings(p_subcontractor_id uuid, p_days integer default 14)
returns table (work_date date, qty numeric, mandays numeric, value numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select d.day, d.done, d.heads,
      round(private.order_value(o, case when o.rate_basis = 'per_day' then d.heads when alone then d.done else 0 end), 2)
    from public.project_subcontractors o, lateral (select private.is_alone(o) as alone offset 0) _, lateral (
      select day, round(sum(done), 3) as done, sum(heads)::numeric as heads
      from (
        select w.work_date, w.qty, 0 from public.work_log w where w.wbs_node_id = o.wbs_node_id and not w.on_hold
        union all
        select a.work_date, 0, private.heads(a) from public.labour_attendance a where a.subcontractor_id = o.id and a.status = 'approved'
      ) _ (day, done, heads)
      where day > (select private.today() - coalesce(p_days, 14)) group by day) d
    where o.id = p_subcontractor_id and private.sees_order(o) and d.done + d.heads > 0
    order by d.day desc;
end $$;

-- Procedures: terms and plan --------------------------------------------------------------------
create function public.list_subcontractor_work(p_project uuid)
returns table (id uuid, name text, user_name text, subcontractor_user_id uuid, accepted_by_sub boolean, scope_of_work text,
  rate numeric, rate_basis text, wbs_node_id uuid, node_name text, node_unit text, node_total_qty numeric,
  node_qty_done numeric, planned_crew jsonb, planned_days numeric, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select o.id, o.name, p.full_name, o.subcontractor_user_id, o.accepted_by_sub, o.scope_of_work, o.rate, o.rate_basis,
      o.wbs_node_id, n.name, n.qty_unit, n.total_qty, n.qty_done - n.qty_held, o.planned_crew, o.planned_days, o.status
    from public.project_subcontractors o
    left join public.profiles p on p.id = o.subcontractor_user_id
    left join public.project_wbs_nodes n on n.id = o.wbs_node_id
    where o.project_id = p_project and o.status = 'active' and private.sees_order(o)
    order by o.created_at, o.id;
end $$;
comment on function public.list_subcontractor_work is 'nullable: name, user_name, subcontractor_user_id, scope_of_work, rate, '
  'rate_basis, wbs_node_id, node_name, node_unit, node_total_qty, node_qty_done, planned_crew, planned_days';

-- All that the two sides agree on, written so that the same terms are equal: no crew is a crew of none.
create function private.order_terms(o public.project_subcontractors) returns jsonb
language sql stable set search_path = '' return jsonb_build_object(
  'scope_of_work', o.scope_of_work, 'rate', o.rate, 'rate_basis', o.rate_basis, 'wbs_node_id', o.wbs_node_id,
  'planned_crew', (select jsonb_object_agg(key, value) from jsonb_each(o.planned_crew) where value not in ('0', 'null')),
  'planned_days', coalesce(o.planned_days, 0));

-- An agreement is the consent of both sides to the present terms, however they came to change.
create function private.ask_to_accept_again() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.accepted_by_sub := new.accepted_by_sub and private.order_terms(new) = private.order_terms(old);
  return new;
end $$;
create trigger ask_to_accept_again before update on public.project_subcontractors
  for each row execute function private.ask_to_accept_again();

-- An order stays with what it was billed or paid for: its account would set that money against other work.
create function private.refuse_if_paid(o public.project_subcontractors) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (select billed_total + payment_total from private.order_account(o)) > 0 then
    perform private.fail('state', 'its work has been billed or paid');
  end if;
end $$;

-- These two change what is given: null leaves a colleague's change alone, '' and 0 clear.
create function public.update_work_order(
  p_id uuid, p_scope text default null, p_rate numeric default null, p_basis text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  was public.project_subcontractors := private.work_order(p_id);
  o public.project_subcontractors;
begin
  perform private.lock_project(was.project_id, private.is_management(was.project_id), 'management only');
  if (p_basis = 'per_day') <> (was.rate_basis = 'per_day') then
    perform private.refuse_if_paid(was);
  end if;
  update public.project_subcontractors
  set scope_of_work = private.trimmed(coalesce(p_scope, scope_of_work)),
    rate = private.rate_or_null(nullif(coalesce(p_rate, rate), 0)), rate_basis = coalesce(private.rate_basis(p_basis), rate_basis)
  where id = p_id returning * into o;
  return jsonb_build_object('notification_id', case when private.order_terms(o) <> private.order_terms(was) then
    private.notify_subcontractor(o, 'Work order terms changed', 'Please read the new terms and accept them.') end);
end $$;

create function public.set_subcontractor_plan(
  p_id uuid, p_wbs_node_id uuid default null, p_planned_crew jsonb default null, p_planned_days numeric default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  was public.project_subcontractors := private.work_order(p_id);
  o public.project_subcontractors;
begin
  perform private.lock_project(was.project_id, private.is_management(was.project_id), 'management only');
  if p_wbs_node_id <> was.wbs_node_id and was.rate_basis is distinct from 'per_day' then
    perform private.refuse_if_paid(was);
  end if;
  perform private.one_of(key, array['mason', 'maleHelper', 'femaleHelper', 'others'], 'crew'),
    private.number_or_null(private.json_number(value), 'crew', 100000)
  from jsonb_each(private.json_of('object', coalesce(p_planned_crew, '{}'), 'crew'));
  update public.project_subcontractors
  set wbs_node_id = coalesce(private.plan_node(was.project_id, p_wbs_node_id), wbs_node_id),
    planned_crew = coalesce(planned_crew || p_planned_crew, p_planned_crew, planned_crew),
    planned_days = coalesce(private.number_or_null(p_planned_days, 'days', 100000), planned_days)
  where id = p_id returning * into o;
  if private.order_terms(o) <> private.order_terms(was) then
    perform private.notify_subcontractor(o, 'Work order plan changed', 'Please read the new plan and accept it.', true);
  end if;
end $$;

create function public.accept_work_order(p_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  o public.project_subcontractors := private.work_order(p_id);
begin
  perform private.lock_project(o.project_id, private.is_own_order(o), 'not your work order');
  update public.project_subcontractors s set accepted_by_sub = true, accepted_at = now(), accepted_terms = private.order_terms(s)
  where id = p_id and not accepted_by_sub;
  return jsonb_build_object('notification_ids', case when not found then '[]' else private.notify_roles(
    o.project_id, array['builder', 'supervisor'], 'Work order accepted', concat_ws(' · ', o.name, o.scope_of_work),
    private.project_route(o.project_id, 'subcontractor')) end);
end $$;

-- Procedures: payments --------------------------------------------------------------------------
-- None of them enters the project's ledger: the approved bill carries the cost.
create function public.list_sub_payments(
  p_subcontractor_id uuid, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, kind text, amount numeric, paid_on date, note text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select p.id, p.kind, p.amount, p.paid_on, p.note
    from public.subcontractor_payments p
    where p.subcontractor_id = p_subcontractor_id
      and (select private.sees_order(o) from public.project_subcontractors o where o.id = p_subcontractor_id)
    order by p.paid_on desc, p.created_at desc, p.id limit p_limit offset p_offset;
end $$;
comment on function public.list_sub_payments is 'nullable: note';

create function public.add_sub_payment(
  p_project uuid, p_subcontractor_id uuid, p_kind text, p_amount numeric, p_date date default null, p_note text default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
  o public.project_subcontractors := private.work_order(p_subcontractor_id, p_project);
  paid numeric := private.above_zero(round(p_amount, 2), 'amount');
begin
  perform private.required(o.id::text, 'work order');
  if exists (select from public.subcontractor_payments where id = p_id and subcontractor_id = o.id and created_by = caller) then
    return jsonb_build_object('notification_id', null); -- sent again after a lost answer
  end if;
  insert into public.subcontractor_payments (id, project_id, subcontractor_id, kind, amount, paid_on, note, created_by)
  values (coalesce(p_id, gen_random_uuid()), p_project, o.id, private.one_of(p_kind, array['advance', 'payment', 'deduction'], 'kind'),
    paid, private.required_day(coalesce(p_date, private.today())), private.trimmed(p_note), caller);
  return jsonb_build_object('notification_id', private.notify_subcontractor(
    o, initcap(p_kind) || ' recorded', concat_ws(' · ', private.money_text(p_project, paid), private.trimmed(p_note))));
end $$;

create function public.delete_sub_payment(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  payment public.subcontractor_payments;
begin
  select * into payment from public.subcontractor_payments where id = p_id;
  perform private.lock_as_builder(payment.project_id);
  if payment.bill_id is not null then
    perform private.fail('state', 'it paid a bill');
  end if;
  delete from public.subcontractor_payments where id = p_id;
end $$;

-- Procedures: bills -----------------------------------------------------------------------------
create function public.raise_subcontractor_bill(
  p_project uuid, p_subcontractor_id uuid, p_amount numeric, p_basis text default 'work', p_qty numeric default null,
  p_period_from date default null, p_period_to date default null, p_attendance_ref text default null, p_note text default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  o public.project_subcontractors := private.work_order(p_subcontractor_id, p_project);
  caller uuid := private.lock_project(p_project, private.is_builder(p_project) or private.is_own_order(o), 'not your work order');
  asked numeric := private.above_zero(round(p_amount, 2), 'amount');
  typed_qty numeric := nullif(private.number_or_null(p_qty, 'quantity'), 0);
  bill public.subcontractor_bills;
  known boolean;
  excess text;
  answer jsonb;
  body text;
begin
  perform private.required(o.id::text, 'work order');
  select * into bill from public.subcontractor_bills where id = p_id and subcontractor_id = o.id and raised_by = caller;
  known := private.sent_before(bill.status);
  if not known then
    insert into public.subcontractor_bills
      (id, project_id, subcontractor_id, amount, basis, qty, claimed_qty, claimed_value, period_from, period_to, attendance_ref, note,
        raised_by)
    select coalesce(p_id, gen_random_uuid()), p_project, o.id, asked, coalesce(private.trimmed(p_basis), 'work'), typed_qty,
      claim.qty, claim.value, p_period_from, p_period_to, private.trimmed(p_attendance_ref), private.trimmed(p_note), caller
    from private.new_claim(o, asked, typed_qty) claim returning * into bill;
  end if;
  excess := coalesce(bill.excess, (select c.excess from private.check_bills(o) c where c.id = bill.id));
  answer := jsonb_build_object('checked_against_dpr', excess = '', 'excess', excess, 'notification_id', null);
  if known then
    return answer;
  end if;

  body := concat_ws(' · ', o.name, private.money_text(p_project, asked), case when excess <> '' then 'more than the verified work' end);
  return answer || case when private.is_own_order(o)
    -- The answer holds one id for the phone to push, and a project may have several builders.
    then (select jsonb_build_object('notification_id', sent -> 0, 'notification_ids', sent - 0) from private.notify_roles(
      p_project, array['builder'], 'Sub-contractor bill raised', body, private.project_route(p_project, 'subcontractor')) sent)
    else jsonb_build_object('notification_id', private.notify_subcontractor(o, 'Bill raised for you', body)) end;
end $$;

-- What the caller saw. `p_due`: what was to be handed over when he chose to pay. `p_excess`: what the check said when he approved.
create function public.update_subcontractor_bill(
  p_id uuid, p_status text, p_due numeric default null, p_excess text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder((select project_id from public.subcontractor_bills where id = p_id));
  step text := private.one_of(p_status, array['approved', 'rejected', 'paid'], 'status');
  bill public.subcontractor_bills;
  o public.project_subcontractors;
  due numeric;
  body text;
begin
  select s.* into o from public.subcontractor_bills b join public.project_subcontractors s on s.id = b.subcontractor_id where b.id = p_id;
  if step = 'approved' and p_excess <> (select c.excess from private.check_bills(o) c where c.id = p_id) then
    perform private.fail('state', 'the verified work has changed');
  end if;
  update public.subcontractor_bills
  set status = step, decided_by = caller,
    excess = case when step <> 'approved' then (select c.excess from private.check_bills(o) c where c.id = p_id) end
  where id = p_id and status = case step when 'paid' then 'approved' else 'raised' end returning * into bill;
  if not found then
    perform private.fail('state', 'the bill is at another step');
  end if;
  body := private.money_text(o.project_id, bill.amount);

  if step = 'approved' then
    perform private.book_ledger(
      o.project_id, 'subcontractor', p_id::text, 'expense', bill.amount, 'Sub-contractor', o.name, private.today());
  elsif step = 'paid' then
    due := private.bill_due(bill);
    if due <> p_due then
      perform private.fail('state', 'what is due has changed');
    end if;
    insert into public.subcontractor_payments (project_id, subcontractor_id, kind, amount, paid_on, note, bill_id, created_by)
    select o.project_id, o.id, 'payment', due, private.today(), 'Bill of ' || body, p_id, caller where due > 0;
    if due < bill.amount then
      body := format('%s now, %s settled before',
        private.money_text(o.project_id, due), private.money_text(o.project_id, bill.amount - due));
    end if;
  end if;
  return jsonb_build_object('notification_id', private.notify_subcontractor(o, 'Bill ' || step, body));
end $$;

-- `due`: what is handed over when an approved bill is paid.
create function public.list_subcontractor_bills(p_project uuid, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, subcontractor_id uuid, sub_name text, amount numeric, qty numeric, checked_against_dpr boolean, excess text,
  due numeric, status text)
language plpgsql stable security definer set search_path = '' as $$
declare
  seen uuid[] := private.seen_orders(p_project);
begin
  perform private.require_active();
  return query
    with page as (
      select b.*, o.name, case b.status when 'approved' then private.bill_due(b) end as due
      from public.project_subcontractors o join public.subcontractor_bills b on b.subcontractor_id = o.id
      where b.project_id = p_project and b.subcontractor_id = any (seen)
      order by b.created_at desc, b.id limit p_limit offset p_offset
    ), checks as (
      select c.* from public.project_subcontractors o, private.check_bills(o) c
      where o.id in (select page.subcontractor_id from page where page.excess is null)
    )
    select page.id, page.subcontractor_id, page.name, page.amount, page.qty, said.excess = '', said.excess, page.due, page.status
    from page left join checks using (id), lateral (select coalesce(page.excess, checks.excess) as excess) said
    order by page.created_at desc, page.id;
end $$;
comment on function public.list_subcontractor_bills is 'nullable: sub_name, qty, due';

-- Procedures: instructions ----------------------------------------------------------------------
create function public.give_instruction(
  p_project uuid, p_text text, p_subcontractor_id uuid default null, p_work_log_id text default null, p_id uuid default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_management(p_project), 'management only');
  o public.project_subcontractors := private.work_order(p_subcontractor_id, p_project);
  words text := private.required(p_text, 'instruction', 2000);
begin
  if exists (select from public.work_instructions where id = p_id and project_id = p_project and given_by = caller) then
    return jsonb_build_object('notification_id', null); -- sent again after a lost answer
  elsif p_work_log_id is not null and not exists (select from public.work_log where id = p_work_log_id and project_id = p_project) then
    perform private.fail('invalid', 'work entry');
  end if;
  insert into public.work_instructions (id, project_id, subcontractor_id, work_log_id, instruction, given_by, giver_role)
  values (coalesce(p_id, gen_random_uuid()), p_project, o.id, p_work_log_id, words, caller, private.project_role(p_project));
  return jsonb_build_object('notification_id', private.notify_subcontractor(o, 'New instruction', words));
end $$;

create function public.mark_instruction_done(p_id uuid, p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  given public.work_instructions;
  caller uuid;
begin
  select * into given from public.work_instructions where id = p_id;
  caller := private.lock_project(given.project_id,
    private.is_management(given.project_id) or private.is_own_order(private.work_order(given.subcontractor_id)), 'not your instruction');
  update public.work_instructions set status = 'done', done_by = caller, done_at = now(), done_note = private.trimmed(p_note)
  where id = p_id and status = 'open';
  if not found then
    perform private.fail('state', 'already done');
  end if;
  return jsonb_build_object('notification_id',
    private.notify(given.given_by, 'Instruction done', given.instruction, private.project_route(given.project_id, 'subcontractor')));
end $$;

create function public.list_instructions(
  p_project uuid, p_subcontractor_id uuid default null, p_status text default null,
  p_limit integer default null, p_offset integer default 0)
returns table (id uuid, subcontractor_id uuid, instruction text, giver_name text, giver_role text, created_at timestamptz,
  status text, done_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select i.id, i.subcontractor_id, i.instruction, p.full_name, i.giver_role, i.created_at, i.status, i.done_at
    from public.work_instructions i
    left join public.profiles p on p.id = i.given_by
    where i.project_id = p_project and (p_subcontractor_id is null or i.subcontractor_id = p_subcontractor_id)
      and (p_status is null or i.status = p_status)
      and ((select private.is_site_team(p_project)) or i.subcontractor_id in (select unnest(private.seen_orders(p_project))))
    order by i.created_at desc, i.id limit p_limit offset p_offset;
end $$;
comment on function public.list_instructions is 'nullable: subcontractor_id, giver_name, giver_role, done_at';

grant execute on function
  public.list_subcontractors, public.add_subcontractor, public.save_labour_attendance, public.decide_labour_attendance,
  public.get_day_headcount, public.list_recent_crews, public.get_sub_account, public.get_sub_accounts,
  public.get_sub_daily_earnings, public.list_subcontractor_work,
  public.update_work_order, public.set_subcontractor_plan, public.accept_work_order, public.list_sub_payments,
  public.add_sub_payment, public.delete_sub_payment, public.raise_subcontractor_bill, public.update_subcontractor_bill,
  public.list_subcontractor_bills, public.give_instruction, public.mark_instruction_done, public.list_instructions
  to authenticated;
