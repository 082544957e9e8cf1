// The backend's ranking works these out in the same steps, so that both round alike.
import { sum } from '#/i18n/numbers';

export function attendanceFigures(days: readonly { status: string }[]) {
  const count = (wanted: string) => days.filter(({ status }) => status === wanted).length;
  const [present, late] = [count('present'), count('late')];
  return {
    attendance_pct: percentage(present + late / 2, days.length),
    present,
    late,
    absent: days.length - present - late,
  };
}

/** A mark without a percent counts as 0. */
export const homeworkAverage = (marks: readonly { percent: number | null }[]): number =>
  Math.round(sum(marks, ({ percent }) => percent ?? 0) / (marks.length || 1));

/** Whole, and 0 of nothing. */
export const percentage = (part: number, whole: number): number =>
  whole > 0 ? Math.round((part / whole) * 100) : 0;

export const markTone = (percent: number) =>
  percent >= 60 ? 'success' : percent >= 35 ? 'warning' : 'error';
