-- What a builder and a client agree on: cost, payment schedule, material rates, and the proposals that change them.
-- Only these two sides read any of it. Everybody else gets empty answers, never an error.

-- Tables ----------------------------------------------------------------------------------------
create table public.agreements (
  project_id uuid primary key references public.projects on delete cascade,
  total_cost numeric(14, 2) not null default 0 check (total_cost >= 0), -- holds discount and tax, so never summed from the terms
  currency text not null default 'INR' check (currency ~ '^[A-Z]{3}$'),
  terms jsonb not null default '{}',           -- cost_method, floors, works, scope, timeline, from_quotation
  status text not null default 'draft' check (status in ('draft', 'signed', 'revised')),
  signed_at timestamptz,                       -- set means locked
  draft jsonb,                                 -- after a signed one was opened: {total_cost, currency, terms} to be signed next
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);

create table public.payment_milestones (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  title text not null check (btrim(title) <> ''),
  amount numeric(14, 2) not null check (amount >= 0),
  paid_amount numeric(14, 2) not null default 0, -- confirmed payments only
  on_top_of numeric(14, 2) not null default 0,    -- of an advance: what the plan's work had asked for when it was called due
  status text not null default 'pending' check (status in ('pending', 'due', 'invoiced', 'paid')),
  asked_at timestamptz,                        -- when it was called due, billed or paid for by name
  stage text,
  trigger_pct numeric,                         -- "pending" turns to "due" when the project's progress reaches it
  due_on date,
  sort_order integer not null default 0,
  approved_at timestamptz,                     -- the client accepted the schedule it belongs to
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.payment_milestones (project_id, sort_order, created_at);

create table public.locked_material_rates (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  material_key text not null check (btrim(material_key) <> ''),
  label text,
  unit text,
  brand text,
  source text,
  locked_rate numeric(14, 2) not null check (locked_rate >= 0),
  locked_at timestamptz not null default now(),
  locked_by uuid references public.profiles on delete set null,
  unique (project_id, material_key)
);
create index on public.locked_material_rates (locked_by);

create table public.material_rate_templates (
  id uuid primary key default gen_random_uuid(),
  org_id uuid not null references public.organizations on delete cascade,
  name text not null check (btrim(name) <> ''),
  slab_rate numeric(14, 2),
  items jsonb not null default '[]',           -- [{material_key, label, unit, rate, brand}]
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on public.material_rate_templates (org_id);
create index on public.material_rate_templates (created_by);

create table public.proposals (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  kind text not null check (kind in ('cost', 'material_list', 'escalation', 'wbs_schedule', 'bill')),
  title text,
  payload jsonb not null default '{}',         -- what the client is shown
  amount numeric(14, 2),
  status text not null default 'pending' check (status in ('pending', 'accepted', 'rejected', 'withdrawn')),
  feedback text,                               -- the reason of a rejection
  schedule jsonb,                              -- of a payment schedule: [{id, title, amount, sort_order}] as it was sent
  created_by uuid references public.profiles on delete set null,
  decided_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  decided_at timestamptz
);
create index on public.proposals (project_id, created_at desc);
create index on public.proposals (project_id) where status = 'pending';
create index on public.proposals (created_by);
create index on public.proposals (decided_by);

-- There is no "rejected": phones count every event that is not pending as an extra cost. A rejected one is deleted.
create table public.rate_escalation_events (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  material_key text not null,
  label text,
  old_rate numeric not null check (old_rate >= 0),
  new_rate numeric not null check (new_rate >= 0),
  qty numeric not null check (qty >= 0),
  delta_cost numeric not null generated always as ((new_rate - old_rate) * qty) stored, -- may be negative
  status text not null default 'pending' check (status in ('pending', 'approved', 'billed')),
  effective_on date,
  proposal_id uuid references public.proposals on delete set null, -- the proposal that carries it
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.rate_escalation_events (project_id, created_at desc);
create index on public.rate_escalation_events (proposal_id);
create index on public.rate_escalation_events (created_by);

create table public.agreement_change_requests (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  kind text not null check (kind in ('edit', 'delete')),
  reason text,
  requested_by uuid references public.profiles on delete set null,
  requested_role text not null check (requested_role in ('builder', 'client')),
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected', 'cancelled')),
  note text,
  decided_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  decided_at timestamptz
);
create index on public.agreement_change_requests (project_id, created_at desc);
create unique index on public.agreement_change_requests (project_id) where status = 'pending';
create index on public.agreement_change_requests (requested_by);
create index on public.agreement_change_requests (decided_by);

-- Helpers of every procedure that changes a project ---------------------------------------------
-- First line of such a procedure: checks the right, waits for whoever else is changing the project, and answers
-- who is calling. What is read after it is the present state, and since all take this one lock first, none deadlock.
create function private.lock_project(project uuid, allowed boolean, reason text) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(allowed, reason);
  perform from public.projects where id = project for no key update;
  return private.require(found, reason); -- an administrator has every right, also in a project that isn't there
end $$;
create function private.lock_as_builder(project uuid) returns uuid
language sql security definer set search_path = ''
  return private.lock_project(project, private.is_builder(project), 'builders only');

-- A number that must be there, from 0 to `most`. NaN is larger than any number, so it is refused too.
create function private.number(value numeric, what text, most numeric default 999999999999) returns numeric
language plpgsql set search_path = '' as $$
begin
  if (value between 0 and most) is not true then
    perform private.fail('invalid', what);
  end if;
  return value;
end $$;
create function private.number_or_null(value numeric, what text, most numeric default 999999999999) returns numeric
language sql set search_path = '' return case when value is not null then private.number(value, what, most) end;
create function private.above_zero(value numeric, what text) returns numeric
language sql set search_path = '' return private.number(nullif(value, 0), what);

create function private.one_of(value text, words text[], what text) returns text
language plpgsql set search_path = '' as $$
begin
  if (value = any (words)) is not true then
    perform private.fail('invalid', what);
  end if;
  return value;
end $$;

create function private.trimmed(value text) returns text
language sql immutable set search_path = '' return nullif(btrim(value), '');

-- A JSON parameter of the form 'object' or 'array'.
create function private.json_of(form text, value jsonb, what text) returns jsonb
language plpgsql set search_path = '' as $$
begin
  if jsonb_typeof(value) is distinct from form or octet_length(value::text) > 1024 * 1024 then
    perform private.fail('invalid', what);
  end if;
  return value;
end $$;
-- Null where the field is missing; NaN, which `number` refuses, where it holds anything but a number.
create function private.json_number(field jsonb) returns numeric
language sql immutable strict set search_path = ''
  return case jsonb_typeof(field) when 'number' then field::numeric when 'null' then null else 'NaN' end;

-- What is left to pay. People pay whole rupees, so less than one is settled.
create function private.unsettled(amount numeric) returns numeric
language sql immutable set search_path = '' return case when amount >= 1 then amount else 0 end;

-- An amount in a notification: "₹12,50,000", "USD 1,250.50".
create function private.money_text(project uuid, amount numeric) returns text
language sql stable security definer set search_path = '' as $$
  select case when amount < 0 then '-' else '' end || case currency when 'INR' then '₹' else currency || ' ' end
    || replace(to_char(abs(amount), 'FM9,99,99,99,99,990.00'), '.00', '')
  from public.projects where id = project
$$;
create function private.project_route(project uuid, screen text) returns text
language sql immutable set search_path = '' return '/project/' || project::text || '/' || screen;

-- The caller's side, for one who sees money.
create function private.my_side(project uuid) returns text
language sql stable security definer set search_path = ''
  return case when private.is_client(project) then 'client' else 'builder' end;
create function private.other_side(side text) returns text
language sql immutable set search_path = '' return case side when 'client' then 'builder' else 'client' end;

-- Row rules -------------------------------------------------------------------------------------
alter table public.agreements enable row level security;
alter table public.payment_milestones enable row level security;
alter table public.locked_material_rates enable row level security;
alter table public.rate_escalation_events enable row level security;
alter table public.material_rate_templates enable row level security;   -- these three are reached
alter table public.proposals enable row level security;                 -- through procedures only
alter table public.agreement_change_requests enable row level security;

grant select on public.agreements, public.payment_milestones, public.locked_material_rates, public.rate_escalation_events
  to authenticated;

create policy "builder and client read the agreement" on public.agreements for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'client'])));
create policy "builder and client read the milestones" on public.payment_milestones for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'client'])));
create policy "builder and client read the rates" on public.locked_material_rates for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'client'])));
create policy "builder and client read the escalations" on public.rate_escalation_events for select to authenticated
  using (project_id in (select private.my_projects(array['builder', 'client'])));

