/*
 * Checks the migrated database as a whole instead of one feature. Queries over the Postgres
 * catalogues must return no offenders, the rights of the request roles must equal a fixed list
 * under both new and old default grants, and the generated types must equal the file in the
 * repository. The test of amounts works from outside: it writes distinctive numbers through a new
 * project, then requests tables, views and reading procedures over HTTP as each member of the
 * team, and compares who saw which number with a table of who may.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Database } from '#/backend/database';
import { generateTypes } from '#/backend/generate-types';
import { raw } from '#/backend/sql';
import { backend } from '#/backend/testing';
import { idOf, ok } from './people';
import { day, newProject } from './project';

/**
 * Pasted into the queries after "in". The casts turn the names into the ids that relnamespace and
 * pronamespace hold, and a schema that does not exist raises an error instead of matching nothing.
 */
const ours = `('public'::regnamespace, 'private'::regnamespace)`;

// Each query lists what breaks the rule.
const rules = {
  'every table has row level security': `
    select relname from pg_class where relnamespace = 'public'::regnamespace and relkind in ('r', 'p') and not relrowsecurity`,
  'every foreign key has an index': `
    select conname from pg_constraint where connamespace = 'public'::regnamespace and contype = 'f'
      and not exists (select from pg_index where indrelid = conrelid and indkey[0] = conkey[1])`,
  'every column has a limit of size': `select relation::text, name from private.missing_limits`,
  'every policy is for one command': `select policyname from pg_policies where cmd = 'ALL' and schemaname <> 'cron'`,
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

// Each query returns names, so a failure prints the offenders. In the index rule indkey counts
// from 0 and conkey from 1, so the comparison pairs the leading columns. The policy rule lets a
// call pass when SELECT stands right before it, because Postgres can then evaluate it once for the
// statement.
test.each(Object.entries(rules))('%s', async (_, offenders) => {
  expect(await backend.database.run(raw(offenders))).toEqual([]);
});

/**
 * Gives one row per name, role and right, sorted so that two databases can be compared. Grantee 0
 * means everybody and has no row in pg_roles, hence the left join and the name 'public'. A
 * function without an ACL of its own still has the default one, which acldefault supplies. Rights
 * on columns are listed under their table, and distinct merges columns that share a right.
 */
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
  // Rows for 'public' stay in this list, so a new function that keeps its default EXECUTE for
  // everybody fails here.
  expect(rights.filter(({ role }) => role !== 'authenticated')).toEqual([
    { name: 'app_releases', role: 'anon', right: 'SELECT' },
    { name: 'error_logs', role: 'anon', right: 'INSERT' },
    { name: 'fail', role: 'anon', right: 'EXECUTE' }, // which the checks of a table call
  ]);
  // Older projects grant everything on new tables by default.
  const old = await Database.open(undefined, { legacyGrants: true });
  await old.migrate('supabase/migrations');
  // Compares the whole list, including what authenticated may do, so the migrations themselves
  // must take back whatever the old defaults gave.
  expect(await readRights(old)).toEqual(rights);
  await old.close();
});

