import { randomUUID } from 'node:crypto';
import { rmSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'esbuild';

/**
 * Runs a TypeScript file as one bundle. Loading each source and package through a loader such as tsx
 * would double the time that the backend takes to start.
 * @param {string} file
 */
export async function run(file) {
  const outfile = resolve('node_modules/.cache/backend', `${randomUUID()}.mjs`);
  await build({
    entryPoints: [file],
    outfile,
    bundle: true,
    packages: 'external',
    platform: 'node',
    format: 'esm',
    sourcemap: 'inline',
    logLevel: 'error',
  });
  process.setSourceMapsEnabled(true);
  await import(pathToFileURL(outfile).href).finally(() => rmSync(outfile));
}
