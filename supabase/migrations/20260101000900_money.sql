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
  milestone_ids uuid[] not null default '{}',
  proposal_id uuid references public.proposals on delete set null,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now(),
  decided_at timestamptz,
  unique (project_id, bill_no)
);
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
  p_note text default null, p_date date default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller uuid := private.lock_project(p_project, private.sees_money(p_project), 'builder and client only');
  side text := private.my_side(p_project);
  paid numeric := private.above_zero(round(p_amount, 2), 'amount');
  day date := private.required_day(coalesce(p_date, private.today()));
  milestone public.payment_milestones;
  claim uuid;
begin
  select * into milestone from public.payment_milestones where id = p_milestone and project_id = p_project;
  if day > private.today() then
    perform private.fail('invalid', 'date');
  elsif milestone.id is distinct from p_milestone then
    perform private.fail('invalid', 'milestone');
  elsif milestone.status = 'paid' then
    perform private.fail('state', 'the milestone is paid');
  elsif exists ( -- both would be confirmed, and the money would count twice
    select from public.payment_receipts
    where project_id = p_project and status = 'pending' and claimed_role <> side
      and amount = paid and milestone_id is not distinct from p_milestone) then
    perform private.fail('exists', 'the other side has recorded this payment, please confirm that entry');
  end if;

  insert into public.payment_receipts (project_id, milestone_id, amount, claimed_role, claimed_by, receipt_date, method, ref_no, note)
  values (p_project, p_milestone, paid, side, caller, day, private.trimmed(p_method), private.trimmed(p_ref), private.trimmed(p_note))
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

create function public.list_receipts(p_project uuid)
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
    where r.project_id = p_project and (select private.sees_money(p_project))
    order by r.receipt_date desc, r.created_at desc, r.id;
end $$;
comment on function public.list_receipts is
  'nullable: claimed_name, method, ref_no, milestone_title, note, decided_name, reject_note';

-- Procedures: dashboard -------------------------------------------------------------------------
create function private.project_figures(project uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'currency', p.currency,
    'total_cost', cost.total,
    'escalation_total', escalations.total,
    'payable_total', cost.total + escalations.total,
    'scheduled_total', schedule.total,
    'earned_value', plan.earned,
    'earned_today', recent.today,
    -- An approved bill invoices milestones for the same work: adding the two would count it twice.
    'billed_total', greatest(bills.total, schedule.invoiced),
    'paid_total', payments.total,
    'due_total', greatest(greatest(bills.total, schedule.owed) - payments.total, 0),
    'advance_remaining', advance.remaining,
    'daily_earn_rate', recent.per_day,
    'predicted_next_due', case when advance.days between 1 and 36500 then private.today() + advance.days::integer end,
    'progress_pct', private.project_progress(project),
    'next_milestone', (
      select jsonb_build_object('title', title, 'amount', amount - paid_amount, 'due_on', due_on)
      from public.payment_milestones where project_id = project and status <> 'paid'
      order by sort_order, created_at, id limit 1))
  from public.projects p,
  lateral (select coalesce((select total_cost from public.agreements where project_id = project), p.total_cost) as total) cost,
  (select round(coalesce(sum(delta_cost), 0), 2) as total
   from public.rate_escalation_events where project_id = project and status <> 'pending') escalations,
  (select coalesce(sum(amount), 0) as total,
     coalesce(sum(amount) filter (where status in ('invoiced', 'paid')), 0) as invoiced,
     coalesce(sum(amount) filter (where status <> 'pending'), 0) as owed
   from public.payment_milestones where project_id = project) schedule,
  (select coalesce(sum(earned_amount), 0) as earned
   from public.project_wbs_nodes where project_id = project and parent_id is null) plan,
  (select coalesce(sum(earned - earned_held) filter (where work_date = private.today()), 0) as today,
     round(sum(earned - earned_held) / greatest(private.today() - min(work_date), 1), 2) as per_day
   from public.work_log where project_id = project and work_date between private.today() - 29 and private.today()) recent,
  (select coalesce(sum(net), 0) as total from public.ra_bills where project_id = project and status = 'approved') bills,
  (select coalesce(sum(amount), 0) as total from public.payment_receipts where project_id = project and status = 'accepted') payments,
  lateral (select payments.total - plan.earned as remaining,
    ceil((payments.total - plan.earned) / nullif(recent.per_day, 0)) as days) advance
  where p.id = project
$$;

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

grant execute on function public.claim_payment, public.decide_receipt, public.list_receipts, public.get_client_dashboard
  to authenticated;
