import * as v from '@badrap/valita';
import { dateOf, dayOf, prettyDate, prettyTime, utcDay } from '#/i18n/days';
import { capitalised, joined } from '#/i18n/words';
import { DAY, now } from '#/platform/clock';
import type { Point } from '#/platform/point';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

/** Where somebody stood, and the photo he took there. */
export type Proof = Point & { projectId: string; inside: boolean; photo?: string | null };

const proofArgs = ({ projectId, lat, lng, inside, photo }: Proof) => ({
  p_project: projectId,
  p_lat: lat,
  p_lng: lng,
  p_inside: inside,
  p_photo: photo ?? null,
});

export const checkIn = (proof: Proof & { id: string }) =>
  call('check_in', { p_id: proof.id, ...proofArgs(proof) });

/** Supervisors and engineers are refused, with "DPR" in the text, until they have submitted their report. */
export const checkOut = (proof: Proof) => call('check_out', proofArgs(proof));

const Summary = v.object({ on_site: v.number(), checked_in: v.number(), checked_out: v.number() });

export const getAttendanceSummary = (p_project: string, p_date: string | null = null) =>
  call('get_attendance_summary', { p_project, p_date }, Summary);
export const attendanceSummaryOf = query('attendanceSummary', getAttendanceSummary);

/** Everybody's for the builder, his own for a supervisor or engineer. */
export const listAttendance = (p_project: string, p_date: string | null = null) =>
  call('list_attendance', { p_project, p_date });
export const attendanceOf = query('attendance', listAttendance);
export type AttendanceRow = Awaited<ReturnType<typeof listAttendance>>[number];

export type Shift = { in_at: string | null; out_at: string | null; overnight: boolean };

/**
 * The user's row of today. Rows go by the UTC date, which turns at 05:30 in India: until today has
 * one, an open shift that began less than a day ago stands in for it, so that it can be closed.
 */
export async function getMyAttendanceToday(
  projectId: string,
  userId: string,
): Promise<Shift | null> {
  const [row] = await ask(
    backend
      .from('site_attendance')
      .select('work_date, in_at, out_at')
      .match({ project_id: projectId, user_id: userId })
      .gte('work_date', utcDay(now() - DAY))
      .order('work_date', { ascending: false })
      .limit(1),
  );
  if (!row) return null;
  const { work_date, in_at, out_at } = row;
  const overnight = work_date < utcDay();
  const running = !out_at && now() - Number(dateOf(in_at)) < DAY;
  return overnight && !running ? null : { in_at, out_at, overnight };
}
export const myAttendanceOf = query('myAttendance', getMyAttendanceToday);

/** The shift's day where that is over, and when the next can begin where that is later today. */
export function shiftNote({ in_at, overnight }: Shift, today: string): string {
  const came = dateOf(in_at);
  if (!came) return '';
  const next = new Date(Date.parse(utcDay(came.getTime())) + DAY);
  const parts = joined(
    dayOf(came) < today && `Shift of ${prettyDate(in_at)}`,
    dayOf(next) === today && !overnight && `next check-in from ${prettyTime(next.getTime())}`,
  );
  return capitalised(parts);
}

/** 2h 5m, 59m */
export const durationText = (minutes: number): string =>
  minutes < 60 ? `${minutes}m` : `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
