-- Two builders look for hands: one work is awarded, one has two quotes, two wait for their first.
do $$
declare
  builder text := jsonb_build_object('sub', md5('demo builder')::uuid);
  rafiq text := jsonb_build_object('sub', md5('demo subcontractor')::uuid);
  wall uuid;
  plaster uuid;
begin
  perform set_config('request.jwt.claims', rafiq, true);
  perform public.set_sub_profile(array['brickwork', 'plaster', 'tiles'], 'Nashik');

  perform set_config('request.jwt.claims', builder, true);
  wall := public.create_work_post('Compound wall ki chunai', 'brickwork', 'Brickwork / Blockwork', 620, 'sqft', 'Nashik') ->> 'id';
  plaster := public.create_work_post('G+1 bungalow ka bahari plaster', 'plaster', 'Plaster', 4200, 'sqft', 'Nashik', 'Gangapur Road',
    '18 mm, double coat. Material hum denge, scaffolding aapki.', private.today() + 10) ->> 'id';

  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo newcomer')::uuid)::text, true);
  perform public.create_work_post('Showroom me vitrified tiles', 'tiles', 'Tiles / Flooring', 2400, 'sqft', 'Ludhiana', 'Model Town');
  perform public.create_work_post('Basement ki khudai', 'excavation', 'Earthwork / Excavation (JCB)', 450, 'cum', 'Ludhiana');

  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo supplier')::uuid)::text, true);
  perform public.submit_work_quote(plaster, 99000, 'lumpsum', 30);
  perform set_config('request.jwt.claims', rafiq, true);
  perform public.submit_work_quote(wall, 38, 'per_unit', 8, 4);
  perform public.submit_work_quote(plaster, 22.5, 'per_unit', 24, 8, '12 saal ka experience. Curing hamari taraf se.');

  perform set_config('request.jwt.claims', builder, true);
  perform public.award_work_quote((select id from public.work_quotes where post_id = wall));
  perform set_config('request.jwt.claims', '', true);
end $$;
