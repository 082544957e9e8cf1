import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmdirSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { basename, join as path } from 'node:path';
import { PGlite, types } from '@electric-sql/pglite';
import { btree_gist } from '@electric-sql/pglite/contrib/btree_gist';
import { citext } from '@electric-sql/pglite/contrib/citext';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import { unaccent } from '@electric-sql/pglite/contrib/unaccent';
import { uuid_ossp } from '@electric-sql/pglite/contrib/uuid_ossp';
import { lock, unlock } from './lock.ts';
import { Plans } from './plans.ts';
import { join, PgError, raw, type Sql, sql } from './sql.ts';

export type Claims = { role: string; sub?: string; [claim: string]: unknown };

/** What the backend asks of PostgreSQL, whether embedded or a real server. */
export type Engine = {
  exec(text: string): Promise<{ fields: { name: string }[]; rows: unknown[] }[]>;
  listen(channel: string, callback: () => void): Promise<unknown>;
  close(): Promise<void>;
};

const extensions = { btree_gist, citext, pg_trgm, pgcrypto, unaccent, uuid_ossp };
/** What a new Supabase project has before the first migration. */
const platform = 'backend/sql/platform.sql';

export class Database {
  private listeners: [channel: string, callback: () => void][] = [];
  private replacing: Promise<void> | undefined;
  private plans = new Plans();

  private constructor(
    private pg: Engine,
    private readonly folder?: string,
  ) {}

  /** Opens the database in `folder`, or a new one in memory. */
  static async open(folder?: string, options: { legacyGrants?: boolean } = {}): Promise<Database> {
    if (folder) lock(folder);
    const isNew = !folder || !existsSync(path(folder, 'PG_VERSION'));
    if (folder && isNew) await makeCluster(folder);
    const template = folder ? undefined : await readTemplate();
    const pg = await connect(folder, 'supabase_admin', template);
    if (isNew && options.legacyGrants)
      await pg.exec(readFileSync('backend/sql/legacy-grants.sql', 'utf8'));
    return new Database(pg, folder);
  }

  static on(engine: Engine): Database {
    return new Database(engine);
  }

  /** Runs statements as ONE transaction with a client's role, and answers the last one's rows. */
  // biome-ignore lint/suspicious/noExplicitAny: a query's columns are known to its caller alone
  async as<Row = any>(
    claims: Claims,
    query: Sql,
    settings: Record<string, string> = {},
  ): Promise<Row[]> {
    const locals = Object.entries({
      'request.jwt.claims': JSON.stringify(claims),
      ...settings,
      role: claims.role,
    }).map(([name, value]) => sql`set_config(${name}, ${value}, true)`);
    return this.run(sql`select ${join(locals)}; ${query}`);
  }

  /** The same for a single statement that may come again. */
  // biome-ignore lint/suspicious/noExplicitAny: a query's columns are known to its caller alone
  asRepeated<Row = any>(claims: Claims, query: Sql, settings?: Record<string, string>) {
    return this.plans.run(query, (statement) => this.as<Row>(claims, statement, settings));
  }

  /** Runs statements as ONE transaction with the server's own superuser, and answers the last one's rows. */
  // biome-ignore lint/suspicious/noExplicitAny: a query's columns are known to its caller alone
  async run<Row = any>(query: Sql): Promise<Row[]> {
    // Postgres would take a zero byte for the end of the text, and drop what follows it.
    if (query.text.includes('\0'))
      throw new PgError('22021', 'invalid byte sequence for encoding "UTF8": 0x00');
    await this.replacing;
    // Postgres treats statements that arrive together as one transaction. The marker proves that the
    // last one was reached: after a stack overflow the embedded Postgres answers with silence.
    const results = await this.pg.exec(`${query.text}; select 1 as reached_end`);
    if (results.at(-1)?.fields[0]?.name === 'reached_end')
      return (results.at(-2)?.rows ?? []) as Row[];
    this.replacing ??= this.replace().finally(() => {
      this.replacing = undefined;
    });
    await this.replacing;
    throw new PgError('54001', 'stack depth limit exceeded');
  }

  /** Applies the migrations that are new. What has run may not change any more. */
  async migrate(folder: string) {
    const done = await this.run<{ script: string }>(
      sql`select statements[1] as script from supabase_migrations.schema_migrations order by version`,
    );
    const names = readdirSync(folder).filter((name) => /^\d+_.*\.sql$/.test(name));
    const files = [platform, ...names.sort().map((name) => path(folder, name))];
    for (const [i, file] of files.entries()) {
      const script = readFileSync(file, 'utf8');
      const earlier = done[i];
      if (!earlier) await this.apply(file, script);
      else if (earlier.script !== script) throw outdated(file);
    }
    if (done.length > files.length) throw outdated(folder);
  }

