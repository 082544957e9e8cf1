-- Material: its purchase, from the request to the paid invoice, and the site's stock, which is the site team's alone.

-- Tables: purchase ------------------------------------------------------------------------------
create table public.material_requests (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  supplier_user_id uuid references public.profiles on delete set null, -- null: every supplier of the project may quote
  supplier_name text,
  items jsonb not null default '[]',             -- [{material, qty, unit}]; qty is a number or the typed text
  needed_by date,
  notes text,
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  status text not null default 'requested' check (status in
    ('requested', 'quoted', 'approved', 'dispatched', 'received', 'partial', 'invoiced', 'paid', 'cancelled')),
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.material_requests (project_id, created_at desc);
create index on public.material_requests (supplier_user_id);
create index on public.material_requests (wbs_node_id);
create index on public.material_requests (created_by);

create table public.material_quotations (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.material_requests on delete cascade,
  supplier_user_id uuid references public.profiles on delete set null,
  lines jsonb not null default '[]',
  total numeric(14, 2) not null check (total > 0),
  delivery_date date,
  note text,
  status text not null default 'submitted' check (status in ('submitted', 'approved', 'rejected')),
  created_at timestamptz not null default now()
);
create index on public.material_quotations (request_id, created_at desc);
create index on public.material_quotations (supplier_user_id);

create table public.material_receipts (
  id text primary key,                           -- from the phone
  request_id uuid not null references public.material_requests on delete cascade,
  result text not null check (result in ('received', 'partial', 'rejected')),
  note text,
  photo_uri text,                                -- sb://receipts/<user id>/<receipt id>.jpg
  challan_no text,
  items jsonb not null default '[]',             -- [{material, unit, ordered_qty, challan_qty, received_qty}]
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.material_receipts (request_id);
create index on public.material_receipts (created_by);

create table public.supplier_invoices (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references public.material_requests on delete cascade,
  supplier_user_id uuid references public.profiles on delete set null,
  amount numeric(14, 2) not null check (amount > 0),
  invoice_no text,
  due_on date,
  status text not null default 'raised' check (status in ('raised', 'paid')),
  created_at timestamptz not null default now()
);
create index on public.supplier_invoices (request_id, created_at desc);
create index on public.supplier_invoices (supplier_user_id);

create table public.supplier_payments (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  supplier_user_id uuid references public.profiles on delete set null,
  supplier_name text,
  amount numeric(14, 2) not null check (amount > 0),
  paid_on date not null,
  against_request_id uuid references public.material_requests on delete set null,
  invoice_id uuid unique references public.supplier_invoices on delete set null,
  note text,
  created_at timestamptz not null default now()
);
create index on public.supplier_payments (project_id, created_at desc);
create index on public.supplier_payments (supplier_user_id);
create index on public.supplier_payments (against_request_id);

-- Tables: stock ---------------------------------------------------------------------------------
-- One stock is one material in one unit, however either was typed.
create function private.stock_key(typed text) returns text
language sql immutable set search_path = '' return lower(btrim(coalesce(typed, '')));
grant execute on function private.stock_key to service_role; -- whoever writes a level feeds its index

create table public.material_inward (
  id text primary key,                           -- from the phone, or "<receipt id>:<line number>"
  project_id uuid not null references public.projects on delete cascade,
  material text not null check (btrim(material) <> ''),
  qty numeric not null check (qty > 0),
  unit text,
  rate numeric(14, 2),
  inward_date date not null,
  source text,                                   -- the supplier or the invoice
  note text,
  receipt_id text references public.material_receipts on delete cascade,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.material_inward (project_id, inward_date desc);
create index on public.material_inward (receipt_id);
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

-- An entry without a unit counts in the one that its material has on this site, whether that came, was used or is planned;
-- of two, nobody knows which was meant. {"<material's key>": unit}. Every reader of stock asks here, as the unit is often
-- known only later; by `(select …)`, which works it out once (5 ms on a site of 10,000 rows), and only for such an entry.
create function private.only_units(project uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  with typed (material, unit) as materialized ( -- so that only some dozen need their key
    select m.material, m.unit from public.material_inward m where m.project_id = project
    union
    select m.material, m.unit from public.material_consumption m where m.project_id = project and not m.dismissed
    union
    select line ->> 'material', line ->> 'unit'
    from public.project_wbs_nodes n, jsonb_path_query(n.material_snapshot, '$.perUnit[*]') line where n.project_id = project)
  select jsonb_object_agg(material, unit) from (
    select private.stock_key(t.material) as material, min(t.unit) as unit from typed t where private.stock_key(t.unit) <> ''
    group by 1 having count(distinct private.stock_key(t.unit)) = 1) known
$$;

-- Row rules -------------------------------------------------------------------------------------
alter table public.material_inward enable row level security;      -- these are reached
alter table public.material_consumption enable row level security; -- through procedures only
alter table public.material_reorder_levels enable row level security;

alter table public.material_requests enable row level security;
alter table public.material_quotations enable row level security;
alter table public.material_receipts enable row level security;
alter table public.supplier_invoices enable row level security;
alter table public.supplier_payments enable row level security;

grant select on public.material_requests, public.material_quotations, public.material_receipts,
  public.supplier_invoices, public.supplier_payments to authenticated;

create policy "the site team reads requests, a supplier his and open ones" on public.material_requests for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'supervisor', 'engineer']))
    or project_id in (select private.my_projects(array['supplier']))
      and (supplier_user_id is null or supplier_user_id = (select auth.uid())));
