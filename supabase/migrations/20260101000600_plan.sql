-- The work breakdown plan: stages, the activities under them, and the names that a project's plan offers.
-- Quantities count all recorded work; money counts work on hold only where the client has accepted a bill for it.

-- Tables ----------------------------------------------------------------------------------------
-- The columns marked * are written by `recalc_plan` alone.
create table public.project_wbs_nodes (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  parent_id uuid references public.project_wbs_nodes on delete cascade, -- a stage of the same project
  name text not null check (btrim(name) <> ''),
  node_type text not null check (node_type in ('stage', 'substage')),
  sort_order integer not null default 0,           -- among siblings
  cost_pct numeric not null default 0 check (cost_pct between 0 and 100),
  amount numeric(14, 2) not null default 0,        -- *
  total_qty numeric not null default 0 check (total_qty >= 0),
  qty_done numeric not null default 0,             -- * all work in the log
  qty_held numeric not null default 0,             -- * the part of it on hold for open quality issues
  qty_billable numeric not null default 0,         -- * what counts for the client: without work on hold that isn't billed yet
  qty_unit text,
  rate numeric(14, 2),
  planned_value numeric not null default 0,        -- * what all of it earns: its amount, or else its rate × quantity
  earned_amount numeric(14, 2) not null default 0, -- * by the billable quantity
  progress numeric not null default 0,             -- * percent, not rounded
  floor_label text,                                -- an activity carries its stage's
  floor_cost numeric(14, 2),
  work_key text,                                   -- a rate-analysis work, or "cf:" and a material formula's id
  material_snapshot jsonb not null default '{}',   -- {label, category, unit, perUnit [{material, unit, qtyPerUnit}]} or {}
  spec_snapshot jsonb,                             -- the delivered work spec
  status text not null default 'pending' check (status in ('pending', 'in_progress', 'completed')), -- *
  milestone_id uuid references public.payment_milestones on delete set null,
  quality_segment_id text,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  check ((parent_id is null) = (node_type = 'stage'))
);
create index on public.project_wbs_nodes (project_id, parent_id, sort_order);
create index on public.project_wbs_nodes (parent_id);
create index on public.project_wbs_nodes (milestone_id);

