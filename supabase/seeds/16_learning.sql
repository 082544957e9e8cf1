-- The class in its eighth week: Priya Nair, eleven classmates who can't sign in, and two who wait to be let in.
create temporary table classmates as
select md5('demo ' || lower(split_part(name, ' ', 1)))::uuid as id, name, place::int, place <= 11 as enrolled,
  lower(replace(name, ' ', '.')) || '@class.kolvane.app' as email
from unnest(array[
  'Aditya Pawar', 'Ayesha Siddiqui', 'Deepak Yadav', 'Gauri Bhosale', 'Karthik Reddy', 'Manoj Gaikwad', 'Neha Sawant',
  'Omkar Jadhav', 'Rohit Verma', 'Sana Inamdar', 'Venkata Subrahmanyam Chilukuri', 'Tejas More', 'Zoya Ansari'
]) with ordinality _ (name, place);

insert into auth.users (
  instance_id, id, aud, role, email, email_confirmed_at, created_at, updated_at, raw_app_meta_data, raw_user_meta_data,
  confirmation_token, recovery_token, email_change, email_change_token_new, email_change_token_current,
  phone_change, phone_change_token, reauthentication_token)
select '00000000-0000-0000-0000-000000000000', id, 'authenticated', 'authenticated', email, now(), now(), now(),
  '{"provider": "email", "providers": ["email"]}',
  jsonb_build_object('full_name', name, 'mobile', '+91 73500 ' || 30100 + place), '', '', '', '', '', '', '', ''
from classmates;

update public.profiles p
set status = case when enrolled then 'approved' else 'pending' end,
    created_at = now() - case when enrolled then 60 else 2 end * interval '1 day' + place * interval '1 hour'
from classmates c where c.id = p.id;
do $$ begin
  perform private.join_batch(id, md5('demo batch')::uuid) from (select id from classmates where enrolled order by place) _;
end $$;

-- The same throw of 0 to 99 for the same words, so that the class looks alike on every machine.
create function pg_temp.dice(words text) returns int language sql return get_byte(decode(md5(words), 'hex'), 0) * 100 / 256;
create temporary view students as select id from public.profiles where batch_id = md5('demo batch')::uuid;

-- Every day but Sunday, up to yesterday.
insert into public.attendance (batch_id, user_id, date, status, marked_by)
select md5('demo batch')::uuid, id, private.today() - ago,
  case when throw < 84 then 'present' when throw < 93 then 'late' else 'absent' end, md5('demo admin')::uuid
from students, generate_series(1, 52) ago, pg_temp.dice(id::text || ago) throw
where extract(isodow from private.today() - ago) < 7;

insert into public.assignments (id, batch_id, title, date, created_by)
select md5('demo homework ' || name)::uuid, md5('demo batch')::uuid, title, private.today() - ago, md5('demo admin')::uuid
from (values
  ('levels', 'Reduce the levels of the college road', 44),
  ('mix', 'Quantities for 10 m³ of M20 concrete', 33),
  ('wall', 'Bricks and mortar for a compound wall', 23),
  ('footing', 'Bar bending schedule of an isolated footing', 12),
  ('beam', 'Cutting lengths of a two-span beam', 3),
  ('report', 'Site visit report: slab casting', 3)
) _ (name, title, ago);

-- The beam is half marked, the report not yet.
insert into public.homework_marks (assignment_id, user_id, percent, remark)
select a.id, s.id, 58 + throw * 2 / 5,
  case when throw < 20 then 'Show the units in every line.' when throw > 80 then 'Neat and complete.' end
from public.assignments a, students s, pg_temp.dice(a.id::text || s.id) throw
where a.date < private.today() - 3 or a.id = md5('demo homework beam')::uuid and throw % 2 = 0;

insert into public.class_documents (batch_id, title, file_url, file_type, doc_date)
select md5('demo batch')::uuid, title, 'https://example.com/class/' || file, file_type, private.today() - ago
from (values
  ('Levelling: the field book', 'levelling.pdf', 'pdf', 45),
  ('Concrete grades and mixes', 'concrete.pptx', 'ppt', 34),
  ('Bar bending schedule, blank sheet', 'schedule.xlsx', 'xlsx', 13),
  ('Notes on laps and anchorage', 'laps.pdf', 'pdf', 4),
  ('Form of the site visit report', 'report.docx', 'docx', 4)
) _ (title, file, file_type, ago);

