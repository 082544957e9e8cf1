-- Talk in the open feed, in the class and on the bungalow's site.
insert into public.posts (id, author_id, scope, batch_id, is_query, source, body, created_at, updated_at)
select md5('demo post ' || name)::uuid, md5('demo ' || author)::uuid, scope,
  case scope when 'batch' then md5('demo batch')::uuid end, body like '%?', source, body, now() - age, now() - age
from (values
  ('curing', 'student', 'community', null, interval '3 hours',
   'M25 slab ki curing kitne din karni chahiye? Site par 7 din bolte hain, class me 14 padhaya tha. Sahi kya hai?'),
  ('cement', 'supplier', 'community', null, '1 day 2 hours',
   'Nashik me OPC 53 is hafte ₹385 per bag hai. Agle mahine ₹10–15 badh sakta hai, slab ka order pehle de dijiye.'),
  ('cover', 'consultant', 'community', null, '2 days 5 hours',
   'Please use proper cover blocks, not stone chips: 20 mm in slabs, 25 mm in beams, 40 mm in columns, 50 mm in footings.'),
  ('masons', 'builder', 'community', null, '5 days',
   'Panchavati me agle mahine nayi site shuru ho rahi hai. Do fresher site engineers chahiye, students yahan reply karein.'),
  ('lap', 'student', 'batch', 'ai', '1 day 6 hours',
   E'Lap length for a 16 mm bar in tension: 50 × 16 = 800 mm.\n\nColumn me lap kis height par dena chahiye?')
) as post (name, author, scope, source, age, body);

insert into public.post_replies (post_id, author_id, body, created_at, updated_at)
select md5('demo post ' || post)::uuid, md5('demo ' || author)::uuid, body, now() - age, now() - age
from (values
  ('curing', 'engineer', interval '2 hours', 'OPC ke saath kam se kam 7 din, PPC ke saath 10. Garmi me hum 14 din ponding rakhte hain.'),
  ('curing', 'student', '90 minutes', 'Thank you ma’am, ab clear hai.'),
  ('cement', 'builder', '1 day', 'PPC ka rate bhi bataiye, Suresh ji.'),
  ('masons', 'student', '4 days', 'Sir, mera course do mahine me poora hoga. Main interested hoon.'),
  ('lap', 'admin', '1 day', 'Column ke beech wale aadhe hisse me, aur ek jagah aadhe se zyada bars nahi. Kal class me dekhenge.')
) as reply (post, author, age, body);

insert into public.project_posts (id, project_id, author_id, mentions, body, created_at)
select md5('demo team post ' || name)::uuid, md5('demo bungalow')::uuid, md5('demo ' || author)::uuid,
  array_remove(array[md5('demo ' || mentioned)::uuid], null), body, now() - age
from (values
  ('slab', 'supervisor', 'engineer', interval '5 hours',
   '@Kavita Joshi first floor slab ka steel aa gaya hai. Kal subah shuttering check kar lijiye, phir bandhai shuru karte hain.'),
  ('window', 'client', 'consultant', '2 days', '@Farah Khan can the kitchen window be one foot wider? We would like more light.'),
  ('sand', 'supplier', null, '4 days', 'Crush sand ki do gaadi kal 8 baje tak pahunchegi. Gate ke paas jagah khali rakhiye.')
) as post (name, author, mentioned, age, body);

insert into public.project_post_replies (post_id, author_id, body, created_at)
select md5('demo team post ' || post)::uuid, md5('demo ' || author)::uuid, body, now() - age
from (values
  ('slab', 'engineer', interval '4 hours', '9 baje aati hoon. Cover blocks aur chairs taiyar rakhiye.'),
  ('window', 'consultant', '1 day 20 hours', 'Yes, the lintel allows it. I will send a revised drawing.'),
  ('window', 'builder', '1 day 18 hours', 'Drawing aane tak us deewar ka kaam rok diya hai.')
) as reply (post, author, age, body);

-- A post to the class is in no list: its notices are the way to it.
insert into public.notifications (user_id, sender_id, title, body, route, created_at)
select p.author_id, r.author_id, who.full_name || ' replied to your post', r.body, '/post/' || p.id, r.created_at
from public.post_replies r join public.posts p on p.id = r.post_id and p.author_id <> r.author_id
join public.profiles who on who.id = r.author_id
union all
select unnest(p.mentions), p.author_id, who.full_name || ' mentioned you', p.body, private.project_route(p.project_id, 'community'), p.created_at
from public.project_posts p join public.profiles who on who.id = p.author_id;
