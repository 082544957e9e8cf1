// How long the database works for each screen, with 10,000 rows in every growing table of one
// project among 100. The calls are those that the screens really make, under their row rules.
// `ALL=1` lists every screen; else the slowest, and all that are over the limit.
import { readFileSync } from 'node:fs';
import { readConfig } from '#/backend/config';
import { startBackend } from '#/backend/server';
import { folder, localSecret } from '#/backend/settings';
import { raw, sql } from '#/backend/sql';
import { type Bench, median } from '#/e2e/measure';
import { demoId } from '#/e2e/screens';
import { todayStr } from '#/i18n/days';
import { sum } from '#/i18n/numbers';
import { type Statement, startRealServer } from './realServer';
import { type Call, everyView, type View } from './screenCalls';

/** Milliseconds. WebAssembly is some times slower. */
const LIMIT = { embedded: 100, real: 40 };
/**
 * Milliseconds on the real server for a single call, while `LIMIT` holds for the sum of a screen's
 * calls.
 */
const CALL_LIMIT = 25;
/**
 * Odd, so that one run stands in the middle. The real server gets every statement equally often,
 * and its times are cut back into groups of this size.
 */
const ROUNDS = 5;
/**
 * Screens listed by rank; those over the embedded limit follow even beyond it.
 */
const LISTED = 12;

type Backend = Awaited<ReturnType<typeof startBackend>>;
/**
 * `embedded` is the middle run's time; `real` is filled in later, when the real server has
 * answered.
 */
type Timed = { statement: Statement; rows: number; embedded: number; real?: number };

/**
 * '/rest/v1/rpc/log_work' gives 'log_work'.
 */
