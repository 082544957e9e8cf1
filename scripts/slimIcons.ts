// Cuts the icon font of a web build down to the symbols that its code names: from 324 kB to some 20.
// A name that is put together at run time isn't found: write icon names whole.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import subsetFont from 'subset-font';
import symbols from '../node_modules/expo-symbols/src/android/symbols.json' with { type: 'json' };

const scripts = readdirSync('dist/_expo', { recursive: true, encoding: 'utf8' })
  .filter((file) => file.endsWith('.js'))
  .map((file) => readFileSync(`dist/_expo/${file}`, 'utf8'));
const words = new Set(
  scripts.flatMap((code) => code.match(/(?<=["'`])[a-z0-9_]+(?=["'`])/g) ?? []),
);
const used = Object.entries(symbols).filter(([name]) => words.has(name));

const file = 'dist/fonts/material-symbols.woff2';
const font = readFileSync(file);
// The letters spell the names, which the font's ligatures turn into the symbols.
const letters = 'abcdefghijklmnopqrstuvwxyz0123456789_';
const glyphs = letters + String.fromCodePoint(...used.map(([, code]) => code));
const slim = await subsetFont(font, glyphs, { targetFormat: 'woff2', noLayoutClosure: true });
writeFileSync(file, slim);
console.log(`Icons: ${used.length} symbols, ${Math.round(slim.length / 1000)} kB`);
