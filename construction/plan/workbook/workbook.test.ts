/*
 * Checks the reader and the writer together, mostly by feeding whole files through `readWorkbook`
 * and comparing the stages and errors that come out. The helpers build those files in memory as
 * CSV text or as a real workbook, so the spreadsheet library itself takes part. Expected errors
 * are compared in full and in order, which fixes both their wording and the row numbers in them.
 */
import { utils, write } from '@e965/xlsx';
import { expect, test } from 'vitest';
import { parseWbsFile, readWorkbook } from './read';
import type { WbsSheetStage } from './sheet';
import { writeWorkbook } from './write';

const readCsv = (...lines: string[]) =>
  readWorkbook(Buffer.from(lines.join('\r\n')).toString('base64'));

/**
 * Places the table at `origin` in a sheet that isn't called "WBS". The reader must therefore fall
 * back to the first sheet and count its columns from where the data starts.
 */
function readSheet(rows: unknown[][], origin: string) {
  const book = utils.book_new(
    utils.sheet_add_aoa({ '!ref': origin }, rows, { origin }),
    'Tabelle1',
  );
  return readWorkbook(write(book, { type: 'base64' }));
}

const outline = (stages: WbsSheetStage[]) =>
  stages.map(({ name, pct, floor_label, activities }) => [
    name,
    pct,
    floor_label,
    ...activities.map((one) => one.name),
  ]);

test('an exported plan reads back as it was, and an empty one as the sample', async () => {
  const wall = { name: 'दीवार', pct: 12.5, qty: 40, unit: 'cum', rate: 450, category: 'Brickwork' };
  // A name that looks like a formula has to come back as the same text. The zeros and nulls check
  // that empty cells survive the round trip.
  const bare = { name: '=1+1', pct: 0, qty: 0, unit: null, rate: null, category: null };
  const stages = [
    { name: 'Walls', pct: 100, floor_label: 'GF', activities: [wall] },
    { name: 'Walls', pct: 0, floor_label: 'FF', activities: [bare] },
  ];
  expect(await readWorkbook(await writeWorkbook(stages))).toEqual({ stages, errors: [] });
  expect(outline((await readWorkbook(await writeWorkbook([]))).stages)).toEqual([
    ['Foundation & Footing Level', 10, null, 'Footing PCC', 'Footing Concreting'],
    ['Plinth Level', 8, null],
  ]);
});

test("another program's sheet reads as it looks, and a fault is named by the row on screen", async () => {
  // Makes a numeric cell with its display format, which decides whether the reader scales the
  // value.
  const cell = (v: number, z: string) => ({ t: 'n', v, z });
  const { stages, errors } = await readSheet(
    [
      ['Stage'],
      ['Slab', cell(0.07, '0%')],
      [
        null,
        null,
        null,
        'Steel',
        cell(30, '0"%"'),
        { t: 'e', v: 7 },
        'kg',
        cell(1450.5, '"₹" #,##0.00'),
      ],
    ],
    'B3',
  );
  // 0.07 shown as "0%" must become 7, although 0.07 * 100 in floating point is 7.000000000000001.
  // The 30 has its percent sign in quotes, so it stays 30.
  expect(stages).toMatchObject([{ pct: 7, activities: [{ pct: 30, qty: 0, rate: 1450.5 }] }]);
  // The table starts in B3, so the heading is row 3, Slab row 4 and Steel row 5. The message
  // quotes what the cell shows, not the 7 stored in it.
  expect(errors).toEqual(['Row 5: Qty number nahi hai ("#DIV/0!")']);
});

test('a floor whose cell is merged over its stages is the floor of each', async () => {
  const rows = [
    ['Frame', 50, 'GF'],
    ['Walls', 50],
    ['Frame', 50, 'FF'],
    ['Walls', 50],
  ];
  const sheet = utils.aoa_to_sheet(rows);
  // The text stands in C1 and C3 alone, so the Walls rows have no floor of their own. Without the
  // merge handling both would count as one stage with no floor.
  sheet['!merges'] = [utils.decode_range('C1:C2'), utils.decode_range('C3:C4')];
  const { stages } = await readWorkbook(write(utils.book_new(sheet), { type: 'base64' }));
  expect(outline(stages)).toEqual([
    ['Frame', 50, 'GF'],
    ['Walls', 50, 'GF'],
    ['Frame', 50, 'FF'],
    ['Walls', 50, 'FF'],
  ]);
});

// The title and the blank line put the heading in row 3, and what stands above it must be skipped.
// "10%" is text in a CSV and stays 10, "1-2" must not turn into a date, and "1,200" loses its
// grouping comma.
test.each(['', '\uFEFF'])('a CSV file keeps its signs and its script (mark: %j)', async (mark) => {
  expect(
    await readCsv(
      `${mark}Villa plan`,
      '',
      'STAGE,Stage %',
      'नींव,10%,1-2',
      ',,,PCC,5,"1,200",,₹ 450',
    ),
  ).toMatchObject({
    stages: [
      {
        name: 'नींव',
        pct: 10,
        floor_label: '1-2',
        activities: [{ qty: 1200, rate: 450, unit: null }],
      },
    ],
    errors: [],
  });
});

test('an activity goes to the nearest stage of its name, and a repeated stage is one', async () => {
  const { stages, errors } = await readCsv(
    'Slab,,,Early',
    'Slab,10,GF',
    'Slab,20,FF',
    ',,,Upper',
    'slab,15,gf',
    'Slab,,GF',
    ',,,Lower',
  );
  expect(errors).toEqual([]);
  // The rows "slab,15,gf" and "Slab,,GF" update the first GF stage: 15 replaces 10, the blank
  // keeps 15, and its place moves to row 6. Early in row 1 has no Slab above it and takes the
  // nearest below, FF in row 3. Lower in row 7 finds GF in row 6.
  expect(outline(stages)).toEqual([
    ['Slab', 15, 'GF', 'Lower'],
    ['Slab', 20, 'FF', 'Early', 'Upper'],
  ]);
});

test('every fault is told', async () => {
  // The fault of row 3 comes first because stage rows are read in a pass of their own, before the
  // activities.
  expect((await readCsv(',,,Lost', 'Roof,,,Tiles,120,-1,,"2,5"', 'Slab,ten')).errors).toEqual([
    'Row 3: Stage % number nahi hai ("ten")',
    'Row 1: Activity "Lost" ka Stage naam khali hai.',
    'Row 2: Stage "Roof" ki apni stage-row nahi mili (Activity khali wali row) — Stage % bhi bharein.',
    'Row 2: Activity % 0 se 100 ke beech hona chahiye (120)',
    'Row 2: Qty 0 ya usse zyada hona chahiye (-1)',
    'Row 2: Rate number nahi hai ("2,5")',
  ]);
  expect((await readCsv('Stage,Stage %')).errors).toEqual([
    expect.stringContaining('koi stage row nahi mili'),
  ]);
  // The opening bytes are those of a zip file, so the text goes to the workbook reader and fails
  // there. The failure must arrive as an error entry, not as a rejected promise.
  expect(
    (await parseWbsFile(`data:;base64,${btoa('PK\x03\x04 cut off')}`, 'a.xlsx')).errors,
  ).toEqual(['File "a.xlsx" padh nahi paaye — .xlsx ya .csv file choose karein.']);
});
