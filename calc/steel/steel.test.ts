/*
 * Checks the whole path from typed form values to bars, weights and exported text, mostly against
 * worked numbers at the default settings. `scheduleOf` runs a template as a screen would and feeds
 * both the template table and the export tests. The settings tests write to the phone's store,
 * which they share, so they clear it after each case. A change to a default field value, a rule or
 * a setting will show up here as changed numbers.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { store } from '#/platform/store';
import { bbsToCsv, bbsToHtml } from './report';
import { stirrupCount } from './rules';
import { summarize } from './schedule';
import { DEFAULT_SETTINGS, loadSettings, resetSettings, saveSettings } from './settings';
import { SHAPES, shapeCuttingLength } from './shapes';
import { TEMPLATE_BY_KEY } from './templates/registry';
import { defaultsOf, valuesOf } from './templates/template';

/**
 * Fills in a template's form with its defaults, lays `typed` over them and returns the summary.
 */
function scheduleOf(key: string, typed: Record<string, string> = {}) {
  const template = TEMPLATE_BY_KEY.get(key);
  if (!template) throw new Error(`No template ${key}`);
  // `typed` is spread last so that it wins, and an empty string counts as typed: it clears the
  // field and does not bring the default back.
  const values = valuesOf(template, { ...defaultsOf(template), ...typed });
  return summarize(template.generate(values, DEFAULT_SETTINGS));
}

// biome-ignore format: a table
test.each<[string, Record<string, string>, string, number]>([
  ['footing-type1', {}, 'BX 10×1400 Ø12, BY 10×1400 Ø12', 24.85],
  ['footing-type2', {}, 'BX 10×1400 Ø12, BY 10×1400 Ø12, TX 10×1400 Ø12, TY 10×1400 Ø12, D 4×1118 Ø16', 56.75],
  ['column-rect', {}, 'C1 4×3800 Ø16, C-tie 21×1282 Ø8', 34.6],
  ['column-circular', {}, 'C1 6×3800 Ø16, C-ring 21×1405 Ø8', 47.61],
  ['column-ring', {}, 'Tie 1×1282 Ø8', 0.51],
  ['beam-simple', {}, 'B-bot 3×4410 Ø16, B-top 2×4410 Ø12, St 27×1262 Ø8', 42.14],
  ['beam-bentup', {}, 'B-bot 2×4410 Ø16, B-bent 1×4746 Ø16, B-top 2×4410 Ø12, St 27×1262 Ø8', 42.67],
  ['beam-ring', {}, 'St 1×1262 Ø8', 0.5],
  ['slab-oneway', {}, 'M 40×2960 Ø10, D 20×4960 Ø8', 112.08],
  ['slab-twoway', {}, 'MX 32×3960 Ø10, MY 32×3960 Ø10', 156.17],
  ['slab-twoway', { Ly: '3', diaY: '8', spacingY: '200' }, 'MX 24×3960 Ø10, MY 20×2960 Ø8', 81.91],
  ['footing-type1', { n: '3' }, 'BX 30×1400 Ø12, BY 30×1400 Ø12', 74.54],
  ['footing-type1', { n: '', W: '0.05' }, 'BX 0×1400 Ø12, BY 10×0 Ø12', 0],
  ['column-ring', { nos: '' }, 'Tie 1×1282 Ø8', 0.51],
  ['column-rect', { b: '', D: '' }, 'C1 4×3800 Ø16, C-tie 21×0 Ø8', 23.98],
  ['beam-bentup', { nBentUp: '0' }, 'B-bot 3×4410 Ø16, B-top 2×4410 Ø12, St 27×1262 Ø8', 42.14],
  ['beam-bentup', { nBentUp: '3' }, 'B-bent 3×4746 Ø16, B-top 2×4410 Ø12, St 27×1262 Ø8', 43.73],
])('%s with %o', (key, typed, bars, kg) => {
  // Each case lists its bars as mark, count × cutting length and diameter, in the template's own
  // order. Among them are blank and zero fields: a footing with no count gives 0 bars, and a
  // column tie with no section is cut at 0 mm, so that its negative length takes nothing off the
  // main bars' 23.98 kg.
  const { rows, totalWeightKg } = scheduleOf(key, typed);
  // Rounded for reading only: the ring's 1405.31 mm appears as 1405, while the weight below it
  // comes from the unrounded length.
  const cut = rows.map((row) => `${row.barMark} ${row.numBars}×${Math.round(row.cuttingLengthMm)} Ø${row.diaMm}`);
  expect(cut.join(', ')).toBe(bars);
  // Two digits here mean a difference of less than 0.005 kg.
  expect(totalWeightKg).toBeCloseTo(kg, 2);
});

// 1400 / 150 is 9.33, so nine whole spaces and ten bars. 4.02 * 1000 can fall a hair short of
// 4020, and without `exact` the floor would then lose a bar. A run of 0 still takes one bar, a
// negative run none, and a spacing of 0 gives none instead of dividing by it.
test.each([
  [1400, 150, 10],
  [3000, 150, 21],
  [4.02 * 1000, 201, 21],
  [0, 150, 1],
  [-500, 100, 0],
  [1000, 0, 0],
])('a run of %d at %d takes %d bars', (run, spacing, bars) => {
  expect(stirrupCount(run, spacing)).toBe(bars);
});

