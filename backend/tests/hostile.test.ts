import { once } from 'node:events';
import { request } from 'node:http';
import { connect } from 'node:net';
import { networkInterfaces } from 'node:os';
import { afterAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { startProcess } from '../process.ts';

// A process of its own, with the app's schema: what ends or breaks it must not end the tests.
const backend = await startProcess({ PORT: '0', MEMORY: '1' });
afterAll(() => backend.stop());
const port = Number(new URL(backend.url).port);
const { anonKey } = await (await fetch(`${backend.url}/local/settings.json`)).json();

type Options = { headers?: Record<string, string>; host?: string };

/** Not `fetch`, which refuses to send much of this. */
function send(method: string, path: string, body = '', { headers, host }: Options = {}) {
  const all = { apikey: anonKey, 'content-length': Buffer.byteLength(body), ...headers };
  return new Promise<{ status: number; text: string }>((resolve, reject) => {
    request({ host, port, method, path, headers: all, agent: false }, async (answer) => {
      resolve({ status: answer.statusCode ?? 0, text: (await answer.toArray()).join('') });
    })
      .on('error', reject)
      .end(body);
  });
}
const auth = (path: string, body: object) => send('POST', `/auth/v1/${path}`, JSON.stringify(body));

async function askForCode(email: string): Promise<string> {
  await auth('otp', { email });
  return JSON.parse((await send('GET', `/mailbox.json?to=${email}`)).text)[0].code;
}
async function signIn(email: string) {
  const { text } = await auth('verify', { type: 'email', email, token: await askForCode(email) });
  return { authorization: `Bearer ${JSON.parse(text).access_token}` };
}
const headers = await signIn('mallory@example.com');

async function expectWell() {
  const { status, text } = await send('GET', '/rest/v1/profiles?select=email', '', { headers });
  expect([status, text]).toEqual([200, '[{"email":"mallory@example.com"}]']);
}

test('nobody comes in without the code, or after five guesses', async () => {
  const email = 'ann@example.com';
  const token = await askForCode(email);
  const verify = async (body: object) => (await auth('verify', { type: 'email', ...body })).status;
  expect(await verify({ token_hash: '' })).toBe(400);
  expect(await verify({ token_hash: '', email, token })).toBe(400);
  // The same letters, cut elsewhere, would have five tries of their own.
  expect(await verify({ token: email + token })).toBe(400);
  await askForCode('ann@example.co');
  expect(await verify({ email: 'ann@example.co', token: `m${token}` })).toBe(403);
  await Promise.all(['a', 'b', 'c', 'd', 'e'].map((guess) => verify({ email, token: guess })));
  expect(await verify({ email, token })).toBe(403);
});

test('sessions are renewed as often as the platform does it for one address', async () => {
  const renew = async () =>
    (await send('POST', '/auth/v1/token?grant_type=refresh_token', '{"refresh_token":"x"}')).status;
  const answers = [];
  for (let i = 0; i <= 150; i++) answers.push(await renew());
  expect(answers.slice(-2)).toEqual([400, 429]);
});

test('the mailbox answers this computer only, and no page', async () => {
  const ownAddresses = Object.values(networkInterfaces())
    .flatMap((list) => list ?? [])
    .filter(({ internal, family }) => !internal && family === 'IPv4');
  const strangers: Options[] = [
    { headers: { origin: 'http://localhost:8081' } },
    { headers: { host: `evil.example:${port}` } },
    ...ownAddresses.map(({ address }) => ({ host: address, headers: { host: 'localhost' } })),
  ];
  for (const path of ['/mailbox', '/mailbox.json']) {
    expect((await send('GET', path)).status).toBe(200);
    for (const options of strangers)
      expect((await send('GET', path, '', options)).status).toBe(403);
  }
});

const nested = (depth: number, open = '[', close = ']', core = '') =>
  open.repeat(depth) + core + close.repeat(depth);

test('no packet on a websocket ends the process', async () => {
  const path = `/realtime/v1/websocket?apikey=${anonKey}`;
  const upgrade = (to: string) =>
    `GET ${to} HTTP/1.1\r\nHost: a\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n` +
    'Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n';
  for (const to of [path, '//', '/realtime/v1/websocket?apikey=%', 'http://[']) {
    const [reset, garbled] = [connect(port), connect(port)];
    reset.write(upgrade(to), () => reset.resetAndDestroy());
    garbled.on('error', () => {}).write(upgrade(to));
    await once(garbled, 'data');
    await once(garbled.end(Buffer.alloc(20, 0xff)).resume(), 'close');
  }
  const join = '[null,null,"t","phx_join",{}]';
  const track = `[null,null,"t","presence",{"event":"track","payload":{"a":${nested(50_000)}}}]`;
  for (const message of ['null', '€'.repeat(200), Buffer.alloc(9, 1), track, 'x'.repeat(2e6)]) {
    const client = new WebSocket(`ws://localhost:${port}${path}`).on('error', () => {});
    await once(client, 'open');
    client.send(join);
    client.send(message);
    await new Promise((closed) => client.on('close', closed));
  }
  await expectWell();
});

test('a read may embed four deep, and no more', async () => {
  const status = async (select: string) =>
    (await send('GET', `/rest/v1/projects?select=${select}`, '', { headers })).status;
  const four = (core: string) => nested(2, 'organizations(projects(', '))', core);
  expect(await status(four('id'))).toBe(200);
  expect(await status(four('organizations(id)'))).toBe(400);
  expect(await status(Array(100).fill('organizations(id)').join())).toBe(400);
});

const values = [
  ...[
    'null',
    'true',
    '-1',
    '1e999',
    '1.5',
    '""',
    '"constructor"',
    '"\\u0000"',
    '"\\ud800"',
    '"\'; --"',
  ],
  ...[
    '[]',
    '[null]',
    '{}',
    `"${'€'.repeat(1500)}"`,
    nested(3000),
    nested(20_000, '{"a":', '}', '1'),
  ],
];
/** Where a body goes, and one that is in order. */
const targets: [method: string, path: string, body: object][] = [
  ['POST', '/rest/v1/push_tokens', { token: 'a', platform: 'b' }],
  ['POST', '/rest/v1/rate_areas', { name: 'a', snapshot: {} }],
  ['PATCH', '/rest/v1/profiles?id=not.is.null', { answers: {}, mobile: '1' }],
  ['POST', '/rest/v1/rpc/invitation_info', { p_token: 'a' }],
  ['POST', '/rest/v1/rpc/set_admin_powers', { target: crypto.randomUUID(), p_powers: {} }],
  ['POST', '/auth/v1/signup', { email: 'a@b.in', password: 'twelve letters', data: {} }],
  ['POST', '/auth/v1/otp', { email: 'c@d.in', create_user: true, data: {} }],
  ['POST', '/auth/v1/verify', { type: 'email', email: 'c@d.in', token: 'a' }],
  ['POST', '/auth/v1/token?grant_type=password', { email: 'a@b.in', password: 'a' }],
  ['POST', '/auth/v1/token?grant_type=refresh_token', { refresh_token: 'a' }],
  ['PUT', '/auth/v1/user', { data: {} }],
  ['POST', '/storage/v1/object/sign/app-sounds', { expiresIn: 1, paths: ['a'] }],
  ['POST', '/storage/v1/object/sign/app-sounds/a', { expiresIn: 1 }],
  ['POST', '/storage/v1/object/list/app-sounds', { prefix: '', limit: 1, search: '', sortBy: {} }],
  ['POST', '/storage/v1/object/move', { bucketId: 'a', sourceKey: 'b', destinationKey: 'c' }],
  ['DELETE', '/storage/v1/object/app-sounds', { prefixes: ['a'] }],
  ['POST', '/storage/v1/bucket', { id: 'a', public: true, file_size_limit: 1 }],
  ['POST', '/functions/v1/invite-email', { invitation_id: 'a' }],
  ['POST', '/functions/v1/send-push', {}],
  ['POST', '/mailbox', { to: 'a', subject: 'b', text: 'c' }],
];
const queries = [
  ...[`answers=eq.${nested(7000)}`, `or=${nested(3000, '(or', ')', '(id.is.null)')}`],
  ...[`select=answers${'->a'.repeat(4000)}`, `email=match.${nested(7000, '(', ')')}`],
  ...[`email=fts.${'!'.repeat(14_000)}a`, `email=fts.${'a|'.repeat(7000)}a`],
  ...[`email=match.${'a?'.repeat(7000)}`, 'email=match.((.{255}){255}){255}'],
  ...[
    `select=${'id,'.repeat(4000)}id`,
    `order=${'id,'.repeat(4000)}id`,
    `${'a.'.repeat(7000)}limit=1`,
  ],
  ...[
    'id=is.constructor',
    'id=constructor.1',
    'id=eq.%00',
    'select=mobile::jsonb',
    '=',
    '%',
    'select=""',
  ],
  `limit=${'9'.repeat(400)}&offset=${'9'.repeat(400)}`,
];

function* malformedCalls(): Generator<[string, string, string?, Record<string, string>?]> {
  for (const [method, path, good] of targets) {
    for (const body of ['', '{', ...values]) yield [method, path, body];
    for (const key of Object.keys(good))
      for (const value of values)
        yield [method, path, JSON.stringify({ ...good, [key]: '§' }).replace('"§"', value)];
    for (const other of ['GET', 'HEAD', 'PUT', 'TRACE']) yield [other, path];
    yield [method, `${path}%00`, JSON.stringify(good)];
    const odd: Record<string, string>[] = [
      { authorization: 'Bearer a.b.c' },
      { authorization: 'Bearer bnVsbA.bnVsbA.bnVsbA' },
      { authorization: `${headers.authorization}!` },
      { prefer: 'resolution=constructor,handling=strict,max-affected=x,count=exact' },
    ];
    for (const header of odd) yield [method, path, JSON.stringify(good), header];
  }
  for (const query of queries) yield ['GET', `/rest/v1/profiles?${query}`];
  const form = { 'content-type': 'multipart/form-data; boundary=a' };
  yield ['POST', '/storage/v1/object/app-sounds/a', 'no form', form];
}

test('malformed calls get a reason, and the backend stays well', { timeout: 120_000 }, async () => {
  const faults: string[] = [];
  for (const caller of [{}, headers]) {
    for (const [method, path, body = '', odd] of malformedCalls()) {
      const { status, text } = await send(method, path, body, { headers: { ...caller, ...odd } });
      if (status >= 500 || /access_token|stack depth/.test(text))
        faults.push(
          `${status} ${method} ${path.slice(0, 60)} ${body.slice(0, 60)} ${JSON.stringify(odd)?.slice(0, 50)}`,
        );
    }
  }
  expect(faults).toEqual([]);
  await expectWell();
});
