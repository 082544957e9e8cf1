-- The bungalow's gangs: the masons' order is well under way, the shuttering crew comes short, the plasterer has no terms yet.
do $$
declare
  project uuid := md5('demo bungalow');
  builder text := jsonb_build_object('sub', md5('demo builder')::uuid);
  supervisor text := jsonb_build_object('sub', md5('demo supervisor')::uuid);
  sub text := jsonb_build_object('sub', md5('demo subcontractor')::uuid);
  masons uuid;
  carpenters uuid;
  bill uuid;
begin
  perform set_config('request.jwt.claims', builder, true);
  masons := public.add_subcontractor(project, 'Rafiq Masonry', 'subcontractor@demo.kolvane.app',
    'Ground floor brickwork, labour only', 1450, 'per_cum') ->> 'id';
  carpenters := public.add_subcontractor(project, 'Sharma Centering', null, 'First floor beam and slab shuttering', 32.5, 'per_sqft') ->> 'id';
  perform public.add_subcontractor(project, 'Iqbal Plaster Works', null, 'Internal plaster');
  update public.project_subcontractors set created_at = now() - interval '1 day' * case id when masons then 26 when carpenters then 12 else 2 end
  where project_id = project;
  perform public.set_subcontractor_plan(masons, md5('demo plan gf brickwork')::uuid, '{"mason": 2, "maleHelper": 2, "femaleHelper": 1}', 30);
  perform public.set_subcontractor_plan(carpenters, md5('demo plan ff shuttering')::uuid, '{"mason": 3, "maleHelper": 3, "femaleHelper": 0}', 14);
  perform public.add_sub_payment(project, masons, 'advance', 10000, private.today() - 23, 'Cash, at the start');
  perform public.add_sub_payment(project, masons, 'deduction', 1200, private.today() - 6, 'Bricks broken in handling');
  perform public.add_sub_payment(project, carpenters, 'advance', 15000, private.today() - 9, 'UPI');

  perform set_config('request.jwt.claims', supervisor, true);
  perform public.save_labour_attendance(project, private.today() - ago, work_order,
    skilled, unskilled - (ago % 4 = 1)::int, mason, p_id => format('demo %s %s', gang, ago))
  from (values ('general', null, 22, 0, 1, 4, 0), ('masons', masons, 22, 1, 0, 3, 2), ('carpenters', carpenters, 9, 0, 2, 2, 0))
    _ (gang, work_order, first, last, skilled, unskilled, mason), generate_series(first, last, -1) ago
  where ago = 0 or extract(dow from private.today() - ago) <> 0;
  perform public.give_instruction(project, 'Bricks ko lagane se pehle paani me bhigo kar rakho', masons);
  update public.work_instructions set status = 'done', done_by = md5('demo subcontractor')::uuid,
    created_at = now() - interval '15 days', done_at = now() - interval '14 days' where project_id = project;

  perform set_config('request.jwt.claims', sub, true);
  perform public.accept_work_order(masons);
  perform public.raise_subcontractor_bill(project, masons, 32625, p_qty => 22.5);
  update public.subcontractor_bills set created_at = now() - interval '12 days' where project_id = project returning id into bill;
  perform set_config('request.jwt.claims', builder, true);
  perform public.update_subcontractor_bill(bill, 'approved');
  perform public.update_subcontractor_bill(bill, 'paid');
  update public.subcontractor_payments set paid_on = private.today() - 11 where bill_id = bill;
  update public.ledger_entries set entry_date = private.today() - 11 where ref_id = bill::text;
  delete from public.notifications where route = private.project_route(project, 'subcontractor');

  -- What waits for somebody today.
  perform set_config('request.jwt.claims', supervisor, true);
  perform public.give_instruction(project, 'Kitchen ki deewar plumb me nahi hai, upar ke teen course dobara lagao', masons);
  perform set_config('request.jwt.claims', sub, true);
  perform public.raise_subcontractor_bill(project, masons, 19575, p_qty => 13.5);
  perform public.save_labour_attendance(project, private.today(), masons, 0, 3, 2, 0, 'Ek helper 11 baje aaya', 'demo masons 0');
  perform set_config('request.jwt.claims', '', true);
end $$;
