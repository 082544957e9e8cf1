-- Limits of size, for every column of every table, whichever way a value comes in:
--
--   text named id, name, title, …_id, …_name   200 characters; an `id` is not blank
--   any other text                             2,000 characters
--   JSON and lists                             1 MB
--   numbers                                    finite
--
-- A column that needs another limit says so where it is made, and is then left alone:
--
--   body text not null check (length(body) <= 20000),
--   snapshot jsonb not null check (octet_length(snapshot::text) <= 2 * 1024 * 1024)
--
-- Checks rather than domains, since `return query` refuses a domain where a procedure promises its plain type.
-- Each raises its error itself: with Postgres' own, a procedure tells its caller the whole row ("Failing row contains …"),
-- also what he may not read in it.
create view private.missing_limits as
select c.oid::regclass as relation, a.attname as name, format(rule, a.attname) as rule
from pg_class c
join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
join pg_type t on t.oid = a.atttypid,
lateral (select case
  when t.typname = 'text' and a.attname = 'id' then 'length(%1$I) <= 200 and btrim(%1$I) <> '''''
  when t.typname = 'text' and a.attname ~ '(^|_)(id|name)$|^title$' then 'length(%I) <= 200'
  when t.typname = 'text' then 'length(%I) <= 2000'
  when t.typname in ('json', 'jsonb') or t.typcategory = 'A' then 'octet_length(%I::text) <= 1024 * 1024'
  when t.typname in ('numeric', 'float4', 'float8') then 'abs(%I) < 1e18' -- NaN counts as the largest number
  end) _ (rule)
where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' and rule is not null and not exists (
  select from pg_constraint k
  where k.conrelid = c.oid and k.contype = 'c' and k.conkey = array[a.attnum]
    and pg_get_constraintdef(k.oid) ~ '(length|abs)\(.*\) <|^CHECK \(\(\w+ = ANY '); -- or one of a few words

grant execute on function private.fail to anon, service_role; -- whoever writes a row runs its checks

-- A later migration that adds columns ends with this call too.
create procedure private.limit_sizes()
language plpgsql set search_path = '' as $$
declare
  change text;
begin
  perform 'PRAGMA:disable:security_warnings'; -- for plpgsql_check, which can't see that the view quotes every name
  for change in
    select format('alter table %s %s', relation,
      string_agg(format('add check ((%s) is not false or private.fail(''invalid'', %L) is null)', rule, name), ', '))
    from private.missing_limits group by relation
  loop
    execute change;
  end loop;
end $$;

call private.limit_sizes();
