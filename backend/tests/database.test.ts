import { existsSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { Database } from '../database.ts';
import { sql } from '../sql.ts';

test('a data folder: locked, reopened, and usable after a query that calls itself without end', async () => {
  const folder = join(mkdtempSync(join(tmpdir(), 'database-')), 'data');
  writeFileSync(`${folder}.lock`, '1');
  await expect(Database.open(folder)).rejects.toThrow('Another backend (process 1)');
  writeFileSync(`${folder}.lock`, '999999999');
  const database = await Database.open(folder);
  await database.run(sql`create table kept (n int); insert into kept values (1);
    create function endless(n int) returns int language plpgsql as $$ begin return endless(n + 1); end $$`);
  await expect(
    database.run(sql`insert into kept values (2); select endless(1)`),
  ).rejects.toMatchObject({ code: '54001' });
  expect(await database.run(sql`select n from kept`)).toEqual([{ n: 1 }]);
  await database.close();
  expect(existsSync(`${folder}.lock`)).toBe(false);
});

test('migrations: applied once; a mistake is shown by its line, a change of what has run is refused', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'migrations-'));
  const write = (file: string, script: string) => writeFileSync(join(folder, file), script);
  const database = await Database.open();
  write('1_first.sql', 'create table public.kept (n int);');
  await database.migrate(folder);
  write('2_second.sql', 'insert into public.kept values (1);\n\nselect nonsense;');
  await expect(database.migrate(folder)).rejects.toThrow(
    /2_second.sql:3: column "nonsense" does not exist/,
  );
  write('2_second.sql', 'insert into public.kept values (2);');
  await database.migrate(folder);
  await database.migrate(folder);
  expect(await database.run(sql`select n from public.kept`)).toEqual([{ n: 2 }]);
  write('1_first.sql', 'create table public.kept (n bigint);');
  await expect(database.migrate(folder)).rejects.toThrow(/1_first.sql has changed.*npm run reset/);
  await database.close();
});
