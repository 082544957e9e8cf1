-- The bungalow's stock. Concrete and brickwork book their own material, and cement is running low.
do $$
declare
  project uuid := md5('demo bungalow');
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo supervisor')::uuid)::text, true);
  perform public.add_material_inward(format('mi_demo_%s_%s', ago, lower(left(material, 4))), project, material, qty, unit, rate, private.today() - ago, source)
  from (values
    (104, 'Steel (TMT)', 5700, 'kg', 64, 'Nashik Steel Yard'),
    (104, 'Cement (OPC/PPC)', 530, 'bag', 380, 'Sai Traders, challan 1874'),
    (103, 'Sand', 720, 'cft', 52, 'Sai Traders, challan 1880'),
    (103, 'Aggregate', 1450, 'cft', 43, 'Sinnar Stone Crusher'),
    (71, 'Steel (TMT)', 6400, 'kg', 64, 'Nashik Steel Yard'),
    (71, 'Cement (OPC/PPC)', 510, 'bag', 380, 'Sai Traders, challan 2046'),
    (70, 'Sand', 800, 'cft', 52, 'Sai Traders, challan 2051'),
    (70, 'Aggregate', 1650, 'cft', 43, 'Sinnar Stone Crusher'),
    (24, 'Cement (OPC/PPC)', 80,    'bag', 385, 'Sai Traders, challan 2291'),
    (24, 'Bricks (red clay)', 18000, 'nos', 9,   'Godavari Brick Works'),
    (23, 'Sand',   780,   'cft', 54, 'Sai Traders, challan 2304'),
    (11, 'Bricks (red clay)', 14000, 'nos', 9,   'Godavari Brick Works'),
    (9,  'Cement (OPC/PPC)', 20,    'bag', 390, 'Sai Traders, challan 2388'),
    (0,  'Steel (TMT)',  2400,  'kg',  64,  'Nashik Steel Yard')
  ) _ (ago, material, qty, unit, rate, source);

  perform public.set_work_consumption(project, id, work_date, jsonb_build_array(
    jsonb_build_object('material', 'Bricks (red clay)', 'unit', 'nos', 'qty', round(qty * 500)),
    jsonb_build_object('material', 'Cement (OPC/PPC)', 'unit', 'bag', 'qty', round(qty * 1.2613, 2)),
    jsonb_build_object('material', 'Sand', 'unit', 'cft', 'qty', round(qty * 9.2796, 2))))
  from public.work_log where wbs_node_id = md5('demo plan gf brickwork')::uuid;

  perform public.set_work_consumption(project, w.id, w.work_date, jsonb_build_array(
    jsonb_build_object('material', 'Cement (OPC/PPC)', 'unit', 'bag', 'qty', trunc(w.qty * cement, 2)),
    jsonb_build_object('material', 'Sand', 'unit', 'cft', 'qty', trunc(w.qty * sand, 2)),
    jsonb_build_object('material', 'Aggregate', 'unit', 'cft', 'qty', trunc(w.qty * sand * 2, 2))))
  from public.work_log w join public.project_wbs_nodes n on n.id = w.wbs_node_id
  join (values ('rcc_m25', 11.087, 13.595), ('rcc_m20', 8.063, 14.831)) mix (work_key, cement, sand) using (work_key)
  where w.project_id = project;

  perform public.add_material_consumption('mc_demo_steel_' || ago, project, 'Steel (TMT)', qty, 'kg', private.today() - ago, p_note => note)
  from (values (102, 3600, 'Footings'), (89, 1950, 'Plinth beams'), (70, 1900, 'Ground floor columns'),
    (48, 3050, 'Ground floor slab'), (28, 1500, 'First floor columns')) _ (ago, qty, note);
  perform public.add_material_consumption('mc_demo_broken', project, 'Bricks (red clay)', 350, 'nos', private.today() - 11,
    p_note => 'Broken while unloading', p_kind => 'wastage');
  perform public.add_material_consumption('mc_demo_chases', project, 'Cement (OPC/PPC)', 2, 'bag', private.today(), p_note => 'Closing the chases');
  perform public.set_reorder_level(project, 'Cement (OPC/PPC)', 'bag', 40);
  perform public.set_reorder_level(project, 'Bricks (red clay)', 'nos', 3000);

  -- The builder has paid for all of it but today's steel.
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo builder')::uuid)::text, true);
  perform public.add_ledger_entry('lg-' || id, project, 'expense', qty * rate, 'Material', inward_date,
    p_note => format('%s, %s %s', material, qty, unit))
  from public.material_inward where project_id = project and inward_date < private.today();
  perform set_config('request.jwt.claims', '', true);
end $$;

-- Purchases, each as many steps along its way as `steps` says: request, quotation, approval, dispatch, receipt, invoice, payment.
do $$
declare
  project uuid := md5('demo bungalow');
  builder text := jsonb_build_object('sub', md5('demo builder')::uuid);
  supervisor text := jsonb_build_object('sub', md5('demo supervisor')::uuid);
  supplier text := jsonb_build_object('sub', md5('demo supplier')::uuid);
  purchase record;
  request uuid;
  made uuid;
begin
  for purchase in select * from (values
    (16, 7, 'Binding wire',  80,  'kg',  6800),
    (8,  6, 'Cover blocks',  900, 'nos', 2700),
    (3,  4, 'Aggregate',     640, 'cft', 27900),
    (1,  2, 'Cement (OPC/PPC)',        150, 'bag', 58500),
    (0,  1, 'Curing compound', 40, 'litre', null)
  ) _ (ago, steps, material, qty, unit, total) loop
    perform set_config('request.jwt.claims', supervisor, true);
    request := public.create_material_request(project, case when purchase.steps > 1 then md5('demo supplier')::uuid end, null,
      jsonb_build_array(jsonb_build_object('material', purchase.material, 'qty', purchase.qty, 'unit', purchase.unit)),
      private.today() - purchase.ago + 4) ->> 'id';
    update public.material_requests set created_at = now() - purchase.ago * interval '1 day' where id = request;

    for step in 2..purchase.steps loop
      -- Only the notice of a purchase's last step is still news.
      delete from public.notifications where route = private.project_route(project, 'material') and strpos(body, purchase.material) > 0;
      perform set_config('request.jwt.claims', case when step % 2 = 0 then supplier when step = 5 then supervisor else builder end, true);
      case step
        when 2 then made := public.submit_quotation(request, '[]', purchase.total, private.today() - purchase.ago + 3) ->> 'id';
        when 3 then perform public.approve_quotation(made);
        when 4 then perform public.set_request_dispatched(request);
        when 5 then perform public.record_receipt('rcpt_demo_' || purchase.ago, request, 'received');
        when 6 then made := public.raise_invoice(request, purchase.total, 'SA/' || 430 - purchase.ago) ->> 'id';
        when 7 then
          perform public.pay_material_invoice(made);
          update public.supplier_payments set paid_on = private.today() - purchase.ago + 6 where invoice_id = made;
          update public.ledger_entries set entry_date = private.today() - purchase.ago + 6 where source = 'supplier';
      end case;
    end loop;
    update public.material_inward set inward_date = private.today() - purchase.ago + 3 where receipt_id = 'rcpt_demo_' || purchase.ago;
  end loop;
  perform set_config('request.jwt.claims', '', true);
end $$;
