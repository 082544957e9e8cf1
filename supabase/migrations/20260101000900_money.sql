-- A project's money: payments that one side records and the other confirms, running bills, the ledger, the dashboard.

-- Tables ----------------------------------------------------------------------------------------
create table public.payment_receipts (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  milestone_id uuid references public.payment_milestones on delete set null, -- null: an advance
  amount numeric(14, 2) not null check (amount > 0),
  claimed_role text not null check (claimed_role in ('builder', 'client')),
  claimed_by uuid references public.profiles on delete set null,
  receipt_date date not null,
  method text,
  ref_no text,
  note text,
  status text not null default 'pending' check (status in ('pending', 'accepted', 'rejected')),
  decided_by uuid references public.profiles on delete set null,
  decided_at timestamptz,
  reject_note text,
  created_at timestamptz not null default now()
);
create index on public.payment_receipts (project_id, receipt_date desc);
create index on public.payment_receipts (project_id) include (amount) where status = 'accepted'; -- every account sums them
create index on public.payment_receipts (milestone_id);
create index on public.payment_receipts (claimed_by);
create index on public.payment_receipts (decided_by);

create table public.ra_bills (
  id uuid primary key default gen_random_uuid(),
  project_id uuid not null references public.projects on delete cascade,
  bill_no integer not null,                   -- 1, 2, 3 … in each project, never used again
  status text not null check (status in ('draft', 'sent', 'approved', 'rejected', 'superseded')),
  pattern text not null check (pattern in ('item', 'slab', 'lumpsum')),
  lines jsonb not null,                       -- [{node_id, name, floor, unit, rate, total_qty, qty_done, value, prev, this_bill}]
  gross numeric not null,
  prev_billed numeric not null,
  net numeric not null,
  note text,
  milestone_ids uuid[] not null default '{}',  -- of the stages that were completed when it was made
  proposal_id uuid references public.proposals on delete set null,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  decided_at timestamptz,
  unique (project_id, bill_no)
);
create index on public.ra_bills (project_id) where status = 'sent';
create index on public.ra_bills (project_id) include (net) where status = 'approved';
create index on public.ra_bills (proposal_id);
create index on public.ra_bills (created_by);

