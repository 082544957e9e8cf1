/*
 * Checks what the backend holds against people who try more than they may: data planted under
 * somebody else's address, guesses at batch codes, and oversized values. Visitors act through new
 * clients, and the admin client reads or prepares what they may not. A refusal is compared by its
 * message, and undefined stands for success.
 */
import { expect, test } from 'vitest';
import { admin, newClient, readCode, signUp } from '#/backend/testing';
import { ok, person, refusal } from './people';

const password = 'planted-pin-1';
const planted = { full_name: 'Thief', mobile: '9000000001' };
/**
 * The tests ignore the answer, so a refused sign-up is as good as an accepted one. What counts is
 * the profile afterwards.
 */
const plant = (email: string) =>
  newClient().auth.signUp({ email, password, options: { data: planted } });
const profileOf = (email: string) =>
  ok(admin.from('profiles').select('full_name, mobile').eq('email', email).single());
const signIn = (email: string) => refusal(newClient().auth.signInWithPassword({ email, password }));

test("what a stranger signed up with ends at the owner's first code", async () => {
  const [before, after] = ['before@strangers.test', 'after@strangers.test'];
  await plant(before);
  await signUp(before, { full_name: 'Asha' });
  expect(await profileOf(before)).toEqual({ full_name: 'Asha', mobile: null });

  // The stranger comes between the owner's request and the code.
  await newClient().auth.signInWithOtp({ email: after });
  await plant(after);
  const token = await readCode(after);
  expect(
    await refusal(newClient().auth.verifyOtp({ email: after, token, type: 'email' })),
  ).toBeUndefined();
  expect(await profileOf(after)).toEqual({ full_name: null, mobile: null });

  // Now the address has a confirmed owner. Neither a second sign-up nor metadata sent with a code
  // request may overwrite "Asha".
  await plant(before);
  await newClient().auth.signInWithOtp({ email: before, options: { data: planted } });
  expect(await profileOf(before)).toEqual({ full_name: 'Asha', mobile: null });
  for (const email of [before, after])
    expect(await signIn(email)).toBe('Invalid login credentials');
});

test('only administrators learn which batch codes exist', async () => {
  await ok(admin.from('batches').insert({ name: 'Secret', code: 'SECRET1' }));
  const { client } = await person('banned@strangers.test', { status: 'rejected' });
  // SECRET1 exists and SECRET2 does not. Were the duplicate found before the account is checked,
  // the two messages would differ and give the code away.
  for (const code of ['SECRET1', 'SECRET2'])
    expect(await refusal(client.from('batches').insert({ name: 'Probe', code }))).toBe(
      'account is not active',
    );
});

test('nothing larger than its limit is kept', async () => {
  const { client, id } = await person('big@strangers.test');
  const formula = { name: 'M20', category: 'Concrete', unit: 'm3' };
  const large = 'x'.repeat(1024 * 1024);
  await ok(client.from('material_formulas').insert({ ...formula, unit: 'x'.repeat(2000) }));
  // The client sends a query only when it is awaited, so these run one by one in the loop. The
  // unit pins the boundary: 2000 characters pass, 2001 do not.
  for (const write of [
    client.from('material_formulas').insert({ ...formula, unit: 'x'.repeat(2001) }),
    client.from('material_formulas').insert({ ...formula, lines: [large] }),
    client
      .from('profiles')
      .update({ answers: { city: large } })
      .eq('id', id),
    client.from('error_logs').insert({ scope: 'a', message: 'b', platform: large, user_id: id }),
    client
      .from('bbs_schedules')
      .insert({ name: 'B', element_type: 'beam', snapshot: {}, total_weight: 1e30 }),
    admin.from('batches').insert({ name: 'x'.repeat(201), code: 'LONG' }),
  ])
    expect(await refusal(write)).toMatch(/^invalid input: /);
});
