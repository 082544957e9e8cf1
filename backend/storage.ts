/*
 * Serves buckets and files over HTTP, with the rows in Postgres and the bytes in a folder. Most
 * handlers query through `as`, so the database decides by the caller's claims what may be seen or
 * changed; public and signed downloads query without them, after checking the bucket's flag or the
 * token. An upload goes from `readUpload` to `store`, which checks the bucket's limits, writes the
 * bytes under a new version and only then changes the row. `send` follows a row's version back to
 * its file.
 */
import { randomUUID } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { readFile, rm, writeFile } from 'node:fs/promises';
import { join as path } from 'node:path';
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import type { Access } from './access.ts';
import type { Claims, Database } from './database.ts';
import { HttpError } from './http-error.ts';
import { megabyte, parseShallowJson } from './limits.ts';
import { ident, raw, type Sql, sql } from './sql.ts';

export const largestFile = 50 * megabyte;
type StoredObject = {
  id: string;
  bucket_id: string;
  name: string;
  version: string;
  metadata: {
    size: number;
    mimetype: string;
    cacheControl: string;
    eTag: string;
    lastModified: string;
  };
};
type Bucket = {
  public: boolean;
  file_size_limit: number | null;
  allowed_mime_types: string[] | null;
};
type Upload = { bytes: Uint8Array; type: string; cacheControl: string };

/** The hosted service answers HTTP 400 for most errors, with the real status inside. */
function fail(status: number, error: string, message: string): never {
  // A duplicate, for example, goes out as HTTP 400 with `statusCode` '409' in its body.
  throw new HttpError([404, 413].includes(status) ? status : 400, {
    statusCode: String(status),
    error,
    message,
  });
}
const objectNotFound = () => fail(404, 'not_found', 'Object not found');

const malformed = (reason: string) => fail(400, 'Invalid request', reason);

/** The request's body, with these fields. */
async function read<Fields extends z.ZodRawShape>(c: Context, fields: Fields) {
  const body = await c.req
    .text()
    .then(parseShallowJson)
    .catch((error) => malformed(error.message));
  const result = z.object(fields).safeParse(body);
  return result.success ? result.data : malformed(z.prettifyError(result.error));
}
const names = z.array(z.string()).max(1000);
const count = z.int().nonnegative();

/**
 * Each part between slashes must be a real name, so `/a`, `a//b` and `a/../b` are refused. `\w`
 * covers ASCII only, so `é` is refused too.
 */
