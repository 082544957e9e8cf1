/*
 * Saves, reads, changes and deletes rows in five tables as their owner, as other accounts and
 * without signing in, and checks what gets through. The three accounts are made once, when the
 * module loads, and shared by the tests, so rows stay from one test to the next. The first test
 * expects anu to have a single row in each table and must run before those that add calculators
 * and estimates; the last deletes that account and must stay last.
 */
import { expect, test } from 'vitest';
import { admin, anonymous } from '#/backend/testing';
import { ok, person, refusal } from './people';

const anu = await person('anu@saved.test');
const ben = await person('ben@saved.test');
const clerk = await person('clerk@saved.test', { app_role: 'super_admin' });

const snapshot = { version: 1 };
const rows = {
  custom_calculators: { name: 'Mine', snapshot },
  bbs_schedules: { name: 'Mine', element_type: 'beam-simple', snapshot },
  estimation_projects: { name: 'Mine', snapshot },
  rate_areas: { name: 'Mine', snapshot },
  material_formulas: { name: 'Mine', category: 'RCC', unit: 'm³' },
};
const tables = Object.keys(rows) as (keyof typeof rows)[];

test.each(tables)('%s belong to the person who saved them', async (table) => {
  const save = ({ client, id: user_id }: typeof anu, more: object = {}) =>
    client
      .from(table)
      .upsert({ ...rows[table], user_id, ...more })
      .select('id, created_at, updated_at')
      .single();
  // The date of 2001 is sent on purpose: the answer must carry a time from the last minute, so the
  // stored time cannot come from the phone.
  const first = await ok(save(anu, { updated_at: '2001-01-01' }));
  expect(Date.parse(first.updated_at)).toBeGreaterThan(Date.now() - 60_000);
  const second = await ok(save(anu, { id: first.id, name: 'Renamed' }));
  expect(second).toMatchObject({ id: first.id, created_at: first.created_at });
  expect(second.updated_at > first.updated_at).toBe(true);
  const onFirst = { id: first.id, updated_at: first.updated_at };
  // This save carries the time of the first version while the row is already at the second, and
  // its name is still "Mine", so it would undo the renaming. With the name that is already stored,
  // the same old time is accepted as a repeat.
  expect(await refusal(save(anu, onFirst))).toMatch('was changed on another phone');
  await ok(save(anu, { ...onFirst, name: 'Renamed' })); // its answer was lost

  for (const { client } of [ben, clerk]) {
    // Row-level security hides rows instead of raising an error, so reading, updating and deleting
    // succeed with nothing found. The super_admin role of clerk opens no more than ben gets.
    expect(await ok(client.from(table).select())).toEqual([]);
    expect(
      await ok(client.from(table).update({ name: 'Stolen' }).eq('id', first.id).select()),
    ).toEqual([]);
    expect(await ok(client.from(table).delete().eq('id', first.id).select())).toEqual([]);
  }
  expect(await refusal(save(ben, { id: first.id }))).toMatch(/row-level security/);
  // The later spread replaces the user_id, so ben is saving a new row in anu's name here.
  expect(await refusal(save(ben, { user_id: anu.id }))).toMatch(/row-level security/);
  expect(await refusal(anonymous.from(table).select())).toMatch(/permission denied/);
  expect(await refusal(save(anu, { name: 'x'.repeat(201) }))).toBe(
    'The name is too long (at most 200 characters).',
  );
  expect(await ok(anu.client.from(table).select('name'))).toEqual([{ name: 'Renamed' }]);
});

test('a snapshot is an object of reasonable size', async () => {
  const save = (snapshot: object | string) =>
    refusal(
      anu.client
        .from('rate_areas')
        .insert({ name: 'Pune', snapshot: JSON.parse(JSON.stringify(snapshot)) }),
    );
  expect(await save('text')).toBe('This record cannot be saved.');
  expect(await save([])).toBe('This record cannot be saved.');
  expect(await save({ works: 'x'.repeat(2 * 1024 * 1024) })).toBe(
    'This record is too large to save.',
  );
});

test('a calculator under a blank section is listed without one', async () => {
  const row = { ...rows.custom_calculators, section: ' ' };
  expect(
    await ok(anu.client.from('custom_calculators').insert(row).select('section').single()),
  ).toEqual({
    section: null,
  });
});

test('submitted revisions of an estimate are frozen', async () => {
  const revision = (number: number) => ({
    number,
    submittedAt: `2026-01-0${number}`,
    grandTotal: number,
  });
  const save = (id: string | undefined, ...revisions: object[]) =>
    anu.client
      .from('estimation_projects')
      .upsert({
        id,
        name: 'House',
        snapshot: { version: 1, revisions: revisions.map((entry) => ({ ...entry })) },
      })
      .select('id')
      .single();
  // An undefined id is dropped from the JSON, so the first save makes a new row. After that,
  // leaving out revision 2 or altering its date is refused, even when a third is added; adding the
  // third to two unchanged ones passes.
  const { id } = await ok(save(undefined, revision(1), revision(2)));
  const changed = 'This estimate was changed on another phone. Open it again before saving.';
  expect(await refusal(save(id, revision(1)))).toBe(changed);
  expect(
    await refusal(
      save(id, revision(1), { ...revision(2), submittedAt: '2026-02-01' }, revision(3)),
    ),
  ).toBe(changed);
  await ok(save(id, revision(1), revision(2), revision(3)));
});

test('a deleted account takes its saved work along', async () => {
  await admin.auth.admin.deleteUser(anu.id);
  for (const table of tables)
    expect(await ok(admin.from(table).select().eq('user_id', anu.id))).toEqual([]);
});
