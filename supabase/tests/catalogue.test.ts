import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Database } from '#/backend/database';
import { generateTypes } from '#/backend/generate-types';
import { raw } from '#/backend/sql';
import { backend } from '#/backend/testing';

const ours = `('public'::regnamespace, 'private'::regnamespace)`;

// Each query lists what breaks the rule.
const rules = {
  'every table has row level security': `
    select relname from pg_class where relnamespace = 'public'::regnamespace and relkind in ('r', 'p') and not relrowsecurity`,
  'every foreign key has an index': `
    select conname from pg_constraint where connamespace = 'public'::regnamespace and contype = 'f'
      and not exists (select from pg_index where indrelid = conrelid and indkey[0] = conkey[1])`,
  'every column has a limit of size': `select relation::text, name from private.missing_limits`,
  'every policy is for one command': `select policyname from pg_policies where cmd = 'ALL'`,
  'no policy asks a question again for every row': String.raw`
    select policyname from pg_policies where concat(qual, with_check) ~ '(?<!SELECT )\m(auth|private)\.\w+\('`,
  'every function fixes its search path': `
    select proname from pg_proc where pronamespace in ${ours} and not coalesce(proconfig::text like '%search_path=%', false)`,
  'every procedure has one signature': `
    select proname from pg_proc where pronamespace = 'public'::regnamespace and proname <> 'mark_attendance'
      and not exists (select from pg_class where reltype = proargtypes[0]) -- computed relationships
    group by 1 having count(*) > 1`,
  'no function updates or deletes without a filter, which a hosted project refuses': String.raw`
    select proname from pg_proc, regexp_matches(prosrc, '(?:^|;|\m(?:begin|then|else|loop)\M)\s*((?:update|delete)\M[^;]*)', 'gi') statement
    where pronamespace in ${ours} and statement[1] !~* '\mwhere\M'`,
};

test.each(Object.entries(rules))('%s', async (_, offenders) => {
  expect(await backend.database.run(raw(offenders))).toEqual([]);
});

const readRights = (database: Database) =>
  database.run(
    raw(`
    select distinct name, coalesce(rolname, 'public') as role, privilege_type as right
    from (
      select relname::text as name, relacl as acl from pg_class where relnamespace in ${ours} and relkind in ('r', 'v')
      union all select attrelid::regclass::text, attacl from pg_attribute where attacl is not null and attrelid >= 16384
      union all select proname, coalesce(proacl, acldefault('f', proowner)) from pg_proc where pronamespace in ${ours}
    ) _, aclexplode(acl) entry left join pg_roles on oid = grantee
    where grantee = 0 or rolname in ('anon', 'authenticated') order by 1, 2, 3`),
  );

test('without a session only releases can be read and errors reported, on old projects too', async () => {
  const rights = await readRights(backend.database);
  expect(rights.filter(({ role }) => role !== 'authenticated')).toEqual([
    { name: 'app_releases', role: 'anon', right: 'SELECT' },
    { name: 'error_logs', role: 'anon', right: 'INSERT' },
    { name: 'fail', role: 'anon', right: 'EXECUTE' }, // which the checks of a table call
  ]);
  // Older projects grant everything on new tables by default.
  const old = await Database.open(undefined, { legacyGrants: true });
  await old.migrate('supabase/migrations');
  expect(await readRights(old)).toEqual(rights);
  await old.close();
});

test('the types are those of the migrations: `npm run types` writes them', () => {
  expect(readFileSync('supabase/types.ts', 'utf8')).toBe(generateTypes(backend.catalog));
});
