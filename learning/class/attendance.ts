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

type Mark = { student: Student; day: string; status: string };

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
  const [sending, setSending] = useState<Mark[]>([]);
  /** Each stays until its student is marked again for that day: the next tap is on another row. */
  const [refused, setRefused] = useState<(Mark & { text: string })[]>([]);

  async function mark(student: Student, status: string) {
    const sent = { student, day, status };
    setRefused((all) => all.filter((one) => one.student.id !== student.id || one.day !== day));
    setSending((all) => [...all, sent]);
    await markAttendance(batch, student.id, day, status).catch((error) =>
      setRefused((all) => [...all, { ...sent, text: refusalText(error) }]),
    );
    // The query tells the screen in a task of its own; until then the old status would flash.
    setTimeout(() => setSending((all) => all.filter((one) => one !== sent)));
  }

  const unsaved = sending.filter((one) => one.day === day);
  const marks: Marks | undefined = loaded.data && {
    ...loaded.data.marks,
    ...Object.fromEntries(unsaved.map(({ student, status }) => [student.id, status])),
  };
  const isSending = (student: Student) => sending.some((one) => one.student.id === student.id);
  /** Only its answer was lost, as the day says once it is read again. */
  const isStored = (one: Mark) =>
    one.day === day && loaded.data?.marks[one.student.id] === one.status;
  return {
    marks: { ...loaded, data: marks },
    mark,
    isSending,
    refused: refused.filter((one) => !isStored(one)),
  };
}