create table public.ledger_entries (
  id text primary key,                        -- manual: made on the phone; else "<source>:<ref_id>"
  project_id uuid not null references public.projects on delete cascade,
  direction text not null check (direction in ('revenue', 'expense')),
  amount numeric(14, 2) not null check (amount > 0),
  head text,
  label text,                                 -- of the rows that the backend books
  note text,
  entry_date date not null,
  source text not null default 'manual' check (source in ('manual', 'milestone', 'supplier', 'subcontractor', 'salary')),
  wbs_node_id uuid references public.project_wbs_nodes on delete set null,
  ref_type text,
  ref_id text,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.ledger_entries (project_id, entry_date desc, created_at desc);
create unique index on public.ledger_entries (source, ref_id) where source <> 'manual';
create index on public.ledger_entries (wbs_node_id);
create index on public.ledger_entries (created_by);

-- Row rules: all three are reached through procedures only --------------------------------------
alter table public.payment_receipts enable row level security;
alter table public.ra_bills enable row level security;
alter table public.ledger_entries enable row level security;

-- Ledger ----------------------------------------------------------------------------------------
-- Books what a procedure has paid or received, once per source and reference. An amount of 0 leaves no row.
create function private.book_ledger(
  project uuid, source text, ref text, direction text, amount numeric, head text, label text, day date) returns void
language sql security definer set search_path = '' as $$
  insert into public.ledger_entries (id, project_id, source, ref_id, direction, amount, head, label, entry_date, created_by)
  select source || ':' || ref, project, source, ref, direction, amount, head, label, day, auth.uid()
  where round(amount, 2) <> 0
  on conflict (source, ref_id) where source <> 'manual' do nothing
$$;

-- Procedures: payment claims --------------------------------------------------------------------
create function public.claim_payment(
  p_project uuid, p_amount numeric, p_milestone uuid default null, p_method text default null, p_ref text default null,
  p_note text default null, p_date date default null, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.sees_money(p_project), 'builder and client only');
  side text := private.my_side(p_project);
  paid numeric := private.above_zero(round(p_amount, 2), 'amount');
  day date := private.required_day(coalesce(p_date, private.today()));
  milestone public.payment_milestones;
  claim uuid;
begin
  if private.sent_before((
    select status from public.payment_receipts where id = p_id and project_id = p_project and claimed_by = caller)) then
    return p_id;
  end if;
  select * into milestone from public.payment_milestones where id = p_milestone and project_id = p_project;
  if day > private.today() then
    perform private.fail('invalid', 'date');
  elsif milestone.id is distinct from p_milestone then
    perform private.fail('invalid', 'milestone');
  elsif milestone.status = 'paid' then
    perform private.fail('state', 'the milestone is paid');
  elsif exists ( -- both would be confirmed, and the money would count twice
    select from public.payment_receipts
    where project_id = p_project and status = 'pending' and claimed_role <> side and amount = paid
      and (milestone_id is not distinct from p_milestone or lower(ref_no) = lower(private.trimmed(p_ref)))) then
    perform private.fail('exists', 'the other side has recorded this payment, please confirm that entry');
  end if;

  insert into public.payment_receipts (id, project_id, milestone_id, amount, claimed_role, claimed_by, receipt_date, method, ref_no, note)
  values (coalesce(p_id, gen_random_uuid()), p_project, p_milestone, paid, side, caller, day,
    private.trimmed(p_method), private.trimmed(p_ref), private.trimmed(p_note))
  returning id into claim;
  perform private.notify_roles(p_project, array[private.other_side(side)], 'Please confirm a payment',
    format('The %s recorded %s · %s', side, private.money_text(p_project, paid), coalesce(milestone.title, 'Advance')),
    private.project_route(p_project, 'payments'), push => true);
  return claim;
end $$;

create function public.decide_receipt(p_id uuid, p_accept boolean, p_note text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  claim public.payment_receipts;
  caller uuid;
  paid_for text;
begin
  select * into claim from public.payment_receipts where id = p_id;
  caller := private.lock_project(claim.project_id, private.is_app_admin()
    or private.project_role(claim.project_id) = private.other_side(claim.claimed_role)
      and claim.claimed_by is distinct from auth.uid(), 'only the other side confirms a payment');
  update public.payment_receipts
  set status = private.required(case p_accept when true then 'accepted' when false then 'rejected' end, 'decision'),
    reject_note = case when not p_accept then private.required(p_note, 'reason', 2000) end,
    decided_by = caller, decided_at = now()
  where id = p_id and status = 'pending' returning * into claim;
  if not found then
    perform private.fail('state', 'already decided');
  end if;

  if p_accept then
    update public.payment_milestones set paid_amount = paid_amount + claim.amount
    where id = claim.milestone_id returning title into paid_for;
    perform private.book_ledger(claim.project_id, 'milestone', claim.id::text, 'revenue', claim.amount,
      'Client payment', coalesce(paid_for, 'Advance'), claim.receipt_date);
  end if;
  perform private.notify(claim.claimed_by, case when p_accept then 'Payment confirmed' else 'Payment rejected' end,
    concat_ws(' · ', private.money_text(claim.project_id, claim.amount), claim.reject_note),
    private.project_route(claim.project_id, 'payments'), push => true);
end $$;

create function public.list_receipts(
  p_project uuid, p_status text default null, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, amount numeric, claimed_role text, claimed_name text, receipt_date date, method text, ref_no text,
  milestone_title text, note text, status text, decided_name text, reject_note text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select r.id, r.amount, r.claimed_role, claimant.full_name, r.receipt_date, r.method, r.ref_no,
      m.title, r.note, r.status, decider.full_name, r.reject_note
    from public.payment_receipts r
    left join public.payment_milestones m on m.id = r.milestone_id
    left join public.profiles claimant on claimant.id = r.claimed_by
    left join public.profiles decider on decider.id = r.decided_by
    where r.project_id = p_project and (p_status is null or r.status = p_status) and (select private.sees_money(p_project))
    order by r.receipt_date desc, r.created_at desc, r.id limit p_limit offset p_offset;
end $$;
comment on function public.list_receipts is
  'nullable: claimed_name, method, ref_no, milestone_title, note, decided_name, reject_note';

-- Procedures: running bills ---------------------------------------------------------------------
create function public.list_bills(p_project uuid, p_limit integer default null, p_offset integer default 0)
returns table (id uuid, bill_no integer, status text, pattern text, lines jsonb, gross numeric, prev_billed numeric, net numeric,
  note text, created_at timestamptz, created_name text, proposal_id uuid)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select b.id, b.bill_no, b.status, b.pattern, b.lines, b.gross, b.prev_billed, b.net, b.note, b.created_at, p.full_name, b.proposal_id
    from public.ra_bills b left join public.profiles p on p.id = b.created_by
    where b.project_id = p_project and (select private.sees_money(p_project))
    order by b.bill_no desc limit p_limit offset p_offset;
end $$;
comment on function public.list_bills is 'nullable: note, created_name, proposal_id';

-- What the approved bills have claimed of each plan node. In plpgsql, as an SQL function hands over row by row.
create function private.billed_by_node(project uuid) returns table (node_id text, this_bill numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
    select line ->> 'node_id', sum((line -> 'this_bill')::numeric)
    from public.ra_bills, jsonb_array_elements(lines) line where project_id = project and status = 'approved' group by 1;
end $$;

create function public.get_billed_by_node(p_project uuid) returns table (node_id text, this_bill numeric)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query select * from private.billed_by_node(p_project) where (select private.sees_money(p_project));
end $$;

-- The nodes that a pattern bills: what each is worth now, with and without work on hold, and what was approved of it.
-- An activity that was billed stays among them without its quantity, as worth nothing.
create function private.billable_nodes(project uuid, method text)
returns table (id text, free_qty numeric, worth numeric, free_worth numeric, billed numeric)
language sql stable security definer set search_path = '' as $$
  with plan as (select * from public.project_wbs_nodes where project_id = project)
  select n.id::text, n.qty_billable, coalesce(n.qty_done * item.rate, n.earned_amount),
    coalesce(n.qty_billable * item.rate, n.earned_amount), coalesce(approved.this_bill, 0)
  from plan n
  left join private.billed_by_node(project) approved on approved.node_id = n.id::text
  left join lateral (
    select case when n.total_qty > 0 then coalesce(n.rate, n.amount / n.total_qty) else 0 end as rate
    where method = 'item') item on true
  where case when method <> 'item' then n.parent_id is null
    else approved.this_bill <> 0 or n.total_qty > 0 and (
      n.parent_id is not null or not exists (select from plan where parent_id is not null and total_qty > 0)) end
$$;

-- For the stage that each milestone stands for: what was billed of it, if anything was, and at item rates what its measured
-- work is worth.
create function private.billed_by_milestone(project uuid) returns table (milestone_id uuid, amount numeric, measured numeric)
language sql stable security definer set search_path = '' as $$
  select stage.milestone_id, sum(billed.this_bill), sum(item.worth)
  from public.project_wbs_nodes n
  join public.project_wbs_nodes stage on stage.id = coalesce(n.parent_id, n.id)
  left join private.billed_by_node(project) billed on billed.node_id = n.id::text
  left join ( -- `offset` keeps the condition in here, so that no other project works them out
    select * from private.billable_nodes(project, 'item') where private.cost_method(project) = 'item' offset 0) item on item.id = n.id::text
  where n.project_id = project and stage.milestone_id is not null group by 1
$$;

-- The phone drafted these lines a moment ago. Answers them without work on hold, or refuses them if they no longer hold.
create function private.checked_bill_lines(project uuid, method text, sent jsonb, gross numeric, prev numeric, net numeric)
returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  holds boolean;
  checked jsonb;
begin
  select count(distinct node.id) = count(*)
      and bool_and((abs(said.prev - node.billed) <= 0.01 and said.value between 0 and node.worth + 0.01
        and abs(said.this_bill - (said.value - said.prev)) <= 0.01) is true)
      and abs(sum(said.value) - gross) <= 0.01 and abs(sum(said.prev) - checked_bill_lines.prev) <= 0.01
      and abs(sum(said.this_bill) - net) <= 0.01,
    jsonb_agg(line || jsonb_strip_nulls(jsonb_build_object(
      'value', free.value, 'prev', node.billed, 'this_bill', free.value - node.billed,
      'qty_done', case when free.value < said.value - 0.01 then node.free_qty end)) order by place)
      filter (where free.value > 0 or node.billed <> 0)
  into holds, checked
  from jsonb_array_elements(sent) with ordinality _ (line, place)
  left join private.billable_nodes(project, method) node on node.id = line ->> 'node_id',
  lateral (select private.json_number(line -> 'value') as value, private.json_number(line -> 'prev') as prev,
    private.json_number(line -> 'this_bill') as this_bill) said,
  lateral (select trim_scale(least(said.value, node.free_worth)) as value) free;
  if holds is not true then
    perform private.fail('state', 'bill is out of date, reload');
  end if;
  return coalesce(checked, '[]');
end $$;

-- At most one bill waits for the client, so no work can be approved twice.
create function private.supersede_waiting_bill(project uuid) returns void
language sql security definer set search_path = '' as $$
  with waiting as (
    update public.ra_bills set status = 'superseded' where project_id = project and status = 'sent' returning proposal_id)
  update public.proposals set status = 'withdrawn' where id in (select proposal_id from waiting)
$$;

-- While a bill waits, its work may be deleted or held, and its worth may fall with price and shares.
create function private.take_back_unfounded_bill(project uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  bill public.ra_bills;
begin
  select * into bill from public.ra_bills where project_id = project and status = 'sent';
  if found and (bill.pattern <> private.cost_method(project) or exists (
    select from jsonb_array_elements(bill.lines) line
    left join private.billable_nodes(project, bill.pattern) node on node.id = line ->> 'node_id'
    where ((line -> 'value')::numeric <= node.free_worth + 0.01) is not true)) then
    perform private.supersede_waiting_bill(project);
  end if;
end $$;

-- An item-wise plan is billed on its stages until an activity has a quantity, and from then on on its activities, where
-- the earlier billing would not count. So this step is treated like another cost method.
create function private.keep_billed_level() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.cost_method(new.project_id) = 'item' and not exists (
    select from public.project_wbs_nodes where project_id = new.project_id and parent_id is not null and total_qty > 0)
  and exists (
    select from private.billed_by_node(new.project_id) join public.project_wbs_nodes stage on stage.id::text = node_id
    where stage.project_id = new.project_id and stage.parent_id is null) then
    perform private.fail('state', 'this plan is billed on its stages');
  end if;
  return new;
end $$;
create trigger keep_billed_level before insert or update of parent_id, total_qty on public.project_wbs_nodes
  for each row when (new.parent_id is not null and new.total_qty > 0) execute function private.keep_billed_level();

create function public.create_bill(
  p_project uuid, p_pattern text, p_lines jsonb, p_gross numeric, p_prev numeric, p_net numeric, p_note text default null,
  p_milestone_ids uuid[] default '{}', p_id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
  bill public.ra_bills;
  bill_id uuid := coalesce(p_id, gen_random_uuid());
  next_no integer := (select coalesce(max(bill_no), 0) + 1 from public.ra_bills where project_id = p_project);
  title text := 'RA Bill #' || next_no;
begin
  select * into bill from public.ra_bills where id = p_id and project_id = p_project and created_by = caller;
  if private.sent_before(bill.status) then
    return to_jsonb(bill);
  end if;
  perform private.above_zero(round(p_net, 2), 'amount');
  if private.json_of('array', p_lines, 'lines') = '[]' then
    perform private.fail('invalid', 'lines');
  elsif p_pattern is distinct from private.cost_method(p_project) then
    perform private.fail('state', 'billing pattern changed, reload');
  elsif not p_milestone_ids <@ array(select id from public.payment_milestones where project_id = p_project) then
    perform private.fail('invalid', 'milestone');
  end if;
  bill.lines := private.checked_bill_lines(p_project, p_pattern, p_lines, p_gross, p_prev, p_net);
  select sum(value), sum(prev), sum(this_bill) into bill.gross, bill.prev_billed, bill.net
  from jsonb_to_recordset(bill.lines) _ (value numeric, prev numeric, this_bill numeric);
  if private.unsettled(bill.net) = 0 then
    perform private.fail('state', 'the new work is on hold for open quality issues');
  elsif bill.gross > 1 + (
    select total_cost + greatest(private.extras(id), 0) from public.projects
    where id = p_project and total_cost > 0 and p_pattern <> 'item') then
    perform private.fail('state', 'the plan comes to more than the agreed price');
  end if;

  perform private.supersede_waiting_bill(p_project);
  insert into public.proposals (project_id, kind, title, amount, created_by, payload)
  select id, 'bill', title, bill.net, caller, jsonb_build_object('bill_id', bill_id, 'bill_no', next_no,
    'gross', bill.gross, 'prev_billed', bill.prev_billed, 'net', bill.net, 'currency', currency)
  from public.projects where id = p_project returning id into bill.proposal_id;
  insert into public.ra_bills (
    id, project_id, bill_no, status, pattern, lines, gross, prev_billed, net, note, milestone_ids, proposal_id, created_by)
  values (bill_id, p_project, next_no, 'sent', p_pattern, bill.lines, bill.gross, bill.prev_billed, bill.net,
    private.trimmed(p_note), coalesce(p_milestone_ids, '{}'), bill.proposal_id, caller)
  returning * into bill;
  perform private.notify_roles(p_project, array['client'], title,
    private.money_text(p_project, bill.net) || ' · Waiting for your approval.', private.project_route(p_project, 'bills'), push => true);
  return to_jsonb(bill);
end $$;

-- A bill ends as its proposal does.
create function private.close_bill(proposal public.proposals) returns void
language plpgsql security definer set search_path = '' as $$
declare
  bill public.ra_bills;
begin
  if proposal.status = 'accepted' then
    perform private.keep_paid_ahead(proposal.project_id, stages => false);
  end if;
  update public.ra_bills
  set status = case proposal.status when 'accepted' then 'approved' when 'rejected' then 'rejected' else 'superseded' end,
    decided_at = proposal.decided_at
  where proposal_id = proposal.id and status = 'sent' returning * into bill;
  if not found then
    perform private.fail('state', 'already decided');
  elsif proposal.status = 'accepted' then
    update public.work_log set qty_billed = qty
    where project_id = bill.project_id and created_at <= bill.created_at and not on_hold and qty_billed <> qty;
    update public.payment_milestones set asked_at = now() where status = 'pending' and id in (
      select stage.milestone_id from jsonb_to_recordset(bill.lines) line (node_id uuid, this_bill numeric)
      join public.project_wbs_nodes n on n.id = line.node_id
      join public.project_wbs_nodes stage on stage.id = coalesce(n.parent_id, n.id) where this_bill > 0);
  end if;
end $$;

-- On the first day the builder sends his offer before any client has joined: who joins finds what waits for him.
create function private.tell_new_client() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.notifications (user_id, sender_id, title, body, route)
  select new.user_id, waiting.* from (
    select p.created_by, private.proposal_title(p),
      concat_ws(' · ', private.money_text(p.project_id, p.amount), 'Waiting for your approval.'),
      private.project_route(p.project_id, case p.kind when 'bill' then 'bills' else 'proposals' end)
    from public.proposals p where p.project_id = new.project_id and p.status = 'pending'
    union all
    select r.claimed_by, 'Please confirm a payment', 'The builder recorded ' || private.money_text(r.project_id, r.amount),
      private.project_route(r.project_id, 'payments')
    from public.payment_receipts r where r.project_id = new.project_id and r.status = 'pending' and r.claimed_role = 'builder') waiting;
  return null;
end $$;
create trigger tell_new_client after insert on public.project_members
  for each row when (new.project_role = 'client') execute function private.tell_new_client();
create trigger tell_returned_client after update on public.project_members
  for each row when (new.project_role = 'client' and new.status = 'active' and old is distinct from new)
  execute function private.tell_new_client();

-- Procedures: ledger ----------------------------------------------------------------------------
create function public.list_ledger(p_project uuid, p_limit integer default null, p_offset integer default 0)
returns table (id text, direction text, amount numeric, label text, head text, entry_date date, source text, editable boolean,
  note text, wbs_node_id uuid, ref_type text, ref_id text, created_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select e.id, e.direction, e.amount, coalesce(e.label, e.note), e.head, e.entry_date, e.source, e.source = 'manual',
      e.note, e.wbs_node_id, e.ref_type, e.ref_id, e.created_at
    from public.ledger_entries e
    where e.project_id = p_project and (select private.is_builder(p_project))
    order by e.entry_date desc, e.created_at desc, e.id limit p_limit offset p_offset;
end $$;
comment on function public.list_ledger is 'nullable: label, head, note, wbs_node_id, ref_type, ref_id';

-- Plain json, because jsonb would sort the heads by name.
create function public.get_pl_summary(p_project uuid) returns json
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  if private.is_builder(p_project) is not true then
    return null;
  end if;
  return (
    select json_build_object('revenue', revenue, 'expense', expense, 'net', revenue - expense, 'by_head', by_head)
    from (
      select coalesce(sum(total) filter (where direction = 'revenue'), 0) as revenue,
        coalesce(sum(total) filter (where direction = 'expense'), 0) as expense,
        coalesce(json_object_agg(head, total order by total desc, head) filter (where direction = 'expense'), '{}') as by_head
      from (
        select direction, coalesce(head, 'Other') as head, sum(amount) as total
        from public.ledger_entries where project_id = p_project group by 1, 2) heads) sums);
end $$;

create function public.add_ledger_entry(
  p_id text, p_project uuid, p_direction text, p_amount numeric, p_head text default null, p_entry_date date default null,
  p_wbs_node_id uuid default null, p_ref_type text default null, p_ref_id text default null, p_note text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_as_builder(p_project);
begin
  perform private.required(p_id, 'id');
  insert into public.ledger_entries (id, project_id, direction, amount, head, entry_date, wbs_node_id, ref_type, ref_id, note, created_by)
  values (p_id, p_project, private.one_of(p_direction, array['revenue', 'expense'], 'direction'),
    private.above_zero(round(p_amount, 2), 'amount'), private.trimmed(p_head),
    private.required_day(coalesce(p_entry_date, private.today())), private.plan_node(p_project, p_wbs_node_id),
    p_ref_type, p_ref_id, private.trimmed(p_note), caller)
  on conflict (id) do nothing;
  if not exists ( -- new, or the caller's own second try
    select from public.ledger_entries where id = p_id and project_id = p_project and created_by = caller and source = 'manual') then
    perform private.fail('exists', 'ledger entry');
  end if;
end $$;

create function public.delete_ledger_entry(p_id text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  entry public.ledger_entries;
begin
  select * into entry from public.ledger_entries where id = p_id;
  perform private.require(entry.id is null or private.is_builder(entry.project_id), 'builders only');
  if entry.source <> 'manual' then
    perform private.fail('state', 'this entry is booked automatically');
  end if;
  delete from public.ledger_entries where id = entry.id;
end $$;

-- What the client owes --------------------------------------------------------------------------
-- - Work asks for what was billed of it, and a stage that the builder calls due for all of its amount.
-- - A milestone made by hand is an advance: called due, it asks for its sum on top of what the work has asked for by then, and the next
--   bills take that off. But those that come to the whole price are its schedule, and ask for the same money as the work.
-- - A payment pays what it names, or else what was asked for first; the rest is an advance on what comes next.
-- - Nothing is asked beyond the price and its extras, which fall due with the last of it. At item rates the measured work is the price,
--   and extras are due at once.
--
-- A price of 10, for a plinth of 4 and a structure of 6:          asked   paid   due
--   an advance of 1 is called due                                     1      0     1
--   it is paid, and the plinth billed                                 4      1     3   the bill takes the advance off
--   that is paid, and steel for 2 called due                          6      4     2   on top of the plinth
--   it is paid, an extra of 1 accepted, and the structure billed     11      6     5

-- The escalations and deviations that the client has accepted; below 0 where they make it cheaper.
create function private.extras(project uuid) returns numeric
language sql stable security definer set search_path = '' return (
  select round(coalesce(sum(delta_cost), 0), 2)
  from public.rate_escalation_events where project_id = project and status <> 'pending');

-- At item rates no price is `fixed`, and a payment goes to the billed work first, then to the extras, and only then to the schedule's next
-- milestones. `left_to_pay`: null while no price is agreed.
create function private.account(project uuid, out price numeric, out fixed boolean, out extras numeric, out billed numeric,
  out received numeric, out received_for_schedule numeric, out payable numeric, out left_to_pay numeric)
language sql stable security definer set search_path = '' as $$
  select price, fixed, extras, billed, received,
    case when fixed then received else greatest(received - extras, least(received, billed)) end,
    payable, case when price > 0 then payable - received end
  from (
    select coalesce(a.total_cost, p.total_cost) as price, private.extras(project) as extras,
      coalesce(a.total_cost, p.total_cost) > 0 and private.cost_method(project) <> 'item' as fixed,
      (select coalesce(sum(net), 0) from public.ra_bills where project_id = project and status = 'approved') as billed,
      (select coalesce(sum(amount), 0) from public.payment_receipts where project_id = project and status = 'accepted') as received
    from public.projects p left join public.agreements a on a.project_id = p.id where p.id = project offset 0) _,
  lateral (select case when fixed or price = 0 then price else greatest(price, billed) end + extras as payable) total
$$;

-- What was `asked` of each milestone's `worth`, and what payments that name it have paid of that. A stage asks `on_top_of` what was billed
-- without a milestone, an advance on top of the work; `on_top_of_now` if it is called due now. `work_asked`: what the work has asked for
-- in all, the same on every row.
create function private.asked_by_milestone(project uuid, price numeric, billed_in_all numeric)
returns table (id uuid, by_hand boolean, place bigint, worth numeric, asked numeric, paid_by_name numeric, asked_at timestamptz,
  on_top_of numeric, work_asked numeric, on_top_of_now numeric)
language sql stable security definer set search_path = '' as $$
  with milestone as (
    select m.*, stage.id is null as by_hand, bills.amount as billed, billed_in_all - coalesce(sum(bills.amount) over (), 0) as unscheduled,
      coalesce(case when stage.status = 'completed' then bills.measured end, greatest(m.amount, bills.amount)) as worth
    from public.payment_milestones m
    left join public.project_wbs_nodes stage on stage.milestone_id = m.id
    left join private.billed_by_milestone(project) bills on bills.milestone_id = m.id
    where m.project_id = project
  ), asking as (
    select *, least(worth, greatest(paid_amount, billed, case when status <> 'pending' then amount end)) as asked from milestone
  ), total as (
    select *, unscheduled + coalesce(sum(asked) filter (where not by_hand) over (), 0) as work_asked from asking)
  select id, by_hand, row_number() over (order by sort_order, created_at, id), worth, asked, least(paid_amount, asked), asked_at,
    case when by_hand then least(on_top_of, work_asked) else unscheduled end, work_asked, -- `least`: a stage may have been taken back
    case when sum(amount) filter (where by_hand) over () >= 0.9 * price -- then those by hand are the schedule, as far as the price goes
      and sum(amount) filter (where by_hand) over (order by sort_order, created_at, id) < price + 1 then 0 else work_asked end
  from total
$$;

create function private.on_top_of_now(project uuid, milestone uuid) returns numeric
language sql stable security definer set search_path = ''
  return (select on_top_of_now from private.account(project) a, private.asked_by_milestone(project, a.price, a.billed)
          where id = milestone);

-- The payment schedule, in the order in which money on account pays it: of each milestone what was asked for, then what is `to_come`.
-- The milestones of the plan's stages and those made by hand are two lists that share out the same price, so a payment counts in both.
-- `up_to`: what was asked for in all, once this was.
create function private.schedule(project uuid, price numeric, billed numeric, received numeric)
returns table (id uuid, by_hand boolean, to_come boolean, size numeric, up_to numeric, unpaid numeric)
language plpgsql stable security definer set search_path = '' as $$
#variable_conflict use_column
declare
  part record;
  money numeric;         -- what there is for this part and those before it
  advances numeric := 0; -- what was paid by name for those made by hand: the next bills take it off, not the work asked for so far
begin
  for part in
    select id, by_hand, half.*, work_asked, row_number() over list as turn,
      case when by_hand and to_come then on_top_of_now else on_top_of end as on_top_of,
      coalesce(sum(half.paid_by_name) over (list rows between 1 following and unbounded following), 0) as paid_for_later
    from private.asked_by_milestone(project, price, billed) m,
    lateral (values (false, asked, m.paid_by_name), (true, worth - asked, 0)) half (to_come, size, paid_by_name)
    where size > 0
    window list as (partition by by_hand order by to_come, case when not to_come then asked_at end nulls first, place)
    order by by_hand desc, turn
  loop
    if part.turn = 1 then -- of either list
      up_to := 0;
    end if;
    up_to := greatest(up_to, part.on_top_of) + part.size;
    money := received - part.paid_for_later - case when part.by_hand or part.to_come then 0 else advances end;
    unpaid := least(part.size - part.paid_by_name, greatest(up_to - money, 0));
    if part.by_hand then
      advances := least(advances + part.paid_by_name, greatest(up_to - part.work_asked, 0));
    end if;
    return query select part.id, part.by_hand, part.to_come, part.size, up_to, unpaid;
  end loop;
end $$;

-- The same by milestone, as builder and client read it. `unpaid`: what is due, and what is still to come.
create function private.milestones(project uuid)
returns table (id uuid, place bigint, by_hand boolean, title text, stage text, due_on date, amount numeric, asked numeric, up_to numeric,
  paid numeric, due numeric, unpaid numeric, status text)
language sql stable security definer set search_path = '' as $$
  with client as materialized (
    select *, left_to_pay - greatest(extras, 0) < 1 as price_is_paid from private.account(project)
  ), schedule as (
    select id, by_hand, sum(size) filter (where not to_come) as asked, max(up_to) filter (where not to_come) as up_to,
      sum(size - unpaid) as paid, sum(unpaid) filter (where not to_come) as due, sum(unpaid) as unpaid,
      bool_and(not to_come or size < 1) as all_asked
    from client, private.schedule(project, price, billed, received_for_schedule) group by 1, 2)
  select m.id, row_number() over (order by m.sort_order, m.created_at, m.id), by_hand, m.title, m.stage, m.due_on, m.amount,
    coalesce(asked, 0), up_to, coalesce(paid, 0), owed.due, owed.unpaid, case
      when owed.unpaid = 0 and (m.status <> 'pending' or all_asked or price_is_paid) then 'paid'
      when m.status = 'pending' and all_asked then 'invoiced'
      else m.status end
  from client, public.payment_milestones m left join schedule using (id),
  lateral (select private.unsettled(least(coalesce(schedule.due, 0), left_to_pay)) as due,
    -- At item rates what was measured beyond the estimate takes nothing off the stages to come.
    private.unsettled(least(coalesce(schedule.unpaid, 0), case when fixed or by_hand then left_to_pay end)) as unpaid) owed
  where m.project_id = project
$$;

-- What is asked of the client in all, where the bills and the milestones ask for this much. With the last of a fixed price its extras fall
-- due, but for what milestones made by hand will still ask for (`uncalled`): an extra may have one of its own.
create function private.asked_in_all(
  price numeric, fixed boolean, extras numeric, billed numeric, asked numeric, uncalled numeric default 0) returns numeric
language sql immutable set search_path = '' return case
  when fixed then least(price + extras, greatest(billed, asked,
    case when private.unsettled(price - greatest(billed, asked)) = 0 then price + extras - uncalled end))
  else greatest(0, greatest(billed, least(asked, nullif(price, 0))) + extras) end;

-- Calls due what money on account has paid in full, so that what is asked for next can't take that money. The plan's stages only before
-- another of them is called due: a bill asks for work of any stage.
create function private.keep_paid_ahead(project uuid, stages boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  hand boolean;
begin
  foreach hand in array array[false, true] loop -- the stages first: advances come on top of them
    update public.payment_milestones m set status = 'due' from private.milestones(project) list
    where m.id = list.id and list.status = 'pending' and list.paid > 0 and list.unpaid = 0 and list.by_hand = hand and (hand or stages);
  end loop;
end $$;

create function private.project_figures(project uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  with milestone as materialized (select * from private.milestones(project))
  select jsonb_build_object(
    'currency', p.currency,
    'total_cost', client.price,
    'escalation_total', client.extras,
    'payable_total', client.payable,
    'scheduled_total', schedule.total,
    'earned_value', work.earned,
    'earned_today', recent.today,
    'billed_total', private.asked_in_all(client.price, client.fixed, client.extras, client.billed, schedule.invoiced, schedule.uncalled),
    'paid_total', client.received,
    'due_total', to_pay.due,
    'advance_remaining', advance.remaining,
    'daily_earn_rate', recent.per_day,
    'predicted_next_due', case
      when advance.days between 1 and 36500 and client.left_to_pay >= 1 then private.today() + advance.days::integer end,
    'progress_pct', private.project_progress(project),
    'next_milestone', coalesce( -- what is due goes first, and may be a bill or an extra that no milestone stands for
      (select jsonb_build_object('title', title, 'amount', case when due > 0 then due else unpaid end, 'due_on', due_on)
       from milestone where unpaid > 0 and (due > 0 or to_pay.due = 0) order by place limit 1),
      case when to_pay.due > 0 then jsonb_build_object('title', 'Balance due', 'amount', to_pay.due, 'due_on', null) end))
  from public.projects p,
  private.account(project) client,
  lateral (select coalesce(sum(amount), 0) as total,
     -- Who has paid the whole price was asked for it.
     coalesce(greatest(max(up_to), case when client.fixed then client.received end), 0) as asked,
     -- Of the two lists the one that asks for more.
     coalesce(greatest(sum(asked) filter (where invoiced and by_hand), sum(asked) filter (where invoiced and not by_hand)), 0) as invoiced,
     case when private.unsettled(client.price - greatest(client.billed, max(up_to) filter (where not by_hand))) = 0 then 0
       else coalesce(sum(amount - asked) filter (where by_hand and status = 'pending' and amount <= client.extras), 0)
       end as uncalled -- the last bill takes them off
   from milestone, lateral (select status in ('invoiced', 'paid') as invoiced) _) schedule,
  lateral (select private.unsettled(private.asked_in_all(
     client.price, client.fixed, client.extras, client.billed, schedule.asked, schedule.uncalled) - client.received) as due) to_pay,
  -- At item rates more may be billed than the stages' shares are worth.
  lateral (select greatest(coalesce(sum(earned_amount), 0), case when not client.fixed then client.billed end) as earned
   from public.project_wbs_nodes where project_id = project and parent_id is null) work,
  (select coalesce(sum(earned - earned_held) filter (where work_date = (select private.today())), 0) as today,
     round(sum(earned - earned_held) / greatest(private.today() - min(work_date), 1), 2) as per_day
   from private.valued_work where project_id = project and work_date between private.today() - 29 and private.today()) recent,
  lateral (select remaining, ceil(remaining / nullif(recent.per_day, 0)) as days from ( -- paid beyond all that the work done may ask for
     select client.received - private.asked_in_all(client.price, client.fixed, client.extras, work.earned, 0) as remaining) _) advance
  where p.id = project
$$;

create function public.list_milestones(p_project uuid)
returns table (id uuid, title text, stage text, due_on date, amount numeric, paid_amount numeric, due numeric, unpaid numeric, status text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select m.id, m.title, m.stage, m.due_on, m.amount, m.paid, m.due, m.unpaid, m.status
    from private.milestones(p_project) m
    where (select private.sees_money(p_project)) order by m.place;
end $$;
comment on function public.list_milestones is 'nullable: stage, due_on';

-- Procedures: dashboard -------------------------------------------------------------------------
create function public.get_client_dashboard(p_project uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  figures jsonb;
begin
  perform private.require_active();
  if not (private.is_site_team(p_project) or private.is_client(p_project))
     or not exists (select from public.agreements where project_id = p_project
                    union all select from public.project_wbs_nodes where project_id = p_project) then
    return null;
  end if;
  figures := private.project_figures(p_project);
  if private.sees_money(p_project) then
    return figures;
  end if;
  -- Site staff learn how far the work is and whether anything was earned today, but no amount.
  return (
    select jsonb_object_agg(key, case
      when key in ('currency', 'progress_pct') then value
      when key = 'earned_today' then to_jsonb(sign(value::numeric))
      when key not in ('daily_earn_rate', 'predicted_next_due', 'next_milestone') then '0' end)
    from jsonb_each(figures));
end $$;

-- Procedures: analytics -------------------------------------------------------------------------
-- What the work of each period added to the earned value, by the rules of `recalc_work`: a stage with activities
-- earns through them, and no node earns beyond its quantity.
create function private.earned_by_period(project uuid, bucket text) returns table (start date, amount numeric)
language sql stable security definer set search_path = '' as $$
  with done as (
    select wbs_node_id as node, date_trunc(bucket, least(work_date, (select private.today()))::timestamp)::date as start, sum(qty_billable) as qty
    from public.work_log where project_id = project group by 1, 2
  ), so_far as (
    select node, start,
      round(least(sum(qty) over (partition by node order by start), n.total_qty) * n.planned_value / n.total_qty, 2) as earned
    from done join public.project_wbs_nodes n on n.id = node
    where n.total_qty > 0 and not exists (select from public.project_wbs_nodes where parent_id = n.id))
  select start, sum(gain)
  from (select start, earned - lag(earned, 1, 0) over (partition by node order by start) as gain from so_far) gains
  group by start
$$;

create function public.get_project_analytics(p_project uuid, p_bucket text default 'month') returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  step interval := ('1 ' || private.one_of(p_bucket, array['week', 'month'], 'period'))::interval;
  today date := private.today();
  site public.projects;
  budget numeric;
  begins date;
  last_due date := (select max(due_on) from public.payment_milestones where project_id = p_project);
begin
  perform private.require_active();
  select * into site from public.projects where id = p_project and private.is_builder(p_project);
  budget := coalesce(nullif(greatest(site.total_cost + private.extras(site.id), 0), 0), nullif(site.total_cost, 0),
    (select nullif(sum(amount), 0) from public.payment_milestones where project_id = site.id));
  if budget is null or site.start_date is null and not exists (
    select from public.work_log where project_id = p_project union all select from public.ledger_entries where project_id = p_project) then
    return null;
  end if;
  begins := coalesce(site.start_date, private.site_day(site.created_at));

  return (
    with periods as ( -- of more than 120, those are kept that reach the present
      select first_day::date as start, (first_day + step)::date - 1 as finish
      from date_trunc(p_bucket, greatest(least(begins, today), today - 119 * step)) origin,
        generate_series(origin, least(greatest(today, site.target_completion, last_due), origin + 119 * step), step) first_day
    ), earned as materialized (
      select * from private.earned_by_period(p_project, p_bucket)
    ), spent as materialized (
      select least(entry_date, today) as day, sum(amount) as amount
      from public.ledger_entries where project_id = p_project and direction = 'expense' group by 1)
    select jsonb_build_object('series', jsonb_agg(jsonb_build_object(
      'period', to_char(p.start, case p_bucket when 'week' then 'DD Mon' else 'Mon YY' end),
      'pv', case
        when last_due is not null then (
          select coalesce(sum(amount), 0) from public.payment_milestones where project_id = p_project and due_on <= p.finish)
        when site.target_completion > begins then
          round(budget * greatest(least(p.finish, site.target_completion) - begins, 0) / (site.target_completion - begins), 2) end,
      'ev', case when p.start <= today then (select coalesce(sum(amount), 0) from earned where start <= p.start) end,
      'ac', case when p.start <= today then (select coalesce(sum(amount), 0) from spent where day <= p.finish) end) order by p.start))
    from periods p);
end $$;

grant execute on function
  public.claim_payment, public.decide_receipt, public.list_receipts, public.list_bills, public.get_billed_by_node, public.create_bill,
  public.list_ledger, public.get_pl_summary, public.add_ledger_entry, public.delete_ledger_entry,
  public.list_milestones, public.get_client_dashboard, public.get_project_analytics
  to authenticated;
