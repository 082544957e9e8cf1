import { generateKeyPairSync } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import { admin, newClient } from '#/backend/testing';
import { ok, person } from './people';

const account = {
  project_id: 'kol-vane',
  client_email: 'push@kol-vane.example',
  private_key: generateKeyPairSync('rsa', { modulusLength: 2048 }).privateKey.export({
    type: 'pkcs8',
    format: 'pem',
  }),
  token_uri: 'https://push.example/token',
};
const settings: Record<string, string> = {
  FCM_SERVICE_ACCOUNT: JSON.stringify(account),
  MAIL_URL: 'https://mail.example/send',
  MAIL_FROM: 'Kol Vane <hello@kol-vane.example>',
  MAIL_KEY: 'secret',
};

const call = async ({ client }: { client: typeof admin }, name: string, body: object) => {
  const { data, response } = await client.functions.invoke(name, { body });
  return data ?? response?.status;
};

/** Stands in for the services outside; answers what they were sent. */
async function serveOutside(name: string, answer: (body: string) => Response) {
  vi.restoreAllMocks();
  expect(await call({ client: admin }, name, {})).toBe(503); // nothing is set yet
  const { get } = Deno.env;
  vi.spyOn(Deno.env, 'get').mockImplementation((setting) => settings[setting] ?? get(setting));
  const received: string[] = [];
  const realFetch = fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    if (input === account.token_uri) return Response.json({ access_token: 'secret' });
    if (!/^https:..(fcm|mail)\./.test(String(input))) return realFetch(input, init);
    received.push(String(init?.body));
    return answer(String(init?.body));
  });
  return received;
}

test('a push goes out once, to the devices it is meant for, and forgets phones without the app', async () => {
  const sent = await serveOutside(
    'send-push',
    (body) => new Response('{}', { status: body.includes('gone') ? 404 : 200 }),
  );
  const clerk = await person('clerk@functions.test', { app_role: 'admin' });
  const batch = await ok(
    clerk.client.from('batches').insert({ name: 'May', code: 'MAY26' }).select().single(),
  );
  const student = await person('student@functions.test', { batch_id: batch.id });
  const banned = await person('banned@functions.test', { status: 'rejected', batch_id: batch.id });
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
  expect(await push(student)).toBe(403);
  expect(await push({ client: newClient() })).toBe(401);
  expect(await push(clerk)).toEqual({ devices: 2, sent: 1 });
  expect(await push({ client: admin })).toEqual({ devices: 0, sent: 0 });
  expect(sent).toHaveLength(2);
  expect(JSON.parse(sent.find((body) => body.includes('phone')) ?? '').message).toMatchObject({
    notification: { title: 'Class at 9' },
    data: { url: '/lectures' },
    android: { notification: { channel_id: 'kolvane_chime1' } },
  });
  expect(await ok(admin.from('push_tokens').select().eq('token', 'gone'))).toEqual([]);
});

test('an invitation is mailed with its link, by the builder only', async () => {
  const sent = await serveOutside('invite-email', () => new Response());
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
  expect(sent.map((body) => JSON.parse(body))).toEqual([
    {
      from: settings.MAIL_FROM,
      to: 'mehta@functions.test',
      subject: 'builder invites you to Villa',
      text: expect.stringContaining(`tarnwick://invite/${token}\n`),
    },
  ]);
});