create table public.wbs_catalog_entries (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  kind text not null check (kind in ('stage', 'activity', 'category')),
  name text not null check (btrim(name) <> ''),
  project_category text,                           -- stages only; null: every category
  hidden boolean not null default false,           -- takes a built-in name off the project's lists
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create unique index on public.wbs_catalog_entries
  (project_id, kind, coalesce(project_category, ''), lower(btrim(name)), hidden);
create index on public.wbs_catalog_entries (created_by);

-- Row rules -------------------------------------------------------------------------------------
alter table public.project_wbs_nodes enable row level security;
alter table public.wbs_catalog_entries enable row level security; -- reached through procedures only

grant select (id, project_id, work_key, material_snapshot, qty_unit) on public.project_wbs_nodes to authenticated;

create policy "members read the materials of the plan" on public.project_wbs_nodes for select to authenticated
  using (project_id in (select private.my_projects()));

-- Triggers --------------------------------------------------------------------------------------
create trigger stamp_update before update on public.project_wbs_nodes
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.wbs_catalog_entries
  for each row execute function private.stamp_update();

-- How the figures are worked out ----------------------------------------------------------------
-- The number that a typed text begins with, as `num` reads it on the phone: "1,250 sqft" is 1250, "2,5" is 2, anything else 0.
-- Where the database sorts by ICU, \d takes Hindi digits too, which are no `numeric`.
create function private.typed_number(typed text) returns numeric
language sql immutable set search_path = '' return coalesce(substring(
  regexp_replace(typed, '(?<=(?<![0-9.,])[1-9][0-9,]*),(?=(?:[0-9]{2,3},)*[0-9]{3})', '', 'g')
  from '^\s*([0-9]{1,12}(?:\.[0-9]{0,12})?|\.[0-9]{1,12})')::numeric, 0);

-- The floors of a slab agreement. Of two with one name the first counts.
create function private.agreed_floors(project uuid) returns table (label text, cost numeric)
language sql stable security definer set search_path = '' as $$
  select distinct on (1) coalesce(private.trimmed(floor ->> 'name'), 'Floor ' || n),
    round(private.typed_number(floor ->> 'area') * private.typed_number(floor ->> 'rate'), 2)
  from public.agreements, jsonb_array_elements(terms -> 'floors') with ordinality _ (floor, n)
  where project_id = project and terms ->> 'cost_method' = 'slab'
  order by 1, n
$$;

-- Whole percent: the stages' progress weighted by their amounts, or their plain mean while they have none.
create function private.project_progress(project uuid) returns integer
language sql stable security definer set search_path = '' return (
  select round(coalesce(sum(progress * amount) / nullif(sum(amount), 0), avg(progress), 0))
  from public.project_wbs_nodes where project_id = project and parent_id is null);

-- Shares such as 3 × 33.33 % stand for the whole, or its last rupees would never be billed. The screens allow as much.
create function private.whole(shares numeric) returns numeric
language sql immutable set search_path = '' return case when abs(shares - 100) < 0.5 then shares else 100 end;

-- A stage's activities share its amount by their percentages. Those without one share what is left of it by their worth, or
-- evenly while they have none. Only at item rates, or without a price, do they count at their rates.
create function private.recalc_amounts(project uuid) returns void
language sql security definer set search_path = '' as $$
  with stage as (
    select s.id, s.floor_label, floor.cost, coalesce(s.rate, 0) * s.total_qty as worth,
      round(s.cost_pct * coalesce(nullif(floor.cost, 0), p.total_cost)
        / private.whole(sum(s.cost_pct) over (partition by case when floor.cost > 0 then s.floor_label end)), 2) as amount
    from public.project_wbs_nodes s
    join public.projects p on p.id = s.project_id
    left join private.agreed_floors(project) agreed on agreed.label = s.floor_label,
    lateral (select case when s.floor_label is not null then coalesce(agreed.cost, s.floor_cost) end as cost) floor
    where s.project_id = project and s.parent_id is null
  ), activity as (
    select a.id, a.parent_id, value.worth, case
      when a.cost_pct > 0 then a.cost_pct / private.whole(sum(a.cost_pct) over siblings)
      when (select private.cost_method(project)) <> 'item' then
        greatest(1 - sum(a.cost_pct) over siblings / private.whole(sum(a.cost_pct) over siblings), 0)
        * coalesce(value.worth / nullif(sum(value.worth) over alike, 0), 1.0 / count(*) over alike) end as share
    from public.project_wbs_nodes a, lateral (select coalesce(a.rate, 0) * a.total_qty as worth) value
    where a.project_id = project and a.parent_id is not null
    window siblings as (partition by a.parent_id), alike as (partition by a.parent_id, a.cost_pct = 0)
  ), fresh as (
    select id, floor_label, cost, amount, case when amount > 0 then amount else worth end as planned from stage
    union all
    select a.id, stage.floor_label, stage.cost, coalesce(own.amount, 0),
      coalesce(case when stage.amount > 0 then own.amount end, a.worth)
    from activity a join stage on stage.id = a.parent_id, lateral (select round(stage.amount * a.share, 2) as amount) own)
  update public.project_wbs_nodes n
  set floor_label = fresh.floor_label, floor_cost = fresh.cost, amount = fresh.amount, planned_value = fresh.planned
  from fresh
  where n.id = fresh.id and (n.floor_label, n.floor_cost, n.amount, n.planned_value)
    is distinct from (fresh.floor_label, fresh.cost, fresh.amount, fresh.planned)
$$;

-- The work log is the one store of work: nodes are summed from it anew, so nothing can count twice or stay behind.
create function private.recalc_work(project uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  with own as ( -- each node by its own quantity
    select n.id, n.parent_id, n.cost_pct, n.total_qty, work.done, work.held, work.billable,
      n.total_qty > 0 and work.done >= n.total_qty as completed,
      coalesce(least(work.done, n.total_qty) * 100 / nullif(n.total_qty, 0), 0) as progress,
      coalesce(round(least(work.billable, n.total_qty) * n.planned_value / nullif(n.total_qty, 0), 2), 0) as earned
    from public.project_wbs_nodes n left join (
      select wbs_node_id, sum(qty) as done, sum(qty) filter (where on_hold) as held, sum(qty_billable) as billable
      from public.work_log where project_id = project group by 1) logged on logged.wbs_node_id = n.id,
    lateral (select coalesce(done, 0) as done, coalesce(held, 0) as held, coalesce(billable, 0) as billable) work
    where n.project_id = project
  ), activities as ( -- each stage by its activities
    select parent_id, bool_and(completed) as completed, bool_or(done > 0) as begun, sum(earned) as earned,
      coalesce(sum(progress * cost_pct) / nullif(sum(cost_pct), 0), avg(progress)) as progress
    from own group by parent_id
  ), fresh as (
    select own.id, own.done, own.held, own.billable, coalesce(a.earned, own.earned) as earned,
      case when own.completed or a.completed then 100
           when own.total_qty > 0 then own.progress else coalesce(a.progress, 0) end as progress,
      case when own.completed or a.completed then 'completed'
           when own.done > 0 or a.begun then 'in_progress' else 'pending' end as status
    from own left join activities a on a.parent_id = own.id)
  update public.project_wbs_nodes n
  set qty_done = fresh.done, qty_held = fresh.held, qty_billable = fresh.billable, earned_amount = fresh.earned,
    progress = fresh.progress, status = fresh.status
  from fresh
  where n.id = fresh.id and (n.qty_done, n.qty_held, n.qty_billable, n.earned_amount, n.progress, n.status)
    <> (fresh.done, fresh.held, fresh.billable, fresh.earned, fresh.progress, fresh.status);
end $$;

-- Call after every change of plan, agreement or work log, with the project locked.
create function private.recalc_plan(project uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.recalc_amounts(project);
  perform private.recalc_work(project);
  update public.payment_milestones set status = 'due'
  where project_id = project and status = 'pending' and trigger_pct <= (select private.project_progress(project));

  -- What waits for the client is taken back when the plan no longer bears it out.
  update public.proposals p set status = 'withdrawn'
  where project_id = project and kind = 'wbs_schedule' and status = 'pending' and exists (
    select from jsonb_to_recordset(p.schedule) sent (id uuid, title text, amount numeric)
    full join private.plan_schedule(project) stage using (id, title, amount)
    where sent is null or stage is null);
  perform private.take_back_unfounded_bill(project);
end $$;

-- Procedures: reading the plan ------------------------------------------------------------------
-- Each stage followed by its activities. Read it `with ordinality` to keep that order.
create function private.plan_in_order(project uuid) returns setof public.project_wbs_nodes
language sql stable security definer set search_path = '' as $$
  select n.* from public.project_wbs_nodes n
  join public.project_wbs_nodes stage on stage.id = coalesce(n.parent_id, n.id)
  where n.project_id = project
  order by stage.sort_order, stage.created_at, stage.id, n.parent_id nulls first, n.sort_order, n.created_at, n.id
$$;

create function public.list_wbs(p_project uuid)
returns table (id uuid, parent_id uuid, name text, node_type text, sort_order integer, cost_pct numeric, amount numeric,
  total_qty numeric, qty_done numeric, qty_unit text, rate numeric, earned_amount numeric, floor_label text,
  floor_cost numeric, work_key text, material_snapshot jsonb, status text, milestone_id uuid)
language plpgsql stable security definer set search_path = '' as $$
declare
  priced boolean := private.sees_money(p_project);
begin
  perform private.require(private.is_member(p_project), 'members only');
  return query
    select n.id, n.parent_id, n.name, n.node_type, n.sort_order, n.cost_pct, case when priced then n.amount else 0 end,
      n.total_qty, n.qty_done, n.qty_unit, case when priced then n.rate end, case when priced then n.earned_amount else 0 end,
      n.floor_label, case when priced then n.floor_cost end, n.work_key, n.material_snapshot, n.status, n.milestone_id
    from private.plan_in_order(p_project) with ordinality n order by n.ordinality;
end $$;
comment on function public.list_wbs is
  'nullable: parent_id, qty_unit, rate, floor_label, floor_cost, work_key, milestone_id';

create function public.get_wbs_client_view(p_project uuid)
returns table (id uuid, parent_id uuid, name text, node_type text, sort_order integer, total_qty numeric, qty_done numeric,
  qty_unit text, floor_label text, status text, progress_pct integer)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_member(p_project), 'members only');
  return query
    select n.id, n.parent_id, n.name, n.node_type, n.sort_order, n.total_qty, n.qty_done, n.qty_unit, n.floor_label,
      n.status, round(n.progress)::integer
    from private.plan_in_order(p_project) with ordinality n order by n.ordinality;
end $$;
comment on function public.get_wbs_client_view is 'nullable: parent_id, qty_unit, floor_label';

-- The sum of the stages' percentages; with floors, that of the floor which is farthest from 100.
create function public.validate_wbs_pct(p_project uuid) returns numeric
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_member(p_project), 'members only');
  return coalesce((
    select sum(cost_pct) from public.project_wbs_nodes where project_id = p_project and parent_id is null
    group by floor_label order by abs(sum(cost_pct) - 100) desc, floor_label limit 1), 0);
end $$;

-- Procedures: changing the plan -----------------------------------------------------------------
-- For records that name a plan node: gives back null or a node of this project, and refuses any other.
create function private.plan_node(project uuid, node uuid) returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  if node is not null and not exists (select from public.project_wbs_nodes where id = node and project_id = project) then
    perform private.fail('invalid', 'plan node');
  end if;
  return node;
end $$;

-- `p_new_id` is the phone's id for a new node: saved again after a lost answer, it changes the node that the first try made.
create function public.set_wbs_node(
  p_project uuid, p_id uuid default null, p_parent uuid default null, p_name text default null, p_type text default null,
  p_qty_unit text default null, p_total_qty numeric default 0, p_cost_pct numeric default 0, p_work_key text default null,
  p_quality_segment_id text default null, p_sort_order integer default 0, p_rate numeric default null,
  p_floor_label text default null, p_floor_cost numeric default null, p_material_snapshot jsonb default null,
  p_new_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  node uuid := coalesce(p_id, p_new_id, gen_random_uuid());
begin
  perform private.lock_as_builder(p_project);
  perform private.plan_node(p_project, p_id);
  perform private.one_of(p_type, array[case when p_parent is null then 'stage' else 'substage' end], 'type');
  if p_parent is not null and not exists (
    select from public.project_wbs_nodes
    where id = p_parent and project_id = p_project and parent_id is null and id <> node) then
    perform private.fail('invalid', 'stage');
  elsif p_parent is not null and exists (select from public.project_wbs_nodes where parent_id = node) then
    perform private.fail('state', 'this stage has activities');
  end if;

  insert into public.project_wbs_nodes as n (id, project_id, parent_id, name, node_type, sort_order, cost_pct, total_qty,
    qty_unit, rate, floor_label, floor_cost, work_key, quality_segment_id, material_snapshot)
  values (node, p_project, p_parent, private.required(p_name, 'name'), p_type,
    coalesce(p_sort_order, 0), private.number(p_cost_pct, 'percent', 100), private.number(p_total_qty, 'quantity'),
    private.trimmed(p_qty_unit), private.number_or_null(p_rate, 'rate'), private.trimmed(p_floor_label),
    private.number_or_null(p_floor_cost, 'floor cost'), private.trimmed(p_work_key), p_quality_segment_id,
    private.json_of('object', coalesce(p_material_snapshot, '{}'), 'materials'))
  on conflict (id) do update set
    (parent_id, name, node_type, sort_order, cost_pct, total_qty, qty_unit, rate, floor_label, floor_cost, work_key) =
    (excluded.parent_id, excluded.name, excluded.node_type, excluded.sort_order, excluded.cost_pct, excluded.total_qty,
      excluded.qty_unit, excluded.rate, excluded.floor_label, excluded.floor_cost, excluded.work_key),
    quality_segment_id = coalesce(p_quality_segment_id, n.quality_segment_id),
    material_snapshot = case
      -- A phone that lacks the formula (it is deleted, or another builder's) must not wipe the materials.
      when p_material_snapshot = '{}' and n.work_key like 'cf:%' and n.work_key = excluded.work_key then n.material_snapshot
      else coalesce(p_material_snapshot, n.material_snapshot) end
  where n.project_id = p_project;
  perform private.require(found, 'plan node');
  perform private.recalc_plan(p_project);
  return node;
end $$;

-- Stages take their activities and their milestone along. Work entries stay and lose the link. What was billed stays: under
-- another name it would be billed again. So does what a gang was paid for: its account would set that money against nothing.
create function private.remove_plan_nodes(project uuid, nodes uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  milestones uuid[] := array(select milestone_id from public.project_wbs_nodes where id = any (nodes));
  settled text := (
    select string_agg(name, ', ' order by name) from public.project_wbs_nodes n
    where (id = any (nodes) or parent_id = any (nodes)) and (
      id::text in (select node_id from private.billed_by_node(project) where abs(this_bill) >= 0.005)
      or exists (select from public.project_subcontractors o, private.order_account(o) a
                 where o.wbs_node_id = n.id and o.rate_basis is distinct from 'per_day'
                   and a.billed_total + least(a.advance_total + a.payment_total, a.verified_value) > 0)));
begin
  if settled is not null then
    perform private.fail('state', 'billed or paid work stays in the plan: ' || settled);
  elsif exists (select from public.payment_milestones
             where id = any (milestones) and (status in ('invoiced', 'paid') or paid_amount > 0)) then
    perform private.fail('state', 'this stage has payments');
  end if;
  delete from public.project_wbs_nodes where id = any (nodes);
  delete from public.payment_milestones where id = any (milestones);
end $$;

create function public.delete_wbs_node(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.project_wbs_nodes where id = p_id);
begin
  perform private.require_active();
  if project is not null then
    perform private.lock_as_builder(project);
    perform private.remove_plan_nodes(project, array[p_id]);
    perform private.recalc_plan(project);
  end if;
end $$;

create function public.reorder_wbs_nodes(p_project uuid, p_ids uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  parent uuid;
begin
  perform private.lock_as_builder(p_project);
  select parent_id into parent from public.project_wbs_nodes where id = p_ids[1];
  if cardinality(p_ids) is distinct from (
    select count(*) from public.project_wbs_nodes
    where id = any (p_ids) and project_id = p_project and parent_id is not distinct from parent) then
    perform private.fail('state', 'the plan has changed, please reload');
  end if;
  update public.project_wbs_nodes n set sort_order = sibling.place
  from (select id, row_number() over (order by array_position(p_ids, id) nulls last, sort_order, created_at, id) as place
        from public.project_wbs_nodes where project_id = p_project and parent_id is not distinct from parent) sibling
  where n.id = sibling.id and n.sort_order <> sibling.place;
end $$;

-- One row of an imported plan. It takes the place of the node of its name among its `old` siblings, if there is one: that node
-- keeps its id, and with it its recorded work, materials and milestone. A query plan made while the table was small
-- would read all of it for each of some thousand rows, hence no sequential scans.
create function private.import_plan_node(project uuid, parent uuid, item jsonb, place bigint, old uuid[], new_id uuid default null)
returns uuid
language plpgsql security definer set search_path = '' set enable_seqscan = off as $$
declare
  title text := private.required(item ->> 'name', 'name');
  floor text := private.trimmed(item ->> 'floor_label');
  work jsonb := case when parent is not null then item end; -- a sheet gives a stage no quantity: it keeps its own
  node uuid := (
    select id from public.project_wbs_nodes
    where id = any (old) and lower(name) = lower(title)
      and (parent is not null or lower(floor_label) is not distinct from lower(floor))
    order by sort_order, created_at, id limit 1);
begin
  insert into public.project_wbs_nodes as n (id, project_id, parent_id, name, node_type, sort_order, floor_label, floor_cost,
    cost_pct, total_qty, qty_unit, rate, work_key)
  values (coalesce(node, new_id, gen_random_uuid()), project, parent, title, case when parent is null then 'stage' else 'substage' end,
    place, floor, private.number_or_null(private.json_number(item -> 'floor_cost'), 'floor cost'),
    private.number(coalesce(private.json_number(item -> 'pct'), 0), 'percent', 100),
    private.number(coalesce(private.json_number(work -> 'qty'), 0), 'quantity'), private.trimmed(work ->> 'unit'),
    private.number_or_null(private.json_number(work -> 'rate'), 'rate'), private.trimmed(work ->> 'work_key'))
  on conflict (id) do update set
    (name, sort_order, floor_label, floor_cost, cost_pct) =
    (excluded.name, excluded.sort_order, excluded.floor_label, excluded.floor_cost, excluded.cost_pct),
    total_qty = case when parent is null then n.total_qty else excluded.total_qty end,
    qty_unit = case when parent is null then n.qty_unit else excluded.qty_unit end,
    rate = case when parent is null then n.rate else excluded.rate end,
    work_key = coalesce(n.work_key, excluded.work_key)
  returning id into node;
  return node;
end $$;

-- The first stage that is appended takes `p_id`, by which a repeat after a lost answer is known. Replacing twice does no harm.
create function public.import_wbs(p_project uuid, p_stages jsonb, p_mode text, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  old uuid[] := array[]::uuid[]; -- the stages that go unless the new plan names them
  old_activities uuid[];         -- the same for the activities of one stage
  dropped uuid[] := array[]::uuid[];
  before integer := 0;
  stage jsonb;
  stage_id uuid;
  activity record;
  stages integer := 0;
  activities integer := 0;
begin
  perform private.lock_as_builder(p_project);
  if private.one_of(p_mode, array['append', 'replace'], 'mode') = 'append' then
    if exists (select from public.project_wbs_nodes where id = p_id) then
      perform private.plan_node(p_project, p_id);
      return (select jsonb_build_object('stages', count(*), 'activities', coalesce(sum(jsonb_array_length(item -> 'activities')), 0))
              from jsonb_array_elements(p_stages) item);
    end if;
    select coalesce(max(sort_order), 0) into before
    from public.project_wbs_nodes where project_id = p_project and parent_id is null;
  elsif exists (select from public.proposals where project_id = p_project and kind = 'wbs_schedule' and status = 'accepted') then
    raise exception 'WBS_LOCKED: the client has accepted the payment schedule';
  else
    old := array(select id from public.project_wbs_nodes where project_id = p_project and parent_id is null);
  end if;

  for stage in select jsonb_array_elements(private.json_of('array', p_stages, 'stages')) loop
    stages := stages + 1;
    stage_id := private.import_plan_node(p_project, null, stage, before + stages, old,
      case when p_mode = 'append' and stages = 1 then p_id end);
    old := array_remove(old, stage_id);
    old_activities := array(select id from public.project_wbs_nodes where parent_id = stage_id);
    for activity in
      select item, place
      from jsonb_array_elements(private.json_of('array', coalesce(stage -> 'activities', '[]'), 'activities'))
        with ordinality _ (item, place)
    loop
      activities := activities + 1;
      old_activities := array_remove(old_activities,
        private.import_plan_node(p_project, stage_id, activity.item, activity.place, old_activities));
    end loop;
    dropped := dropped || old_activities;
  end loop;
  perform private.remove_plan_nodes(p_project, old || dropped);
  perform private.recalc_plan(p_project);
  return jsonb_build_object('stages', stages, 'activities', activities);
end $$;

create function public.recalc_wbs_amounts(p_project uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock_as_builder(p_project);
  perform private.recalc_plan(p_project);
end $$;

-- Procedures: the payment schedule --------------------------------------------------------------
-- The milestone that each stage stands for, as of now; `id` is null while it has none.
create function private.plan_schedule(project uuid)
returns table (stage_id uuid, stage text, id uuid, title text, amount numeric, sort_order integer)
language sql stable security definer set search_path = '' as $$
  select n.id, n.name, n.milestone_id, left(concat_ws(' · ', n.floor_label, n.name), 200), n.amount,
    row_number() over (order by n.ordinality)::integer
  from private.plan_in_order(project) with ordinality n where n.parent_id is null
$$;

create function public.sync_wbs_milestones(p_project uuid) returns integer
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock_as_builder(p_project);
  with missing as materialized (
    select gen_random_uuid() as new_id, * from private.plan_schedule(p_project) where id is null
  ), made as (
    insert into public.payment_milestones (id, project_id, title, amount) select new_id, p_project, title, amount from missing)
  update public.project_wbs_nodes n set milestone_id = new_id from missing where n.id = stage_id;

  -- What the client has approved, is asked for or has paid changes only when he accepts a new schedule.
  update public.payment_milestones m set title = s.title, stage = s.stage, amount = s.amount, sort_order = s.sort_order
  from private.plan_schedule(p_project) s
  where m.id = s.id and m.approved_at is null and m.status = 'pending';
  return (select count(*)::integer from private.plan_schedule(p_project));
end $$;

-- Procedures: catalogue -------------------------------------------------------------------------
create function public.list_wbs_catalog(p_project uuid, p_kind text default null)
returns table (id uuid, kind text, name text, project_category text, hidden boolean)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require(private.is_member(p_project), 'members only');
  return query
    select e.id, e.kind, e.name, e.project_category, e.hidden from public.wbs_catalog_entries e
    where e.project_id = p_project and (p_kind is null or e.kind = p_kind)
    order by e.created_at, e.id;
end $$;
comment on function public.list_wbs_catalog is 'nullable: project_category';

create function public.upsert_wbs_catalog_entry(
  p_project uuid, p_kind text, p_name text, p_category text default null, p_hidden boolean default false,
  p_old_name text default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
  title text := private.required(p_name, 'name');
  category text := case p_kind when 'stage' then private.trimmed(p_category) end;
  hide boolean := coalesce(p_hidden, false);
  renamed public.wbs_catalog_entries;
  entry uuid;
begin
  perform private.one_of(p_kind, array['stage', 'activity', 'category'], 'kind');
  -- A category's list also shows the stages that are for every category, so the old name may be one of those.
  select * into renamed from public.wbs_catalog_entries
  where project_id = p_project and kind = p_kind and not hidden and lower(name) = lower(btrim(p_old_name))
    and (project_category is null or project_category = category)
  order by project_category nulls last limit 1;
  if found then
    category := renamed.project_category;
  end if;

  select id into entry from public.wbs_catalog_entries
  where project_id = p_project and kind = p_kind and hidden = hide and lower(name) = lower(title)
    and project_category is not distinct from category;
  delete from public.wbs_catalog_entries where id = renamed.id and id <> entry; -- the two become one
  insert into public.wbs_catalog_entries (id, project_id, kind, name, project_category, hidden, created_by)
  values (coalesce(entry, renamed.id, gen_random_uuid()), p_project, p_kind, title, category, hide, caller)
  on conflict (id) do update set name = title, hidden = hide
  returning id into entry;
  return entry;
end $$;

create function public.delete_wbs_catalog_entry(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.wbs_catalog_entries where id = p_id);
begin
  perform private.require(project is null or private.is_builder(project), 'builders only');
  delete from public.wbs_catalog_entries where id = p_id;
end $$;

grant execute on function
  public.list_wbs, public.get_wbs_client_view, public.validate_wbs_pct, public.set_wbs_node, public.delete_wbs_node,
  public.reorder_wbs_nodes, public.import_wbs, public.recalc_wbs_amounts, public.sync_wbs_milestones,
  public.list_wbs_catalog, public.upsert_wbs_catalog_entry, public.delete_wbs_catalog_entry
  to authenticated;
