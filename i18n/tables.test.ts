/*
 * Compares the Hindi, Telugu and Urdu tables with the English one, after flattening each to dotted
 * keys and texts. The lists of gaps and of texts kept in English are matched exactly, so
 * translating a kept text or filling a gap fails here until its list is changed too. The later
 * tests look at the wording itself: slots, plurals, sentence ends and quoted labels.
 */
import { describe, expect, test } from 'vitest';
import en, { type Translation } from './en';
import hi from './hi';
import te from './te';
import ur from './ur';

type Table = { [key: string]: string | Table };

/**
 * Turns { auth: { forgotPin: 'x' } } into [['auth.forgotPin', 'x']], keeping the order in which
 * the table is written.
 */
const flat = (table: object, path = ''): [string, string][] =>
  Object.entries(table as Table).flatMap(([key, value]) =>
    typeof value === 'string' ? [[path + key, value]] : flat(value, `${path}${key}.`),
  );

const english = new Map(flat(en));
const keys = [...english.keys()];
/**
 * Both ends are included, in the order of the English table, so moving a key there can change what
 * a range covers. An unknown `last` gives an empty range.
 */
const range = (first: string, last: string) =>
  keys.slice(keys.indexOf(first), keys.indexOf(last) + 1);
/**
 * The dot keeps out other groups whose names merely begin alike.
 */
const group = (name: string) => keys.filter((key) => key.startsWith(`${name}.`));

// Abbreviations, symbols and slots read alike in every language.
const ALIKE = [
  'appName',
  'screens.bbsElement',
  'auth.mobilePlaceholder',
  'onboarding.specQaqc',
  'leaderboard.youSuffix',
  'sidebar.enroll',
  'sidebar.enrollBatch',
  'concrete.elPCC',
  'concrete.shTBeam',
  'concrete.shLBeam',
  'sections.03 PCC',
  'sections.04 RCC',
  'game.plusXp',
];
/**
 * These keys are absent from all three tables, so i18next falls back to the English text.
 */
const NO_SCREEN_TITLE = [
  'screens.projects',
  'screens.projectProfile',
  'screens.projectDrawings',
  'screens.pdfView',
];
const KEPT_IN_ENGLISH = [
  'material.painting',
  'material.railing',
  'screens.customCalc',
  ...range('concrete.fNoPcc', 'concrete.rCost'),
  ...range('excavation.work', 'excavation.rShoreAreaFt'),
  ...range('brick.brickType', 'brick.wtAny'),
  ...range('brick.mortarMix', 'brick.optional'),
  'brick.rThickness',
  ...range('brick.rBrickCost', 'brick.rTotalCost'),
  ...range('plaster.plasterType', 'plaster.rCost'),
  ...['flooring', 'painting', 'railing', 'plumbing', 'electrical'].flatMap(group),
  // These two are Hinglish in the English table.
  ...group('labour').filter((key) => !/dailyOutputInfo|useInRate/.test(key)),
];

// What a screen fills in or joins on: slots, blanks at the ends, signs and emoji.
const marks = (text = '') =>
  text.match(/\{\{\w+\}\}|^ | $|[←→‹›▸↗✓✗]|\p{Extended_Pictographic}/gu)?.sort() ?? [];

const languages: {
  name: string;
  table: Translation;
  missing: string[];
  /**
   * Texts equal to the English ones, beyond those in ALIKE.
   */
  kept: string[];
  /**
   * How many `_one` texts read the same as their `_other` text.
   */
  pairsAlike: number;
  /**
   * Finds a stop of the wrong script. For Hindi and Urdu that is a Latin mark after a letter of
   * their own; Telugu itself uses the Latin stop, so there it is a danda or an Urdu full stop.
   */
  latinStop: RegExp;
}[] = [
  {
    name: 'Hindi',
    table: hi,
    missing: NO_SCREEN_TITLE,
    kept: [],
    pairsAlike: 10,
    latinStop: /\p{Script=Devanagari}\./u,
  },
  {
    name: 'Telugu',
    table: te,
    missing: ['menu.projects', ...NO_SCREEN_TITLE],
    kept: KEPT_IN_ENGLISH,
    pairsAlike: 0,
    latinStop: /[।۔]/,
  },
  {
    name: 'Urdu',
    table: ur,
    missing: ['menu.projects', ...NO_SCREEN_TITLE],
    kept: KEPT_IN_ENGLISH,
    pairsAlike: 2,
    latinStop: /\p{Script=Arabic}[.,?]/u,
  },
];

test('English has 847 texts in appName and 43 groups', () => {
  // 44 entries at the top level are the 43 groups and `appName`.
  expect([keys.length, Object.keys(en).length]).toEqual([847, 44]);
});

describe.each(languages)('$name', ({ table, missing, kept, pairsAlike, latinStop }) => {
  const texts = new Map(flat(table));

  test('has the English keys in their order, but for the known gaps', () => {
    // Arrays are compared in order, so a key in the wrong place fails as a missing one does.
    expect([...texts.keys()]).toEqual(keys.filter((key) => !missing.includes(key)));
  });

  test('keeps exactly the known texts in English', () => {
    const same = [...texts].filter(([key, text]) => text === english.get(key));
    expect(same.map(([key]) => key).sort()).toEqual([...ALIKE, ...kept].sort());
  });

  test('carries the slots and signs of each English text', () => {
    // The marks are sorted, so a translation may place its slots in another order than English,
    // but may not drop, add or rename one.
    const wrong = [...texts].filter(
      ([key, text]) => String(marks(text)) !== String(marks(english.get(key))),
    );
    expect(wrong).toEqual([]);
  });

  test('tells one from many where the language does', () => {
    const alike = [...texts].filter(
      ([key, text]) => key.endsWith('_one') && text === texts.get(key.replace(/one$/, 'other')),
    );
    expect(alike).toHaveLength(pairsAlike);
  });

  test('ends its sentences in its own script', () => {
    expect([...texts.values()].filter((text) => latinStop.test(text))).toEqual([]);
  });

  test('names a control by the words that stand on it', () => {
    // Only the words before the first slash count, and the hint must quote them exactly.
    const forgotPin = texts.get('auth.forgotPin')?.split('/')[0]?.trim();
    expect(texts.get('auth.invalidPin')).toContain(`'${forgotPin}'`);
    expect(texts.get('admin.promoteHint')).toContain(`"${texts.get('admin.makeAdmin')}"`);
    expect(texts.get('flooring.bedInfo')).toContain(`'${texts.get('flooring.bedNone')}'`);
  });
});
