-- The site's stock: what came in, what was used or wasted, and when to order again. It is the site team's alone.

-- Tables ----------------------------------------------------------------------------------------
-- One stock is one material in one unit, however either was typed.
create function private.stock_key(typed text) returns text
language sql immutable set search_path = '' return lower(btrim(coalesce(typed, '')));
grant execute on function private.stock_key to service_role; -- whoever writes a level feeds its index

create table public.material_inward (
  id text primary key,                           -- from the phone
  project_id uuid not null references public.projects on delete cascade,
  material text not null check (btrim(material) <> ''),
  qty numeric not null check (qty > 0),
  unit text,
  rate numeric(14, 2),
  inward_date date not null,
  source text,                                   -- the supplier or the invoice
  note text,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.material_inward (project_id, inward_date desc);
create index on public.material_inward (created_by);

create table public.material_consumption (
  id text primary key default gen_random_uuid()::text,
  project_id uuid not null references public.projects on delete cascade,
  material text not null check (btrim(material) <> ''),
  qty numeric not null check (qty >= 0),
  unit text,
  consume_date date not null,
  kind text not null default 'used' check (kind in ('used', 'wastage')),
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  work_log_id text,
  note text,
  source text not null default 'manual' check (source in ('manual', 'auto')), -- auto: worked out from a work entry
  dismissed boolean not null default false,      -- an auto row that a user deleted: it counts nowhere, and isn't made again
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.material_consumption (project_id, consume_date desc);
create index on public.material_consumption (work_log_id);
create index on public.material_consumption (wbs_node_id);
create index on public.material_consumption (created_by);

create table public.material_reorder_levels (
  project_id uuid not null references public.projects on delete cascade,
  material_key text not null,
  unit text,
  material text,                                 -- as it is shown
  reorder_level numeric not null check (reorder_level >= 0) -- 0: no alert
);
create unique index on public.material_reorder_levels (project_id, material_key, private.stock_key(unit));

-- Row rules -------------------------------------------------------------------------------------
alter table public.material_inward enable row level security;      -- these two are reached
alter table public.material_consumption enable row level security; -- through procedures only
alter table public.material_reorder_levels enable row level security;

grant select on public.material_reorder_levels to authenticated;

create policy "the site team reads the levels" on public.material_reorder_levels for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'supervisor', 'engineer'])));

-- Procedures: material received -----------------------------------------------------------------
create function public.add_material_inward(
  p_id text, p_project uuid, p_material text, p_qty numeric, p_unit text default null, p_rate numeric default null,
  p_date date default null, p_source text default null, p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_site_team(p_project), 'site team only');
begin
  perform private.required(p_id, 'id');
  insert into public.material_inward as m (id, project_id, material, qty, unit, rate, inward_date, source, note, created_by)
  values (p_id, p_project, private.required(p_material, 'material'), private.above_zero(p_qty, 'quantity'),
    private.trimmed(p_unit), private.number_or_null(p_rate, 'rate'), private.required_day(coalesce(p_date, private.today())),
    private.trimmed(p_source), private.trimmed(p_note), caller)
  on conflict (id) do update set (material, qty, unit, rate, inward_date, source, note) =
    (excluded.material, excluded.qty, excluded.unit, excluded.rate, excluded.inward_date, excluded.source, excluded.note)
  where m.project_id = p_project;
  perform private.require(found, 'stock entry');
  return jsonb_build_object('id', p_id);
end $$;

