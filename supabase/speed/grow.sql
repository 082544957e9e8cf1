-- Grows the demo data, for the bench: the bungalow gets 500 busy days, which are 10,000 rows in every table that grows,
-- and 99 other builders get a site of 100 days each. What is older than three days is settled. Needs a superuser.

create temporary table site as
select n, case n when 0 then md5('demo bungalow') else md5('site ' || n) end::uuid as project,
  case n when 0 then 20 else 1 end as per_day, case n when 0 then 500 else 100 end as days,
  case n when 0 then 12 else 2 end as gangs, case n when 0 then 30 else 3 end as stages
from generate_series(0, 99) n;

create function pg_temp.person(site int, role text) returns uuid language sql immutable
  return md5(case site when 0 then 'demo ' else site::text end || role)::uuid;
create function pg_temp.part(site int, kind text, place int) returns uuid language sql immutable
  return md5(site::text || kind || place::text)::uuid;

-- People, plans and gangs ----------------------------------------------------------------------
create temporary table member as
select n, project, role, pg_temp.person(n, role) as id
from site, unnest(array['builder', 'supervisor', 'client', 'consultant', 'supplier', 'subcontractor']) role where n > 0
union all
select n, project, 'engineer', pg_temp.part(n, 'staff', k) from site, generate_series(0, per_day - 1) k;

insert into auth.users (id, email, raw_user_meta_data)
select id, id || '@example.com', jsonb_build_object('full_name', initcap(role) || ' ' || left(id::text, 4)) from member;

set session_replication_role = replica; -- no triggers from here on: they would take minutes

insert into organizations (id, name) select project, 'Builders ' || n from site where n > 0;
insert into organization_members (org_id, user_id, org_role) select project, id, 'owner' from member where role = 'builder';
insert into projects (id, org_id, name, total_cost, start_date)
select project, project, 'Site ' || n, 5000000, private.today() - days from site where n > 0;
insert into agreements (project_id, total_cost) select project, 5000000 from site where n > 0;
insert into project_members (project_id, user_id, project_role) select project, id, role from member;
insert into staff_employment (project_id, user_id, salary_type, salary_amount, joined_on, weekly_off)
select project, id, 'monthly', 24000, private.today() - 500, 0 from member where role = 'engineer';

insert into project_wbs_nodes (id, project_id, node_type, sort_order, name, cost_pct)
select pg_temp.part(n, 'stage', k), project, 'stage', 20 + k, 'Wing ' || k, 1 from site, generate_series(0, stages - 1) k;
insert into project_wbs_nodes (id, project_id, parent_id, node_type, sort_order, name, cost_pct, total_qty, qty_unit, work_key)
select pg_temp.part(n, 'activity', k), project, pg_temp.part(n, 'stage', k / 10), 'substage', k, 'Brickwork ' || k, 10, 150, 'cum',
  'brickwork_230'
from site, generate_series(0, stages * 10 - 1) k;

insert into project_subcontractors (id, project_id, name, subcontractor_user_id, rate, rate_basis, wbs_node_id, planned_crew, planned_days)
select pg_temp.part(n, 'gang', k), project, 'Gang ' || k, case when k = 0 then pg_temp.person(n, 'subcontractor') end,
  1450, 'per_cum', pg_temp.part(n, 'activity', k), '{"mason": 2, "maleHelper": 3}', 300
from site, generate_series(0, gangs - 1) k;

-- One row of this becomes one row of each table, under the same id ------------------------------
create temporary table slot as
select project, i, md5(project::text || i)::uuid as id, private.today() - ago as day,
  now() - ago * interval '1 day' - i % per_day * interval '1 minute' as at, ago < 3 as fresh,
  -- A site works on as many activities at a time as it logs entries in a day.
  pg_temp.part(n, 'activity', activity) as node, pg_temp.part(n, 'stage', activity / 10) as stage, 'segment-' || activity as segment,
  pg_temp.part(n, 'gang', i % gangs) as gang, pg_temp.part(n, 'staff', i % per_day) as staff,
  (array['Cement', 'Steel', 'Sand', 'Aggregate', 'Bricks', 'Tiles', 'Paint'])[1 + i % 7] || ' ' || 1 + i % 5 as material,
  (array['bag', 'kg', 'cft', 'cft', 'nos', 'sqft', 'ltr'])[1 + i % 7] as unit, 500 + i * 37 % 9000 as amount,
  pg_temp.person(n, 'builder') as builder, pg_temp.person(n, 'supervisor') as supervisor, pg_temp.person(n, 'client') as client,
  pg_temp.person(n, 'consultant') as consultant, pg_temp.person(n, 'supplier') as supplier
from site, generate_series(0, per_day * days - 1) i,
  lateral (select i / per_day as ago, i / per_day * (stages * 10 / per_day) / days * per_day + i % per_day as activity) _
