-- What the procedures announced while this data was made has come in over the last hours, not in one moment.
update public.notifications n set created_at = now() - fresh.place * interval '25 minutes'
from (
  select id, row_number() over (partition by user_id order by created_at desc, title) as place
  from public.notifications where created_at > now() - interval '10 minutes') fresh
where n.id = fresh.id;
