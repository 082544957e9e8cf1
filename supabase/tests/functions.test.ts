/*
 * Calls the edge functions as different people and checks who is let in, what they answer and what
 * they send. `call` folds an answer and a refusal into one value, so a test can compare either
 * with `toEqual` or `toBe`. `servePush` replaces the environment lookup and the global `fetch`, so
 * push messages end in an array. Tests that use it must restore the mocks at their end, because
 * both replacements are global to the process.
 */
import { generateKeyPairSync } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { sql } from '#/backend/sql';
import { admin, backend, newClient } from '#/backend/testing';
import { ok, person } from './people';

/**
 * The key pair is made anew on each run. It is exported as PEM text because `servePush` hands the
 * whole account over as JSON, as an environment variable would hold it.
 */
const account = {
  project_id: 'kol-vane',
  client_email: 'push@kol-vane.example',
  private_key: generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey.export({
    type: 'pkcs8',
    format: 'pem',
  }),
  token_uri: 'https://push.example/token',
};

/**
 * Gives the parsed body on success. On a refusal `data` is null, so the HTTP status comes back
 * instead, and without any response the result is undefined.
 */
const call = async ({ client }: { client: typeof admin }, name: string, body: object) => {
  const { data, response } = await client.functions.invoke(name, { body });
  return data ?? response?.status;
};

/** Stands in for the phones' push service, and answers the messages that it got. */
function servePush() {
  // The real function is taken before the spy replaces it. Looked up inside the mock, it would be
  // the mock itself and call itself without end.
  const { get } = Deno.env;
  vi.spyOn(Deno.env, 'get').mockImplementation((name) =>
    name === 'FCM_SERVICE_ACCOUNT' ? JSON.stringify(account) : get(name),
  );
  const messages: { token: string }[] = [];
  const realFetch = fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    // This is the exchange of the signed account for an access token. The comparison is with the
    // plain string, so it matches only when the address is passed as that string.
    if (input === account.token_uri) return Response.json({ access_token: 'secret' });
    // Everything else must reach the real `fetch`, since the tests' own requests to the backend go
    // through it too.
    if (!String(input).startsWith('https://fcm.')) return realFetch(input, init);
    const { message } = JSON.parse(String(init?.body));
    messages.push(message);
    // The message is recorded before this answer, so the token `gone` appears in the list although
    // its delivery fails with 404.
    return new Response('{}', { status: message.token === 'gone' ? 404 : 200 });
  });
  // The array is handed out live: messages that are sent later show up in it.
  return messages;
}

test('a push goes out once, to the devices it is meant for, and forgets phones without the app', async () => {
  // This has to run before `servePush`, which is what supplies the service account.
  expect(await call({ client: admin }, 'send-push', { notification_id: crypto.randomUUID() })).toBe(
    503,
  ); // not set up
  const sent = servePush();
  const clerk = await person('clerk@functions.test', { app_role: 'admin' });
  const batch = await ok(
    clerk.client.from('batches').insert({ name: 'May', code: 'MAY26' }).select().single(),
  );
  const student = await person('student@functions.test', { batch_id: batch.id });
  const banned = await person('banned@functions.test', { status: 'rejected', batch_id: batch.id });
  // The student has two phones, one of them without the app. The other two devices must be left
  // out: one belongs to the author of the notice, the other to a rejected member of the same
  // batch.
  const devices = { phone: student, gone: student, own: clerk, silent: banned };
  for (const [token, { id }] of Object.entries(devices))
    await ok(admin.from('push_tokens').insert({ token, user_id: id, platform: 'android' }));

  const notification_id = await ok(
    clerk.client.rpc('post_notification', {
      p_title: 'Class at 9',
      p_batch: batch.id,
      p_route: '/lectures',
    }),
  );
  const push = (who: { client: typeof admin }) => call(who, 'send-push', { notification_id });
  // A person's id is a well-formed id that belongs to no notification, so nothing is found and
  // nothing fails.
  expect(await call(clerk, 'send-push', { notification_id: clerk.id })).toEqual({
    devices: 0,
    sent: 0,
  });
  // Both refusals come before the real push, which shows that a refused call doesn't use the
  // notification up.
  expect(await push(student)).toBe(403);
  expect(await push({ client: newClient() })).toBe(401);
  // Two devices are tried, `phone` and `gone`, but only `phone` accepts. The repeat below finds no
  // device left to serve.
  expect(await push(clerk)).toEqual({ devices: 2, sent: 1 });
  expect(await push(clerk)).toEqual({ devices: 0, sent: 0 });
  expect(sent.map(({ token }) => token).sort()).toEqual(['gone', 'phone']);
  expect(sent.find(({ token }) => token === 'phone')).toMatchObject({
    notification: { title: 'Class at 9' },
    data: { url: '/lectures' },
    android: { notification: { channel_id: 'kolvane_chime1' } },
  });
  // The 404 made the function delete this token.
  expect(await ok(admin.from('push_tokens').select().eq('token', 'gone'))).toEqual([]);
  vi.restoreAllMocks();
});