  /** Fills the data from the files of a project's `seeds`, in their order and each once. */
  async seed(folder: string) {
    const done = await this.run(sql`select path, hash from supabase_migrations.seed_files`);
    for (const name of existsSync(folder) ? readdirSync(folder).sort() : []) {
      const file = path(folder, name);
      const script = readFileSync(file, 'utf8');
      const hash = createHash('sha256').update(script).digest('hex');
      const seeded = done.find((one) => one.path === file);
      if (!seeded) {
        await this.script(
          file,
          script,
          sql`discard temp; reset role; insert into supabase_migrations.seed_files values (${file}, ${hash})`,
        );
      } else if (seeded.hash !== hash) {
        console.log(`${file} has changed. "npm run reset" starts anew with its data.`);
      }
    }
  }

  private apply(file: string, script: string) {
    const [version, name] = basename(file, '.sql').split(/_(.*)/);
    return this.script(
      file,
      script,
      sql`set local role postgres; insert into supabase_migrations.schema_migrations (version, name, statements)
        values (${version}, ${name}, array[${script}])`,
    );
  }

  /** Runs a file and a last statement together. As on a hosted project it has no superuser's rights. */
  private script(file: string, script: string, last: Sql) {
    const start = 'set local role postgres; ';
    return this.run(sql`${raw(start + script)}\n; ${last}`).catch((cause) => {
      const line = script.slice(0, cause.position - start.length).split('\n').length;
      throw new Error(`${file}${cause.position ? `:${line}` : ''}: ${cause.message}`, { cause });
    });
  }

  async listen(channel: string, callback: () => void) {
    this.listeners.push([channel, callback]);
    await this.pg.listen(channel, callback);
  }

  async close() {
    await this.pg.close();
    if (this.folder) unlock(this.folder);
  }

  private async replace() {
    if (!this.folder) {
      console.error(
        'The in-memory database broke on a query that calls itself too deeply. Restart the backend.',
      );
      return;
    }
    this.pg = await connect(this.folder, 'supabase_admin');
    this.plans = new Plans();
    for (const [channel, callback] of this.listeners) await this.pg.listen(channel, callback);
  }
}

const outdated = (file: string) =>
  new Error(
    `${file} has changed since the local data was made. Start anew with "npm run reset" (this deletes the data).`,
  );

/** The number that Postgres gives to the type text[]. */
const textArray = 1009;

async function connect(
  folder: string | undefined,
  username: string,
  loadDataDir?: Blob,
): Promise<PGlite> {
  const dataDir = folder ?? 'memory://';
  const pg = await PGlite.create({ dataDir, username, extensions, loadDataDir });
  await pg.exec('set search_path = "$user", public, extensions');
  // This list is copied for each answer: with all array types a call would take a tenth longer.
  const needed = (type: string) => type in types.parsers || Number(type) === textArray;
  pg.parsers = Object.fromEntries(Object.entries(pg.parsers).filter(([type]) => needed(type)));
  return pg;
}

/** The folder comes into place when it is whole: after a kill the next start begins anew. */
async function makeCluster(folder: string): Promise<void> {
  const half = `${folder}.new`;
  rmSync(half, { recursive: true, force: true });
  const pg = await connect(half, 'supabase_admin', await readTemplate());
  await pg.close();
  rmdirSync(folder);
  renameSync(half, folder);
}

/** Making a new cluster takes seconds, so one is made once and copied ever after. */
async function readTemplate(): Promise<Blob> {
  const madeFrom = createHash('sha256');
  for (const file of [
    platform,
    'backend/database.ts',
    'node_modules/@electric-sql/pglite/package.json',
  ])
    madeFrom.update(readFileSync(file));
  const cache = 'node_modules/.cache/backend';
  const file = path(cache, `${madeFrom.digest('hex').slice(0, 16)}.tar`);
  if (!existsSync(file)) {
    const pg = await connect(undefined, 'postgres');
    // A new cluster's first superuser is called `postgres` and can't be demoted. So it is renamed, and
    // a plain role takes the name, as on a hosted project.
    await pg.exec(`
      create role supabase_admin superuser login; set session authorization supabase_admin;
      alter role postgres rename to first_superuser;
      create role postgres login createrole createdb bypassrls`);
    const script = readFileSync(platform, 'utf8');
    await pg.exec(script);
    await pg.query(
      `insert into supabase_migrations.schema_migrations values ('0', array[$1], 'platform')`,
      [script],
    );
    const dump = await pg.dumpDataDir('none');
    await pg.close();
    mkdirSync(cache, { recursive: true });
    writeFileSync(`${file}.${process.pid}`, Buffer.from(await dump.arrayBuffer()));
    renameSync(`${file}.${process.pid}`, file);
  }
  return new Blob([readFileSync(file)]);
}