function safeName(name: string): string {
  const isSafe =
    name.split('/').every((part) => part && part !== '.' && part !== '..') &&
    /^[\w/!\-.*'() &$@=;:+,?]{1,1024}$/.test(name);
  return isSafe ? name : fail(400, 'InvalidKey', `Invalid key: ${name}`);
}

const location = (c: Context) => ({
  bucket: c.req.param('bucket') ?? '',
  name: safeName(c.req.param('name') ?? ''),
});

/** Files are stored under their random version, so that no name given by a client ever becomes a path on disk. */
export function storageRoutes(database: Database, access: Access, folder: string) {
  mkdirSync(folder, { recursive: true });
  const app = new Hono();
  const file = (version: string) => path(folder, version);
  // `force` lets a file that is already gone count as removed.
  const removeFiles = (rows: { version: string }[]) =>
    Promise.all(rows.map((row) => rm(file(row.version), { force: true })));

  // Runs a query with the caller's claims. Postgres code 42501, a missing privilege, becomes 403,
  // and 23505, a broken unique rule, becomes 409; other errors pass on unchanged.
  const as = (claims: Claims, query: Sql) =>
    database.as(claims, query, { 'storage.allow_delete_query': 'true' }).catch((error) => {
      if (error.code === '42501') fail(403, 'Unauthorized', error.message);
      if (error.code === '23505') fail(409, 'Duplicate', 'The resource already exists');
      throw error;
    });

  // Asks without the caller's claims, as `store` needs the bucket's limits whoever uploads.
  const findBucket = async (id: string): Promise<Bucket> =>
    (await database.run(sql`select * from storage.buckets where id = ${id}`))[0] ??
    fail(404, 'Bucket not found', 'Bucket not found');

  // Takes a file either as the whole body, with type and cache time in the headers, or as a part
  // of a form.
  async function readUpload(c: Context): Promise<Upload> {
    const type = c.req.header('content-type') ?? 'application/octet-stream';
    if (!type.startsWith('multipart/form-data')) {
      return {
        bytes: new Uint8Array(await c.req.arrayBuffer()),
        type,
        cacheControl: c.req.header('cache-control') ?? 'no-cache',
      };
    }
    const form = await c.req.formData().catch(() => malformed('The form is malformed'));
    // The first value that is not text is the file, whatever its field is called.
    const blob =
      [...form.values()].find((value) => typeof value !== 'string') ??
      malformed('No file in the request');
    // The form gives the cache time in seconds: '60' becomes `max-age=60`, a missing field 3600,
    // and text that is no number 0.
    return {
      bytes: new Uint8Array(await blob.arrayBuffer()),
      type: blob.type || 'application/octet-stream',
      cacheControl: `max-age=${Number.parseInt(String(form.get('cacheControl') ?? 3600), 10) || 0}`,
    };
  }

  async function store(
    claims: Claims,
    bucketId: string,
    name: string,
    upload: Upload,
    mode: 'insert' | 'upsert' | 'update',
  ) {
    const bucket = await findBucket(bucketId);
    // `text/plain;charset=utf-8` is checked and stored as `text/plain`.
    const [type = ''] = upload.type.split(';');
    const accepts = (pattern: string) =>
      pattern === type || (pattern.endsWith('/*') && type.startsWith(pattern.slice(0, -1)));
    // Only a null limit falls back to `largestFile`; a limit of 0 holds and admits only empty
    // files.
    if (upload.bytes.length > Number(bucket.file_size_limit ?? largestFile))
      fail(413, 'Payload too large', 'The object exceeded the maximum allowed size');
    if (bucket.allowed_mime_types && !bucket.allowed_mime_types.some(accepts))
      fail(415, 'invalid_mime_type', `mime type ${type} is not supported`);

    // The id serves a new row only. The version names the file on disk and is its ETag, so new
    // content brings a new tag.
    const [id, version] = [randomUUID(), randomUUID()];
    const metadata = {
      size: upload.bytes.length,
      mimetype: type,
      cacheControl: upload.cacheControl,
      eTag: `"${version}"`,
      lastModified: new Date(),
    };
    // Read before the change, because afterwards the row names the new version and the old file
    // could not be found.
    const old = await database.run(
      sql`select id, version from storage.objects where bucket_id = ${bucketId} and name = ${name}`,
    );
    // Shared by update and upsert. It leaves `id` out, so a replaced object keeps the one it had.
    const change = sql`version = ${version}, metadata = ${metadata}, updated_at = now(), owner = ${claims.sub}, owner_id = ${claims.sub}`;
    // The file comes before the row, so that no reader finds a row whose file is not there yet. If
    // the row is then refused, the catch below removes the file.
    await writeFile(file(version), upload.bytes);
    try {
      const changed = await as(
        claims,
        mode === 'update'
          ? sql`update storage.objects set ${change} where bucket_id = ${bucketId} and name = ${name} returning id`
          : sql`insert into storage.objects (id, bucket_id, name, version, metadata, owner, owner_id)
            values (${id}, ${bucketId}, ${name}, ${version}, ${metadata}, ${claims.sub}, ${claims.sub})
            ${raw(mode === 'upsert' ? `on conflict (bucket_id, name) do update set ${change.text}` : '')}`,
      );
      // An update that matches no row is no error in SQL. Throwing inside the `try` also removes
      // the file just written.
      if (mode === 'update' && !changed.length) objectNotFound();
    } catch (error) {
      await removeFiles([{ version }]);
      throw error;
    }
    // Reached only when the row names the new file. In `insert` mode a taken name has already
    // failed, so the existing file stays.
    await removeFiles(old);
    return { Key: `${bucketId}/${name}`, Id: old[0]?.id ?? id };
  }

  async function send(c: Context, object: StoredObject | undefined) {
    if (!object) return objectNotFound();
    // For `a/b.png`, an empty `download` saves as `b.png` and `download=c.png` as `c.png`; without
    // the parameter the header is left out.
    const download = c.req.query('download');
    return new Response(c.req.method === 'HEAD' ? null : await readFile(file(object.version)), {
      headers: {
        'content-type': object.metadata.mimetype,
        'content-length': String(object.metadata.size),
        'cache-control': object.metadata.cacheControl,
        etag: object.metadata.eTag,
        ...(download !== undefined && {
          'content-disposition': `attachment; filename*=UTF-8''${encodeURIComponent(download || object.name.replace(/.*\//, ''))}`,
        }),
      },
    });
  }

  const objectQuery = ({ bucket, name }: { bucket: string; name: string }) =>
    sql`select * from storage.objects where bucket_id = ${bucket} and name = ${name}`;
  // A row that is missing and one that the caller may not see both give undefined, and so the same
  // 404.
  const visible = async (c: Context): Promise<StoredObject | undefined> =>
    (await as(await access.caller(c), objectQuery(location(c))))[0];

  app.get('/object/public/:bucket/:name{.+}', async (c) => {
    const { bucket, name } = location(c);
    if (!(await findBucket(bucket)).public) fail(404, 'Bucket not found', 'Bucket not found');
    return send(c, (await database.run(objectQuery({ bucket, name })))[0]);
  });

  app.get('/object/sign/:bucket/:name{.+}', async (c) => {
    const { bucket, name } = location(c);
    const claims = await access
      .verify(c.req.query('token') ?? '')
      .catch((error) => fail(400, 'InvalidJWT', error.message));
    // A token opens one file: one signed for `a/x.png` does not open `a/y.png`, and a valid token
    // without this claim opens none.
    if (claims.url !== `${bucket}/${name}`) fail(400, 'InvalidSignature', 'Invalid signature');
    return send(c, (await database.run(objectQuery({ bucket, name })))[0]);
  });

  const signedUrl = async (bucket: string, name: string, seconds: number) =>
    `/object/sign/${bucket}/${name}?token=${await access.sign({ url: `${bucket}/${name}` }, seconds)}`;

  app.post('/object/sign/:bucket', async (c) => {
    const { expiresIn, paths } = await read(c, { expiresIn: count, paths: names });
    const bucket = c.req.param('bucket');
    // `sql` writes an array as JSON text, so the query unpacks it before comparing. Names that the
    // caller may not see are simply not found.
    const found = await as(
      await access.caller(c),
      sql`select name from storage.objects where bucket_id = ${bucket} and name = any(array(select jsonb_array_elements_text(${paths})))`,
    );
    // Answers once per path, in the order asked, so one missing file does not fail the rest.
    return c.json(
      await Promise.all(
        paths.map(async (name) =>
          found.some((row) => row.name === name)
            ? { path: name, error: null, signedURL: await signedUrl(bucket, name, expiresIn) }
            : {
                path: name,
                error: 'Either the object does not exist or you do not have access to it',
                signedURL: null,
              },
        ),
      ),
    );
  });

  app.post('/object/sign/:bucket/:name{.+}', async (c) => {
    const { expiresIn } = await read(c, { expiresIn: count });
    const object = (await visible(c)) ?? objectNotFound();
    return c.json({ signedURL: await signedUrl(object.bucket_id, object.name, expiresIn) });
  });

  app.post('/object/list/:bucket', async (c) => {
    const { prefix, limit, offset, search, sortBy } = await read(c, {
      prefix: z.string().max(1024).default(''),
      limit: count.default(100),
      offset: count.default(0),
      search: z.string().default(''),
      sortBy: z.object({ column: z.string(), order: z.string() }).partial().optional(),
    });
    // `/a/b/` and `a/b` both become `a/b/`; an empty prefix stays empty and lists the top of the
    // bucket.
    const folderName = prefix && `${prefix.replace(/^\/+|\/+$/g, '')}/`;
    // The column becomes an identifier in the query, so only these four pass; anything else sorts
    // by name.
    const column =
      ['name', 'updated_at', 'created_at', 'last_accessed_at'].find(
        (name) => name === sortBy?.column,
      ) ?? 'name';
    // In folder `a/`, the object `a/x.png` has the rest `x.png` and is listed as a file, while
    // `a/b/y.png` has `b/y.png` and is listed as the folder `b`, with a null id. `union` merges
    // the equal folder rows of several files into one. `substr` counts from 1, hence the added 1.
    return c.json(
      await as(
        await access.caller(c),
        sql`
      with entries as (
        select substr(name, ${folderName.length + 1}) as rest, o.* from storage.objects o
        where bucket_id = ${c.req.param('bucket')} and starts_with(name, ${folderName})
      ), listed as (
        select rest as name, id, updated_at, created_at, last_accessed_at, metadata from entries where position('/' in rest) = 0
        union select split_part(rest, '/', 1), null, null, null, null, null from entries where position('/' in rest) > 0
      )
      select * from listed where starts_with(lower(name), lower(${search}))
      order by ${ident(column)} ${raw(sortBy?.order === 'desc' ? 'desc' : 'asc')} limit ${limit} offset ${offset}`,
      ),
    );
  });

  app.delete('/object/:bucket', async (c) => {
    const { prefixes } = await read(c, { prefixes: names });
    // `returning *` gives the rows really deleted, so files that the caller may not delete stay on
    // disk.
    const removed = await as(
      await access.caller(c),
      sql`delete from storage.objects
      where bucket_id = ${c.req.param('bucket')} and name = any(array(select jsonb_array_elements_text(${prefixes}))) returning *`,
    );
    await removeFiles(removed);
    return c.json(removed);
  });

  app.post('/object/move', async (c) => {
    const {
      bucketId,
      sourceKey,
      destinationKey,
      destinationBucket = bucketId,
    } = await read(c, {
      bucketId: z.string(),
      sourceKey: z.string(),
      destinationKey: z.string(),
      destinationBucket: z.string().optional(),
    });
    // Only the row changes: the file lies under its version, which a move leaves alone. Without
    // `destinationBucket` the object stays in its bucket.
    const moved = await as(
      await access.caller(c),
      sql`update storage.objects set name = ${safeName(destinationKey)}, bucket_id = ${destinationBucket}
      where bucket_id = ${bucketId} and name = ${sourceKey} returning id`,
    );
    return moved.length ? c.json({ message: 'Successfully moved' }) : objectNotFound();
  });

  app.get('/object/info/:bucket/:name{.+}', async (c) => {
    const { metadata, ...object } = (await visible(c)) ?? objectNotFound();
    return c.json({
      ...object,
      size: metadata.size,
      content_type: metadata.mimetype,
      cache_control: metadata.cacheControl,
      etag: metadata.eTag,
      last_modified: metadata.lastModified,
    });
  });
  app.get('/object/authenticated/:bucket/:name{.+}', async (c) => send(c, await visible(c)));
  app.get('/object/:bucket/:name{.+}', async (c) => send(c, await visible(c)));
  // Must stay below the `sign`, `list` and `move` routes. Hono tries handlers in the order they
  // were added, and `/object/list/a` fits this pattern too, as a file `a` in a bucket `list`.
  app.on(['POST', 'PUT'], '/object/:bucket/:name{.+}', async (c) => {
    const { bucket, name } = location(c);
    // PUT needs an existing object and POST a free name, unless `x-upsert` lets it replace one.
    const mode =
      c.req.method === 'PUT' ? 'update' : c.req.header('x-upsert') === 'true' ? 'upsert' : 'insert';
    return c.json(await store(await access.caller(c), bucket, name, await readUpload(c), mode));
  });

  app.get('/bucket', async (c) =>
    c.json(await as(await access.caller(c), sql`select * from storage.buckets order by name`)),
  );
  app.get('/bucket/:id', async (c) =>
    c.json(
      (
        await as(
          await access.caller(c),
          sql`select * from storage.buckets where id = ${c.req.param('id')}`,
        )
      )[0] ?? fail(404, 'Bucket not found', 'Bucket not found'),
    ),
  );
  app.post('/bucket', async (c) => {
    const bucket = await read(c, {
      id: z.string(),
      name: z.string().optional(),
      public: z.boolean().optional(),
      file_size_limit: count.nullish(),
      allowed_mime_types: names.nullish(),
    });
    // `jsonb_to_record` turns the JSON list into a Postgres `text[]` and a missing field into
    // null, which `store` reads as the default size limit and any type.
    await as(
      await access.caller(c),
      sql`insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
      select ${bucket.id}, ${bucket.name ?? bucket.id}, ${bucket.public ?? false}, file_size_limit, allowed_mime_types
      from jsonb_to_record(${bucket}) as _(file_size_limit bigint, allowed_mime_types text[])`,
    );
    return c.json({ name: bucket.id });
  });
  app.delete('/bucket/:id', async (c) => {
    await as(
      await access.caller(c),
      sql`delete from storage.buckets where id = ${c.req.param('id')}`,
    );
    return c.json({ message: 'Successfully deleted' });
  });
  return app;
}
