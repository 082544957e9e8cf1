-- What the bungalow's client has paid: an advance, two stages, and part of the third. One payment waits for the builder.
do $$
declare
  project uuid := md5('demo bungalow');
  builder text := jsonb_build_object('sub', md5('demo builder')::uuid);
  client text := jsonb_build_object('sub', md5('demo client')::uuid);
  payment record;
  claim uuid;
begin
  perform set_config('request.jwt.claims', builder, true);
  perform public.update_milestone(milestone_id, 'invoiced') from public.list_wbs(project)
  where parent_id is null and status = 'completed';

  for payment in select * from (values
    (121, null,         200000, 'Cheque', '004217',       'Booking advance', 'builder', 'accepted'),
    (90,  'foundation', 752400, 'Bank',   'N26091834412', null,              'client',  'accepted'),
    (71,  'plinth',     481000, 'Bank',   'N26101277305', null,              'builder', 'rejected'),
    (70,  'plinth',     418000, 'Bank',   'N26101277305', null,              'builder', 'accepted'),
    (38,  'gf frame',   500000, 'Bank',   'N26111549028', 'First part',      'client',  'accepted'),
    (1,   'gf frame',   100000, 'UPI',    '635918204477', 'Rest next week',  'client',  'pending')
  ) _ (ago, stage, amount, method, ref_no, note, side, outcome) loop
    perform set_config('request.jwt.claims', case payment.side when 'client' then client else builder end, true);
    claim := public.claim_payment(project, payment.amount,
      (select milestone_id from public.project_wbs_nodes where id = md5('demo plan ' || payment.stage)::uuid),
      payment.method, payment.ref_no, payment.note, private.today() - payment.ago);
    if payment.outcome <> 'pending' then
      perform set_config('request.jwt.claims', case payment.side when 'client' then builder else client end, true);
      perform public.decide_receipt(claim, payment.outcome = 'accepted', 'I sent ₹4,18,000, not ₹4,81,000.');
      delete from public.notifications where route = private.project_route(project, 'payments');
    end if;
  end loop;
  update public.notifications set created_at = now() - interval '1 day' where route = private.project_route(project, 'payments');
  perform set_config('request.jwt.claims', '', true);
end $$;

-- Two bills for the finished stages are approved. The third, for part of the walls, waits for the client.
do $$
declare
  project uuid := md5('demo bungalow');
  bill record;
  draft record;
  proposal uuid;
begin
  for bill in select * from (values
    (72, 2, 'Foundation and plinth'), (44, 3, 'Up to the ground floor slab'), (0, 4, 'Ground floor brickwork so far')
  ) _ (ago, stages, note) loop
    perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo builder')::uuid)::text, true);
    select jsonb_agg(to_jsonb(line) order by n.sort_order) as lines, sum(line.value) as gross, sum(line.prev) as prev into draft
    from private.billable_nodes(project, 'slab') b join public.project_wbs_nodes n on n.id = b.id::uuid,
    lateral (select n.id as node_id, n.name, n.floor_label as floor, n.qty_unit as unit, n.total_qty, n.qty_done,
      b.worth as value, b.billed as prev, b.worth - b.billed as this_bill) line
    where n.sort_order <= bill.stages;
    proposal := public.create_bill(project, 'slab', draft.lines, draft.gross, draft.prev, draft.gross - draft.prev, bill.note) ->> 'proposal_id';
    if bill.stages < 4 then
      perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo client')::uuid)::text, true);
      perform public.decide_proposal(proposal, true);
      delete from public.notifications where route = private.project_route(project, 'bills');
    end if;
    update public.proposals set created_at = now() - bill.ago * interval '1 day', decided_at = decided_at - (bill.ago - 1) * interval '1 day'
    where id = proposal;
  end loop;
  update public.ra_bills b set created_at = p.created_at, decided_at = p.decided_at from public.proposals p where p.id = b.proposal_id;

  -- What the builder has paid on the spot.
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo builder')::uuid)::text, true);
  perform public.add_ledger_entry('lg-demo-' || ago, project, 'expense', amount, head, private.today() - ago, p_note => note)
  from (values
    (116, 48000,  'Machinery', 'Excavator, six days'),
    (95,  142000, 'Labour',    'Footing gang'),
    (74,  96000,  'Labour',    'Plinth and filling'),
    (51,  64000,  'Machinery', 'Shuttering and props on hire'),
    (40,  188000, 'Labour',    'Slab gang'),
    (20,  14500,  'Transport', 'Bricks, five trips'),
    (6,   5200,   'Fuel',      'Diesel for the mixer'),
    (1,   860,    'Tea',       null)
  ) _ (ago, amount, head, note);
  perform set_config('request.jwt.claims', '', true);
end $$;
