-- The bungalow's signed agreement, its material rates, and what has changed since.
do $$
declare
  project uuid := md5('demo bungalow');
  builder text := jsonb_build_object('sub', md5('demo builder')::uuid);
  client text := jsonb_build_object('sub', md5('demo client')::uuid);
  terms jsonb := jsonb_build_object(
    'cost_method', 'slab',
    'floors', '[{"name": "Ground Floor", "area": "1900", "rate": "2200"}, {"name": "First Floor", "area": "1500", "rate": "1780"}]'::jsonb,
    'works', '[]'::jsonb,
    'scope', E'G+1 RCC bungalow with material, from excavation to painting, as per the approved drawings.\n\n'
      'Not included: compound wall, furniture, and the fees for water and electricity connections.',
    'timeline', jsonb_build_object('start', private.today() - 120, 'months', '10'));
  rates jsonb := '[
    {"material_key": "cement", "label": "Cement (OPC/PPC)", "unit": "bag", "rate": 380, "brand": "OPC 53 grade"},
    {"material_key": "steel", "label": "Steel (TMT)", "unit": "kg", "rate": 66, "brand": "Fe 550D"},
    {"material_key": "sand", "label": "Sand", "unit": "cft", "rate": 58, "brand": null},
    {"material_key": "aggregate", "label": "Aggregate", "unit": "cft", "rate": 52, "brand": null},
    {"material_key": "bricks", "label": "Bricks (red clay)", "unit": "nos", "rate": 11, "brand": null},
    {"material_key": "vitrifiedTile", "label": "Vitrified tile", "unit": "sqft", "rate": 75, "brand": "600 × 1200 mm"},
    {"material_key": "emulsion", "label": "Emulsion", "unit": "ltr", "rate": 210, "brand": null}]';
  change record;
  event uuid;
  proposal uuid;
begin
  perform set_config('request.jwt.claims', builder, true);
  perform public.save_material_template(md5('demo organization')::uuid, 'Standard bungalow', 2200, rates);
  perform public.set_agreement(project, 6850000, 'INR', terms);
  perform public.create_proposal(project, 'cost', 'Project cost · ₹68,50,000',
    terms || '{"total": 6850000, "currency": "INR", "includes_material_list": true}', 6850000);
  perform public.create_proposal(project, 'material_list', 'Material rate list · 7 items',
    jsonb_build_object('items', rates, 'currency', 'INR'));
  perform set_config('request.jwt.claims', client, true);
  perform public.decide_proposal(id, true) from public.list_proposals(project);
  update public.proposals set created_at = now() - interval '127 days', decided_at = now() - interval '125 days'
  where project_id = project;
  update public.agreements set created_at = now() - interval '128 days', signed_at = now() - interval '125 days'
  where project_id = project;
  update public.locked_material_rates set locked_at = locked_at - interval '125 days' where project_id = project;

  for change in select *, (new_rate - old_rate) * qty as delta from (values
    ('steel', 'Steel (TMT)', 66, 71, 6400, 'kg', 'The market rate rose before the ground floor slab.', true, interval '58 days'),
    ('porch_pergola', 'Porch pergola', 0, 420, 180, 'sqft', 'MS frame with toughened glass over the car porch.', false, '2 days')
  ) _ (key, label, old_rate, new_rate, qty, unit, spec, accepted, age) loop
    perform set_config('request.jwt.claims', builder, true);
    event := public.add_escalation(project, change.key, change.old_rate, change.new_rate, change.qty, change.label);
    proposal := public.create_proposal(project, 'escalation',
      case change.old_rate when 0 then 'New work · ' else 'Rate change · ' end || change.label,
      to_jsonb(change) - array['key', 'accepted', 'age'] || jsonb_build_object('event_ids', array[event],
        'is_new_work', change.old_rate = 0, 'rate', change.new_rate, 'amount', change.delta, 'currency', 'INR'),
      change.delta);
    if change.accepted then
      perform set_config('request.jwt.claims', client, true);
      perform public.decide_proposal(proposal, true);
    end if;
    update public.rate_escalation_events set created_at = now() - change.age where id = event;
    update public.proposals set created_at = now() - change.age, decided_at = decided_at - change.age where id = proposal;
  end loop;

  -- Of the notices only that of the open proposal is still news.
  delete from public.notifications where route = private.project_route(project, 'proposals') and title not like 'New work%';
  update public.notifications set created_at = now() - interval '2 days' where route = private.project_route(project, 'proposals');
  perform set_config('request.jwt.claims', '', true);
end $$;
