import { createHash } from 'node:crypto';
import { readdirSync } from 'node:fs';
import { resolve } from 'node:path';

/**
 * How routes are opened with the demo data, by their pattern: at which `path` where the pattern alone
 * doesn't do, and `as` whom where that isn't the builder (null: signed out).
 */
export type Samples = Record<string, { path?: string; as?: string | null }>;

/** The id of a row that the demo data makes under this name. */
export const demoId = (name: string): string =>
  createHash('md5')
    .update(`demo ${name}`)
    .digest('hex')
    .replace(/(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');

/** Every screen of the app, for the pictures and the tests that open them all. */
export async function allScreens() {
  const samples: Samples = {};
  for (const file of readdirSync('e2e/samples')) {
    Object.assign(samples, (await import(resolve('e2e/samples', file))).samples);
  }
  return readdirSync('routes', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.tsx') && !/_layout|\+/.test(file))
    .sort()
    .map((file) => {
      const route = `/${file.replace('(tabs)/', '').replace(/\/?(index)?\.tsx$/, '')}`;
      const inBungalow = route.replace('/project/[id]', `/project/${demoId('bungalow')}`);
      const { path = inBungalow, as = 'builder' } = samples[route] ?? {};
      if (path.includes('[')) throw new Error(`${route} needs an address in e2e/samples/`);
      return { route, path, as };
    });
}