-- Triggers --------------------------------------------------------------------------------------
create trigger stamp_update before update on public.agreements
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.payment_milestones
  for each row execute function private.stamp_update();
create trigger stamp_update before update on public.material_rate_templates
  for each row execute function private.stamp_update();

-- "Paid" follows from the figures, whether a payment came in or a new schedule changed the amount.
create function private.settle_milestone() returns trigger
language plpgsql set search_path = '' as $$
begin
  if new.paid_amount > 0 and private.unsettled(new.amount - new.paid_amount) = 0 then
    new.status := 'paid';
  elsif new.status = 'paid' then
    new.status := 'pending';
  end if;
  if old.status = 'pending' and (new.status <> 'pending' or new.paid_amount > 0 and old.asked_at is null) then
    new.asked_at := now(); -- called due, or paid for by name before that
    -- Then the rest of it falls due, whether or not a bill has since taken off what was paid for it before.
    new.on_top_of := greatest(
      private.on_top_of_now(new.project_id, new.id) - old.paid_amount, case when old.paid_amount > 0 then old.on_top_of end);
  end if;
  return new;
end $$;
create trigger settle_milestone before update of status, amount, paid_amount on public.payment_milestones
  for each row execute function private.settle_milestone();

-- Procedures: agreement -------------------------------------------------------------------------
create function private.is_signed(project uuid) returns boolean
language sql stable security definer set search_path = ''
  return exists (select from public.agreements where project_id = project and signed_at is not null);

