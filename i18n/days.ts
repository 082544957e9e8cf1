// Days travel as "YYYY-MM-DD" and months as "YYYY-MM". `new Date('2026-05-10')` is midnight in UTC,
// which is another day on some phones: read and move days only through this file.
import { now } from '#/platform/clock';

export const MONTHS = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ');

const two = (count: number) => String(count).padStart(2, '0');

/** The day of a moment in the phone's own calendar. */
export const dayOf = (moment: Date): string =>
  `${String(moment.getFullYear()).padStart(4, '0')}-${two(moment.getMonth() + 1)}-${two(moment.getDate())}`;

export const todayStr = (): string => dayOf(new Date(now()));

/** The day in UTC, which begins at 05:30 in India. */
export const utcDay = (moment = now()): string => new Date(moment).toISOString().slice(0, 10);

/** A day or month as its first moment on this phone, a timestamp as that moment; else null. */
export function dateOf(value: string | number | null | undefined): Date | null {
  const [, year, month, day = 1] = /^(\d{4})-(\d\d)(?:-(\d\d))?$/.exec(String(value)) ?? [];
  const date = year
    ? new Date(Number(year), Number(month) - 1, Number(day))
    : new Date(value ?? Number.NaN);
  return Number.isNaN(date.getTime()) ? null : date;
}

export function shiftYMD(day: string, days: number): string {
  const date = dateOf(day) ?? new Date(now());
  return dayOf(new Date(date.getFullYear(), date.getMonth(), date.getDate() + days));
}

export function shiftMonth(month: string, months: number): string {
  const date = dateOf(month) ?? new Date(now());
  return dayOf(new Date(date.getFullYear(), date.getMonth() + months)).slice(0, 7);
}

/** The first and the last day of a month. */
export const monthBounds = (month: string) => ({
  from: `${month}-01`,
  to: shiftYMD(`${shiftMonth(month, 1)}-01`, -1),
});

/** A text that is no date stays as it is. */
const pretty = (print: (date: Date) => string) => (value: string | number | null | undefined) => {
  const date = dateOf(value);
  return date ? print(date) : String(value ?? '');
};

const month = (date: Date) => `${MONTHS[date.getMonth()]} ${date.getFullYear()}`;
const day = (date: Date) => `${date.getDate()} ${month(date)}`;
const time = (date: Date) =>
  `${date.getHours() % 12 || 12}:${two(date.getMinutes())} ${date.getHours() < 12 ? 'am' : 'pm'}`;

/** May 2026 */
export const prettyMonth = pretty(month);
/** 10 May 2026 */
export const prettyDate = pretty(day);
/** 4:05 pm */
export const prettyTime = pretty(time);
/** 10 May 2026, 4:05 pm */
export const prettyMoment = pretty((date) => `${day(date)}, ${time(date)}`);
/** Fri, 10 May: in the phone's own language. */
export const dayLabel = pretty((date) =>
  date.toLocaleDateString(undefined, { weekday: 'short', day: 'numeric', month: 'short' }),
);
