import { exact, sum } from '#/i18n/numbers';
import { unitWeight } from './weight';

/** Bars that are cut and bent alike. */
export type Bars = {
  barMark: string;
  description: string;
  shapeCode: string;
  diaMm: number;
  numBars: number;
  cuttingLengthMm: number;
};

export type BbsRow = Bars & { totalLengthM: number; unitWeightKgM: number; totalWeightKg: number };

export type BbsSummary = {
  rows: BbsRow[];
  totalWeightKg: number;
  /** Kilograms by diameter, the thinnest bars first. */
  weightByDia: Map<number, number>;
};

/** A bar that is shorter than its bends take has no length: it must not take weight off the others. */
export function makeRow(bars: Bars): BbsRow {
  const cuttingLengthMm = Math.max(0, bars.cuttingLengthMm);
  const numBars = exact(bars.numBars);
  const totalLengthM = (cuttingLengthMm * numBars) / 1000;
  const unitWeightKgM = unitWeight(bars.diaMm);
  const totalWeightKg = totalLengthM * unitWeightKgM;
  return { ...bars, numBars, cuttingLengthMm, totalLengthM, unitWeightKgM, totalWeightKg };
}

const weightOf = (rows: BbsRow[]) => sum(rows, (row) => row.totalWeightKg);

export function summarize(rows: BbsRow[]): BbsSummary {
  const diameters = rows.map((row) => row.diaMm).sort((a, b) => a - b);
  return {
    rows,
    totalWeightKg: weightOf(rows),
    weightByDia: new Map(
      diameters.map((d) => [d, weightOf(rows.filter((row) => row.diaMm === d))]),
    ),
  };
}
