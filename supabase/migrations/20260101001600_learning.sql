-- Learning: a batch's class records and lectures, the open library, the streak of days in the app, and the game.
-- The class tools show a refusal as it is raised, so those texts are whole sentences.

-- Tables ----------------------------------------------------------------------------------------
-- A student's records stay when he leaves the batch.
create table public.attendance (
  batch_id uuid not null references public.batches on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  date date not null,
  status text not null check (status in ('present', 'late', 'absent')),
  marked_by uuid references public.profiles on delete set null,
  updated_at timestamptz not null default now(),
  primary key (batch_id, user_id, date)
);
create index on public.attendance (batch_id, date);
create index on public.attendance (user_id);
create index on public.attendance (marked_by);

create table public.assignments (
  id uuid primary key default gen_random_uuid(),
  batch_id uuid not null references public.batches on delete cascade,
  title text not null check (btrim(title) <> ''),
  date date not null,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.assignments (batch_id, date desc);
create index on public.assignments (created_by);

create table public.homework_marks (
  assignment_id uuid not null references public.assignments on delete cascade,
  user_id uuid not null references public.profiles on delete cascade,
  percent integer check (percent between 0 and 100),
  remark text,
  updated_at timestamptz not null default now(),
  primary key (assignment_id, user_id)
);
create index on public.homework_marks (user_id);

create table public.class_documents (
  id uuid primary key default gen_random_uuid(),
  batch_id uuid not null references public.batches on delete cascade,
  title text not null,
  file_url text not null check (file_url ~* '^https?://'),
  file_type text not null check (file_type in ('pdf', 'ppt', 'xlsx', 'docx', 'link')),
  doc_date date not null,
  created_at timestamptz not null default now()
);
create index on public.class_documents (batch_id, doc_date desc);

create table public.lectures (
  id uuid primary key default gen_random_uuid(),
  batch_id uuid not null references public.batches on delete cascade,
  title text not null,
  description text,
  youtube_id text not null check (youtube_id ~ '^[A-Za-z0-9_-]{11}$'),
  lecture_date date not null,
  created_at timestamptz not null default now()
);
create index on public.lectures (batch_id, lecture_date desc);

create table public.lecture_activities (   -- what a lecture stops for
  id uuid primary key default gen_random_uuid(),
  lecture_id uuid not null references public.lectures on delete cascade,
  at_seconds integer not null check (at_seconds >= 0),
  type text not null check (type in ('mcq', 'truefalse', 'poll', 'note')),
  question text not null,
  options jsonb not null default '[]',     -- a list of texts
  correct_index integer,                   -- a place in that list, from 0
  created_at timestamptz not null default now()
);
create index on public.lecture_activities (lecture_id, at_seconds);

-- Answers outlive their activity and lecture, so that no student loses what he earned.
create table public.activity_responses (
  id uuid primary key default gen_random_uuid(),
  activity_id uuid references public.lecture_activities on delete set null,
  lecture_id uuid references public.lectures on delete set null,
  user_id uuid not null references public.profiles on delete cascade,
  selected integer not null,
  is_correct boolean,                      -- null for a poll
  created_at timestamptz not null default now(),
  unique (activity_id, user_id)
);
create index on public.activity_responses (user_id, created_at);
create index on public.activity_responses (lecture_id);

create table public.topic_lectures (       -- the library that is open to all
  id uuid primary key default gen_random_uuid(),
  topic text not null check (btrim(topic) <> ''),
  title text not null check (btrim(title) <> ''),
  description text,
  youtube_id text not null check (youtube_id ~ '^[A-Za-z0-9_-]{11}$'),
  sort_order integer not null default 0,
  created_by uuid references public.profiles on delete set null,
  created_at timestamptz not null default now()
);
create index on public.topic_lectures (topic, sort_order, created_at);
create index on public.topic_lectures (created_by);

create table public.streaks (
  user_id uuid primary key references public.profiles on delete cascade,
  current integer not null default 0,
  best integer not null default 0,
  last_date date                 -- the last day that counted, in India
);

create table public.earned_badges (
  user_id uuid not null references public.profiles on delete cascade,
  badge_key text not null,
  earned_at timestamptz not null default now(),
  primary key (user_id, badge_key)
);

-- Kept apart from what earned them, so that XP never falls when a post is deleted.
create table public.xp_events (
  user_id uuid not null references public.profiles on delete cascade,
  kind text not null check (kind in ('quiz', 'social')),
  ref text not null,             -- the activity, or the day
  xp integer not null,
  created_at timestamptz not null default now(),
  primary key (user_id, kind, ref)
);

-- Row rules -------------------------------------------------------------------------------------
alter table public.attendance enable row level security;
alter table public.assignments enable row level security;
alter table public.homework_marks enable row level security;
alter table public.class_documents enable row level security;
alter table public.lectures enable row level security;
alter table public.lecture_activities enable row level security;
alter table public.activity_responses enable row level security;
alter table public.topic_lectures enable row level security;
alter table public.streaks enable row level security;
alter table public.earned_badges enable row level security;
alter table public.xp_events enable row level security;

grant select on public.attendance, public.assignments, public.homework_marks, public.activity_responses, public.streaks,
  public.earned_badges to authenticated;
grant select, delete, insert (id, topic, title, description, youtube_id, sort_order, created_by)
  on public.topic_lectures to authenticated;
grant select, delete, insert (id, batch_id, title, file_url, file_type, doc_date) on public.class_documents to authenticated;
grant select, delete, insert (id, batch_id, title, description, youtube_id, lecture_date) on public.lectures to authenticated;
grant select, delete, insert (id, lecture_id, at_seconds, type, question, options, correct_index)
  on public.lecture_activities to authenticated;

create policy "students read their own attendance, administrators all" on public.attendance for select to authenticated
  using ((user_id = (select auth.uid()) and (select private.is_active())) or (select private.is_app_admin()));
create policy "students read their own marks, administrators all" on public.homework_marks for select to authenticated
  using ((user_id = (select auth.uid()) and (select private.is_active())) or (select private.is_app_admin()));
create policy "students read their own answers, administrators all" on public.activity_responses for select to authenticated
  using ((user_id = (select auth.uid()) and (select private.is_active())) or (select private.is_app_admin()));

-- The report of a student who has moved keeps the titles of what he was marked for.
create policy "students read their batch's and their marked homework" on public.assignments for select to authenticated
  using (batch_id = (select private.my_batch()) or (select private.is_app_admin())
    or id in (select assignment_id from public.homework_marks where user_id = (select auth.uid())));

create policy "students read their batch's documents, administrators all" on public.class_documents
  for select to authenticated using (batch_id = (select private.my_batch()) or (select private.is_app_admin()));
create policy "administrators add documents" on public.class_documents for insert to authenticated
  with check ((select private.is_app_admin()));
create policy "administrators delete documents" on public.class_documents for delete to authenticated
  using ((select private.is_app_admin()));

create policy "students read their batch's lectures, administrators all" on public.lectures
  for select to authenticated using (batch_id = (select private.my_batch()) or (select private.is_app_admin()));
create policy "administrators add lectures" on public.lectures for insert to authenticated
  with check ((select private.is_app_admin()));
create policy "administrators delete lectures" on public.lectures for delete to authenticated
  using ((select private.is_app_admin()));

-- The rows hold the right answers.
create policy "only administrators read activities" on public.lecture_activities for select to authenticated
  using ((select private.is_app_admin()));
create policy "administrators add activities" on public.lecture_activities for insert to authenticated
  with check ((select private.is_app_admin()));
create policy "administrators delete activities" on public.lecture_activities for delete to authenticated
  using ((select private.is_app_admin()));

create policy "everybody reads the library" on public.topic_lectures for select to authenticated
  using ((select private.is_active()));
create policy "administrators add to the library" on public.topic_lectures for insert to authenticated
  with check ((select private.is_app_admin()));
create policy "administrators delete from the library" on public.topic_lectures for delete to authenticated
  using ((select private.is_app_admin()));

create policy "people read their own badges, administrators all" on public.earned_badges for select to authenticated
  using ((user_id = (select auth.uid()) and (select private.is_active())) or (select private.is_app_admin()));
create policy "people read their own streak, administrators all" on public.streaks for select to authenticated
  using ((user_id = (select auth.uid()) and (select private.is_active())) or (select private.is_app_admin()));

-- Triggers --------------------------------------------------------------------------------------
create trigger stamp_update before update on public.attendance for each row execute function private.stamp_update();
create trigger stamp_update before update on public.homework_marks for each row execute function private.stamp_update();

create function private.check_activity() returns trigger
language plpgsql set search_path = '' as $$
declare
  graded constant boolean := new.type in ('mcq', 'truefalse');
begin
  if btrim(new.question) = '' then
    raise exception 'Enter a question.';
  elsif jsonb_typeof(new.options) <> 'array'
    or new.type = 'note' and new.options <> '[]'
    or new.type = 'truefalse' and new.options <> '["True", "False"]' then
    perform private.fail('invalid', 'options');
  elsif new.type <> 'note' and (jsonb_array_length(new.options) not between 2 and 5 or exists (
    select from jsonb_array_elements(new.options) one where jsonb_typeof(one) <> 'string' or btrim(one #>> '{}') = ''
  )) then
    raise exception 'Add at least 2 options.';
  elsif graded and (new.correct_index between 0 and jsonb_array_length(new.options) - 1) is not true then
    raise exception 'Mark the correct answer.';
  elsif not graded and new.correct_index is not null then
    perform private.fail('invalid', 'only a quiz has a correct answer');
  end if;
  return new;
end $$;
create trigger check_activity before insert on public.lecture_activities
  for each row execute function private.check_activity();

create function private.sign_topic_lecture() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.created_by := auth.uid();
  return new;
end $$;
create trigger sign before insert on public.topic_lectures for each row execute function private.sign_topic_lecture();

-- A day with a post or a reply earns its XP once.
create function private.reward_writing() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.xp_events (user_id, kind, ref, xp)
  values (new.author_id, 'social', to_char(private.site_day(new.created_at), 'YYYY-MM-DD'), 5) on conflict do nothing;
  return null;
end $$;
create trigger reward after insert on public.posts for each row execute function private.reward_writing();
create trigger reward after insert on public.post_replies for each row execute function private.reward_writing();

-- Class records ---------------------------------------------------------------------------------
create function private.require_class_day(day date) returns void
language plpgsql set search_path = '' as $$
begin
  if day is null then
    perform private.fail('invalid', 'date');
  elsif day > private.today() then
    raise exception 'This date is in the future.';
  end if;
end $$;

create function private.require_student(student uuid, batch uuid) returns void
language plpgsql set search_path = '' as $$
begin
  if not exists (select from public.profiles where id = student and batch_id = batch) then
    raise exception 'This student is not in this batch.';
  end if;
end $$;

-- The site staff's procedure has the same name. Calls tell the two apart by their parameters' names.
create function public.mark_attendance(batch uuid, target uuid, d date, status text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  caller constant uuid := private.require(private.is_app_admin(), 'administrators only');
begin
  perform private.require_class_day(d);
  perform private.require_student(target, batch);
  if (status in ('present', 'late', 'absent')) is not true then
    raise exception 'Unknown status.';
  end if;
  insert into public.attendance (batch_id, user_id, date, status, marked_by) values (batch, target, d, status, caller)
  on conflict (batch_id, user_id, date) do update set status = excluded.status, marked_by = excluded.marked_by;
end $$;

-- `p_id` is made on the phone: homework sent again after a lost answer is set once.
create function public.create_assignment(batch uuid, title text, d date, p_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  caller constant uuid := private.require(private.is_app_admin(), 'administrators only');
  assignment constant uuid := coalesce(p_id, gen_random_uuid());
begin
  perform private.require_class_day(d);
  if coalesce(btrim(title), '') = '' then
    raise exception 'Enter an assignment title.';
  elsif not exists (select from public.batches where id = batch) then
    raise exception 'This batch no longer exists.';
  end if;
  insert into public.assignments (id, batch_id, title, date, created_by) values (assignment, batch, btrim(title), d, caller)
  on conflict (id) do nothing;
  return assignment;
end $$;

create function public.mark_homework(assignment uuid, target uuid, percent integer, remark text default null)
returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require(private.is_app_admin(), 'administrators only');
  perform private.require_student(target, (select batch_id from public.assignments where id = assignment));
  if (percent between 0 and 100) is not true then
    raise exception 'Enter a percent between 0 and 100.';
  end if;
  insert into public.homework_marks (assignment_id, user_id, percent, remark)
  values (assignment, target, percent, nullif(btrim(remark), ''))
  on conflict (assignment_id, user_id) do update set percent = excluded.percent, remark = excluded.remark;
end $$;

grant execute on function public.mark_attendance(uuid, uuid, date, text), public.create_assignment, public.mark_homework
  to authenticated;

-- Lecture activities ----------------------------------------------------------------------------
-- Without the right answers.
create function public.get_lecture_activities(p_lecture uuid)
returns table (id uuid, at_seconds integer, type text, question text, options jsonb)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select a.id, a.at_seconds, a.type, a.question, a.options
    from public.lecture_activities a join public.lectures l on l.id = a.lecture_id
    where l.id = p_lecture and (l.batch_id = private.my_batch() or private.is_app_admin())
    order by a.at_seconds, a.created_at, a.id;
end $$;

-- Grades every answer, but keeps and rewards only a student's first: its reply gave the right one away.
create function public.submit_activity_response(p_activity uuid, p_selected integer) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := private.require_active();
  activity public.lecture_activities;
  in_class boolean;
  earned integer;
begin
  select * into activity from public.lecture_activities where id = p_activity;
  in_class := (select batch_id from public.lectures where id = activity.lecture_id) = private.my_batch();
  perform private.require(activity.id is not null and (in_class or private.is_app_admin()), 'not a lecture of your batch');
  if activity.type = 'note' then
    raise exception 'This needs no answer.';
  elsif (p_selected between 0 and jsonb_array_length(activity.options) - 1) is not true then
    raise exception 'Pick one of the options.';
  end if;

  if in_class then
    insert into public.activity_responses (activity_id, lecture_id, user_id, selected, is_correct)
    values (activity.id, activity.lecture_id, me, p_selected, p_selected = activity.correct_index) on conflict do nothing;
    if found then
      insert into public.xp_events (user_id, kind, ref, xp) values (me, 'quiz', activity.id::text, 15)
      on conflict do nothing returning xp into earned;
    end if;
  end if;
  return jsonb_build_object(
    'correct_index', activity.correct_index, 'is_correct', p_selected = activity.correct_index, 'xp', coalesce(earned, 0));
end $$;

grant execute on function public.get_lecture_activities, public.submit_activity_response to authenticated;

-- Streak ----------------------------------------------------------------------------------------
-- Counts today, once.
create function public.touch_streak() returns void
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := private.require_active();
  today constant date := private.today();
begin
  insert into public.streaks as s (user_id, current, best, last_date) values (me, 1, 1, today)
  on conflict (user_id) do update
    set current = case when s.last_date = today - 1 then s.current + 1 else 1 end,
        best = greatest(s.best, case when s.last_date = today - 1 then s.current + 1 else 1 end),
        last_date = today
    where s.last_date is distinct from today;
end $$;
grant execute on function public.touch_streak to authenticated;

-- Without this a broken streak would stay on the screen and in the ranking.
create function private.end_missed_streaks() returns void
language sql set search_path = '' as $$
  update public.streaks set current = 0 where current > 0 and last_date < private.today() - 1
$$;

do $$ begin
  if exists (select from pg_extension where extname = 'pg_cron') then
    perform cron.schedule('missed-streaks', '40 18 * * *', 'select private.end_missed_streaks()'); -- 00:10 in India
  end if;
end $$;

-- Game and ranking ------------------------------------------------------------------------------
-- Over every batch the student was in. The phone shows the same figures, so these are worked out as it
-- does: in double precision, halves going up. 11.5 days of 20 are 57 %, where exact numbers give 58.
create function private.class_figures(student uuid)
returns table (days bigint, present bigint, attendance_pct integer, marks bigint, homework_pct integer)
language sql stable set search_path = '' as $$
  select a.days, a.present, coalesce(floor((a.present + a.late / 2::float8) / nullif(a.days, 0) * 100 + 0.5), 0)::integer,
    h.marks, coalesce(floor(h.total::float8 / nullif(h.marks, 0) + 0.5), 0)::integer
  from (select count(*), count(*) filter (where status = 'present'), count(*) filter (where status = 'late')
        from public.attendance where user_id = student) a (days, present, late),
    (select count(*), sum(percent) from public.homework_marks where user_id = student) h (marks, total)
$$;

-- Awards the badges that are due. `newly` names those of this very call.
create function public.recompute_game() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := private.require_active();
  total constant integer := (select coalesce(sum(xp), 0) from public.xp_events where user_id = me);
  level constant integer := width_bucket(total, array[0, 100, 300, 600, 1000, 1600, 2400, 3500, 5000, 7000]);
  streak constant integer := (select best from public.streaks where user_id = me);
  posted constant integer := (select count(*) from public.posts where author_id = me);
  replied constant integer := (select count(*) from public.post_replies where author_id = me);
  newly jsonb;
begin
  with awarded as (
    insert into public.earned_badges (user_id, badge_key)
    select me, badge.key
    from private.class_figures(me) class,
      (select count(is_correct), count(*) filter (where is_correct) from public.activity_responses where user_id = me)
        quiz (graded, correct),
      lateral (values
        ('streak_3', streak >= 3),
        ('streak_7', streak >= 7),
        ('streak_30', streak >= 30),
        ('att_90', class.days >= 5 and class.attendance_pct >= 90),
        ('att_perfect', class.days >= 5 and class.present = class.days),
        ('hw_star', class.marks >= 3 and class.homework_pct >= 90),
        ('quiz_10', quiz.correct >= 10),
        ('quiz_perfect', quiz.graded >= 5 and quiz.correct = quiz.graded),
        ('first_post', posted >= 1),
        ('social_10', posted + replied >= 10),
        ('level_5', level >= 5)
      ) badge (key, due)
    where badge.due
    on conflict do nothing returning badge_key
  )
  select coalesce(jsonb_agg(badge_key), '[]') into newly from awarded;

  return jsonb_build_object('xp', total, 'level', level, 'newly', newly,
    'coins', total / 10 + 20 * (select count(*) from public.earned_badges where user_id = me));
end $$;

create function public.get_leaderboard(batch uuid)
returns table (user_id uuid, name text, points integer, attendance_pct integer, homework_pct integer, streak integer)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_active();
  return query
    select p.id, p.full_name, class.attendance_pct + class.homework_pct + coalesce(s.current, 0),
      class.attendance_pct, class.homework_pct, coalesce(s.current, 0)
    from public.profiles p left join public.streaks s on s.user_id = p.id, private.class_figures(p.id) class
    where p.batch_id = batch and p.status = 'approved' and p.app_role = 'user'
      and (batch = private.my_batch() or private.is_app_admin())
    order by 3 desc, 2, 1;
end $$;
comment on function public.get_leaderboard is 'nullable: name';

grant execute on function public.recompute_game, public.get_leaderboard to authenticated;