test('an amount reaches only those it is meant for', async () => {
  const { site, p_project, builder, setNode, sign, pay } = await newProject();
  // Taking out org and project leaves only people in team, and the loop below reads a session from
  // each entry.
  const { org, project: _, ...team } = site;
  const { supervisor, supplier, subcontractor } = team;

  // A number of seven digits is no part of an id or a time.
  await ok(setNode('Frame', { p_cost_pct: 60 }));
  const p_rates = [{ material_key: 'cement', rate: 4_177_777 }];
  await ok(builder.rpc('set_locked_rates', { p_project, p_rates }));
  // The frame carries 60 percent of the cost, and 60 percent of 7,500,010 is 4,500,006: again
  // seven digits, so the search below can find the share as well as the price.
  await sign(7_500_010);
  await ok(
    builder.rpc('add_payment_milestone', { p_project, p_title: 'Tiles', p_amount: 2_222_333 }),
  );
  await pay(3_131_313);
  const expense = { p_direction: 'expense', p_head: 'Misc', p_amount: 9_898_989 };
  await ok(builder.rpc('add_ledger_entry', { p_id: `e-${p_project}`, p_project, ...expense }));
  const salary = { p_salary_type: 'monthly', p_salary_amount: 3_456_789 };
  const p_user = supervisor.id;
  await ok(builder.rpc('set_staff_employment', { p_project, p_user, ...salary }));
  const gang = { p_name: 'Gang', p_email: subcontractor.email, p_basis: 'per_sqm' };
  const p_subcontractor_id = idOf(
    await ok(builder.rpc('add_subcontractor', { p_project, ...gang, p_rate: 8_765_432 })),
  );
  const advance = { p_subcontractor_id, p_kind: 'advance', p_amount: 4_141_414 };
  await ok(builder.rpc('add_sub_payment', { p_project, ...advance }));
  const p_items = [{ material: 'Sand', qty: 2 }];
  const p_request = idOf(await ok(builder.rpc('create_material_request', { p_project, p_items })));
  const quote = { p_request, p_lines: [], p_total: 5_566_778 };
  await ok(supplier.client.rpc('submit_quotation', quote));
  // Numeric keys become strings, so digits found in an answer can be looked up directly. The words
  // are keys of team.
  const meantFor: Record<string, string> = {
    7500010: 'builder client', // the price
    4500006: 'builder client', // what the frame brings
    2222333: 'builder client',
    3131313: 'builder client',
    4177777: 'builder client',
    9898989: 'builder',
    3456789: 'builder',
    8765432: 'builder supervisor engineer subcontractor',
    4141414: 'builder supervisor engineer subcontractor',
    5566778: 'builder supervisor supplier',
  };

  // Names the columns that may be read, because a request for all columns is refused as soon as
  // one of them is not granted.
  const readable = await backend.database.run(
    raw(`
    select relname || '?select=' || string_agg(attname, ',') as path from pg_class join pg_attribute on attrelid = pg_class.oid
    where relnamespace = 'public'::regnamespace and relkind in ('r', 'v') and attnum > 0 and not attisdropped
      and has_column_privilege('authenticated', attrelid, attnum, 'select') group by relname`),
  );
  const month = { p_month: day().slice(0, 7), p_from: day(-5), p_to: day(), p_days: '30' };
  const known = { p_project, p_user, p_subcontractor_id, p_org: org, ...month };
  const procedures = backend.catalog.functions.filter(({ volatile }) => !volatile);
  const paths = [
    ...readable.map(({ path }) => String(path)),
    ...procedures.map(({ name, arguments: args }) => {
      // PostgREST finds a procedure by the names of its arguments, so each gets only those it
      // declares. One that requires an argument outside known answers with an error and shows no
      // amounts.
      const given = Object.entries(known).filter(([key]) => args.some((one) => one.name === key));
      return `rpc/${name}?${new URLSearchParams(given)}`;
    }),
  ];
  const found: Record<string, string> = {};
  for (const [who, { session }] of Object.entries(team))
    for (const path of paths) {
      const headers = { apikey: backend.anonKey, authorization: `Bearer ${session?.access_token}` };
      const answer = await (await fetch(`${backend.url}/rest/v1/${path}`, { headers })).text();
      // Without commas an amount grouped as 75,00,010 reads 7500010. The word boundaries keep
      // seven digits inside a longer number from counting.
      for (const amount of answer.replaceAll(',', '').match(/\b\d{7}\b/g) ?? [])
        if (amount in meantFor) found[`${amount} ${who}`] = path;
    }
  const allowed = Object.entries(meantFor).flatMap(([amount, people]) =>
    people.split(' ').map((who) => [`${amount} ${who}`, expect.any(String)]),
  );
  // Equality works both ways: an extra key is an amount that reached the wrong person, with the
  // path that showed it, and a missing key is one that somebody should see but does not.
  expect(found).toEqual(Object.fromEntries(allowed));
});

test('the types are those of the migrations: `npm run types` writes them', () => {
  // Compares the exact text, so a migration that alters the types fails here until they are
  // written again.
  expect(readFileSync('supabase/types.ts', 'utf8')).toBe(generateTypes(backend.catalog));
});