test('the backend pushes by itself what no phone asks for, and nobody else may in its name', async () => {
  const messages = servePush();
  // The backend needs its own address and a secret to call the function by itself, so both must be
  // stored before the notification is inserted.
  await backend.database.run(sql`
    select vault.create_secret(${backend.url}, 'project_url'), vault.create_secret('a secret', 'push_secret')`);
  const client = await person('client@functions.test');
  const device = { token: 'own phone', user_id: client.id, platform: 'android' };
  await ok(admin.from('push_tokens').insert(device));

  const notice = { user_id: client.id, title: 'Bill 2 is due', backend_push: true };
  const { id } = await ok(admin.from('notifications').insert(notice).select('id').single());
  // The push follows the insert on its own, with no call from this test, so its arrival has to be
  // waited for.
  await vi.waitFor(() => expect(messages).toMatchObject([{ token: 'own phone' }]));
  // Forgets the calls so far but keeps the replacement. The first push did ask for an access
  // token, and would make the last check on `fetch` fail.
  vi.mocked(fetch).mockClear();
  const push = (signature?: string) =>
    call({ client: newClient() }, 'send-push', { notification_id: id, signature });
  expect([await push(), await push('guessed')]).toEqual([401, 403]);
  // A refused call must end before anything is asked of the push service.
  expect(fetch).not.toHaveBeenCalledWith(account.token_uri, expect.anything());
  // The secrets are rows, which restoring the mocks doesn't remove.
  await backend.database.run(sql`delete from vault.secrets`);
  vi.restoreAllMocks();
});

test('the functions import nothing from outside their folder, which an installation mounts alone', () => {
  const folder = 'supabase/functions';
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  const imported = files
    .filter((file) => file.endsWith('.ts'))
    .flatMap((file) => {
      const source = readFileSync(join(folder, file), 'utf8');
      // Takes only paths that begin with a dot, `#` or a slash; package names are passed over.
      const paths = source.matchAll(/(?:from |import |import\()'([.#/].*?)'/g);
      // Resolves a path from the folder of its file: `../_shared/serve.ts` in `send-push/index.ts`
      // becomes `_shared/serve.ts`. A path that leaves the folder keeps its leading `..`, and so
      // isn't among the files.
      return [...paths].map(([, path = '']) => join(file, '..', path));
    });
  // Proves that the scan finds imports at all, since an empty list would pass the next check.
  expect(imported).toContain('_shared/serve.ts');
  expect(imported.filter((path) => !files.includes(path))).toEqual([]);
});

test('a page in a browser may call the functions', async () => {
  for (const name of ['send-push', 'invite-email']) {
    const address = `${backend.url}/functions/v1/${name}`;
    const asked = 'authorization, content-type';
    const headers = { origin: 'https://app.example', 'access-control-request-headers': asked };
    // A browser sends its preflight without credentials, so it must succeed without any.
    const preflight = await fetch(address, { method: 'OPTIONS', headers });
    expect(preflight.ok).toBe(true);
    expect(preflight.headers.get('access-control-allow-headers')).toBe(asked);
    // A refusal needs the header too, or the page couldn't read why it was refused.
    const refusal = await fetch(address, { method: 'POST', body: '{}' });
    expect(refusal.headers.get('access-control-allow-origin')).toBe('*');
  }
});

test('an invitation is mailed with its link, by the builder only', async () => {
  const builder = await person('builder@functions.test', { app_role: 'super_admin' });
  const stranger = await person('stranger@functions.test');
  const p_org = await ok(builder.client.rpc('create_organization', { p_name: 'Patil & Sons' }));
  const p_project = await ok(builder.client.rpc('create_project', { p_org, p_name: 'Villa' }));
  const invitation = await ok(
    builder.client.rpc('invite_to_project', {
      p_project,
      p_role: 'client',
      p_email: 'mehta@functions.test',
    }),
  );
  const { id, token } = await ok(
    admin.from('invitations').select('id, token').eq('project_id', p_project).single(),
  );
  expect(invitation).toMatchObject({ invitation_id: id, token });
  expect(await call(stranger, 'invite-email', { invitation_id: id })).toBe(403);
  expect(await call(builder, 'invite-email', { invitation_id: id })).toEqual({ sent: true });
  const mails = await fetch(`${backend.url}/mailbox.json?to=mehta@functions.test`);
  // The array must match in length, so there is exactly one mail, and the stranger's refused call
  // sent none. The line break after the token shows that the link ends there.
  expect(await mails.json()).toMatchObject([
    {
      subject: 'builder invites you to Villa',
      text: expect.stringContaining(`tarnwick://invite/${token}\n`),
    },
  ]);
});
