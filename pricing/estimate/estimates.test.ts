/*
 * Prices the default building once at load and feeds that estimate through rate overrides,
 * revision comparison, the CSV text and the HTML page. The tests share `first`, its frozen
 * revision and a report, and change only spread copies, so they do not depend on each other's
 * order.
 */
import { expect, test } from 'vitest';
import { price } from './estimates';
import { DEFAULT_INPUT } from './input';
import { boqToCsv, boqToHtml } from './report';
import { diffRevisions, freeze, statusOf } from './revisions';

const first = price(DEFAULT_INPUT, {});
const revision = freeze(first, 1, '2026-05-10T08:00:00.000Z');
/**
 * The name starts with `=` and holds angle brackets, so one report tests both the formula guard of
 * the CSV and the escaping of the page.
 */
const report = { ...first.result, name: '=Villa <1>', buildingType: 'Bungalow' };

test("the user's own rates stay when the city changes, and all others follow it", () => {
  const { effectiveRates } = price({ ...DEFAULT_INPUT, cityTier: 'metro' }, { cement: 410 });
  // Steel was not overridden, so it is seeded: 70 × 1.05 for Fe500 × 1.18 for a metro = 86.73.
  expect(effectiveRates).toMatchObject({ cement: 410, steel: 86.73 });
});

test('a comparison keeps a head that has gone, and gives a new one no percentage', () => {
  // Dropping painting from the frozen totals makes it look new, while dropping the masonry lines
  // below makes that head look gone. The spread keeps the grand total of `first.result`.
  const { painting: _, ...categoryTotals } = revision.categoryTotals;
  const lines = first.result.lines.filter((line) => line.category !== 'masonry');
  const diff = diffRevisions({ ...revision, categoryTotals }, { ...first.result, lines });
  expect(diff.rows.filter((row) => row.delta !== 0)).toMatchObject([
    { label: 'Masonry', newAmount: 0, pct: -100 },
    { label: 'Painting', oldAmount: 0, pct: 0 },
  ]);
  expect(statusOf(diff)).toBe('Revision 1 submitted · no changes since');
});

test('the CSV file lists the heads in their order, and no name runs as a formula', () => {
  const lines = boqToCsv(report).split('\n');
  expect(lines.slice(0, 5)).toEqual([
    "'=Villa <1>",
    'Bungalow,Built-up,1559,sqft,Units,2',
    '',
    'Category,Item,Qty,Unit,Rate,Amount',
    'Foundation & Earthwork,"Earthwork excavation (Isolated, 1.2 m)",3069.02,cft,14,42966',
  ]);
  expect(lines).toContain('Structure (RCC),"Steel (TMT, Fe500)",3732.88,kg,73.5,274367');
  // Four lines come before the items (name, building, blank, column titles), then 32 items.
  expect(lines.slice(4 + 32)).toEqual(['', ',GRAND TOTAL,,,,3251773']);
});

test('the page shows the bill and what has changed', () => {
  const { result } = price(DEFAULT_INPUT, { cement: 500 });
  const page = boqToHtml({ ...report, ...result, comparison: diffRevisions(revision, result) });
  // Each tag and the space after it becomes a bar, and runs of bars shrink to one, so neighbouring
  // cells read as `a|b`.
  const text = page.replace(/<[^>]+>\s*/g, '|').replace(/\|+/g, '|');
  for (const part of [
    '=Villa &lt;1&gt;',
    'Foundation &amp; Earthwork|₹ 39.86/sqft|₹ 62,148',
    'Steel (TMT, Fe500)|3,732.88|kg|73.50|2,74,367',
    'Structure (RCC)|5,69,455|6,09,373|+39,918 (+7.01%)',
    'Masonry|3,99,206|3,99,206|0 (0%)',
    'GRAND TOTAL|₹ 32,51,773|₹ 32,93,288|+41,515 (+1.28%)',
  ])
    expect(text).toContain(part);
  // With no built-up area there is nothing to divide by, so the rate per sqft must vanish.
  expect(boqToHtml({ ...report, builtUpSqft: 0 })).not.toContain('/sqft');
});
