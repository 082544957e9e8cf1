// A stand-in for Google's sign-in and Drive, as far as the app uses them. It answers requests in
// this process: `tests/drive.ts` puts it before unit tests, `e2e/standIns/drive.ts` before a browser.
import { createHash } from 'node:crypto';
import { Hono } from 'hono';

export const GOOGLE =
  /^https:\/\/((accounts\.google|(oauth2|www)\.googleapis)\.com\/|drive\.google\.com\/uc\?export=download)/;

type DriveFile = {
  id: string;
  name: string;
  mimeType: string;
  parents: string[];
  public: boolean;
  bytes: Buffer;
};

export type Google = ReturnType<typeof newGoogle>;

export function newGoogle() {
  const challenges = new Map<string, string>();
  const tokens = new Set<string>();
  let count = 0;
  const issue = (kind: string) => {
    const token = `${kind}-${++count}`;
    tokens.add(token);
    return token;
  };

  const google = {
    /** What lies in the Drive, oldest first. */
    files: [] as DriveFile[],
    /** Every request so far, such as "POST /token". */
    requests: [] as string[],
    /** Requests that match get this status, or no answer at all, until it is set to null. */
    trouble: null as { at: RegExp; answer: number | 'silence' } | null,
    /** What the phone holds after its user has connected. */
    grant: () => ({ 'quality2.drive.refresh': issue('refresh') }),
    /** The user takes the app's access away in their Google account. */
    revoke: () => tokens.clear(),
    async answer(url: string, init: RequestInit = {}): Promise<Response> {
      const line = `${init.method ?? 'GET'} ${new URL(url).pathname}`;
      google.requests.push(line);
      const trouble = google.trouble?.at.test(line) && google.trouble.answer;
      if (!trouble) return app.request(url, { ...init, signal: null });
      if (trouble !== 'silence') return new Response('{}', { status: trouble });
      return new Promise((_, reject) =>
        init.signal?.addEventListener('abort', () => reject(new Error('Aborted'))),
      );
    },
  };

  function add(file: Partial<DriveFile>) {
    const id = `file-${++count}`;
    const blank = { name: 'Untitled', mimeType: '', parents: [], bytes: Buffer.alloc(0) };
    google.files.push({ id, public: false, ...blank, ...file });
    return { id };
  }

  const app = new Hono<{ Variables: { file: DriveFile } }>();

  // The user agrees at once.
  app.get('/o/oauth2/v2/auth', (c) => {
    const { redirect_uri, code_challenge = '' } = c.req.query();
    const code = `4/code-${++count}`;
    challenges.set(code, code_challenge);
    return c.redirect(`${redirect_uri}?code=${encodeURIComponent(code)}`);
  });

  app.post('/token', async (c) => {
    const form = Object.fromEntries(new URLSearchParams(await c.req.text()));
    const { grant_type, code = '', code_verifier = '', refresh_token = '' } = form;
    const proof = createHash('sha256').update(code_verifier).digest('base64url');
    const first = grant_type === 'authorization_code' && challenges.get(code) === proof;
    const again = grant_type === 'refresh_token' && tokens.has(refresh_token);
    if (!first && !again) return c.json({ error: 'invalid_grant' }, 400);
    challenges.delete(code);
    const access = { access_token: issue('access'), expires_in: 3600, token_type: 'Bearer' };
    return c.json(first ? { ...access, refresh_token: issue('refresh') } : access);
  });

  // The public link. Of a file that is not public it gives the sign-in page, as a success.
  app.get('/uc', (c) => {
    const file = google.files.find(({ id }) => id === c.req.query('id'));
    return file?.public ? c.body(new Uint8Array(file.bytes)) : c.html('<title>Sign in</title>');
  });

  app.use(async (c, next) => {
    const token = /^Bearer (access-.+)/.exec(c.req.header('Authorization') ?? '')?.[1] ?? '';
    return tokens.has(token) ? next() : c.json({ error: { code: 401 } }, 401);
  });

  app.post('/upload/drive/v3/files', async (c) => {
    const bytes = Buffer.from(await c.req.arrayBuffer());
    return c.json(add({ bytes, mimeType: c.req.header('Content-Type') }));
  });
  app.post('/drive/v3/files', async (c) => c.json(add(await c.req.json())));

  app.use('/drive/v3/files/:id/*', async (c, next) => {
    const file = google.files.find(({ id }) => id === c.req.param('id'));
    if (!file) return c.json({ error: { code: 404 } }, 404);
    c.set('file', file);
    return next();
  });
  app.get('/drive/v3/files/:id', (c) => {
    const { id, bytes, mimeType } = c.var.file;
    if (c.req.query('alt') === 'media') {
      return c.body(new Uint8Array(bytes), 200, { 'Content-Type': mimeType });
    }
    return c.json({ webViewLink: `https://drive.google.com/file/d/${id}/view` });
  });
  app.patch('/drive/v3/files/:id', async (c) => {
    const parents = c.req.queries('addParents') ?? [];
    const known = parents.every((parent) => google.files.some(({ id }) => id === parent));
    if (!known) return c.json({ error: { code: 404 } }, 404);
    c.var.file.name = (await c.req.json()).name;
    c.var.file.parents.push(...parents);
    return c.json({ id: c.var.file.id });
  });
  app.post('/drive/v3/files/:id/permissions', async (c) => {
    const { role, type } = await c.req.json();
    c.var.file.public = role === 'reader' && type === 'anyone';
    return c.json({ role, type });
  });

  return google;
}
