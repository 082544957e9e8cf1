insert into public.streaks (user_id, current, best, last_date) values
  (md5('demo student')::uuid, 5, 12, private.today() - 1),
  (md5('demo engineer')::uuid, 2, 4, private.today() - 1);