order by at; -- the sites' rows lie mixed, as they came

-- Work and quality
insert into work_log (id, project_id, work_date, title, qty, unit, location, quality_status, segment_ref, wbs_node_id, source, author_id, created_at)
select id, project, day, 'Brickwork, east wall', 3, 'cum', 'Ground Floor', 'ok', segment, node, 'quality', supervisor, at from slot;
insert into work_quality_checks (id, project_id, stage, check_date, segment_ref, segment_name, floor_name, work_log_id, qty, unit, lines, created_at)
select id, project, 'during', day, segment, 'Brickwork', 'Ground Floor', id, 3, 'cum',
  (select lines from work_quality_checks where stage = 'during' order by id limit 1), at
from slot;
insert into work_issues (id, project_id, title, detail, segment_ref, work_log_id, source, raised_on, raised_by, raiser_name, status, created_at)
select id, project, 'Joints are too thick', 'Up to 18 mm in the top courses', segment, id, 'quality', day, supervisor, 'Imran Shaikh',
  case when fresh and i % 2 = 0 then 'open' else 'resolved' end, at
from slot;
insert into daily_reports (id, project_id, report_date, author_id, summary, verified, created_at)
select id, project, day, staff, 'Brickwork and curing went on as planned.', true, at from slot;

-- Money
insert into ledger_entries (id, project_id, direction, amount, head, note, entry_date, created_by, created_at)
select id, project, case when i % 9 = 0 then 'revenue' else 'expense' end, amount,
  (array['Material', 'Labour', 'Transport', 'Machinery'])[1 + i % 4], 'Paid in cash on site', day, builder, at
from slot;
insert into payment_receipts (id, project_id, amount, claimed_role, claimed_by, receipt_date, method, status, decided_by, created_at)
select id, project, amount, 'client', client, day, 'UPI', case when fresh and i % 10 = 0 then 'pending' else 'accepted' end, builder, at from slot;
insert into proposals (id, project_id, kind, title, payload, amount, status, created_by, created_at, decided_at)
select id, project, 'bill', 'RA Bill', jsonb_build_object('bill_id', id, 'gross', 5, 'prev_billed', 0, 'net', 5), 5, 'accepted', builder, at, at
from slot;
insert into ra_bills (id, project_id, bill_no, status, pattern, lines, gross, prev_billed, net, proposal_id, created_by, created_at)
select id, project, 20000 - i, 'approved', 'slab',
  jsonb_build_array(jsonb_build_object('node_id', stage, 'name', 'Wing', 'total_qty', 0, 'value', 5, 'prev', 0, 'this_bill', 5)),
  5, 0, 5, id, builder, at
from slot;

-- Staff
insert into site_attendance (id, project_id, user_id, work_date, in_at, out_at, in_lat, in_lng, in_inside)
select id, project, staff, day, at, case when i >= 20 then at + interval '9 hours' end, 20.0119, 73.7528, true from slot;
insert into staff_day_status (project_id, user_id, work_date, status, marked_by)
select project, staff, day, case when i % 13 = 0 then 'half_day' else 'present' end, builder from slot;
insert into leave_requests (id, project_id, user_id, from_date, to_date, leave_type, reason, status, decided_at, created_at)
select id, project, staff, day, day, 'casual', 'Family work', case when fresh and i % 10 = 0 then 'pending' else 'rejected' end, at, at from slot;
insert into salary_payments (id, project_id, user_id, period, amount, paid_by, created_at)
select id, project, staff, to_char(day, 'YYYY-MM'), 700, builder, at from slot;

-- Labour
insert into labour_attendance (id, project_id, work_date, subcontractor_id, skilled, unskilled, mason, status, created_by, created_at)
select id, project, day, gang, 1, 3, 2, case when fresh and i % 4 = 0 then 'pending' else 'approved' end, supervisor, at from slot;
insert into subcontractor_bills (id, project_id, subcontractor_id, amount, qty, claimed_qty, claimed_value, status, excess, raised_by, created_at)
select id, project, gang, amount, case when i % 5 > 0 then 2 end, 2, 2900, case when fresh then 'raised' else 'paid' end,
  case when not fresh then '' end, builder, at from slot;
insert into subcontractor_payments (id, project_id, subcontractor_id, kind, amount, paid_on, created_by, created_at)
select id, project, gang, 'payment', amount, day, builder, at from slot;
insert into work_instructions (id, project_id, subcontractor_id, instruction, given_by, giver_role, status, created_at)
select id, project, gang, 'Soak the bricks before laying them', supervisor, 'supervisor', case when fresh then 'open' else 'done' end, at from slot;

-- Material
insert into material_requests (id, project_id, supplier_user_id, supplier_name, items, status, created_by, created_at)
select id, project, supplier, 'Agarwal Traders', jsonb_build_array(jsonb_build_object('material', material, 'qty', 50, 'unit', unit)),
  case when fresh then 'invoiced' else 'paid' end, supervisor, at
