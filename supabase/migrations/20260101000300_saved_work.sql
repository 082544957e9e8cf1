-- What people save for their own use: calculators, bar bending schedules, estimates, rate areas, material formulas.
-- A row belongs to the person who saved it, and nobody else sees it, administrators included.

-- Tables ----------------------------------------------------------------------------------------
create table public.custom_calculators (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null default auth.uid() references public.profiles on delete cascade,
  name text not null,
  section text,                  -- the calculator screen that lists it; null: "My Calculators"
  snapshot jsonb not null check (octet_length(snapshot::text) <= 2 * 1024 * 1024),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.custom_calculators (user_id, section, created_at);

create table public.bbs_schedules (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null default auth.uid() references public.profiles on delete cascade,
  name text not null,
  element_type text not null,    -- a template's key, or "shape-" and a two-digit shape code
  total_weight numeric,          -- kg
  snapshot jsonb not null check (octet_length(snapshot::text) <= 2 * 1024 * 1024),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.bbs_schedules (user_id, created_at desc);

create table public.estimation_projects (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null default auth.uid() references public.profiles on delete cascade,
  name text not null,
  building_type text,            -- "bungalow" or "highrise"
  built_up_sqft numeric,
  grand_total numeric,           -- rupees
  snapshot jsonb not null check (octet_length(snapshot::text) <= 2 * 1024 * 1024),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.estimation_projects (user_id, created_at desc);

create table public.rate_areas (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null default auth.uid() references public.profiles on delete cascade,
  name text not null,
  region text,
  snapshot jsonb not null check (octet_length(snapshot::text) <= 2 * 1024 * 1024),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.rate_areas (user_id, created_at desc);

create table public.material_formulas ( -- material quantities per unit of work
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null default auth.uid() references public.profiles on delete cascade,
  name text not null,
  category text not null,
  unit text not null,
  lines jsonb not null default '[]',    -- [{material, unit, qtyPerUnit}]
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.material_formulas (user_id, created_at);

-- Triggers --------------------------------------------------------------------------------------
-- The phone saves by upsert and sends every column, so what must not change is put back here. Phone clocks are not trusted.
-- It sends the `updated_at` that it read: one before the row's own means that another phone has saved since.
create function private.guard_saved_row() returns trigger
language plpgsql set search_path = '' as $$
declare
  stored jsonb;
  clocks constant text[] := array['created_at', 'updated_at'];
begin
  if tg_op = 'UPDATE' then
    new.id := old.id;
    new.user_id := old.user_id;
    new.created_at := old.created_at;
  else -- an upsert passes here first
    execute format('select to_jsonb(s) from public.%I s where id = $1 for update', tg_table_name) into stored using new.id;
    if new.updated_at < (stored ->> 'updated_at')::timestamptz and to_jsonb(new) - clocks <> stored - clocks then
      raise exception 'This record was changed on another phone. Open it again before saving.';
    end if;
    new.created_at := now();
  end if;
  new.updated_at := now();
  if length(new.name) > 200 then
    raise exception 'The name is too long (at most 200 characters).';
  end if;
  return new;
end $$;

create function private.guard_snapshot() returns trigger
language plpgsql set search_path = '' as $$
begin
  if jsonb_typeof(new.snapshot) is distinct from 'object' then
    raise exception 'This record cannot be saved.';
  elsif octet_length(new.snapshot::text) > 2 * 1024 * 1024 then
    raise exception 'This record is too large to save.';
  end if;
  return new;
end $$;

-- A calculator under a blank section would appear in no list.
create function private.guard_section() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.section := nullif(btrim(new.section), '');
  return new;
end $$;
create trigger guard_section before insert or update on public.custom_calculators
  for each row execute function private.guard_section();

-- Submitted revisions of an estimate are frozen: the stored ones must be the beginning of the new ones.
create function private.guard_revisions() returns trigger
language plpgsql set search_path = '' as $$
declare
  revisions jsonb := jsonb_path_query_array(new.snapshot, '$.revisions[*]');
begin
  if exists (
    select from jsonb_array_elements(jsonb_path_query_array(old.snapshot, '$.revisions[*]')) with ordinality as stored (entry, place)
    where (entry -> 'number', entry -> 'submittedAt') is distinct from
          (revisions -> (place - 1)::int -> 'number', revisions -> (place - 1)::int -> 'submittedAt')
  ) then
    raise exception 'This estimate was changed on another phone. Open it again before saving.';
  end if;
  return new;
end $$;
create trigger guard_revisions before update on public.estimation_projects
  for each row execute function private.guard_revisions();

-- Row rules, the same for all five --------------------------------------------------------------
do $$
declare
  saved text;
  columns text;
  mine constant text := '(user_id = (select auth.uid()) and (select private.is_active()))';
begin
  foreach saved in array array['custom_calculators', 'bbs_schedules', 'estimation_projects', 'rate_areas', 'material_formulas'] loop
    execute format('alter table public.%I enable row level security', saved);
    select string_agg(quote_ident(attname), ', ') into columns from pg_attribute
    where attrelid = format('public.%I', saved)::regclass and attnum > 0 and attname <> 'created_at';
    execute format('grant select, insert (%1$s), update (%1$s), delete on public.%2$I to authenticated', columns, saved);

    execute format('create policy "people read their own" on public.%I for select to authenticated using %s', saved, mine);
    execute format('create policy "people add their own" on public.%I for insert to authenticated with check %s', saved, mine);
    execute format('create policy "people change their own" on public.%I for update to authenticated using %s', saved, mine);
    execute format('create policy "people delete their own" on public.%I for delete to authenticated using %s', saved, mine);

    execute format('create trigger guard_saved_row before insert or update on public.%I
      for each row execute function private.guard_saved_row()', saved);
    if saved <> 'material_formulas' then
      execute format('create trigger guard_snapshot before insert or update on public.%I
        for each row execute function private.guard_snapshot()', saved);
    end if;
  end loop;
end $$;