create policy "whoever reads a request reads its receipts" on public.material_receipts for select to authenticated
  using (exists (select from public.material_requests r where r.id = request_id));
create policy "management reads quotations, a supplier his own" on public.material_quotations for select to authenticated
  using (supplier_user_id = (select auth.uid()) and (select private.is_active()) or exists (
    select from public.material_requests r
    where r.id = request_id and r.project_id in (select private.my_projects(array['builder', 'supervisor']))));
create policy "management reads invoices, a supplier his own" on public.supplier_invoices for select to authenticated
  using (supplier_user_id = (select auth.uid()) and (select private.is_active()) or exists (
    select from public.material_requests r
    where r.id = request_id and r.project_id in (select private.my_projects(array['builder', 'supervisor']))));
create policy "builders read payments, a supplier his own" on public.supplier_payments for select to authenticated
  using (supplier_user_id = (select auth.uid()) and (select private.is_active())
    or project_id in (select private.my_projects(array['builder'])));

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('receipts', 'receipts', false, 10 * 1024 * 1024, array['image/jpeg']);
-- A receipt opens only its own photo, whatever reference was sent with it.
create policy "whoever reads a receipt sees its photo" on storage.objects for select to authenticated
  using (bucket_id = 'receipts' and ((select private.owns_photo(name)) or (select private.is_app_admin())
    or name in (select r.created_by::text || '/' || r.id || '.jpg' from public.material_receipts r where r.photo_uri is not null)));
create policy "people add their receipt photos" on storage.objects for insert to authenticated
  with check (bucket_id = 'receipts' and (select private.owns_photo(name)));
create policy "people replace their receipt photos" on storage.objects for update to authenticated
  using (bucket_id = 'receipts' and (select private.owns_photo(name)));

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

