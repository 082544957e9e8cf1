import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { join as path } from 'node:path';
import { PGlite } from '@electric-sql/pglite';
import { btree_gist } from '@electric-sql/pglite/contrib/btree_gist';
import { citext } from '@electric-sql/pglite/contrib/citext';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import { unaccent } from '@electric-sql/pglite/contrib/unaccent';
import { uuid_ossp } from '@electric-sql/pglite/contrib/uuid_ossp';
import { ident, join, PgError, raw, type Sql, sql } from './sql.ts';

export type Claims = { role: string; sub?: string; [claim: string]: unknown };
export type Row = Record<string, any>;

const extensions = { btree_gist, citext, pg_trgm, pgcrypto, unaccent, uuid_ossp };
const sqlFile = (name: string) => readFileSync(path(import.meta.dirname, 'sql', name), 'utf8');

export class Database {
  private listeners: [channel: string, callback: () => void][] = [];
  private replacing: Promise<void> | undefined;

  private constructor(
    private pg: PGlite,
    private readonly folder?: string,
  ) {}

  /** Opens the database in `folder`, or a new one in memory. */
  static async open(folder?: string, options: { legacyGrants?: boolean } = {}): Promise<Database> {
    if (folder) lock(folder);
    const isNew = !folder || !existsSync(path(folder, 'PG_VERSION'));
    const pg = await connect(folder, 'supabase_admin', isNew ? await readTemplate() : undefined);
    if (isNew && options.legacyGrants) await pg.exec(sqlFile('legacy-grants.sql'));
    return new Database(pg, folder);
  }

  /** Runs statements as ONE transaction with a client's role, and answers the last one's rows. */
  async as(claims: Claims, query: Sql, settings: Record<string, string> = {}): Promise<Row[]> {
    const locals = Object.entries({
      'request.jwt.claims': JSON.stringify(claims),
      ...settings,
    }).map(([name, value]) => sql`set local ${ident(name)} = ${value};`);
    return this.run(sql`${join(locals, ' ')} set local role ${ident(claims.role)}; ${query}`);
  }

  /** Runs statements as ONE transaction with the server's own superuser, and answers the last one's rows. */
  async run(query: Sql): Promise<Row[]> {
    // Postgres would take a zero byte for the end of the text, and drop what follows it.
    if (query.text.includes('\0'))
      throw new PgError('22021', 'invalid byte sequence for encoding "UTF8": 0x00');
    await this.replacing;
    // Postgres treats statements that arrive together as one transaction. The marker proves that the
    // last one was reached: after a stack overflow the embedded Postgres answers with silence.
    const results = await this.pg.exec(`${query.text}; select 1 as reached_end`);
    if (results.at(-1)?.fields[0]?.name === 'reached_end')
      return (results.at(-2)?.rows ?? []) as Row[];
    this.replacing ??= this.replace().finally(() => (this.replacing = undefined));
    await this.replacing;
    throw new PgError('54001', 'stack depth limit exceeded');
  }

  async migrate(folder: string): Promise<string[]> {
    const done = await this.run(sql`select version from supabase_migrations.schema_migrations`);
    const fresh = readdirSync(folder)
      .filter(
        (file) =>
          /^\d+_.*\.sql$/.test(file) && !done.some((row) => file.startsWith(`${row.version}_`)),
      )
      .sort();
    for (const file of fresh) {
      const script = readFileSync(path(folder, file), 'utf8');
      const [, version, name] = /^(\d+)_(.*)\.sql$/.exec(file)!;
      // As on a hosted project, migrations run as `postgres`, which is no superuser.
      await this.run(
        sql`set local role postgres; ${raw(script)}
        ; set local role postgres;
        insert into supabase_migrations.schema_migrations (version, name) values (${version}, ${name})`,
      ).catch((cause) => {
        throw new Error(`Migration ${file}: ${cause.message}`, { cause });
      });
    }
    return fresh;
  }

  async seed(file: string) {
    if (existsSync(file))
      await this.run(raw(`set local role postgres; ${readFileSync(file, 'utf8')}`));
  }

  async listen(channel: string, callback: () => void) {
    this.listeners.push([channel, callback]);
    await this.pg.listen(channel, callback);
  }

  async close() {
    await this.pg.close();
    if (this.folder) rmSync(lockFile(this.folder), { force: true });
  }

  private async replace() {
    if (!this.folder) {
      console.error(
        'The in-memory database broke on a query that calls itself too deeply. Restart the backend.',
      );
      return;
    }
    this.pg = await connect(this.folder, 'supabase_admin');
    for (const [channel, callback] of this.listeners) await this.pg.listen(channel, callback);
  }
}

async function connect(
  folder: string | undefined,
  username: string,
  loadDataDir?: Blob,
): Promise<PGlite> {
  const pg = await PGlite.create({
    dataDir: folder ?? 'memory://',
    username,
    extensions,
    loadDataDir,
  });
  await pg.exec('set search_path = "$user", public, extensions');
  return pg;
}

/** Making a new cluster takes seconds, so one is made once and copied ever after. */
async function readTemplate(): Promise<Blob> {
  const root = path(import.meta.dirname, '..');
  const madeFrom = sqlFile('platform.sql') + readFileSync(path(root, 'package.json'), 'utf8');
  const cache = path(root, 'node_modules', '.cache', 'local-supabase');
  const file = path(
    cache,
    `${createHash('sha256').update(madeFrom).digest('hex').slice(0, 16)}.tar`,
  );
  if (!existsSync(file)) {
    const pg = await connect(undefined, 'postgres');
    // A new cluster's first superuser is called `postgres` and can't be demoted. So it is renamed, and
    // a plain role takes the name, as on a hosted project.
    await pg.exec(`
      create role supabase_admin superuser login; set session authorization supabase_admin;
      alter role postgres rename to first_superuser;
      create role postgres login createrole createdb bypassrls`);
    await pg.exec(sqlFile('platform.sql'));
    const dump = await pg.dumpDataDir('none');
    await pg.close();
    mkdirSync(cache, { recursive: true });
    writeFileSync(`${file}.${process.pid}`, Buffer.from(await dump.arrayBuffer()));
    renameSync(`${file}.${process.pid}`, file);
  }
  return new Blob([readFileSync(file)]);
}

const lockFile = (folder: string) => `${folder}.lock`;

/** Two processes on one data folder would destroy it. */
function lock(folder: string) {
  mkdirSync(folder, { recursive: true });
  const file = lockFile(folder);
  const owner = existsSync(file) ? Number(readFileSync(file, 'utf8')) : 0;
  if (owner && owner !== process.pid && isRunning(owner)) {
    throw new Error(
      `Another backend (process ${owner}) uses ${folder}. Stop it first. If that process is something else, delete ${file}.`,
    );
  }
  rmSync(file, { force: true });
  writeFileSync(file, String(process.pid), { flag: 'wx' });
}

function isRunning(pid: number) {
  try {
    return process.kill(pid, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM';
  }
}
