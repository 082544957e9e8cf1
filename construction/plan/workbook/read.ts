import type { CellObject } from '@e965/xlsx';
import { exact, ungroup } from '#/i18n/numbers';
import { readBase64 } from '#/platform/transfer';
import { loadSpreadsheets, type WbsSheetStage } from './sheet';

// The phone's script engine has it too, but its types don't say so.
declare function atob(base64: string): string;

export type ReadPlan = { stages: WbsSheetStage[]; errors: string[] };

/** `number` is the one that the spreadsheet program shows beside the row. */
type Row = { number: number; cells: (CellObject | undefined)[] };

const COLUMN = {
  Stage: 0,
  'Stage %': 1,
  Floor: 2,
  Activity: 3,
  'Activity %': 4,
  Qty: 5,
  Unit: 6,
  Rate: 7,
  Category: 8,
};
type Field = keyof typeof COLUMN;

const LONGEST_NAME = 200;
const DECIMAL = /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i;

const refused = (error: string): ReadPlan => ({ stages: [], errors: [error] });
const unreadable = (fileName: string) =>
  refused(`File "${fileName}" padh nahi paaye — .xlsx ya .csv file choose karein.`);

/** Never fails: whatever is wrong with the file stands in `errors`. */
export const parseWbsFile = (uri: string, fileName: string): Promise<ReadPlan> =>
  readBase64(uri)
    .then(readWorkbook)
    .catch(() => unreadable(fileName));

export async function readWorkbook(base64: string): Promise<ReadPlan> {
  const { read, utils } = await loadSpreadsheets();
  const text = asUtf8(atob(base64));
  // `raw` keeps the texts of a CSV file: left to guess, the reader takes "1-2" for a date.
  const options = { dense: true, raw: true, cellNF: true };
  const book = read(text ?? base64, { ...options, type: text === null ? 'base64' : 'string' });
  const sheet = book.Sheets.WBS ?? book.Sheets[book.SheetNames[0] ?? ''];
  if (!sheet) return refused('File me koi sheet nahi mili.');

  const first = utils.decode_range(sheet['!ref'] ?? 'A1').s;
  const grid: (CellObject[] | undefined)[] = sheet['!data'] ?? [];
  const rows: Row[] = grid.flatMap((cells, place) =>
    cells ? [{ number: place + 1, cells: cells.slice(first.c) }] : [],
  );
  // Of a merged cell only the first row holds the text: the floors below it would have no name.
  for (const { s: start, e: end } of sheet['!merges'] ?? []) {
    if (start.c !== first.c + COLUMN.Floor) continue;
    for (const { number, cells } of rows)
      if (number > start.r && number <= end.r + 1) cells[COLUMN.Floor] = grid[start.r]?.[start.c];
  }
  const header = rows.findIndex(
    (row) => row.number <= first.r + 5 && textOf(row, 'Stage').toLowerCase() === 'stage',
  );
  return readRows(rows.slice(header + 1));
}

/** A CSV file seldom says that it is UTF-8, and read as anything else it loses its ₹ and its Hindi. */
function asUtf8(bytes: string): string | null {
  if (bytes.startsWith('PK\x03\x04')) return null;
  try {
    const escaped = bytes.replace(/[%\x80-\xff]/g, (byte) => `%${byte.charCodeAt(0).toString(16)}`);
    return decodeURIComponent(escaped).replace(/^\uFEFF/, '');
  } catch {
    return null;
  }
}

function textOf({ cells }: Row, field: Field): string {
  const cell = cells[COLUMN[field]];
  // The value of a cell that shows "#DIV/0!" is the number of that error.
  return String((cell?.t === 'e' ? (cell.w ?? '#ERROR') : cell?.v) ?? '').trim();
}

/** Such a cell shows 10% and holds 0.1. A sign in quotes is mere decoration. */
const showsPercent = (cell: CellObject | undefined) =>
  cell?.t === 'n' &&
  String(cell.z)
    .replace(/"[^"]*"|\\./g, '')
    .includes('%');

function readRows(rows: Row[]): ReadPlan {
  const stages: WbsSheetStage[] = [];
  const errors: string[] = [];
  /** Where the stages of each name stand. */
  const known = new Map<string, { stage: WbsSheetStage; at: number }[]>();
  const named = (name: string) => known.get(name.toLowerCase()) ?? [];
  const complain = (row: Row, fault: string) => errors.push(`Row ${row.number}: ${fault}`);

  function numberOf(row: Row, field: Field): number {
    const text = textOf(row, field);
    const digits = ungroup(text.replace(/[%₹\s]/g, '')) || '0';
    if (!DECIMAL.test(digits) || !Number.isFinite(Number(digits))) {
      complain(row, `${field} number nahi hai ("${text}")`);
      return 0;
    }
    const percent = field.endsWith('%');
    const scaled = percent && showsPercent(row.cells[COLUMN[field]]);
    const value = scaled ? exact(Number(digits) * 100) : Number(digits);
    // The backend would refuse the whole file for these, and name no row.
    if (value < 0 || (percent && value > 100))
      complain(
        row,
        `${field} ${percent ? '0 se 100 ke beech' : '0 ya usse zyada'} hona chahiye (${value})`,
      );
    return value;
  }

  function checkName(row: Row, name: string): string {
    if (name.length > LONGEST_NAME) complain(row, `Naam ${LONGEST_NAME} akshar se lamba hai.`);
    return name;
  }

  function addStage(row: Row, name: string, pct: number): WbsSheetStage {
    const stage = {
      name: checkName(row, name),
      pct,
      floor_label: textOf(row, 'Floor') || null,
      activities: [],
    };
    stages.push(stage);
    known.set(name.toLowerCase(), [...named(name), { stage, at: row.number }]);
    return stage;
  }

  /** The nearest of this name above the row, else the nearest below. */
  function stageFor(row: Row, name: string): WbsSheetStage {
    const places = [...named(name)].sort((a, b) => a.at - b.at);
    const nearest = places.filter(({ at }) => at <= row.number).pop() ?? places[0];
    if (nearest) return nearest.stage;
    complain(
      row,
      `Stage "${name}" ki apni stage-row nahi mili (Activity khali wali row) — Stage % bhi bharein.`,
    );
    return addStage(row, name, 0);
  }

  for (const row of rows) {
    const name = textOf(row, 'Stage');
    if (!name || textOf(row, 'Activity')) continue;
    const pct = numberOf(row, 'Stage %');
    const floor = textOf(row, 'Floor').toLowerCase();
    const same = named(name).find(({ stage }) => (stage.floor_label ?? '').toLowerCase() === floor);
    if (same) {
      same.stage.pct = pct || same.stage.pct;
      same.at = row.number;
    } else addStage(row, name, pct);
  }

  let stageName = '';
  for (const row of rows) {
    stageName = textOf(row, 'Stage') || stageName;
    const name = textOf(row, 'Activity');
    if (!name) continue;
    if (!stageName) {
      complain(row, `Activity "${name}" ka Stage naam khali hai.`);
      continue;
    }
    stageFor(row, stageName).activities.push({
      name: checkName(row, name),
      pct: numberOf(row, 'Activity %'),
      qty: numberOf(row, 'Qty'),
      unit: textOf(row, 'Unit') || null,
      rate: numberOf(row, 'Rate') || null,
      category: textOf(row, 'Category') || null,
    });
  }

  return stages.length + errors.length > 0
    ? { stages, errors }
    : refused(
        'File me koi stage row nahi mili — "Excel format" se template download karke usi me bharein.',
      );
}
