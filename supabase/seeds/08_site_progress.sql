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

-- The last two days of brickwork came from quality checks. The earlier one's issue is resolved, today's holds its value.
do $$
declare
  project uuid := md5('demo bungalow');
  segment text := 'demo-gf-brickwork';
  visit record;
  lines jsonb;
  issues jsonb;
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo engineer')::uuid)::text, true);
  for visit in select *, md5('demo work gf brickwork ' || ago) as id from (values
    (2, 'Living room, north wall',  2, 'Joints up to 18 mm near the window. Rake out and redo.', null),
    (0, 'Kitchen and store walls',  4, 'No curing since yesterday morning.', 'The water tanker comes at 4 pm.')
  ) _ (ago, coverage, faulty, remark, note) loop
    update public.work_log set source = 'quality', segment_ref = segment, location = visit.coverage where id = visit.id;
    with points (place, words) as (values
      (1, 'Bricks are soaked before laying'), (2, 'Joints are 10 mm thick and fully filled'),
      (3, 'The wall is plumb and in line'), (4, 'Finished masonry is kept wet for seven days'))
    select jsonb_agg(jsonb_build_object('id', 'line' || place, 'text', words, 'checked', place <> visit.faulty, 'na', false,
        'remark', case place when visit.faulty then visit.remark else '' end, 'photos', '[]'::jsonb) order by place),
      jsonb_agg(jsonb_build_object('id', visit.id || ':line' || place, 'title', words, 'detail', visit.remark,
        'resolved', visit.ago > 0, 'resolution', 'Redone the same day', 'work_log_id', visit.id, 'check_id', visit.id))
        filter (where place = visit.faulty)
    into lines, issues from points;
    perform public.sync_quality_check(visit.id, project, 'during', private.today() - visit.ago, segment, 'Brick Masonry',
      'Ground Floor', visit.id, visit.coverage, 4.5, 'cum', lines, visit.note, issues);
  end loop;
  delete from public.notifications where route like private.project_route(project, 'progress%');
  perform set_config('request.jwt.claims', '', true);
end $$;
