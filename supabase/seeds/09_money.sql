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