create function public.list_material_inward(p_project uuid)
returns table (id text, material text, qty numeric, unit text, inward_date date, source text, note text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select m.id, m.material, m.qty, m.unit, m.inward_date, m.source, m.note from public.material_inward m
    where m.project_id = p_project and (select private.is_site_team(p_project))
    order by m.inward_date desc, m.created_at desc, m.id;
end $$;
comment on function public.list_material_inward is 'nullable: unit, source, note';

-- A row that is gone already is no failure.
create function public.delete_material_inward(p_id text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.material_inward where id = p_id);
begin
  perform private.require(project is null or private.is_site_team(project), 'site team only');
  delete from public.material_inward where id = p_id and project_id = project;
end $$;

-- Procedures: material used ---------------------------------------------------------------------
-- More than the stock is accepted: a delivery is often booked after its first bags were used.
create function public.add_material_consumption(
  p_id text, p_project uuid, p_material text, p_qty numeric, p_unit text default null, p_date date default null,
  p_wbs_node_id uuid default null, p_work_log_id text default null, p_note text default null, p_kind text default 'used')
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.is_site_team(p_project), 'site team only');
begin
  perform private.required(p_id, 'id');
  insert into public.material_consumption as m (
    id, project_id, material, qty, unit, consume_date, kind, wbs_node_id, work_log_id, note, created_by)
  values (p_id, p_project, private.required(p_material, 'material'), private.number(p_qty, 'quantity'), private.trimmed(p_unit),
    private.required_day(coalesce(p_date, private.today())), private.one_of(p_kind, array['used', 'wastage'], 'kind'),
    private.plan_node(p_project, p_wbs_node_id), p_work_log_id, private.trimmed(p_note), caller)
  on conflict (id) do update set (material, qty, unit, consume_date, kind, wbs_node_id, work_log_id, note) =
    (excluded.material, excluded.qty, excluded.unit, excluded.consume_date, p_kind, p_wbs_node_id, p_work_log_id, excluded.note)
  where m.project_id = p_project and m.source = 'manual';
  perform private.require(found, 'stock entry');
  return jsonb_build_object('id', p_id);
end $$;

-- Makes the automatic rows of a work entry equal to the items [{material, unit, qty}], and answers how many they are.
create function public.set_work_consumption(p_project uuid, p_work_log_id text, p_date date default null, p_items jsonb default '[]')
returns integer
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_site_team(p_project), 'site team only');
  entry public.work_log;
  booked integer;
begin
  select * into entry from public.work_log where id = p_work_log_id and project_id = p_project;
  perform private.require(found, 'work entry');

  delete from public.material_consumption where project_id = p_project and work_log_id = entry.id and source = 'auto' and not dismissed;
  insert into public.material_consumption (id, project_id, material, qty, unit, consume_date, wbs_node_id, work_log_id, source, created_by)
  -- A row keeps its id from one submit to the next, so that a phone which still shows the earlier one can delete it.
  select 'auto:' || md5(jsonb_build_array(entry.id, private.stock_key(item.material), private.stock_key(item.unit))::text),
    p_project, min(btrim(item.material)), private.number(sum(item.qty), 'quantity'), min(private.trimmed(item.unit)),
    private.required_day(coalesce(p_date, entry.work_date)), entry.wbs_node_id, entry.id, 'auto', caller
  from jsonb_to_recordset(private.json_of('array', p_items, 'items')) item (material text, unit text, qty numeric)
  where item.qty > 0 and private.stock_key(item.material) <> '' and private.stock_key(item.material) not in (
    select private.stock_key(material) from public.material_consumption where project_id = p_project and work_log_id = entry.id and dismissed)
  group by private.stock_key(item.material), private.stock_key(item.unit);
  get diagnostics booked = row_count;
  return booked;
end $$;

