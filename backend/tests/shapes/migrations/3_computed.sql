-- Computed relationships. The first takes the place of a foreign key, and shows a part of a row only.
create table public.remarks (
  id bigint generated always as identity primary key,
  list_id uuid not null references public.lists on delete cascade,
  body text not null
);
grant select, insert on public.remarks to authenticated;

create view public.list_cards as select id, upper(name) as heading from public.lists;
create function public.lists(public.remarks) returns setof public.list_cards rows 1
language sql stable security definer set search_path = '' as $$
  select * from public.list_cards where id = $1.list_id
$$;
create function public.urgent_items(public.lists) returns setof public.items
language sql stable set search_path = '' as $$
  select * from public.items where list_id = $1.id and priority <= 2
$$;
grant execute on function public.lists(public.remarks), public.urgent_items to authenticated;
