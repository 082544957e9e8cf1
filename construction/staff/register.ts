import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

export const ATT_STATUS_LABEL = {
  present: 'Present',
  absent: 'Absent',
  half_day: 'Half day',
  paid_leave: 'Paid leave',
  leave: 'Unpaid leave',
  week_off: 'Week off',
  holiday: 'Holiday',
} as const;
export type StaffDayStatus = keyof typeof ATT_STATUS_LABEL;

export const MARKABLE_STATUSES: readonly StaffDayStatus[] = [
  'present',
  'half_day',
  'absent',
  'paid_leave',
  'leave',
  'week_off',
  'holiday',
];

/** Sets a day's status, also over a check-in; with `unmarked` only where the day has none yet. */
export const markAttendance = (mark: {
  projectId: string;
  userId: string;
  date: string;
  status: StaffDayStatus;
  note?: string;
  unmarked?: boolean;
}) =>
  call('mark_attendance', {
    p_project: mark.projectId,
    p_user: mark.userId,
    p_date: mark.date,
    p_status: mark.status,
    p_note: mark.note ?? null,
    p_unmarked: mark.unmarked ?? false,
  });

/** The days that have a status, both ends included. */
export const listAttendanceRange = (
  p_project: string,
  p_user: string,
  p_from: string,
  p_to: string,
) => call('list_attendance_range', { p_project, p_user, p_from, p_to });
export const staffDaysOf = query('staffDays', listAttendanceRange);
export type StaffDayRecord = Awaited<ReturnType<typeof listAttendanceRange>>[number];

/** Weekly offs and holidays count nowhere. */
export function countDays(days: readonly Pick<StaffDayRecord, 'status'>[]) {
  const count = (wanted: StaffDayStatus) => days.filter(({ status }) => status === wanted).length;
  return {
    present: count('present') + count('half_day') / 2,
    paidLeave: count('paid_leave'),
    absent: count('absent') + count('leave'),
  };
}