create function public.list_material_inward(p_project uuid, p_date date default null)
returns table (id text, material text, qty numeric, unit text, inward_date date, source text, note text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select m.id, m.material, m.qty, coalesce(m.unit, (select private.only_units(p_project)) ->> private.stock_key(m.material)),
      m.inward_date, m.source, m.note
    from public.material_inward m
    where m.project_id = p_project and (select private.is_site_team(p_project))
      and m.inward_date between coalesce(p_date, '-infinity') and coalesce(p_date, 'infinity')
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
    select m.id, m.material, coalesce(m.unit, (select private.only_units(p_project)) ->> private.stock_key(m.material)),
      m.qty, m.consume_date, m.kind, m.wbs_node_id, m.work_log_id, m.note, m.source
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
  -- Summed as it was typed first: of thousands of rows only some dozen then need their key and their order.
  with known (units) as materialized (select private.only_units(project)),
  typed (material, typed_unit, kind, earlier, change, day, created_at) as (
    select material, unit, 'inward', inward_date < first, sum(qty), max(inward_date), max(created_at)
    from public.material_inward where project_id = project and inward_date <= last group by 1, 2, 4
    union all
    select material, unit, kind, consume_date < first, -sum(qty), max(consume_date), max(created_at)
    from public.material_consumption where project_id = project and consume_date <= last and not dismissed group by 1, 2, 3, 4)
  select (array_agg(m.material order by m.kind = 'inward' desc, m.day desc, m.created_at desc, m.material, m.unit))[1],
    (array_agg(m.unit order by m.kind = 'inward' desc, m.day desc, m.created_at desc, m.material, m.unit))[1],
    coalesce(sum(m.change) filter (where m.earlier), 0),
    coalesce(sum(m.change) filter (where not m.earlier and m.kind = 'inward'), 0),
    coalesce(-sum(m.change) filter (where not m.earlier and m.kind = 'used'), 0),
    coalesce(-sum(m.change) filter (where not m.earlier and m.kind = 'wastage'), 0),
    sum(m.change)
  from (select t.*, coalesce(t.typed_unit, (select units from known) ->> private.stock_key(t.material)) as unit
        from typed t) m
  where (select private.is_site_team(project))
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

create function public.list_reorder_levels(p_project uuid)
returns table (material_key text, unit text, material text, reorder_level numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select distinct on (l.material_key, private.stock_key(counted.unit)) l.material_key, counted.unit, l.material, l.reorder_level
    from public.material_reorder_levels l,
      lateral (select coalesce(l.unit, (select private.only_units(p_project)) ->> l.material_key)) counted (unit)
    where l.project_id = p_project and (select private.is_site_team(p_project))
    order by l.material_key, private.stock_key(counted.unit), l.unit; -- one that was set for the unit holds
end $$;
comment on function public.list_reorder_levels is 'nullable: unit, material';

create function public.get_low_stock(p_project uuid)
returns table (material text, unit text, balance numeric, reorder_level numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select coalesce(s.material, l.material, l.material_key), coalesce(s.unit, l.unit), coalesce(s.closing, 0), l.reorder_level
    from public.list_reorder_levels(p_project) l
    left join private.stock(p_project) s
      on private.stock_key(s.material) = l.material_key and private.stock_key(s.unit) = private.stock_key(l.unit)
    where l.reorder_level > greatest(s.closing, 0)
    order by l.material_key, lower(l.unit);
end $$;
comment on function public.get_low_stock is 'nullable: unit';

-- What came and went from a day on, newest first: of all stocks, or of the one with the key "<material>|<unit>". Only then
-- a row has its balance, which counts the whole history. Within a day, what came in counts before what went out.
create function public.list_stock_movements(
  p_project uuid, p_key text default null, p_from date default null, p_limit integer default null, p_offset integer default 0)
returns table (id text, kind text, material text, unit text, qty numeric, day date, source text, balance numeric,
  work_log_id text, work_title text, segment_ref text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    with known (units) as materialized (select private.only_units(p_project)),
    typed (id, kind, material, unit, change, day, source, work_log_id, created_at) as not materialized (
      select m.id, 'inward', m.material, m.unit, m.qty, m.inward_date, m.source, null, m.created_at
      from public.material_inward m where m.project_id = p_project
      union all
      select m.id, m.kind, m.material, m.unit, -m.qty, m.consume_date, m.source, m.work_log_id, m.created_at
      from public.material_consumption m where m.project_id = p_project and not m.dismissed
    ), moved as not materialized ( -- here and below `stock_key`, without a call per row
      select t.id, t.kind, t.material, coalesce(t.unit, (select units from known) ->> lower(btrim(t.material))) as unit,
        t.change, t.day, t.source, t.work_log_id, t.created_at
      from typed t
    ), shown as (
      select m.*, null::numeric as balance from moved m where p_key is null
      union all
      select m.*, sum(m.change) over (order by m.day, m.kind <> 'inward', m.created_at, m.id)
      from moved m where p_key is not null and lower(btrim(m.material) || '|' || btrim(coalesce(m.unit, ''))) = p_key
    ), page as (
      select * from shown m where m.day >= coalesce(p_from, '-infinity') and (select private.is_site_team(p_project))
      order by m.day desc, m.kind = 'inward', m.created_at desc, m.id desc limit p_limit offset p_offset)
    select m.id, m.kind, m.material, m.unit, abs(m.change), m.day, m.source, m.balance, m.work_log_id, w.title, w.segment_ref
    from page m left join public.work_log w on w.id = m.work_log_id and w.project_id = p_project
    order by m.day desc, m.kind = 'inward', m.created_at desc, m.id desc;
end $$;
comment on function public.list_stock_movements is 'nullable: unit, source, balance, work_log_id, work_title, segment_ref';

-- What the work entries of each plan node have used or wasted, in whatever unit: {"<node id>|<material's key>": quantity}.
-- One object, since a large plan has more such sums than an answer has rows.
create function public.get_material_use_by_node(p_project uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return (
    select coalesce(jsonb_object_agg(node::text || '|' || material, qty), '{}') from (
      select w.wbs_node_id as node, lower(btrim(m.material)) as material, sum(m.qty) as qty -- `stock_key`, without a call per row
      from public.material_consumption m join public.work_log w on w.id = m.work_log_id and w.project_id = p_project
      where m.project_id = p_project and not m.dismissed and w.wbs_node_id is not null and (select private.is_site_team(p_project))
      group by 1, 2) sums);
end $$;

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
  public.get_material_reconciliation, public.get_material_reconciliation_daily, public.get_low_stock,
  public.list_reorder_levels, public.set_reorder_level, public.list_stock_movements, public.get_material_use_by_node
  to authenticated;

-- Procedures: purchase --------------------------------------------------------------------------
-- The first line of every step: the request, locked, if the caller is of the side whose step it is.
create function private.lock_request(request_id uuid, side text) returns public.material_requests
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests;
begin
  select * into request from public.material_requests where id = request_id for no key update;
  perform private.require(found and case side
    when 'builder' then private.is_builder(request.project_id)
    when 'management' then private.is_management(request.project_id)
    when 'supplier' then private.project_role(request.project_id) = 'supplier'
      and coalesce(request.supplier_user_id, auth.uid()) = auth.uid()
  end, side || ' only');
  return request;
end $$;

create function private.move_request(request public.material_requests, allowed_from text[], next_status text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if request.status <> all (allowed_from) then
    perform private.fail('state', 'the request is ' || request.status);
  end if;
  update public.material_requests set status = next_status where id = request.id;
end $$;

-- Tells a person and all of a role, and makes the step's answer. The phone pushes one notification, the backend the others.
create function private.tell_of_request(
  request public.material_requests, made text, person uuid, role text, title text, detail text default null) returns jsonb
language sql security definer set search_path = '' as $$
  select jsonb_build_object('id', made, 'notification_id', (array_agg(sent order by told.place))[1])
  from (
    select m.user_id, row_number() over (order by m.user_id) as place from public.project_members m
    where m.project_id = request.project_id and m.status = 'active' and m.user_id <> auth.uid()
      and (m.user_id = person or m.project_role = tell_of_request.role)
  ) told
  cross join lateral private.notify(told.user_id, title,
    concat_ws(' · ', (select name from public.projects where id = request.project_id), detail,
      (select string_agg(item ->> 'material', ', ') from jsonb_array_elements(request.items) item)),
    private.project_route(request.project_id, 'material'), told.place > 1) sent
$$;

-- The name of a supplier of this project; anybody else is refused.
create function private.supplier_name(project uuid, supplier uuid) returns text
language plpgsql stable strict security definer set search_path = '' as $$
declare
  shown text;
begin
  select coalesce(private.trimmed(p.full_name), p.email) into shown
  from public.project_members m join public.profiles p on p.id = m.user_id
  where m.project_id = project and m.user_id = supplier and m.status = 'active' and m.project_role = 'supplier';
  if not found then
    perform private.fail('invalid', 'supplier');
  end if;
  return shown;
end $$;

-- A quantity as it was typed, "1,000" too; null where it is no number.
create function private.typed_quantity(typed text) returns numeric
language sql immutable strict set search_path = ''
  return case when btrim(typed) ~ '^(([0-9]+|[1-9][0-9]*(,[0-9]{2,3})*,[0-9]{3})(\.[0-9]*)?|\.[0-9]+)$'
    then replace(btrim(typed), ',', '')::numeric end;

create function public.create_material_request(
  p_project uuid, p_supplier uuid default null, p_supplier_name text default null, p_items jsonb default '[]',
  p_needed_by date default null, p_notes text default null, p_wbs_node_id uuid default null, p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.is_management(p_project), 'management only');
  known_as text := private.supplier_name(p_project, p_supplier);
  request public.material_requests;
begin
  if private.sent_before((
    select status from public.material_requests where id = p_id and project_id = p_project and created_by = caller)) then
    return jsonb_build_object('id', p_id, 'notification_id', null);
  end if;
  perform private.required(item ->> 'material', 'material') from jsonb_array_elements(private.json_of('array', p_items, 'items')) item;
  if not found then
    perform private.fail('invalid', 'items');
  end if;
  insert into public.material_requests (id, project_id, supplier_user_id, supplier_name, items, needed_by, notes, wbs_node_id, created_by)
  values (coalesce(p_id, gen_random_uuid()), p_project, p_supplier, coalesce(private.trimmed(p_supplier_name), known_as), p_items,
    p_needed_by, private.trimmed(p_notes), private.plan_node(p_project, p_wbs_node_id), caller)
  returning * into request;
  return private.tell_of_request(request, request.id::text, p_supplier, case when p_supplier is null then 'supplier' end, 'New material request');
end $$;

create function public.update_material_request(p_id uuid, p_status text, p_notes text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request(p_id, 'management');
begin
  -- Every other status has a procedure of its own.
  perform private.move_request(request, array['requested', 'quoted', 'approved'], private.one_of(p_status, array['cancelled'], 'status'));
  update public.material_requests set notes = coalesce(private.trimmed(p_notes), notes) where id = p_id;
  update public.material_quotations set status = 'rejected' where request_id = p_id and status = 'submitted';
end $$;

create function public.submit_quotation(
  p_request uuid, p_lines jsonb, p_total numeric, p_delivery date default null, p_note text default null,
  p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request(p_request, 'supplier');
  made uuid;
begin
  if private.sent_before((
    select status from public.material_quotations where id = p_id and request_id = p_request and supplier_user_id = auth.uid())) then
    return jsonb_build_object('id', p_id, 'notification_id', null);
  end if;
  perform private.move_request(request, array['requested', 'quoted'], 'quoted');
  update public.material_quotations set status = 'rejected' -- only his last word can be approved
  where request_id = p_request and supplier_user_id = auth.uid();
  insert into public.material_quotations (id, request_id, supplier_user_id, lines, total, delivery_date, note)
  values (coalesce(p_id, gen_random_uuid()), p_request, auth.uid(), private.json_of('array', p_lines, 'lines'),
    private.above_zero(round(p_total, 2), 'total'), p_delivery, private.trimmed(p_note))
  returning id into made;
  return private.tell_of_request(request, made::text, request.created_by, 'builder', 'Quotation received',
    concat_ws(': ', private.my_name(), private.money_text(request.project_id, p_total)));
end $$;

create function public.approve_quotation(p_quotation uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request((select request_id from public.material_quotations where id = p_quotation), 'builder');
  quotation public.material_quotations;
begin
  perform private.move_request(request, array['quoted'], 'approved');
  update public.material_quotations set status = 'approved' where id = p_quotation and status = 'submitted' returning * into quotation;
  if not found then
    perform private.fail('state', 'the supplier has quoted anew');
  end if;
  update public.material_quotations set status = 'rejected' where request_id = request.id and status = 'submitted';
  update public.material_requests
  set (supplier_user_id, supplier_name) = (quotation.supplier_user_id, private.supplier_name(project_id, quotation.supplier_user_id))
  where id = request.id and supplier_user_id is null;
  return private.tell_of_request(request, p_quotation::text, quotation.supplier_user_id, null, 'Quotation approved',
    private.money_text(request.project_id, quotation.total));
end $$;

create function public.set_request_dispatched(p_request uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request(p_request, 'supplier');
begin
  perform private.require(request.supplier_user_id is not null, 'supplier only');
  perform private.move_request(request, array['approved'], 'dispatched');
  return private.tell_of_request(request, p_request::text, request.created_by, 'supervisor', 'Material dispatched', request.supplier_name);
end $$;

create function public.record_receipt(
  p_id text, p_request uuid, p_result text, p_note text default null, p_photo_uri text default null,
  p_items jsonb default '[]', p_challan_no text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request(p_request, 'management');
  as_ordered boolean := private.json_of('array', p_items, 'lines') = '[]' and p_result = 'received';
  recorded text;
begin
  perform private.required(p_id, 'id', 190);
  insert into public.material_receipts (id, request_id, result, note, photo_uri, challan_no, items, created_by)
  values (p_id, p_request, private.one_of(p_result, array['received', 'partial', 'rejected'], 'result'), private.trimmed(p_note),
    private.trimmed(p_photo_uri), private.trimmed(p_challan_no), p_items, auth.uid())
  on conflict (id) do nothing;
  if not found then
    perform private.require(exists (select from public.material_receipts where id = p_id and request_id = p_request), 'receipt');
    return jsonb_build_object('id', p_id, 'notification_id', null);
  end if;
  -- Two people may record one delivery, or one may correct what was booked though its answer was lost.
  select string_agg(concat_ws(' ', m.material, trim_scale(m.qty), m.unit), ', ' order by m.id) into recorded
  from public.material_inward m join public.material_receipts r on r.id = m.receipt_id where r.request_id = p_request;
  if recorded is not null then
    perform private.fail('state', 'already received: ' || recorded);
  end if;

  -- After a rejection the supplier delivers again.
  perform private.move_request(request, array['approved', 'dispatched'], case p_result when 'rejected' then 'approved' else p_result end);

  insert into public.material_inward (id, project_id, material, qty, unit, inward_date, source, receipt_id, created_by)
  select p_id || ':' || place::text, request.project_id, private.required(item ->> 'material', 'material'), private.number(arrived, 'quantity'),
    coalesce(private.trimmed(item ->> 'unit'), (select private.only_units(request.project_id)) ->> private.stock_key(item ->> 'material')),
    private.today(), coalesce(private.trimmed(p_challan_no), request.supplier_name), p_id, auth.uid()
  from jsonb_array_elements(case when as_ordered then request.items else p_items end) with ordinality _ (item, place),
    private.typed_quantity(item ->> case when as_ordered then 'qty' else 'received_qty' end) arrived
  where p_result <> 'rejected' and arrived > 0;

  return private.tell_of_request(request, p_id, request.supplier_user_id, null,
    case p_result when 'partial' then 'Material partly received' else 'Material ' || p_result end, private.trimmed(p_note));
end $$;

create function public.raise_invoice(p_request uuid, p_amount numeric, p_invoice_no text default null, p_due_on date default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request(p_request, 'supplier');
  made uuid;
begin
  perform private.require(request.supplier_user_id is not null, 'supplier only');
  perform private.move_request(request, array['received', 'partial'], 'invoiced');
  insert into public.supplier_invoices (request_id, supplier_user_id, amount, invoice_no, due_on)
  values (p_request, auth.uid(), private.above_zero(round(p_amount, 2), 'amount'), private.trimmed(p_invoice_no), p_due_on)
  returning id into made;
  return private.tell_of_request(request, made::text, null, 'builder', 'Invoice raised',
    concat_ws(': ', request.supplier_name, private.money_text(request.project_id, p_amount)));
end $$;

-- Procedures: paying suppliers ------------------------------------------------------------------
create function private.pay_supplier(
  project uuid, supplier uuid, payee text, sum_paid numeric, day date, request uuid, invoice uuid, remark text) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  made uuid;
begin
  insert into public.supplier_payments (project_id, supplier_user_id, supplier_name, amount, paid_on, against_request_id, invoice_id, note)
  values (project, supplier, payee, sum_paid, day, request, invoice, private.trimmed(remark))
  returning id into made;
  perform private.book_ledger(project, 'supplier', made::text, 'expense', sum_paid, 'Material', coalesce(payee, 'Supplier'), day);
  return made;
end $$;

create function public.pay_material_invoice(p_invoice uuid, p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.material_requests := private.lock_request((select request_id from public.supplier_invoices where id = p_invoice), 'builder');
  invoice public.supplier_invoices;
begin
  -- An invoiced request has one invoice, which is raised.
  perform private.move_request(request, array['invoiced'], 'paid');
  update public.supplier_invoices set status = 'paid' where id = p_invoice returning * into invoice;
  perform private.pay_supplier(request.project_id, invoice.supplier_user_id, request.supplier_name, invoice.amount, private.today(),
    request.id, p_invoice, p_note);
  return private.tell_of_request(request, p_invoice::text, invoice.supplier_user_id, null, 'Invoice paid',
    private.money_text(request.project_id, invoice.amount));
end $$;

create function public.add_supplier_payment(
  p_project uuid, p_amount numeric, p_supplier uuid default null, p_supplier_name text default null, p_paid_on date default null,
  p_against uuid default null, p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  known_as text;
begin
  perform private.lock_as_builder(p_project);
  known_as := private.supplier_name(p_project, p_supplier);
  if p_against is not null and not exists (select from public.material_requests where id = p_against and project_id = p_project) then
    perform private.fail('invalid', 'request');
  end if;
  return jsonb_build_object('id', private.pay_supplier(p_project, p_supplier, coalesce(private.trimmed(p_supplier_name), known_as),
    private.above_zero(round(p_amount, 2), 'amount'), private.required_day(coalesce(p_paid_on, private.today())), p_against, null, p_note));
end $$;

grant execute on function
  public.create_material_request, public.update_material_request, public.submit_quotation, public.approve_quotation,
  public.set_request_dispatched, public.record_receipt, public.raise_invoice, public.pay_material_invoice, public.add_supplier_payment
  to authenticated;