-- The video's id is made up: only the tests' stand-in plays it.
insert into public.lectures (id, batch_id, title, description, youtube_id, lecture_date)
select md5('demo lecture ' || name)::uuid, md5('demo batch')::uuid, title, description, 'demoLecture', private.today() - ago
from (values
  ('slump', 'The slump test, step by step', null, 34),
  ('bonds', 'English and Flemish bond', 'Watch the corners: we build one on Saturday.', 24),
  ('beam', 'Reinforcement of an RCC beam', 'Main bars, stirrups, cover and laps, on a beam ready for casting.', 4)
) _ (name, title, description, ago);

-- The class is told of each new thing, and to a lecture its notice is the students' only way.
insert into public.notifications (batch_id, sender_id, title, body, route, created_at)
select md5('demo batch')::uuid, md5('demo admin')::uuid, notice, title || to_char(day, ' · Dy, FMDD Mon'), route,
  now() - (private.today() - day) * interval '1 day'
from (
  select '🎬 New lecture added', title, lecture_date, '/lecture/' || id from public.lectures
  union all
  select '📝 New homework added', title, date, '/me/report' from public.assignments where date > private.today() - 14
  union all
  select '📄 New study material added', title, doc_date, '/me/documents' from public.class_documents
  where doc_date > private.today() - 14
) _ (notice, title, day, route);

insert into public.lecture_activities (id, lecture_id, at_seconds, type, question, options, correct_index)
select md5('demo activity ' || name)::uuid, md5('demo lecture ' || lecture)::uuid, at_seconds, type, question,
  options::jsonb, correct_index
from (values
  ('layers', 'slump', 95, 'mcq', 'How high is the slump cone?', '["200 mm", "300 mm", "450 mm"]', 1),
  ('cover', 'beam', 65, 'mcq', 'What keeps the cover while concrete is poured?',
   '["Binding wire", "Cover blocks", "Shuttering oil"]', 1),
  ('stirrups', 'beam', 180, 'truefalse', 'Stirrups stand closer together near the supports.', '["True", "False"]', 0),
  ('laps', 'beam', 260, 'note', 'Never lap bottom bars at mid-span.', '[]', null),
  ('pace', 'beam', 410, 'poll', 'How was the pace of this lecture?', '["Too slow", "Just right", "Too fast"]', null)
) _ (name, lecture, at_seconds, type, question, options, correct_index);

-- Priya has yet to watch the beam.
insert into public.activity_responses (activity_id, lecture_id, user_id, selected, is_correct, created_at)
select a.id, a.lecture_id, c.id, selected, selected = a.correct_index, now() - interval '2 days'
from public.lecture_activities a, classmates c,
  lateral (select case when pg_temp.dice(a.id::text || c.id) < 70 then coalesce(a.correct_index, 1)
                       else 1 - coalesce(a.correct_index, 1) end) _ (selected)
where a.type <> 'note' and c.place <= 9;

-- She has seen the lecture on the slump test, though.
insert into public.activity_responses (activity_id, lecture_id, user_id, selected, is_correct, created_at) values
  (md5('demo activity layers')::uuid, md5('demo lecture slump')::uuid, md5('demo student')::uuid, 1, true,
   now() - interval '33 days');

insert into public.xp_events (user_id, kind, ref, xp, created_at)
select user_id, 'quiz', activity_id::text, 15, created_at from public.activity_responses;

insert into public.streaks (user_id, current, best, last_date)
select id, days, days + place % 4, private.today() - 1
from classmates, lateral (select 1 + pg_temp.dice(name) / 8) _ (days) where place <= 8;

drop view students;
drop table classmates;

insert into public.streaks (user_id, current, best, last_date) values
  (md5('demo student')::uuid, 5, 12, private.today() - 1),
  (md5('demo engineer')::uuid, 2, 4, private.today() - 1);

insert into public.topic_lectures (topic, title, description, youtube_id, sort_order)
select topic, title, description, 'demoLecture', place
from (values
  ('Concrete', 1, 'Grades and nominal mixes', 'What M20 means, and how many bags go into a cubic metre.'),
  ('Concrete', 2, 'Curing: how long and why', null),
  ('Masonry', 1, 'Testing bricks on site', 'Four tests that need no laboratory.'),
  ('Steel', 1, 'Reading a bar bending schedule', null),
  ('Steel', 2, 'Lap length and development length', null),
  ('Surveying', 1, 'Setting up the auto level', null)
) _ (topic, place, title, description);