create function public.list_material_consumption(p_project uuid, p_date date default null)
returns table (id text, material text, unit text, qty numeric, consume_date date, kind text, wbs_node_id uuid,
  work_log_id text, note text, source text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select m.id, m.material, m.unit, m.qty, m.consume_date, m.kind, m.wbs_node_id, m.work_log_id, m.note, m.source
    from public.material_consumption m
    where m.project_id = p_project and (select private.is_site_team(p_project)) and not m.dismissed
      and m.consume_date between coalesce(p_date, '-infinity') and coalesce(p_date, 'infinity')
    order by m.consume_date desc, m.created_at desc, m.id;
end $$;
comment on function public.list_material_consumption is 'nullable: unit, wbs_node_id, work_log_id, note';

create function public.delete_material_consumption(p_id text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.material_consumption where id = p_id);
begin
  perform private.require_active();
  if project is not null then -- else somebody was quicker
    perform private.lock_project(project, private.is_site_team(project), 'site team only');
    update public.material_consumption set dismissed = true where id = p_id and source = 'auto';
    delete from public.material_consumption where id = p_id and source = 'manual';
  end if;
end $$;

-- Procedures: balances and levels ---------------------------------------------------------------
-- Each stock that has moved up to the `last` day, under the texts of its newest receipt: what it held before the `first`
-- day, and what moved since.
create function private.stock(project uuid, first date default '-infinity', last date default 'infinity')
returns table (material text, unit text, opening numeric, inward numeric, used numeric, wastage numeric, closing numeric)
language sql stable security definer set search_path = '' as $$
  select (array_agg(m.material order by m.kind = 'inward' desc, m.day desc, m.created_at desc, m.id))[1],
    (array_agg(m.unit order by m.kind = 'inward' desc, m.day desc, m.created_at desc, m.id))[1],
    coalesce(sum(m.change) filter (where m.day < first), 0),
    coalesce(sum(m.change) filter (where m.day >= first and m.kind = 'inward'), 0),
    coalesce(-sum(m.change) filter (where m.day >= first and m.kind = 'used'), 0),
    coalesce(-sum(m.change) filter (where m.day >= first and m.kind = 'wastage'), 0),
    sum(m.change)
  from (
    select id, material, unit, 'inward', qty, inward_date, created_at from public.material_inward where project_id = project
    union all
    select id, material, unit, kind, -qty, consume_date, created_at from public.material_consumption
    where project_id = project and not dismissed
  ) m (id, material, unit, kind, change, day, created_at)
  where m.day <= last and (select private.is_site_team(project))
  group by private.stock_key(m.material), private.stock_key(m.unit)
$$;

create function public.get_material_reconciliation(p_project uuid)
returns table (material text, unit text, inward numeric, used numeric, wastage numeric, balance numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select s.material, s.unit, s.inward, s.used, s.wastage, s.closing from private.stock(p_project) s
    order by lower(s.material), lower(s.unit);
end $$;
comment on function public.get_material_reconciliation is 'nullable: unit';

create function public.get_material_reconciliation_daily(p_project uuid, p_date date default null)
returns table (material text, unit text, opening numeric, inward numeric, used numeric, wastage numeric, closing numeric)
language plpgsql stable security definer set search_path = '' as $$
declare
  day date := coalesce(p_date, private.today());
begin
  perform private.require_active();
  return query select * from private.stock(p_project, day, day) s order by lower(s.material), lower(s.unit);
end $$;
comment on function public.get_material_reconciliation_daily is 'nullable: unit';

create function public.get_low_stock(p_project uuid)
returns table (material text, unit text, balance numeric, reorder_level numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select coalesce(s.material, l.material, l.material_key), coalesce(s.unit, l.unit), coalesce(s.closing, 0), l.reorder_level
    from public.material_reorder_levels l
    left join private.stock(p_project) s
      on private.stock_key(s.material) = l.material_key and private.stock_key(s.unit) = private.stock_key(l.unit)
    where l.project_id = p_project and (select private.is_site_team(p_project))
      and l.reorder_level > greatest(s.closing, 0)
    order by l.material_key, lower(l.unit);
end $$;
comment on function public.get_low_stock is 'nullable: unit';

create function public.set_reorder_level(p_project uuid, p_material text, p_unit text default null, p_level numeric default null)
returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(private.is_site_team(p_project), 'site team only');
  insert into public.material_reorder_levels (project_id, material_key, unit, material, reorder_level)
  values (p_project, private.stock_key(p_material), private.trimmed(p_unit), private.required(p_material, 'material'),
    private.number(p_level, 'level'))
  on conflict (project_id, material_key, private.stock_key(unit)) do update
  set (unit, material, reorder_level) = (excluded.unit, excluded.material, excluded.reorder_level);
end $$;

grant execute on function
  public.add_material_inward, public.list_material_inward, public.delete_material_inward,
  public.add_material_consumption, public.set_work_consumption, public.list_material_consumption, public.delete_material_consumption,
  public.get_material_reconciliation, public.get_material_reconciliation_daily, public.get_low_stock, public.set_reorder_level
  to authenticated;
