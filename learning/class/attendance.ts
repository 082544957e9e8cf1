import { useState } from 'react';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { queries, query, useData } from '#/shell/data/queries';
import type { Student } from './batches';
import { refusalText } from './refusals';

export const ATTENDANCE_STATUSES = [
  { status: 'present', letter: 'P', tone: 'success' },
  { status: 'late', letter: 'L', tone: 'warning' },
  { status: 'absent', letter: 'A', tone: 'error' },
] as const;

/** A day's statuses, by the student's id. */
type Marks = Record<string, string>;

const attendanceOf = query('class attendance', async (batch: string, day: string) => {
  const rows = await ask(
    backend.from('attendance').select('user_id, status').eq('batch_id', batch).eq('date', day),
  );
  return Object.fromEntries(rows.map(({ user_id, status }) => [user_id, status]));
});

/** Takes the mark into the loaded day rather than read the day again: forty follow each other. */
async function markAttendance(batch: string, target: string, d: string, status: string) {
  await call('mark_attendance', { batch, target, d, status });
  const { queryKey } = attendanceOf(batch, d);
  queries.setQueryData<Marks>(queryKey, (marks) => marks && { ...marks, [target]: status });
  // An answer that is on its way may be older than the mark.
  void queries.refetchQueries({ queryKey, fetchStatus: 'fetching' });
}

/**
 * The marks of a day. One that is still being sent lies over those of its own day, so it shows at
 * once, and a refusal has nothing to put back.
 */
export function useAttendance(batch: string, day: string) {
  const loaded = useData({ marks: attendanceOf(batch, day) });
  const [sending, setSending] = useState<{ id: string; day: string; status: string }[]>([]);
  const [refused, setRefused] = useState<{ student: Student; text: string }>();

  async function mark(student: Student, status: string) {
    const sent = { id: student.id, day, status };
    setRefused(undefined);
    setSending((all) => [...all, sent]);
    await markAttendance(batch, student.id, day, status).catch((error) =>
      setRefused({ student, text: refusalText(error) }),
    );
    // The query tells the screen in a task of its own; until then the old status would flash.
    setTimeout(() => setSending((all) => all.filter((one) => one !== sent)));
  }

  const unsaved = sending.filter((one) => one.day === day).map(({ id, status }) => [id, status]);
  const marks: Marks | undefined = loaded.data && {
    ...loaded.data.marks,
    ...Object.fromEntries(unsaved),
  };
  const isSending = (student: Student) => sending.some(({ id }) => id === student.id);
  return { marks: { ...loaded, data: marks }, mark, isSending, refused };
}
