import { expect, test } from 'vitest';
import { sql } from '../backend/sql.ts';
import { backend, newClient, newPerson, readCode, service } from './backend.ts';

const password = 'correct horse';
const newEmail = () => `${crypto.randomUUID()}@example.com`;
const fails = (status: number, code: string) => ({ error: { status, code } });
const auth = () => newClient().auth;

test.each<[string, () => Promise<unknown>, object]>([
  [
    'wrong password',
    async () => auth().signInWithPassword({ email: (await newPerson('a')).email, password: 'x' }),
    fails(400, 'invalid_credentials'),
  ],
  [
    'unknown person',
    () => auth().signInWithPassword({ email: newEmail(), password }),
    fails(400, 'invalid_credentials'),
  ],
  [
    'short password',
    () => auth().signUp({ email: newEmail(), password: 'abc' }),
    fails(422, 'weak_password'),
  ],
  [
    'bad address',
    () => auth().signUp({ email: 'nobody', password }),
    fails(400, 'validation_failed'),
  ],
  [
    'taken address is not told',
    async () => auth().signUp({ email: (await newPerson('a')).email, password }),
    { data: { user: { identities: [] }, session: null }, error: null },
  ],
  ['anonymous', () => auth().signInAnonymously(), fails(422, 'anonymous_provider_disabled')],
  [
    'google token',
    () => auth().signInWithIdToken({ provider: 'google', token: 'x' }),
    fails(400, 'provider_disabled'),
  ],
  [
    'recovery of unknown address is not told',
    () => auth().resetPasswordForEmail(newEmail()),
    { error: null },
  ],
  ['no session', () => auth().getUser('x.y.z'), fails(403, 'bad_jwt')],
  ['admin without service key', () => newClient().auth.admin.listUsers(), fails(403, 'not_admin')],
])('%s', async (_name, request, expected) => {
  expect(await request()).toMatchObject(expected);
});

test('sign-up: confirm by code, sign in, change, sign out', async () => {
  const [client, email] = [newClient(), newEmail()];
  expect(
    await client.auth.signUp({ email, password, options: { data: { name: 'Ann' } } }),
  ).toMatchObject({
    data: { user: { email }, session: null },
  });
  expect(await client.auth.signInWithPassword({ email, password })).toMatchObject(
    fails(400, 'email_not_confirmed'),
  );
  expect(await client.auth.resend({ email, type: 'signup' })).toMatchObject(
    fails(429, 'over_email_send_rate_limit'),
  );
  const token = await readCode(email);
  expect(
    await client.auth.verifyOtp({
      email,
      token: token === '000000' ? '1' : '000000',
      type: 'signup',
    }),
  ).toMatchObject(fails(403, 'otp_expired'));
  expect(await client.auth.verifyOtp({ email, token, type: 'signup' })).toMatchObject({
    data: { session: { user: { user_metadata: { name: 'Ann' } } } },
  });
  expect(await client.auth.verifyOtp({ email, token, type: 'signup' })).toMatchObject(
    fails(403, 'otp_expired'),
  );

  expect(await client.auth.updateUser({ password })).toMatchObject(fails(422, 'same_password'));
  expect(
    await client.auth.updateUser({ password: 'another one', data: { name: 'Anna' } }),
  ).toMatchObject({
    data: { user: { user_metadata: { name: 'Anna' } } },
  });
  expect(await client.auth.signInWithPassword({ email, password: 'another one' })).toMatchObject({
    error: null,
  });
  const {
    data: { session },
  } = await client.auth.getSession();
  expect(await client.auth.signOut()).toMatchObject({ error: null });
  expect(await client.auth.getUser(session!.access_token)).toMatchObject({
    error: { name: 'AuthSessionMissingError' },
  });
});

test('recovery and e-mail change by code', async () => {
  const { client, email } = await newPerson('ann');
  await client.auth.resetPasswordForEmail(email);
  expect(
    await client.auth.verifyOtp({ email, token: await readCode(email), type: 'recovery' }),
  ).toMatchObject({ error: null });
  const next = newEmail();
  expect(await client.auth.updateUser({ email: next })).toMatchObject({
    data: { user: { email, new_email: next } },
  });
  expect(
    await client.auth.verifyOtp({ email: next, token: await readCode(next), type: 'email_change' }),
  ).toMatchObject({
    data: { user: { email: next } },
  });
});

test('sign-in by code', async () => {
  const { client, email } = await newPerson('ann');
  await client.auth.signInWithOtp({ email });
  expect(
    await client.auth.verifyOtp({ email, token: await readCode(email), type: 'email' }),
  ).toMatchObject({
    data: { user: { email } },
  });
});

test('codes expire, and only a few tries are allowed', async () => {
  const [client, email] = [newClient(), newEmail()];
  await client.auth.signUp({ email, password });
  await backend.database.run(
    sql`update auth.users set confirmation_sent_at = now() - interval '2 hours' where email = ${email}`,
  );
  const tries = [];
  for (let i = 0; i < 5; i++)
    tries.push(
      (await client.auth.verifyOtp({ email, token: await readCode(email), type: 'signup' })).error
        ?.code,
    );
  expect(tries).toEqual([...Array(4).fill('otp_expired'), 'over_request_rate_limit']);
});

test('a refresh token works once; using it again ends the session', async () => {
  const { client } = await newPerson('ann');
  const first = (await client.auth.getSession()).data.session!;
  const second = (await client.auth.refreshSession()).data.session!;
  expect(second.refresh_token).not.toBe(first.refresh_token);
  expect(await newClient().auth.refreshSession(first)).toMatchObject(
    fails(400, 'refresh_token_already_used'),
  );
  expect(await newClient().auth.refreshSession(second)).toMatchObject(
    fails(400, 'refresh_token_not_found'),
  );
});

test('admin creates and deletes people', async () => {
  const email = newEmail();
  const { data } = await service.auth.admin.createUser({ email, password, email_confirm: true });
  expect(await auth().signInWithPassword({ email, password })).toMatchObject({ error: null });
  expect(
    await service.auth.admin.updateUserById(data.user!.id, { app_metadata: { plan: 'pro' } }),
  ).toMatchObject({
    data: { user: { app_metadata: { plan: 'pro' } } },
  });
  expect(await service.auth.admin.deleteUser(data.user!.id)).toMatchObject({ error: null });
  expect(await service.auth.admin.getUserById(data.user!.id)).toMatchObject(
    fails(404, 'user_not_found'),
  );
});
