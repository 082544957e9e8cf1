-- The personal labour ledger: one user's own labourers, apart from any project.

-- The keys over worker and owner keep anybody from attaching a row to another user's labourer.
create table public.sub_khata_workers (
  id uuid primary key default gen_random_uuid(),
  owner_id uuid not null references public.profiles on delete cascade,
  name text not null check (btrim(name) <> ''),
  trade text,
  day_rate numeric(14,2) not null check (day_rate > 0),
  ot_rate numeric(14,2) not null default 0 check (ot_rate >= 0),
  active boolean not null default true,
  created_at timestamptz not null default now(),
  unique (id, owner_id)
);
create index on public.sub_khata_workers (owner_id, created_at);

create table public.sub_khata_attendance (
  id text primary key,                       -- "<worker id>:<YYYY-MM-DD>"
  owner_id uuid not null references public.profiles on delete cascade,
  worker_id uuid not null,
  work_date date not null,
  status text not null check (status in ('present','half','absent')),
  ot_hours numeric not null default 0 check (ot_hours >= 0),
  site text,
  note text,
  foreign key (worker_id, owner_id) references public.sub_khata_workers (id, owner_id) on delete cascade,
  check (id = worker_id::text || ':' || to_char(work_date, 'YYYY-MM-DD'))
);
create index on public.sub_khata_attendance (owner_id, work_date desc);
create index on public.sub_khata_attendance (worker_id);

create table public.sub_khata_payments (
  id uuid primary key default gen_random_uuid(),
  owner_id uuid not null references public.profiles on delete cascade,
  worker_id uuid not null,
  amount numeric(14,2) not null check (amount > 0),
  paid_on date not null,
  created_at timestamptz not null default now(),
  note text,
  foreign key (worker_id, owner_id) references public.sub_khata_workers (id, owner_id) on delete cascade
);
create index on public.sub_khata_payments (owner_id, paid_on desc);
create index on public.sub_khata_payments (worker_id);

-- The days and overtime hours of each labourer before a day. The row rules keep it to the caller's own.
create function public.get_khata_time(p_before date) returns table (worker_id uuid, days numeric, hours numeric)
language sql stable set search_path = '' as $$
  select worker_id, count(*) filter (where status = 'present') + 0.5 * count(*) filter (where status = 'half'), sum(ot_hours)
  from public.sub_khata_attendance where work_date < p_before group by 1
$$;
grant execute on function public.get_khata_time to authenticated;

do $$
declare
  book text;
  mine constant text := '(owner_id = (select auth.uid()) and (select private.is_active()))';
begin
  foreach book in array array['sub_khata_workers', 'sub_khata_attendance', 'sub_khata_payments'] loop
    execute format('alter table public.%I enable row level security', book);
    execute format('grant select, insert, update, delete on public.%I to authenticated', book);
    execute format('create policy "people read their own" on public.%I for select to authenticated using %s', book, mine);
    execute format('create policy "people add their own" on public.%I for insert to authenticated with check %s', book, mine);
    execute format('create policy "people change their own" on public.%I for update to authenticated using %s', book, mine);
    execute format('create policy "people delete their own" on public.%I for delete to authenticated using %s', book, mine);
  end loop;
end $$;