const nameOf = ({ url }: Call) => new URL(url).pathname.replace(/.*\//, '');
/**
 * The person belongs to the key, because row rules can make the same call cost differently for
 * another one.
 */
const keyOf = (who: string, { key }: Call) => `${who} ${key}`;

/** Sends a call again, with the clock around its statement alone. One that the rules refuse has no time. */
async function timeCall(
  { database }: Backend,
  { key, url, ...request }: Call,
): Promise<Timed | undefined> {
  const runs: Timed[] = [];
  const { asRepeated } = database;
  // Stands in for the database's own method while this call is repeated, so HTTP stays outside the
  // clock. Calls must be timed one after another, since two at once would replace the same method.
  // A run is noted only after the statement has answered, so one that throws leaves none.
  database.asRepeated = async (claims, query, settings) => {
    const start = performance.now();
    const answer = await asRepeated.call(database, claims, query, settings);
    const embedded = performance.now() - start;
    runs.push({ statement: { claims, query }, rows: Number(Object(answer[0]).found), embedded });
    return Object(answer);
  };
  for (let i = 0; i < ROUNDS; i++) {
    const answer = await fetch(url, request);
    const said = await answer.text();
    // A 403 is a result here; any other failure stops the whole bench.
    if (!answer.ok && answer.status !== 403) throw new Error(`${key}: ${said}`);
  }
  database.asRepeated = asRepeated;
  // The median: of 5 sorted runs, index 5 >> 1 = 2 is the third. Without runs this is undefined.
  return runs.sort((a, b) => a.embedded - b.embedded)[runs.length >> 1];
}

/** The write that works most: it sums the plan anew. */
function loggingWork(views: View[], backend: Backend): View {
  const who = 'supervisor';
  // Borrows the headers of a call that the supervisor's walk recorded, so the write goes out as
  // that person.
  const { headers = {} } = views.find((view) => view.who === who)?.calls[0] ?? {};
  const body = JSON.stringify({
    p_id: 'bench',
    p_project: demoId('bungalow'),
    p_date: todayStr(),
    p_title: 'Brickwork',
    p_qty: 1,
    p_wbs_node_id: demoId('plan gf brickwork'),
  });
  const url = `${backend.url}/rest/v1/rpc/log_work`;
  return { name: 'Logging work', who, calls: [{ key: url, url, method: 'POST', headers, body }] };
}

/**
 * Finds the reading procedures, by their `get_` or `list_` prefix, that no recorded call has used,
 * so the report shows what the walk through the screens did not reach.
 */
async function unaskedProcedures({ database }: Backend, views: View[]) {
  const asked = new Set(views.flatMap(({ calls }) => calls.map(nameOf)));
  const reading = await database.run<{ name: string }>(
    sql`select proname as name from pg_proc where pronamespace = 'public'::regnamespace and proname ~ '^(get|list)_' order by 1`,
  );
  return reading.map(({ name }) => name).filter((name) => !asked.has(name));
}

export const bench: Bench = async (_open, browser) => {
  // Started first, so the real server can grow its data while the embedded one is being measured.
  const timeOnRealServer = startRealServer();
  const backend = await startBackend({ secret: localSecret(folder), seed: true });
  await backend.database.run(raw(readFileSync('supabase/speed/grow.sql', 'utf8')));
  // Gives the planner statistics of the grown tables; without them it would plan for sizes that no
  // longer hold.
  await backend.database.run(sql`analyze`);

  const views = await everyView(browser, backend.url);
  views.push(loggingWork(views, backend));
  const timed = new Map<string, Timed | undefined>();
  // A call that several visits share is timed once per person. `has` also finds refused calls,
  // whose stored value is undefined, and keeps them from being sent again.
  for (const { who, calls } of views)
    for (const call of calls)
      if (!timed.has(keyOf(who, call))) timed.set(keyOf(who, call), await timeCall(backend, call));
  const unasked = await unaskedProcedures(backend, views);
  await backend.close();

  const all = [...timed.values()].filter((one) => one !== undefined);
  // Each statement goes out `ROUNDS` times in a row, so 3 calls make 15 times, and `splice` takes
  // them off 5 by 5 in the same order.
  const real = await timeOnRealServer(all.flatMap((one) => Array(ROUNDS).fill(one.statement)));
  // Must be worked out before `splice` empties the list. A server that is absent or skips a time
  // gives another count, and its figures are then reported as not measured.
  const hasReal = real.length === all.length * ROUNDS;
  for (const one of all) one.real = median(real.splice(0, ROUNDS));

  const { max_rows } = readConfig('supabase').api;
  const results = views
    .map(({ name, who, calls }) => {
      const parts = calls
        .flatMap((call) => {
          const times = timed.get(keyOf(who, call));
          return times ? [{ ...times, name: nameOf(call) }] : [];
        })
        .sort((a, b) => b.embedded - a.embedded);
      const embedded = sum(parts.map((part) => part.embedded));
      return { name, who, parts, embedded, real: sum(parts.map((part) => part.real ?? 0)) };
    })
    .sort((a, b) => b.embedded - a.embedded);
  // The list is sorted slowest first, so the first visit of a name is the person for whom that
  // screen takes longest.
  const slowest = results.filter((one, i) => results.findIndex((x) => x.name === one.name) === i);
  const over = (server: 'embedded' | 'real') =>
    [...new Set(results.filter((one) => one[server] > LIMIT[server]).map(({ name }) => name))].join(
      ', ',
    );
  const slowCalls = results
    .flatMap(({ parts }) => parts)
    .filter(({ real = 0 }) => real > CALL_LIMIT)
    .map(({ name }) => name);
  // An answer of exactly `max_rows` rows counts as well, since it can't be told from one that was
  // cut.
  const cut = results.flatMap(({ parts }) => parts.filter(({ rows }) => rows >= max_rows));

  return [
    {
      name: 'Large site: screens, tabs and folds',
      figure: `${slowest.length}, in ${results.length} visits with ${all.length} different calls`,
    },
    {
      name: `Over ${LIMIT.embedded} ms, embedded (WebAssembly)`,
      figure: over('embedded') || 'none',
    },
    {
      name: `Over ${LIMIT.real} ms, real PostgreSQL`,
      figure: hasReal ? over('real') || 'none' : 'not measured',
    },
    {
      name: `Calls over ${CALL_LIMIT} ms there`,
      figure: hasReal ? [...new Set(slowCalls)].join(', ') || 'none' : 'not measured',
    },
    {
      name: "Answers cut at the API's last row",
      figure: [...new Set(cut.map(({ name }) => name))].join(', ') || 'none',
    },
    { name: 'Procedures that need another tap, not timed', figure: unasked.join(', ') || 'none' },
    ...slowest
      .filter(({ embedded }, i) => process.env.ALL || i < LISTED || embedded > LIMIT.embedded)
      .map(({ name, who, parts, embedded, real }) => ({
        name: `  ${name} as ${who}`,
        figure: [
          `${embedded.toFixed(0)} ms embedded`,
          hasReal && `${real.toFixed(0)} ms real`,
          `${parts.length} calls (${parts
            .slice(0, 3)
            .map((part) => `${part.name} ${(part.real || part.embedded).toFixed(0)}`)
            .join(', ')})`,
        ]
          .filter(Boolean)
          .join(', '),
      })),
  ];
};
