-- Four months of work on the bungalow: the ground floor's frame stands, its walls and the first floor's are under way.
-- Each activity's quantity is logged in equal parts, every `step` days from the `first` to the `last` day before today.
insert into public.work_log (
  id, project_id, work_date, title, qty, unit, location, quality_status, wbs_node_id, author_id, created_at)
select md5(format('demo work %s %s', key, ago)), n.project_id, private.today() - ago, n.name,
  qty::numeric / count(*) over (partition by key), n.qty_unit, stage.floor_label, 'ok', n.id,
  md5('demo supervisor')::uuid, now() - ago * interval '1 day'
from (values
  ('excavation',    165, 118, 110, 2),
  ('footing pcc',   12,  108, 106, 1),
  ('footings',      36,  102, 93,  3),
  ('plinth beams',  15,  88,  84,  2),
  ('filling',       110, 81,  73,  2),
  ('gf columns',    12,  69,  63,  2),
  ('gf shuttering', 240, 60,  52,  2),
  ('gf slab',       34,  46,  46,  1),
  ('ff columns',    10,  27,  18,  3),
  ('gf brickwork',  54,  22,  0,   2),
  ('conduits',      160, 8,   2,   2),
  ('ff shuttering', 120, 9,   0,   3)
) work (key, qty, first, last, step)
join public.project_wbs_nodes n on n.id = md5('demo plan ' || key)::uuid
join public.project_wbs_nodes stage on stage.id = n.parent_id
cross join generate_series(first, last, -step) ago;

insert into public.daily_reports (id, project_id, report_date, author_id, summary, weather, verified, created_at)
select concat_ws('_', 'dprday', project_id, work_date, left(author_id::text, 8)), project_id, work_date, author_id,
  string_agg(format('%s: %s %s', title, trim_scale(qty), unit), E'\n' order by title), 'Clear', true, max(created_at)
from public.work_log where work_date between private.today() - 21 and private.today() - 1
group by project_id, work_date, author_id;

do $$ begin perform private.recalc_plan(md5('demo bungalow')::uuid); end $$;

-- Each check of the quality document has sent its copy. The two issues that are open hold their entries' value.
do $$
declare
  project uuid := md5('demo bungalow');
  sent record;
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo supervisor')::uuid)::text, true);
  for sent in
    select floor ->> 'name' as floor, segment, visit, visit ->> 'id' as id, visit ->> 'stage' as stage
    from public.quality_projects, jsonb_path_query(snapshot, '$.subProjects.floors[*]') floor,
      jsonb_array_elements(floor -> 'segments') segment,
      jsonb_array_elements(jsonb_build_array(segment -> 'beforeCheck', segment -> 'afterCheck') || (segment -> 'duringChecks')) visit
    where project_id = project and visit <> 'null'
  loop
    update public.work_log set source = 'quality', title = sent.segment ->> 'name', segment_ref = sent.segment ->> 'id' where id = sent.id;
    perform public.sync_quality_check(sent.id, project, sent.stage, (sent.visit ->> 'date')::date, sent.segment ->> 'id',
      sent.segment ->> 'name', sent.floor, case sent.stage when 'during' then sent.id end,
      p_qty => (sent.visit ->> 'qtyCovered')::numeric, p_unit => sent.segment ->> 'qtyUnit',
      p_lines => (
        select jsonb_agg((item || (sent.visit -> 'responses' -> (item ->> 'id'))) - '{method, tolerance, updatedAt}'::text[])
        from jsonb_array_elements(sent.segment -> 'stages' -> sent.stage -> 'items') item),
      p_issues => (
        select coalesce(jsonb_agg(jsonb_build_object('id', i -> 'id', 'title', i -> 'itemText', 'detail', i -> 'remark',
          'resolved', i -> 'resolved', 'resolution', i -> 'resolutionRemark', 'work_log_id', sent.id, 'check_id', sent.id)), '[]')
        from jsonb_array_elements(sent.segment -> 'openIssues') i where i ->> 'raisedInCheckId' = sent.id));
  end loop;
  -- Of the notices only that of today's issue is still news.
  delete from public.notifications
  where route like private.project_route(project, 'progress%') and route not like '%seg=1-ff-shuttering';
  perform set_config('request.jwt.claims', '', true);
end $$;
