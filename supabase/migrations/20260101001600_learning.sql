-- Learning: the streak of days on which somebody has used the app.

-- Tables ----------------------------------------------------------------------------------------
create table public.streaks (
  user_id uuid primary key references public.profiles on delete cascade,
  current integer not null default 0,
  best integer not null default 0,
  last_date date                 -- the last day that counted, in India
);

-- Row rules -------------------------------------------------------------------------------------
alter table public.streaks enable row level security;
grant select on public.streaks to authenticated;
create policy "people read their own streak, administrators all" on public.streaks for select to authenticated
  using ((user_id = (select auth.uid()) and (select private.is_active())) or (select private.is_app_admin()));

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
