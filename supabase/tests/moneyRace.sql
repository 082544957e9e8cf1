-- Two builders and two clients work, bill, decide, pay and repeat themselves at random, in one project of each pattern.
-- `backend/check-sql.sh` runs `step` over eight connections of a real server, `bills.test.ts` on the embedded one.
create schema race;
create table race.projects (id uuid, method text);
create table race.succeeded (what text, id uuid); -- what a caller was told had worked

create function race.person(side text, n integer) returns uuid language sql return md5('race ' || side || n)::uuid;
create function race.act_as(side text) returns void language sql as $$
  select set_config('request.jwt.claims', jsonb_build_object('sub', race.person(side, 1 + (random() < 0.5)::integer))::text, true)
$$;

do $$
declare
  org uuid := gen_random_uuid();
  project uuid;
  method text;
begin
  insert into auth.users (id, email)
  select race.person(side, n), side || n || '@race.test' from unnest('{builder, client}'::text[]) side, generate_series(1, 2) n;
  insert into public.organizations (id, name) values (org, 'Race');
  foreach method in array '{item, lumpsum}'::text[] loop
    insert into public.projects (org_id, name) values (org, method) returning id into project;
    insert into race.projects values (project, method);
    insert into public.project_members (project_id, user_id, project_role)
    select project, race.person(side, n), side from unnest('{builder, client}'::text[]) side, generate_series(1, 2) n;
    perform race.act_as('builder');
    perform public.set_agreement(project, 1000000, 'INR', jsonb_build_object('cost_method', method));
    perform public.set_wbs_node(project, p_name => 'Stage ' || n, p_type => 'stage', p_total_qty => 7000, p_cost_pct => 25)
    from generate_series(1, 4) n;
    perform public.sync_wbs_milestones(project);
  end loop;
end $$;

create function race.step() returns void language plpgsql as $$
declare
  site race.projects := (select p from race.projects p order by random() limit 1);
  side text := case when random() < 0.5 then 'builder' else 'client' end;
  dice numeric := random();
  draft record;
  seen uuid;
begin
  perform race.act_as('builder');
  if dice < 0.2 then
    select id into seen from public.list_wbs(site.id) order by random();
    perform public.record_wbs_progress(seen, gen_random_uuid()::text, private.today(), 1, random() < 0.9);
  elsif dice < 0.4 then
    select jsonb_agg(to_jsonb(line)) as lines, sum(value) as gross, sum(prev) as prev, sum(this_bill) as net into draft from (
      select id as node_id, worth as value, billed as prev, worth - billed as this_bill
      from private.billable_nodes(site.id, site.method) where worth > 0 or billed <> 0) line;
    perform pg_sleep(0.003); -- between a screen's load and the tap, others act
    if draft.net >= 0.01 then
      perform public.create_bill(site.id, site.method, draft.lines, draft.gross, draft.prev, draft.net, null,
        array(select milestone_id from public.list_wbs(site.id) where random() < 0.3));
    end if;
  elsif dice < 0.6 then -- one of the newest two, whatever has become of it
    select proposal_id into seen from public.list_bills(site.id) order by bill_no + 2 * random() desc;
    if seen is null then
      return;
    elsif random() < 0.1 then
      perform public.withdraw_proposal(seen);
    else
      perform race.act_as('client');
      perform public.decide_proposal(seen, random() < 0.8, 'No');
    end if;
    insert into race.succeeded values ('bill', seen);
  elsif dice < 0.75 then
    perform race.act_as(side);
    perform public.claim_payment(site.id, 1000.25 * ceil(random() * 3)::numeric,
      (select milestone_id from public.list_wbs(site.id) where random() < 0.3 limit 1));
  elsif dice < 0.95 then
    select id into seen from public.list_receipts(site.id) where claimed_role <> side order by status = 'pending' desc, id;
    perform race.act_as(side);
    if seen is not null then
      perform public.decide_receipt(seen, random() < 0.8, 'No');
      insert into race.succeeded values ('claim', seen);
    end if;
  else
    seen := md5(format('%s %s %s', site.id, auth.uid(), ceil(random() * 5)));
    perform public.add_ledger_entry(seen::text, site.id, 'expense', 10);
    insert into race.succeeded values ('expense', seen);
  end if;
  perform pg_sleep(0.002); -- before the commit
exception when raise_exception or unique_violation then
  if sqlerrm !~ '^(not possible now|already exists): ' then
    raise;
  end if;
end $$;

create function race.verify() returns text language plpgsql as $$
declare
  site uuid;
  paid numeric;
begin
  perform race.act_as('builder');
  assert not exists (select from race.succeeded where what <> 'expense' group by id having count(*) > 1), 'decided twice';
  assert (select sum((public.get_pl_summary(id) ->> 'expense')::numeric) from race.projects)
    = (select 10 * count(distinct id) from race.succeeded where what = 'expense'), 'a repeated expense was booked again';
  for site in select id from race.projects loop
    assert (select count(*) from public.list_bills(site) where status = 'approved') >= 3, 'too little has happened';
    assert (select count(*) from public.list_bills(site) where status = 'sent') <= 1, 'two bills wait';
    assert not exists (
      select from public.list_bills(site) b join public.proposals p on p.id = b.proposal_id
      where (b.status, p.status) not in (('sent', 'pending'), ('approved', 'accepted'), ('rejected', 'rejected'), ('superseded', 'withdrawn'))),
      'a bill and its proposal differ';
    assert not exists (
      select from public.list_wbs(site) n, public.list_bills(site) b, jsonb_to_recordset(b.lines) l (node_id uuid, value numeric, this_bill numeric)
      where b.status = 'approved' and l.node_id = n.id
      group by n.id, n.earned_amount having sum(l.this_bill) > least(max(l.value), n.earned_amount) + 0.01), 'work was approved twice';

    select sum(amount) into paid from public.list_receipts(site) where status = 'accepted';
    assert paid = (public.get_pl_summary(site) ->> 'revenue')::numeric, 'the ledger differs from the payments';
    assert paid = (public.get_client_dashboard(site) ->> 'paid_total')::numeric, 'the dashboard differs from the payments';
    assert not exists (
      select from public.payment_milestones m where project_id = site and paid_amount <> (
        select coalesce(sum(amount), 0) from public.payment_receipts where milestone_id = m.id and status = 'accepted')),
      'a milestone differs from its payments';
  end loop;
  return format('The books agree after %s decisions and entries.', (select count(*) from race.succeeded));
end $$;