describe('shapes', () => {
  // Shape 47 of 10 mm: 600 + 400 for the legs, 2 × 90 for hooks, less 3 × 20 for bends, is 1120.
  // Shape 67 divides by B, so a B of 0 must give 0; 99 is no shape and gives 0 too.
  test.each([
    ['51', 8, { A: 200, B: 400 }, 1278],
    ['47', 10, { A: 300, B: 200, C: 100, D: 100 }, 1120],
    ['13', 12, { A: 500, B: 300, C: 100 }, 951.93],
    ['33', 10, { A: 400, B: 150 }, 1302.65],
    ['26', 16, { A: 1000, B: 1000, C: 1000, D: 1000 }, 3952],
    ['67', 12, { A: 300, B: 3000 }, 3080],
    ['67', 12, { A: 300, B: 0 }, 0],
    ['77', 8, { A: 320 }, 1005.31],
    ['99', 8, { A: 320 }, 0],
  ])('%s of %d mm with %o is cut at %d', (code, d, dimensions, length) => {
    expect(shapeCuttingLength(code, d, dimensions, DEFAULT_SETTINGS)).toBeCloseTo(length, 2);
  });

  test('each asks for exactly the measures that its length depends on, and its sketch shows them', () => {
    // None of these is 50, the value tried below, so setting a letter to 50 is always a real
    // change.
    const all = { A: 100, B: 200, C: 300, D: 400, E: 500, F: 600 };
    for (const { code, params, cuttingLength, draw } of SHAPES) {
      const length = (changed = {}) => cuttingLength(12, { ...all, ...changed }, DEFAULT_SETTINGS);
      // A letter is used if changing it alone changes the length. The letters come out in the
      // order A to F, so `params` has to be in that order as well.
      const used = Object.keys(all).filter((letter) => length({ [letter]: 50 }) !== length());
      expect(used, code).toEqual(params);
      // A sketch may carry further labels; only a missing one fails.
      expect(
        draw.labels.map(({ text }) => text),
        code,
      ).toEqual(expect.arrayContaining(params));
    }
  });
});

describe('design settings', () => {
  // Without this, what one case stores would still be there for the next.
  afterEach(resetSettings);

  // A missing or null setting takes its own default and leaves its neighbours alone, but 0 is a
  // value and is kept. Text that can't be read gives the defaults throughout.
  test.each([
    ['{"hookMin": 100}', { hookMin: 100 }],
    ['{"cover": {"slab": 15}}', { cover: { footing: 50, column: 40, beam: 25, slab: 15 } }],
    ['{"hookFactor": 0, "lapFactor": null, "bendDeduction": null}', { hookFactor: 0 }],
    ['null', {}],
    ['no JSON', {}],
  ])('%s lies over the defaults', async (stored, changed) => {
    // Written straight to the store, because `saveSettings` takes only complete settings and could
    // not produce these texts.
    await store.set('bbs:settings', stored);
    expect(await loadSettings()).toEqual({ ...DEFAULT_SETTINGS, ...changed });
  });

  // The key itself must go: storing a copy of the defaults would also load correctly, but would
  // fail here.
  test('a reset leaves nothing stored', async () => {
    await saveSettings({ ...DEFAULT_SETTINGS, lapFactor: 40 });
    await resetSettings();
    expect(await store.get('bbs:settings')).toBeNull();
  });
});

describe('exports', () => {
  test('the spreadsheet lists the thinnest bars first and runs no name', () => {
    const header = { name: '=B1', subtitle: 'Beam, east' };
    // The rows keep the template's order, and only the sums are sorted by diameter. The 16 mm sum
    // joins two rows: 13.91 + 7.49 = 21.40. The leading apostrophe keeps a spreadsheet from taking
    // the name for a formula.
    expect(bbsToCsv(header, scheduleOf('beam-bentup')).split('\n')).toEqual([
      "'=B1",
      '"Beam, east"',
      '',
      'Mark,Description,Shape,Dia (mm),Nos,Cut Length (mm),Total Length (m),Weight (kg)',
      'B-bot,Bottom straight bars,00,16,2,4410,8.82,13.91',
      'B-bent,"Bottom bent-up bars (shape 26, 2×45° cranks)",26,16,1,4746,4.75,7.49',
      'B-top,Top straight bars (anchor),00,12,2,4410,8.82,7.83',
      'St,Two-legged stirrups (shape 51),51,8,27,1262,34.07,13.44',
      '',
      ',Ø 8 mm total,,,,,,13.44',
      ',Ø 12 mm total,,,,,,7.83',
      ',Ø 16 mm total,,,,,,21.40',
      ',TOTAL STEEL,,,,,,42.67',
    ]);
  });

  test('the page shows a name as it was typed, and whole millimetres', () => {
    const page = bbsToHtml(
      { name: '<C1> & C2', subtitle: 'Column' },
      scheduleOf('column-circular'),
    );
    expect(page).toContain('<h1>&lt;C1&gt; &amp; C2</h1>');
    expect(page).toContain('>1,405<');
    // The `s` flag lets the dots run across line breaks, so this checks the order of the totals as
    // well as their values.
    expect(page).toMatch(/Ø 8 mm.*11\.64 kg.*Ø 16 mm.*35\.97 kg.*TOTAL STEEL.*47\.61 kg/s);
  });
});