create function private.require_unsigned(project uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if private.is_signed(project) then
    raise exception 'AGREEMENT_LOCKED: the client has accepted it, ask for a change first';
  end if;
end $$;

create function private.cost_method(project uuid) returns text
language sql stable security definer set search_path = ''
  return coalesce((select terms ->> 'cost_method' from public.agreements where project_id = project), 'lumpsum');

create function private.check_terms(currency text, terms jsonb) returns void
language plpgsql set search_path = '' as $$
begin
  perform private.json_of('object', terms, 'terms');
  perform private.one_of(coalesce(terms ->> 'cost_method', 'lumpsum'), array['slab', 'item', 'lumpsum'], 'cost method');
  perform private.json_of('array', coalesce(terms -> list, '[]'), list) from unnest(array['floors', 'works']) list;
  if (currency ~ '^[A-Z]{3}$') is not true then
    perform private.fail('invalid', 'currency');
  end if;
end $$;

-- Bills remember what was billed of each plan node, and the methods bill different nodes.
create function private.keep_billed_method(project uuid, new_terms jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if coalesce(new_terms ->> 'cost_method', 'lumpsum') <> private.cost_method(project)
     and exists (select from public.ra_bills where project_id = project and status = 'approved') then
    perform private.fail('state', 'cost method is fixed after the first approved bill');
  end if;
end $$;

-- Stores the agreement with exactly these terms. Plan, bills and the project's home read its cost from the project.
create function private.store_agreement(project uuid, total numeric, new_currency text, new_terms jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.keep_billed_method(project, new_terms);
  insert into public.agreements (project_id, total_cost, currency, terms) values (project, total, new_currency, new_terms)
  on conflict (project_id) do update set total_cost = total, currency = new_currency, terms = new_terms;
  update public.projects set total_cost = total, currency = new_currency where id = project;
  perform private.recalc_plan(project);
end $$;

-- What was signed once holds until the client signs something else. Until then the builder's changes stay a draft.
-- `p_seen`: the `updated_at` of the agreement that the changes were made on; "-infinity" for none.
create function public.set_agreement(
  p_project uuid, p_total numeric, p_currency text default 'INR', p_terms jsonb default '{}', p_seen timestamptz default null)
returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  agreement public.agreements;
  total numeric := private.number(p_total, 'total');
  stored jsonb;
  wanted jsonb;
begin
  perform private.lock_as_builder(p_project);
  perform private.require_unsigned(p_project);
  perform private.check_terms(p_currency, p_terms);
  select * into agreement from public.agreements where project_id = p_project;
  stored := coalesce(agreement.draft, jsonb_build_object(
    'total_cost', agreement.total_cost, 'currency', agreement.currency, 'terms', coalesce(agreement.terms, '{}')));
  wanted := jsonb_build_object('total_cost', total, 'currency', p_currency, 'terms', stored -> 'terms' || p_terms);
  if agreement.updated_at <> p_seen and stored <> wanted then
    perform private.fail('state', 'changed since it was opened');
  elsif agreement.draft is null then
    perform private.store_agreement(p_project, total, p_currency, wanted -> 'terms');
  else
    perform private.keep_billed_method(p_project, wanted -> 'terms');
    update public.agreements set draft = wanted where project_id = p_project;
  end if;
  return p_project;
end $$;

-- Procedures: milestones ------------------------------------------------------------------------
create function public.add_payment_milestone(
  p_project uuid, p_title text, p_amount numeric, p_stage text default null, p_trigger_pct numeric default null,
  p_due_on date default null, p_order integer default 0, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  milestone uuid;
begin
  perform private.lock_as_builder(p_project);
  if exists (select from public.payment_milestones where id = p_id and project_id = p_project) then
    return p_id; -- sent again after a lost answer
  end if;
  insert into public.payment_milestones (id, project_id, title, amount, stage, trigger_pct, due_on, sort_order)
  values (coalesce(p_id, gen_random_uuid()), p_project, private.required(p_title, 'title'), private.number(p_amount, 'amount'),
    private.trimmed(p_stage), private.number_or_null(p_trigger_pct, 'percent', 100), p_due_on, coalesce(p_order, 0))
  returning id into milestone;
  if p_trigger_pct is not null then
    perform private.recalc_plan(p_project); -- the work may be that far already
  end if;
  return milestone;
end $$;

create function public.update_milestone(p_id uuid, p_status text default null, p_paid numeric default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  milestone public.payment_milestones;
begin
  perform private.lock_as_builder((select project_id from public.payment_milestones where id = p_id));
  select * into milestone from public.payment_milestones where id = p_id;
  if p_status = 'paid' or p_paid <> milestone.paid_amount then
    perform private.fail('state', 'a milestone is paid only by confirmed payments');
  elsif milestone.status = 'paid' then
    perform private.fail('state', 'the milestone is paid');
  end if;
  if p_status in ('due', 'invoiced') then
    perform private.keep_paid_ahead(milestone.project_id, stages => exists (select from public.project_wbs_nodes where milestone_id = p_id));
  end if;
  update public.payment_milestones
  set status = private.one_of(coalesce(p_status, status), array['pending', 'due', 'invoiced'], 'status') where id = p_id;
  if p_status = 'pending' and (select status from private.milestones(milestone.project_id) where id = p_id) = 'invoiced' then
    perform private.fail('state', 'its bill is approved'); -- the word follows from its bills
  end if;
end $$;

-- Procedures: material rates --------------------------------------------------------------------
-- A rate list as phones send it, checked. Of two equal keys the later counts.
create function private.rate_items(items jsonb)
returns table (material_key text, label text, unit text, brand text, rate numeric, place bigint)
language sql set search_path = '' as $$
  with checked as materialized (
    select private.required(item ->> 'material_key', 'material') as key, item ->> 'label', item ->> 'unit',
      private.trimmed(item ->> 'brand'), private.number(private.json_number(item -> 'rate'), 'rate'), n
    from jsonb_array_elements(private.json_of('array', items, 'rates')) with ordinality _ (item, n))
  select distinct on (key) * from checked order by key, n desc
$$;

-- Makes the project's rates exactly this list; answers how many they are.
create function private.store_rates(project uuid, items jsonb, origin text, author uuid) returns integer
language sql security definer set search_path = '' as $$
  delete from public.locked_material_rates
  where project_id = project and material_key not in (select material_key from private.rate_items(items));
  with stored as (
    insert into public.locked_material_rates (project_id, material_key, label, unit, brand, locked_rate, source, locked_by, locked_at)
    select project, material_key, label, unit, brand, rate, origin, author,
      now() + place * interval '1 microsecond' -- phones order by it, and so get the list back as it was sent
    from private.rate_items(items)
    on conflict (project_id, material_key) do update set (label, unit, brand, locked_rate, source, locked_by, locked_at) =
      (excluded.label, excluded.unit, excluded.brand, excluded.locked_rate, origin, author, excluded.locked_at)
    returning id)
  select count(*)::integer from stored;
$$;

-- `p_seen`: the `locked_at` of each rate on the list that was changed.
create function public.set_locked_rates(
  p_project uuid, p_rates jsonb, p_source text default null, p_seen timestamptz[] default null) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
begin
  perform private.require_unsigned(p_project);
  if p_seen is not null and not exists (
    select from private.rate_items(p_rates) sent
    full join (select * from public.locked_material_rates where project_id = p_project) stored using (material_key)
    where (sent.rate, sent.brand) is distinct from (stored.locked_rate, stored.brand)) then
    return jsonb_array_length(p_rates); -- sent again after a lost answer, or before it goes to the client
  elsif p_seen <> array(select locked_at from public.locked_material_rates where project_id = p_project order by 1) then
    perform private.fail('state', 'changed since it was opened');
  end if;
  return private.store_rates(p_project, p_rates, private.trimmed(p_source), caller);
end $$;

create function public.delete_locked_rate(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.locked_material_rates where id = p_id);
begin
  perform private.require_active();
  if project is not null then
    perform private.lock_as_builder(project);
    perform private.require_unsigned(project);
    delete from public.locked_material_rates where id = p_id;
  end if;
end $$;

-- Works while the agreement is locked: that is its purpose. Phones send `p_status`, but only the client approves.
create function public.add_escalation(
  p_project uuid, p_material_key text, p_old numeric, p_new numeric, p_qty numeric, p_label text default null,
  p_effective_on date default null, p_status text default 'pending') returns uuid
language sql security definer set search_path = '' as $$
  select private.lock_as_builder(p_project);
  delete from public.rate_escalation_events -- left over from a send that failed before its proposal
  where project_id = p_project and material_key = btrim(p_material_key) and created_by = auth.uid()
    and status = 'pending' and proposal_id is null;
  insert into public.rate_escalation_events (project_id, material_key, label, old_rate, new_rate, qty, effective_on, created_by)
  values (p_project, private.required(p_material_key, 'material'), private.trimmed(p_label), private.number(p_old, 'old rate'),
    private.number(p_new, 'new rate'), private.number(p_qty, 'quantity'), p_effective_on, auth.uid())
  returning id;
$$;

-- Procedures: an organisation's rate lists ------------------------------------------------------
create function private.builds_for(org uuid) returns boolean
language sql stable security definer set search_path = ''
  return private.is_app_admin() or private.owns_org(org)
    or exists (select from public.projects where org_id = org and id in (select private.my_projects(array['builder'])));

create function public.list_material_templates(p_org uuid)
returns table (id uuid, name text, slab_rate numeric, items jsonb)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select t.id, t.name, t.slab_rate, t.items from public.material_rate_templates t
    where t.org_id = p_org and (select private.builds_for(p_org))
    order by lower(t.name), t.id;
end $$;
comment on function public.list_material_templates is 'nullable: slab_rate';

-- `p_id` is made on the phone: a list sent again after a lost answer stands once.
create function public.save_material_template(
  p_org uuid, p_name text, p_slab_rate numeric default null, p_items jsonb default '[]', p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.require(private.builds_for(p_org), 'builders only');
  title text := private.required(p_name, 'name');
  rate numeric := private.number_or_null(p_slab_rate, 'slab rate');
  saved uuid;
begin
  perform from private.rate_items(p_items);
  insert into public.material_rate_templates as t (id, org_id, name, slab_rate, items, created_by)
  values (coalesce(p_id, gen_random_uuid()), p_org, title, rate, p_items, caller)
  on conflict (id) do update set (name, slab_rate, items) = (title, rate, p_items) where t.org_id = p_org
  returning id into saved;
  perform private.require(found, 'rate list');
  return saved;
end $$;

create function public.delete_material_template(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  org uuid := (select org_id from public.material_rate_templates where id = p_id);
begin
  perform private.require(org is null or private.builds_for(org), 'builders only');
  delete from public.material_rate_templates where id = p_id;
end $$;

-- Procedures: proposals -------------------------------------------------------------------------
create function public.list_proposals(
  p_project uuid, p_status text default null, p_kind text default null, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, kind text, title text, payload jsonb, amount numeric, status text, feedback text,
  created_at timestamptz, decided_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select p.id, p.kind, p.title, p.payload, p.amount, p.status, p.feedback, p.created_at, p.decided_at
    from public.proposals p
    where p.project_id = p_project and (p_status is null or p.status = p_status) and (select private.sees_money(p_project))
      and (p_kind is null or p.kind = p_kind)
    order by p.created_at desc, p.id limit p_limit offset p_offset;
end $$;
comment on function public.list_proposals is 'nullable: title, amount, feedback, decided_at';

create function private.proposal_title(proposal public.proposals) returns text
language sql immutable set search_path = '' return coalesce(proposal.title, case proposal.kind
  when 'cost' then 'Project cost'
  when 'material_list' then 'Material rate list'
  when 'escalation' then 'Escalation / deviation'
  when 'wbs_schedule' then 'Payment schedule'
  else 'RA / stage bill' end);

-- Hands loose escalation events to their proposal, whose amount must be what they add to the cost.
create function private.carry_escalations(proposal public.proposals) returns void
language plpgsql security definer set search_path = '' as $$
declare
  ids jsonb := private.json_of('array', proposal.payload -> 'event_ids', 'escalation');
  events integer;
  delta numeric;
begin
  with carried as (
    update public.rate_escalation_events set proposal_id = proposal.id
    where project_id = proposal.project_id and ids ? id::text and status = 'pending' and proposal_id is null
    returning delta_cost)
  select count(*), sum(delta_cost) into events, delta from carried;
  if events = 0 or events <> jsonb_array_length(ids) then
    perform private.fail('invalid', 'escalation');
  elsif (abs(proposal.amount - delta) < 0.01) is not true then
    perform private.fail('invalid', 'amount');
  end if;
  -- Shown in another currency than the signed one, it would bind the client to another sum than he read.
  update public.proposals p set payload = p.payload || jsonb_build_object('currency', a.currency)
  from public.agreements a
  where p.id = proposal.id and a.project_id = p.project_id and (a.signed_at is not null or a.draft is not null);
end $$;

-- Hands the plan's stages to their proposal. What the client is shown and what will bind him come from the same
-- rows, whatever the phone sent.
create function private.carry_schedule(proposal public.proposals) returns public.proposals
language plpgsql security definer set search_path = '' as $$
begin
  perform public.sync_wbs_milestones(proposal.project_id); -- no stage is left out for want of a milestone
  update public.proposals p
  set schedule = stages.binding, amount = project.total_cost,
    payload = jsonb_build_object('milestones', stages.shown, 'total', project.total_cost, 'currency', project.currency)
  from public.projects project, (
    select coalesce(jsonb_agg(to_jsonb(s) - 'stage_id' - 'stage'), '[]') as binding,
      coalesce(jsonb_agg(jsonb_build_object('title', s.title, 'pct', n.cost_pct, 'amount', s.amount) order by s.sort_order), '[]') as shown
    from private.plan_schedule(proposal.project_id) s join public.project_wbs_nodes n on n.id = s.stage_id) stages
  where p.id = proposal.id and project.id = p.project_id
  returning p.* into proposal;
  return proposal;
end $$;

-- The payload is checked here, so that the client's acceptance never fails on what the builder sent.
create function public.create_proposal(
  p_project uuid, p_kind text, p_title text default null, p_payload jsonb default '{}', p_amount numeric default null)
returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
  proposal public.proposals;
begin
  perform private.one_of(p_kind, array['cost', 'material_list', 'escalation', 'wbs_schedule'], 'kind');
  perform private.number_or_null(abs(p_amount), 'amount');
  if p_kind in ('cost', 'material_list') then
    perform private.require_unsigned(p_project);
  end if;
  update public.proposals set status = 'withdrawn' -- the client can never accept an outdated one
  where project_id = p_project and kind = p_kind and status = 'pending' and kind <> 'escalation';
  insert into public.proposals (project_id, kind, title, payload, amount, created_by)
  values (p_project, p_kind, private.trimmed(p_title), private.json_of('object', p_payload, 'proposal'), p_amount, caller)
  returning * into proposal;

  case p_kind
    when 'cost' then
      perform private.check_terms(coalesce(p_payload ->> 'currency', 'INR'), p_payload);
      if private.above_zero(proposal.amount, 'amount') is distinct from round(private.json_number(p_payload -> 'total'), 2) then
        perform private.fail('invalid', 'amount');
      end if;
    when 'material_list' then
      perform from private.rate_items(p_payload -> 'items');
    when 'escalation' then
      perform private.carry_escalations(proposal);
    when 'wbs_schedule' then
      proposal := private.carry_schedule(proposal);
  end case;
  perform private.notify_roles(p_project, array['client'], private.proposal_title(proposal),
    concat_ws(' · ', private.money_text(p_project, proposal.amount), 'Waiting for your approval.'),
    private.project_route(p_project, 'proposals'), push => true);
  return proposal.id;
end $$;

-- The project lasts as long as the signed timeline says, if it names a day and a number of months.
create function private.take_dates(project uuid, timeline jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  day text := timeline ->> 'start';
  months numeric := private.typed_number(timeline ->> 'months');
begin
  if day ~ '^\d{4}-\d\d-\d\d$' and months between 0.1 and 1200 then
    update public.projects set start_date = day::date, target_completion = day::date + months * interval '1 month'
    where id = project;
  end if;
exception when datetime_field_overflow then -- 31 February: the client's acceptance must not fail on it
  return;
end $$;

-- Any client decides for all. The others hear of it, and who it was.
create function private.tell_other_clients(project uuid, title text, body text, screen text, informed uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify(user_id, title, concat_ws(' · ', body, 'by ' || private.my_name()),
    private.project_route(project, screen), push => true)
  from public.project_members
  where project_id = project and status = 'active' and project_role = 'client' and user_id is distinct from informed;
end $$;

-- What a proposal does at its end, which its `status` tells: accepted, rejected or withdrawn.
create function private.apply_proposal(proposal public.proposals) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := proposal.project_id;
begin
  if proposal.kind = 'bill' then
    perform private.close_bill(proposal);
    return;
  elsif proposal.status <> 'accepted' then
    delete from public.rate_escalation_events where proposal_id = proposal.id;
    return;
  end if;
  case proposal.kind
    when 'cost' then -- what the client saw, not what the builder has saved since
      perform private.store_agreement(project, proposal.amount, coalesce(proposal.payload ->> 'currency', 'INR'), (
        select coalesce(jsonb_object_agg(key, value), '{}') from (
          select * from jsonb_each(proposal.payload) where key in ('cost_method', 'floors', 'works', 'scope', 'timeline')
          union all
          select kept.* from public.agreements, jsonb_each(terms) kept where project_id = project and key = 'from_quotation') _));
      update public.agreements set signed_at = now(), status = 'signed', draft = null where project_id = project;
      perform private.take_dates(project, proposal.payload -> 'timeline');
    when 'material_list' then
      perform private.store_rates(project, proposal.payload -> 'items', 'proposal', proposal.created_by);
    when 'escalation' then
      update public.rate_escalation_events set status = 'approved' where proposal_id = proposal.id;
    when 'wbs_schedule' then
      update public.payment_milestones m
      set title = s.title, amount = s.amount, sort_order = s.sort_order, approved_at = now()
      from jsonb_to_recordset(proposal.schedule) s (id uuid, title text, amount numeric, sort_order integer)
      where m.id = s.id;
  end case;
end $$;

create function public.decide_proposal(p_id uuid, p_accept boolean, p_feedback text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.proposals where id = p_id);
  caller uuid := private.lock_project(project, private.is_client(project), 'only the client decides');
  outcome text := private.required(case p_accept when true then 'accepted' when false then 'rejected' end, 'decision');
  proposal public.proposals;
  news text;
  screen text;
begin
  update public.proposals
  set status = outcome, decided_by = caller, decided_at = now(),
    feedback = case when not p_accept then private.required(p_feedback, 'reason', 2000) end
  where id = p_id and status = 'pending' returning * into proposal;
  if not found then
    perform private.fail('state', 'already decided');
  end if;
  perform private.require(proposal.created_by is distinct from caller, 'nobody decides the own proposal');
  perform private.apply_proposal(proposal);
  news := concat_ws(' · ', private.proposal_title(proposal), proposal.feedback);
  screen := case proposal.kind when 'bill' then 'bills' else 'proposals' end;
  perform private.notify(proposal.created_by, 'Proposal ' || outcome, news, private.project_route(project, screen), push => true);
  perform private.tell_other_clients(project, 'Proposal ' || outcome, news, screen);
end $$;

create function public.withdraw_proposal(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  proposal public.proposals;
begin
  perform private.lock_as_builder((select project_id from public.proposals where id = p_id));
  update public.proposals set status = 'withdrawn' where id = p_id and status = 'pending' returning * into proposal;
  if not found then
    perform private.fail('state', 'already decided');
  end if;
  perform private.apply_proposal(proposal);
  perform private.notify_roles(proposal.project_id, array['client'], 'Proposal withdrawn', private.proposal_title(proposal),
    private.project_route(proposal.project_id, 'proposals'), push => true);
end $$;

-- Procedures: requests to change a locked agreement ---------------------------------------------
create function public.list_agreement_changes(p_project uuid)
returns table (id uuid, kind text, reason text, requested_role text, status text, note text,
  created_at timestamptz, decided_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select r.id, r.kind, r.reason, r.requested_role, r.status, r.note, r.created_at, r.decided_at
    from public.agreement_change_requests r
    where r.project_id = p_project and (select private.sees_money(p_project))
    order by r.created_at desc, r.id;
end $$;
comment on function public.list_agreement_changes is 'nullable: reason, note, decided_at';

create function public.request_agreement_change(p_project uuid, p_kind text, p_reason text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.sees_money(p_project), 'builder and client only');
  side text := private.my_side(p_project);
  request uuid;
begin
  if not private.is_signed(p_project) then
    perform private.fail('state', 'the agreement is open');
  elsif exists (select from public.agreement_change_requests where project_id = p_project and status = 'pending') then
    perform private.fail('state', 'a request is already pending');
  end if;
  insert into public.agreement_change_requests (project_id, kind, reason, requested_by, requested_role)
  values (p_project, private.one_of(p_kind, array['edit', 'delete'], 'kind'), private.trimmed(p_reason), caller, side)
  returning id into request;
  return jsonb_build_object('id', request, 'notification_ids', private.notify_roles(
    p_project, array[private.other_side(side)], format('The %s asks to %s the agreement', side, p_kind),
    private.trimmed(p_reason), private.project_route(p_project, 'agreement')));
end $$;

-- Ends a pending request. Only the side that asked cancels; only the other side, and never the asker, decides.
create function private.close_change_request(request_id uuid, outcome text, remark text)
returns public.agreement_change_requests
language plpgsql security definer set search_path = '' as $$
declare
  project uuid := (select project_id from public.agreement_change_requests where id = request_id);
  caller uuid := private.lock_project(project, private.sees_money(project), 'builder and client only');
  request public.agreement_change_requests;
begin
  select * into request from public.agreement_change_requests where id = request_id;
  if outcome = 'cancelled' then
    perform private.require(request.requested_role = private.my_side(project), 'only the side that asked cancels');
  else
    perform private.require(request.requested_role <> private.my_side(project) and request.requested_by is distinct from caller,
      'only the other side decides');
  end if;
  if request.status <> 'pending' then
    perform private.fail('state', 'already decided');
  end if;
  update public.agreement_change_requests
  set status = private.required(outcome, 'decision'), note = private.trimmed(remark), decided_by = caller, decided_at = now()
  where id = request_id returning * into request;
  return request;
end $$;

create function public.decide_agreement_change(p_id uuid, p_approve boolean, p_note text default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  request public.agreement_change_requests :=
    private.close_change_request(p_id, case p_approve when true then 'approved' when false then 'rejected' end, p_note);
begin
  if p_approve then
    update public.agreements set signed_at = null, status = case request.kind when 'edit' then 'revised' else 'draft' end,
      draft = jsonb_build_object('total_cost', total_cost, 'currency', currency, 'terms', terms)
    where project_id = request.project_id;
    update public.proposals set status = 'withdrawn'
    where request.kind = 'delete' and project_id = request.project_id
      and kind in ('cost', 'material_list') and status in ('pending', 'accepted');
  end if;
  perform private.tell_other_clients(request.project_id, format('The request to %s the agreement was %s', request.kind, request.status),
    request.reason, 'agreement', informed => request.requested_by);
  return jsonb_build_object('notification_ids', array_remove(array[private.notify(
    request.requested_by, format('Your request to %s the agreement was %s', request.kind, request.status),
    request.note, private.project_route(request.project_id, 'agreement'))], null));
end $$;

create function public.cancel_agreement_change(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.close_change_request(p_id, 'cancelled', null);
end $$;

grant execute on function
  public.set_agreement, public.add_payment_milestone, public.update_milestone,
  public.set_locked_rates, public.delete_locked_rate, public.add_escalation,
  public.list_material_templates, public.save_material_template, public.delete_material_template,
  public.list_proposals, public.create_proposal, public.decide_proposal, public.withdraw_proposal,
  public.list_agreement_changes, public.request_agreement_change, public.decide_agreement_change,
  public.cancel_agreement_change
  to authenticated;
