-- The bungalow's supervisor draws a salary, its engineer a daily wage. Both are on site today; past months are paid.
do $$
declare
  project uuid := md5('demo bungalow');
  supervisor uuid := md5('demo supervisor');
  engineer uuid := md5('demo engineer');
  today date := private.today();
  due record;
  payment text;
begin
  perform set_config('request.jwt.claims', jsonb_build_object('sub', md5('demo builder')::uuid)::text, true);
  perform public.set_project_geofence(project, 20.0118, 73.7527, 100);
  perform public.set_staff_employment(project, supervisor, 'monthly', 28000, today - 120, 0);
  perform public.set_staff_employment(project, engineer, 'daily', 1200, today - 120, 0);

  insert into public.leave_requests (project_id, user_id, from_date, to_date, leave_type, reason, status, decision_note, created_at)
  values
    (project, supervisor, today - 33, today - 32, 'sick', 'Fever', 'approved', 'Get well soon.', now() - interval '34 days'),
    (project, engineer, today - 46, today - 46, 'casual', 'Bank work', 'rejected', 'We cast the slab that day.', now() - interval '49 days'),
    (project, engineer, today - 6, today - 5, 'unpaid', 'Going home', 'approved', null, now() - interval '10 days');
  perform public.mark_attendance(p_project => project, p_user => supervisor, p_date => today - 11, p_status => 'half_day');
  perform public.mark_attendance(p_project => project, p_user => engineer, p_date => today - 16, p_status => 'absent');

  -- A shift of some nine hours on every day that is nothing else.
  insert into public.site_attendance (id, project_id, user_id, work_date, in_at, out_at, in_lat, in_lng, in_inside)
  select md5(format('demo shift %s %s', user_id, ago)), project, user_id, today - ago, came,
    case when ago > 0 then came + (520 + ago * 13 % 50) * interval '1 minute' end, 20.0119, 73.7528, true
  from public.staff_employment, generate_series(0, today - joined_on) ago,
    lateral (select (today - ago + time '08:40' + (ago * 7 + length(salary_type) * 9) % 35 * interval '1 minute')
      at time zone 'Asia/Kolkata') _ (came)
  where project_id = project and came < now() and private.staff_day(project, user_id, today - ago) is null;

  for due in
    select month, user_id, computed_amount
    from generate_series(date_trunc('month', today - 120), date_trunc('month', today) - interval '1 month', '1 month') month,
      public.get_payroll(project, to_char(month, 'YYYY-MM'))
    where computed_amount > 0
  loop
    payment := public.pay_salary(project, due.user_id, to_char(due.month, 'YYYY-MM'), due.computed_amount) ->> 'id';
    update public.ledger_entries set entry_date = due.month + interval '1 month' where source = 'salary' and ref_id = payment;
  end loop;

  perform set_config('request.jwt.claims', jsonb_build_object('sub', supervisor)::text, true);
  perform public.request_leave_v2(project, today + 9, today + 11, 'casual', 'My sister''s wedding in Pune');
  perform set_config('request.jwt.claims', '', true);
end $$;
