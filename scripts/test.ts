// Everything that proves the app, in the order in which a fault is cheapest to find: types and lint,
// units and backend beside the bundles, then journeys in a browser. Ends with the number of tests.
//
//   npm test -- everything     also makes the release bundle, and tries the SQL and its tests on a real PostgreSQL
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';

type Step = [title: string, command: string];

const env = { ...process.env, EXPO_NO_TELEMETRY: '1' };
const failedSteps: string[] = [];

/** What a step prints beside others is held back until it ends. */
async function run([title, command]: Step, alone: boolean): Promise<void> {
  const start = Date.now();
  console.log(`— ${title} …`);
  const child = spawn(command, { shell: true, stdio: alone ? 'inherit' : 'pipe', env });
  const printed: Buffer[] = [];
  for (const stream of [child.stdout, child.stderr]) {
    stream?.on('data', (chunk) => printed.push(chunk));
  }
  const [status] = await once(child, 'close');
  if (status !== 0) failedSteps.push(title);
  const seconds = ((Date.now() - start) / 1000).toFixed(1);
  const outcome = status === 0 ? 'ok' : 'FAILED';
  console.log(`${Buffer.concat(printed)}— ${title}: ${outcome}, ${seconds} s\n`);
}

/** Runs lanes of steps side by side. After a failure no step begins: it would only repeat it. */
const stage = (...lanes: Step[][]) =>
  Promise.all(
    lanes.map(async (lane) => {
      for (const step of lane) if (failedSteps.length === 0) await run(step, lanes.length === 1);
    }),
  );

rmSync('test-results', { recursive: true, force: true });
mkdirSync('test-results');

const reportTo = (file: string) =>
  `--reporter=default --reporter=json --outputFile=test-results/${file}.json`;
const deployment: Step[] = [
  ['SQL on PostgreSQL', 'bash backend/check-sql.sh'],
  ['backend on PostgreSQL', 'bash backend/check-real.sh'],
  ['Android release bundle', 'expo export --platform android --output-dir dist-android'],
];

await stage(
  [
    ['types', 'expo customize tsconfig.json && tsc --noEmit'],
    ['types on a phone', 'tsc --noEmit -p tsconfig.phone.json'],
  ],
  [['lint', 'biome check .']],
);
await stage(
  [['units and backend', `vitest run ${reportTo('units')}`]],
  [
    ['web build', 'tsx e2e/stand.ts build'],
    ['Android', `npm run -s phone -- ${reportTo('phone')}`],
    ...(process.argv.includes('everything') ? deployment : []),
  ],
);
await stage([['journeys', 'playwright test']]);

const read = (file: string) => {
  try {
    return JSON.parse(readFileSync(`test-results/${file}.json`, 'utf8'));
  } catch {
    return undefined;
  }
};
const suites = [read('units'), read('phone')];
const total = (count: string): number =>
  suites.reduce((sum, suite) => sum + (suite?.[count] ?? 0), 0);
const journeys = read('journeys')?.stats;
const passed = total('numPassedTests') + (journeys?.expected ?? 0) + (journeys?.flaky ?? 0);
const failed = total('numFailedTests') + (journeys?.unexpected ?? 0);
if (failedSteps.length > 0) console.log(`Stopped at: ${failedSteps.join(', ')}`);
console.log(`${passed} passed, ${failed || failedSteps.length} failed`);
process.exitCode = failedSteps.length > 0 ? 1 : 0;
