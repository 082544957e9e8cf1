-- Six weeks of the sub-contractor's own ledger. Today's roll call is half done, and one labourer has left.
-- The builder keeps one for the two whom he pays himself.
insert into public.sub_khata_workers (id, owner_id, name, trade, day_rate, ot_rate, active, created_at)
select md5('demo labourer ' || name)::uuid, md5('demo ' || who)::uuid, name, trade, day_rate, ot_rate, active, now() - days * interval '1 day'
from (values
  ('subcontractor', 'Salim Ansari', 'Mason',  900, 120, true,  45),
  ('subcontractor', 'Ganesh Pawar', 'Mason',  850, 110, true,  44),
  ('subcontractor', 'Raju',         'Helper', 550, 70,  true,  43),
  ('subcontractor', 'Sunita Bai',   null,     500, 0,   true,  42),
  ('subcontractor', 'Dinesh Yadav', 'Helper', 550, 70,  false, 41),
  ('builder',       'Bahadur',      'Guard',  450, 0,   true,  45),
  ('builder',       'Kamla Bai',    'Curing', 400, 0,   true,  44)
) _ (who, name, trade, day_rate, ot_rate, active, days);

insert into public.sub_khata_attendance (id, owner_id, worker_id, work_date, status, ot_hours)
select id || ':' || to_char(private.today() - ago, 'YYYY-MM-DD'), owner_id, id, private.today() - ago,
  case (ago + length(name)) % 11 when 0 then 'absent' when 4 then 'half' else 'present' end,
  case when ago % 6 = 0 and trade = 'Mason' then 2 else 0 end
from public.sub_khata_workers, generate_series(0, 40) ago
where ago % 7 <> 3 and (active or ago > 20) and (ago > 0 or trade is not null);

insert into public.sub_khata_payments (owner_id, worker_id, amount, paid_on, note)
select owner_id, id, day_rate * case name when 'Raju' then 7 else 5 end, private.today() - ago, 'Hafta'
from public.sub_khata_workers, generate_series(4, 32, 7) ago where active or ago > 14;