from slot;
insert into material_quotations (id, request_id, supplier_user_id, total, status, created_at) select id, id, supplier, amount, 'approved', at from slot;
insert into material_receipts (id, request_id, result, created_by, created_at) select id, id, 'received', supervisor, at from slot;
insert into supplier_invoices (id, request_id, supplier_user_id, amount, status, created_at)
select id, id, supplier, amount, case when fresh then 'raised' else 'paid' end, at from slot;
insert into supplier_payments (id, project_id, supplier_user_id, amount, paid_on, against_request_id, created_at)
select id, project, supplier, amount, day, id, at from slot;
insert into material_inward (id, project_id, material, qty, unit, inward_date, source, receipt_id, created_by, created_at)
select id, project, material, 50, unit, day, 'Agarwal Traders', id, supervisor, at from slot;
insert into material_consumption (id, project_id, material, qty, unit, consume_date, kind, wbs_node_id, work_log_id, source, created_by, created_at)
select id, project, material, 48.5, unit, day, case when i % 23 = 0 then 'wastage' else 'used' end, node, id, 'auto', supervisor, at from slot;

-- Drawings and specs
insert into project_drawings (id, project_id, title, discipline, revision, file_url, created_by, created_at)
select id, project, 'Beam layout ' || i, 'structural', 'R1', 'https://example.com/' || id, builder, at from slot;
insert into revision_requests (id, project_id, title, message, consultant_id, raised_by, status, created_at)
select id, project, 'Beam clashes with the duct', 'Please move it.', consultant, supervisor, case when fresh then 'open' else 'closed' end, at from slot;
insert into revision_followups (request_id, author_id, body, created_at) select id, consultant, 'Sent by mail.', at from slot;
insert into work_spec_requests (id, project_id, wbs_node_id, title, consultant_id, raised_by, status, created_at)
select id, project, node, 'Mortar mix', consultant, supervisor, case when fresh then 'open' else 'closed' end, at from slot;
insert into work_spec_followups (request_id, author_id, body, created_at) select id, consultant, '1:6 will do.', at from slot;

-- Talk. Notifications are kept for 30 days, so all of these are of the last month.
insert into project_posts (id, project_id, author_id, body, created_at) select id, project, staff, 'The slab is cast; curing begins tomorrow.', at from slot;
insert into project_post_replies (post_id, author_id, body, created_at) select id, builder, 'Good work.', at from slot;
insert into posts (id, author_id, scope, body, created_at) select id, staff, 'community', 'How long do you cure a slab in summer?', at from slot;
insert into post_replies (post_id, author_id, body, created_at) select id, consultant, 'Fourteen days.', at from slot;
insert into notifications (user_id, sender_id, title, body, route, created_at)
select (array[builder, supervisor, client, consultant, supplier, staff, staff])[1 + i % 7], staff, 'New issue on site', 'Joints are too thick',
  private.project_route(project, 'progress'), now() - (now() - at) / 17
from slot;
insert into work_posts (id, poster_id, title, trade, city, status, created_at)
select id, staff, 'Plaster, 4,000 sqft', 'plaster', 'Nashik', case when fresh then 'open' else 'closed' end, at from slot;

-- The sub-contractor's own ledger: 20 labourers, each paid by the week.
insert into sub_khata_workers (id, owner_id, name, day_rate)
select id, pg_temp.person(0, 'subcontractor'), 'Labourer ' || left(id::text, 4), 600 from member where n = 0;
insert into sub_khata_attendance (id, owner_id, worker_id, work_date, status)
select w.id || ':' || to_char(day, 'YYYY-MM-DD'), owner_id, w.id, day, 'present' from slot join sub_khata_workers w on w.id = staff;
insert into sub_khata_payments (owner_id, worker_id, amount, paid_on)
select owner_id, w.id, 4000, day from slot join sub_khata_workers w on w.id = staff where extract(dow from day) = 6;

reset session_replication_role;
analyze;
select count(private.recalc_plan(project)) from site;

-- A new table of a project has to be filled above, or named here as one that doesn't grow with its days.
do $$
declare
  name text;
  filled bigint;
begin
  for name in
    select table_name from information_schema.columns where table_schema = 'public' and column_name = 'project_id'
    except select unnest(array['project_members', 'invitations', 'agreements', 'agreement_change_requests', 'payment_milestones',
      'locked_material_rates', 'rate_escalation_events', 'project_wbs_nodes', 'wbs_catalog_entries', 'quality_projects',
      'staff_employment', 'past_salaries', 'project_subcontractors', 'material_reorder_levels'])
  loop
    execute format('select count(*) from %I where project_id = md5(''demo bungalow'')::uuid', name) into filled;
    assert filled >= 10000, format('%s has only %s rows', name, filled);
  end loop;
end $$;
