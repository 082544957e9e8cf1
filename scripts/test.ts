// Everything that proves the app, in the order in which a fault is cheapest to find: types, lint,
// units and backend, the Android bundle, then journeys in a browser. Ends with the number of tests.
//
//   npm test -- everything     also makes the release bundle, and checks the SQL on a real PostgreSQL
import { spawnSync } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';

const env = { ...process.env, EXPO_NO_TELEMETRY: '1' };

function run(title: string, command: string): boolean {
  const start = Date.now();
  console.log(`\n— ${title}`);
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit', env });
  console.log(
    `— ${title}: ${status === 0 ? 'ok' : 'FAILED'}, ${((Date.now() - start) / 1000).toFixed(1)} s`,
  );
  return status === 0;
}

rmSync('test-results', { recursive: true, force: true });
mkdirSync('test-results');

const deployment: [string, string][] = [
  ['SQL on PostgreSQL', 'bash backend/check-sql.sh'],
  ['Android release bundle', 'expo export --platform android --output-dir dist-android'],
];
const steps: [string, string][] = [
  ['types', 'expo customize tsconfig.json && tsc --noEmit'],
  ['types on a phone', 'tsc --noEmit -p tsconfig.phone.json'],
  ['lint', 'biome check .'],
  [
    'units and backend',
    'vitest run --reporter=default --reporter=json --outputFile=test-results/units.json',
  ],
  [
    'Android',
    'npm run -s phone -- --reporter=default --reporter=json --outputFile=test-results/phone.json',
  ],
  ...(process.argv.includes('everything') ? deployment : []),
  ['web build', 'tsx e2e/stand.ts build'],
  ['journeys', 'playwright test'],
];
// The first step that fails ends the run: what follows would only repeat it.
const failedStep = steps.find(([title, command]) => !run(title, command));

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
if (failedStep) console.log(`\nStopped at: ${failedStep[0]}`);
console.log(`${passed} passed, ${failed || (failedStep ? 1 : 0)} failed`);
process.exit(failedStep ? 1 : 0);
