/*
 * Checks the database that the migrations build by querying Postgres' own catalogs, and compares
 * the written types with the generated ones. Where a test selects offenders it expects an empty
 * list, so a failure names the table, key or function that broke the rule. The tests share
 * `backend.database`, so whatever one of them creates there it has to drop again.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Database } from '../backend/database.ts';
import { generateTypes } from '../backend/generate-types.ts';
import { raw, sql } from '../backend/sql.ts';
import { backend } from './backend.ts';

/**
 * A null `proacl` stands for the built-in defaults, which let PUBLIC execute the function;
 * `acldefault` spells them out, as `aclexplode` gives no rows for null. PUBLIC shows up as the
 * grantee `-`. The order is fixed so that two databases compare row by row.
 */
const readRights = (database: Database) =>
  database.run(sql`
  select kind, name, grantee::regrole::text as grantee, privilege_type from (
    select 'table' as kind, relname::text as name, relacl as acl, relowner as owner from pg_class where relnamespace = 'public'::regnamespace and relkind in ('r', 'v')
    union all select 'function', oid::regprocedure::text, coalesce(proacl, acldefault('f', proowner)), proowner from pg_proc where pronamespace in ('public'::regnamespace, 'private'::regnamespace)
  ) _, aclexplode(acl) where grantee <> owner and grantee::regrole::text <> 'service_role' order by 1, 2, 3, 4`);

test('migrations give the same rights on old projects, which grant everything by default, and new ones', async () => {
  const old = await Database.open(undefined, { legacyGrants: true });
  await old.migrate('supabase/migrations');
  const rights = await readRights(old);
  await old.close();
  expect(rights).toEqual(await readRights(backend.database));
  // The lists are equal by now, so this covers both databases: a right for `anon` or PUBLIC fails.
  expect(rights.filter(({ grantee }) => grantee !== 'authenticated')).toEqual([]);
});

test('every table has row level security, and every foreign key an index', async () => {
  // `indkey` counts from 0 and `conkey` from 1, so both name the first column. An index that has
  // the key's column only in a later place doesn't count.
  expect(
    await backend.database.run(sql`
    select relname::text as name from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r' and not relrowsecurity
    union all select conname from pg_constraint where connamespace = 'public'::regnamespace and contype = 'f'
      and not exists (select from pg_index where indrelid = conrelid and indkey[0] = conkey[1])`),
  ).toEqual([]);
});

test('every function fixes its search path', async () => {
  // `proconfig` is null for a function without settings. Without `coalesce` the condition would be
  // null too, and just those functions would be missing from the list.
  expect(
    await backend.database.run(sql`select proname from pg_proc where pronamespace in ('public'::regnamespace, 'private'::regnamespace)
    and not coalesce(proconfig::text like '%search_path=%', false)`),
  ).toEqual([]);
});

test('the written types fit the migrations', () => {
  expect(readFileSync('supabase/database.types.ts', 'utf8')).toBe(generateTypes(backend.catalog));
});

test('no function updates or deletes without `where`, which a hosted project refuses', async () => {
  // A statement counts where it begins the body or follows `;`, `begin`, `then`, `else` or `loop`,
  // and runs to the next `;`. So `for update` and `on conflict do update` are passed over.
  const unfiltered = raw(String.raw`
    select proname from pg_proc, regexp_matches(prosrc, '(?:^|;|\m(?:begin|then|else|loop)\M)\s*((?:update|delete)\M[^;]*)', 'gi') statement
    where pronamespace in ('public'::regnamespace, 'private'::regnamespace) and statement[1] !~* '\mwhere\M'`);
  // Proves that the query can find an offender; an empty result alone could also come from a
  // pattern that matches nothing.
  const careless = raw(
    `create function private.careless() returns void language plpgsql as $$ begin delete from public.items; end $$`,
  );
  expect(await backend.database.run(unfiltered)).toEqual([]);
  expect(await backend.database.run(sql`${careless}; ${unfiltered}`)).toEqual([
    { proname: 'careless' },
  ]);
  await backend.database.run(sql`drop function private.careless`);
});
