/*
 * Tests the auth routes through the real client, from sign-up to deletion by an admin. A table
 * covers single requests and their expected answers; the longer tests each follow one person
 * through steps that build on each other, so their order matters. Codes are read from the mailbox
 * with `readCode`, and time is passed by moving timestamps in the database instead of waiting.
 */
import { expect, test } from 'vitest';
import { sql } from '../sql.ts';
import { admin, backend, newClient, newEmail, newPerson, readCode } from './people.ts';

const password = 'correct horse';
const fails = (status: number, code: string) => ({ error: { status, code } });
/**
 * A new client for each call, so no session carries over from one case to another.
 */
const auth = () => newClient().auth;

// Requests are functions, so that each runs inside its own test and not while the table is built.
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
  // Compares only the fields that `expected` names, so a case can leave out ids and times.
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
  // Signing up has just sent a mail, so this one falls within the waiting time.
  expect(await client.auth.resend({ email, type: 'signup' })).toMatchObject(
    fails(429, 'over_email_send_rate_limit'),
  );
  const token = await readCode(email);
  // The wrong code must differ from the real one, so if that happens to be '000000', '1' is sent.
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
  // The same code again: its first success has used it up.
  expect(await client.auth.verifyOtp({ email, token, type: 'signup' })).toMatchObject(
    fails(403, 'otp_expired'),
  );

  // A second session, opened before the password changes, to show below that the change ends the
  // person's other sessions.
  const otherPhone = newClient();
  await otherPhone.auth.signInWithPassword({ email, password });
  expect(await client.auth.updateUser({ password })).toMatchObject(fails(422, 'same_password'));
  expect(
    await client.auth.updateUser({ password: 'another one', data: { name: 'Anna' } }),
  ).toMatchObject({
    data: { user: { user_metadata: { name: 'Anna' } } },
  });
  expect(await otherPhone.auth.refreshSession()).toMatchObject(
    fails(400, 'refresh_token_not_found'),
  );
  expect(await client.auth.signInWithPassword({ email, password: 'another one' })).toMatchObject({
    error: null,
  });
  // Kept before signing out, because the client then forgets its session and the old token could
  // not be tried.
  const {
    data: { session },
  } = await client.auth.getSession();
  expect(await client.auth.signOut()).toMatchObject({ error: null });
  expect(await client.auth.getUser(session?.access_token)).toMatchObject({
    error: { name: 'AuthSessionMissingError' },
  });
});

test('recovery and e-mail change by code', async () => {
  const { client, email } = await newPerson('ann');
  await client.auth.resetPasswordForEmail(email);
  expect(
    await client.auth.verifyOtp({ email, token: await readCode(email), type: 'recovery' }),
  ).toMatchObject({ error: null });
  // Until the code sent to the new address is entered, the user keeps the old `email` and the new
  // one waits in `new_email`.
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

test('a code ends after its time, and after five wrong ones', async () => {
  const [client, email] = [newClient(), newEmail()];
  await client.auth.signUp({ email, password, options: { data: { name: 'Ann' } } });
  const token = await readCode(email);
  // Makes the code look older by the given time; a negative one, such as '-2 hours', makes it
  // younger again.
  const moveBack = (time: string) =>
    backend.database.run(
      sql`update auth.users set confirmation_sent_at = confirmation_sent_at - ${time}::interval where email = ${email}`,
    );
  const enter = async (token: string) =>
    (await client.auth.verifyOtp({ email, token, type: 'signup' })).error?.code;

  await moveBack('2 hours');
  expect(await enter(token)).toBe('otp_expired');
  await moveBack('-2 hours');
  // With the late try above, these make five failed ones, after which even the right code is
  // refused, though its time is back in range.
  for (let i = 0; i < 4; i++) await enter('wrong');
  expect(await enter(token)).toBe('otp_expired');

  // Passes the waiting time between mails, so that a new code is sent; it works despite the failed
  // tries on the old one.
  await moveBack('1 minute');
  await client.auth.resend({ email, type: 'signup' });
  expect(await enter(await readCode(email))).toBeUndefined();
});

test('a refresh token works once, but for a lost answer; using an older one ends the session', async () => {
  const { client } = await newPerson('ann');
  // Gives the error code or else the new refresh token, so one comparison covers both outcomes.
  // Without a token, the client uses its own session.
  const refresh = async (from = client, refresh_token?: string) => {
    const { data, error } = await from.auth.refreshSession(
      refresh_token ? { refresh_token } : undefined,
    );
    return error?.code ?? data.session?.refresh_token;
  };
  const first = (await client.auth.getSession()).data.session?.refresh_token;
  const second = await refresh();
  expect(second).not.toBe(first);
  // Using the first token again at once stands for a client that lost the answer, and it gets the
  // same second token.
  expect(await refresh(newClient(), first)).toBe(second);
  // The session moves on to a third token, and the first is made a minute old, too late to pass
  // for a lost answer.
  const third = await refresh(newClient(), second);
  await backend.database.run(
    sql`update auth.refresh_tokens set updated_at = now() - interval '1 minute' where token = ${first}`,
  );
  expect(await refresh(newClient(), first)).toBe('refresh_token_already_used');
  // The third token was never used, yet it fails as well, since reuse of the first ended the whole
  // session.
  expect(await refresh(newClient(), third)).toBe('refresh_token_not_found');
});

test('admin creates and deletes people', async () => {
  const email = newEmail();
  const people = admin.auth.admin;
  const { data } = await people.createUser({
    email,
    password,
    email_confirm: true,
    user_metadata: { name: 'Ann' },
  });
  const id = data.user?.id ?? '';
  expect(await auth().signInWithPassword({ email, password })).toMatchObject({ error: null });
  expect(await people.updateUserById(id, { app_metadata: { plan: 'pro' } })).toMatchObject({
    data: { user: { app_metadata: { plan: 'pro' } } },
  });
  // A ban is refused as invalid, not silently ignored.
  expect(await people.updateUserById(id, { ban_duration: '24h' })).toMatchObject(
    fails(400, 'validation_failed'),
  );
  expect(await people.deleteUser(id)).toMatchObject({ error: null });
  expect(await people.getUserById(id)).toMatchObject(fails(404, 'user_not_found'));
});
