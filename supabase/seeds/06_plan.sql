-- The bungalow's plan, and the payment schedule that the client accepted. A node's id is md5('demo plan <key>').
insert into public.project_wbs_nodes (id, project_id, node_type, sort_order, floor_label, name, cost_pct)
select md5('demo plan ' || key)::uuid, md5('demo bungalow')::uuid, 'stage', place, floor, name, pct
from (values
  (1,  'foundation',  'Ground Floor', 'Foundation & Footing Level',      18),
  (2,  'plinth',      'Ground Floor', 'Plinth Level',                    10),
  (3,  'gf frame',    'Ground Floor', 'GF Roof Slab Level',              24),
  (4,  'gf walls',    'Ground Floor', 'GF Brickwork & Plaster',          23),
  (5,  'gf services', 'Ground Floor', 'MEP Rough-In',                    10),
  (6,  'gf finishes', 'Ground Floor', 'Flooring & Tiling',               15),
  (7,  'ff frame',    'First Floor',  'First Floor Roof Slab Level',     34),
  (8,  'ff walls',    'First Floor',  'First Floor Brickwork & Plaster', 28),
  (9,  'ff finishes', 'First Floor',  'Flooring & Tiling',               22),
  (10, 'handover',    'First Floor',  'Completion & Handover',           16)
) stage (place, key, floor, name, pct);

insert into public.project_wbs_nodes (id, project_id, parent_id, node_type, sort_order, name, cost_pct, total_qty, qty_unit, work_key)
select md5('demo plan ' || key)::uuid, md5('demo bungalow')::uuid, md5('demo plan ' || stage)::uuid, 'substage',
  place, name, pct, qty, unit, work_key
from (values
  ('foundation',  1, 'excavation',    'Excavation For Foundation',      15, 165,  'cum',  null),
  ('foundation',  2, 'footing pcc',   'Footing PCC',                    15, 12,   'cum',  null),
  ('foundation',  3, 'footings',      'Footing Concreting',             70, 36,   'cum',  'rcc_m25'),
  ('plinth',      1, 'plinth beams',  'Plinth Beam Concreting',         65, 15,   'cum',  'rcc_m20'),
  ('plinth',      2, 'filling',       'Plinth Filling & Compaction',    35, 110,  'cum',  null),
  ('gf frame',    1, 'gf columns',    'Column Concreting',              25, 12,   'cum',  'rcc_m25'),
  ('gf frame',    2, 'gf shuttering', 'Beam & Slab Shuttering',         15, 240,  'sqm',  null),
  ('gf frame',    3, 'gf slab',       'Beam & Slab Concreting',         60, 34,   'cum',  'rcc_m20'),
  ('gf walls',    1, 'gf brickwork',  'Internal Wall Brick Masonry',    60, 72,   'cum',  'brickwork_230'),
  ('gf walls',    2, 'gf plaster',    'Internal Wall Plaster',          40, 6200, 'sqft', 'plaster'),
  ('gf services', 1, 'conduits',      'Wall Conduiting',                50, 640,  'rmt',  null),
  ('gf services', 2, 'water lines',   'Internal Water Supply Lines',    50, 210,  'rmt',  null),
  ('gf finishes', 1, 'gf tiles',      'Vitrified Tile Flooring',        75, 1650, 'sqft', 'flooring_vitrifiedTile'),
  ('gf finishes', 2, 'gf dado',       'Wall Dado Tiling',               25, 620,  'sqft', 'flooring_ceramicTile'),
  ('ff frame',    1, 'ff columns',    'Column Concreting',              25, 10,   'cum',  'rcc_m25'),
  ('ff frame',    2, 'ff shuttering', 'Beam & Slab Shuttering',         15, 190,  'sqm',  null),
  ('ff frame',    3, 'ff slab',       'Beam & Slab Concreting',         60, 27,   'cum',  'rcc_m20'),
  ('ff walls',    1, 'ff brickwork',  'Internal Wall Brick Masonry',    60, 56,   'cum',  'brickwork_230'),
  ('ff walls',    2, 'ff plaster',    'Internal Wall Plaster',          40, 4900, 'sqft', 'plaster'),
  ('ff finishes', 1, 'ff tiles',      'Vitrified Tile Flooring',        75, 1300, 'sqft', 'flooring_vitrifiedTile'),
  ('ff finishes', 2, 'ff dado',       'Wall Dado Tiling',               25, 540,  'sqft', 'flooring_ceramicTile'),
  ('handover',    1, 'painting',      'Second Coat Emulsion',           85, 11100, 'sqft', 'paint_emulsion'),
  ('handover',    2, 'cleaning',      'Final Site Cleaning',            15, 1,    'lot',  null)
) activity (stage, place, key, name, pct, qty, unit, work_key);

do $$
declare
  project uuid := md5('demo bungalow');
  proposal uuid;
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo builder')::uuid)::text, true);
  perform public.recalc_wbs_amounts(project);
  perform public.upsert_wbs_catalog_entry(project, 'activity', 'Porch Pergola Fixing');
  proposal := public.create_proposal(project, 'wbs_schedule', 'Payment schedule · 10 stages');
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo client')::uuid)::text, true);
  perform public.decide_proposal(proposal, true);

  update public.proposals set created_at = now() - interval '124 days', decided_at = now() - interval '122 days' where id = proposal;
  delete from public.notifications where route = private.project_route(project, 'proposals') and created_at = now();
  perform set_config('request.jwt.claims', '', true);
end $$;
