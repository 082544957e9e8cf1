import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const installed = (file: string) => readFileSync(`node_modules/leaflet/dist/${file}`, 'utf8');

// The bundler would run the library in the app, but the map page needs its text.
test('leaflet.json is the installed map library (after an update: vitest run leaflet -u)', async () => {
  const library = { script: installed('leaflet.js'), style: installed('leaflet.css') };
  await expect(`${JSON.stringify(library, null, 2)}\n`).toMatchFileSnapshot('leaflet.json');
});
