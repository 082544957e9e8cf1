-- The bungalow's stock over the last three weeks. The brickwork books its own material, and cement is running low.
do $$
declare
  project uuid := md5('demo bungalow');
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo supervisor')::uuid)::text, true);
  perform public.add_material_inward(format('mi_demo_%s_%s', ago, unit), project, material, qty, unit, rate, private.today() - ago, source)
  from (values
    (24, 'Cement', 80,    'bag', 385, 'Sai Traders, challan 2291'),
    (24, 'Bricks', 18000, 'nos', 9,   'Godavari Brick Works'),
    (23, 'Sand',   22,    'cum', 1900, 'Sai Traders, challan 2304'),
    (11, 'Bricks', 14000, 'nos', 9,   'Godavari Brick Works'),
    (9,  'Cement', 20,    'bag', 390, 'Sai Traders, challan 2388'),
    (0,  'Steel',  2400,  'kg',  64,  'Nashik Steel Yard')
  ) _ (ago, material, qty, unit, rate, source);

  perform public.set_work_consumption(project, id, work_date, jsonb_build_array(
    jsonb_build_object('material', 'Bricks', 'unit', 'nos', 'qty', round(qty * 500)),
    jsonb_build_object('material', 'Cement', 'unit', 'bag', 'qty', round(qty * 1.4, 1)),
    jsonb_build_object('material', 'Sand', 'unit', 'cum', 'qty', round(qty * 0.3, 2))))
  from public.work_log where wbs_node_id = md5('demo plan gf brickwork')::uuid;

  perform public.add_material_consumption('mc_demo_broken', project, 'Bricks', 350, 'nos', private.today() - 11,
    p_note => 'Broken while unloading', p_kind => 'wastage');
  perform public.add_material_consumption('mc_demo_chases', project, 'Cement', 2, 'bag', private.today(), p_note => 'Closing the chases');
  perform public.set_reorder_level(project, 'Cement', 'bag', 40);
  perform public.set_reorder_level(project, 'Bricks', 'nos', 3000);
  perform set_config('request.jwt.claims', '', true);
end $$;
