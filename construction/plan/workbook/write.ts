/*
 * Builds the WBS workbook and hands it to the share function. `writeWorkbook` lays the stages out
 * as rows under the headings, adds a help sheet and returns the file as base64;
 * `exportWbsTemplate` names that file and shares it. The layout has to stay in step with
 * `read.ts`, which finds its values by column position.
 */
import { shareFile } from '#/platform/files';
import { safeFileName } from '#/platform/safeFileName';
import { loadSpreadsheets, type WbsSheetStage, XLSX_TYPE } from './sheet';

/** The headings, and their widths in characters. */
const COLUMNS = {
  Stage: 32,
  'Stage %': 9,
  Floor: 14,
  Activity: 34,
  'Activity % (of stage)': 18,
  Qty: 8,
  Unit: 7,
  Rate: 9,
  'Work Category': 16,
};

/**
 * A null line becomes an empty row on the help sheet.
 */
const HELP = [
  'WBS Excel — kaise bharein',
  null,
  '1) STAGE row = jis row me Activity column KHALI ho. Usme Stage naam + Stage % bharein.',
  '2) ACTIVITY row = apne stage ke naam ke saath: Stage column me wahi stage naam repeat karein',
  '   (ya khali chhodein = upar wala hi stage), phir Activity naam + Activity % (stage ka %).',
  '3) % / Qty / Rate me sirf NUMBERS likhein (na % sign, na comma).',
  '4) Sab stages ka Stage % total 100 hona chahiye; har stage ke activities ka % bhi 100 tak.',
  '5) Floor sirf slab-rate (floor-wise) project me bharein — wahi naam jo app ke agreement me hai.',
  '6) Work Category optional hai (jaise Concrete / Brickwork) — sirf samajhne ke liye.',
  '7) Isi file me bhar kar app me wapas import karein: WBS screen → "Excel import".',
  '8) .xlsx ya .csv dono chalega. Sheet ka naam "WBS" hi rahne dein.',
];

const concrete = { unit: 'cum', rate: null, category: 'Concrete' };
const SAMPLE: WbsSheetStage[] = [
  {
    name: 'Foundation & Footing Level',
    pct: 10,
    floor_label: null,
    activities: [
      { name: 'Footing PCC', pct: 30, qty: 12, ...concrete },
      { name: 'Footing Concreting', pct: 70, qty: 40, ...concrete },
    ],
  },
  { name: 'Plinth Level', pct: 8, floor_label: null, activities: [] },
];

/**
 * A stage row stops after the floor, and its empty Activity cell is what marks it as a stage for
 * the reader. Zeros are written as blanks, which read back as 0.
 */
const rowsOf = (stage: WbsSheetStage) => [
  [stage.name, stage.pct || null, stage.floor_label],
  ...stage.activities.map(({ name, pct, qty, unit, rate, category }) => {
    // The stage name is repeated on the activity row. Where two stages share a name, the reader
    // picks the nearest above, so activities must directly follow their own stage.
    return [stage.name, null, null, name, pct || null, qty || null, unit, rate, category];
  }),
];

/** The workbook in base64. Without stages it holds a sample to fill in. */
export async function writeWorkbook(stages: readonly WbsSheetStage[]): Promise<string> {
  const { utils, write } = await loadSpreadsheets();
  const book = utils.book_new();
  const addSheet = (name: string, widths: number[], rows: unknown[][]) => {
    const sheet = utils.aoa_to_sheet(rows);
    sheet['!cols'] = widths.map((wch) => ({ wch }));
    utils.book_append_sheet(book, sheet, name);
  };
  const rows = (stages.length > 0 ? stages : SAMPLE).flatMap(rowsOf);
  // The object's key order is the column order. Moving a heading here without changing the
  // positions in `read.ts` would put values into the wrong fields.
  addSheet('WBS', Object.values(COLUMNS), [Object.keys(COLUMNS), ...rows]);
  addSheet(
    'Help',
    [96],
    HELP.map((line) => [line]),
  );
  return write(book, { type: 'base64', bookType: 'xlsx', compression: true });
}

export async function exportWbsTemplate(
  projectName: string,
  stages: readonly WbsSheetStage[] = [],
) {
  // The fallback covers an empty project name in both the file name and the share title.
  const name = projectName || 'project';
  const file = `${safeFileName(name, 'estimate')}-wbs.xlsx`;
  return shareFile(file, XLSX_TYPE, await writeWorkbook(stages), `${name} — WBS Excel`);
}
