import { useState } from 'react';
import i18n from '#/i18n';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { listStudents } from './batches';
import { refusalText } from './refusals';

export const assignmentsOf = query('assignments', (batch: string) =>
  ask(
    backend
      .from('assignments')
      .select()
      .eq('batch_id', batch)
      .order('date', { ascending: false })
      .order('created_at', { ascending: false })
      .order('id'),
  ),
);

export const createAssignment = (batch: string, title: string, d: string, p_id: string) =>
  call('create_assignment', { batch, title, d, p_id });

/** A student's two fields. `saved`: they hold what the backend has. */
type Entry = { percent: string; remark: string; saved: boolean; error?: string };

/** The students to mark, each with what is stored. Null when there is no such assignment. */
export const markSheetOf = query(
  'mark sheet',
  async (id: string) => {
    const [assignment, marks] = await Promise.all([
      ask(backend.from('assignments').select().eq('id', id).maybeSingle()),
      ask(
        backend.from('homework_marks').select('user_id, percent, remark').eq('assignment_id', id),
      ),
    ]);
    if (!assignment) return null;
    const students = (await listStudents(assignment.batch_id)).map((student) => {
      const mark = marks.find(({ user_id }) => user_id === student.id);
      const percent = String(mark?.percent ?? '');
      const stored: Entry = { percent, remark: mark?.remark ?? '', saved: !!mark };
      return { ...student, stored };
    });
    return { title: assignment.title, students };
  },
  { once: true },
);

/** Null for anything but 0 to 100. */
const percentOf = (typed: string): number | null =>
  /^\d+$/.test(typed) && Number(typed) <= 100 ? Number(typed) : null;

/** What is typed and being saved on a mark sheet. It lives above the rows, which come and go. */
export function useMarking(assignment: string) {
  const [entries, setEntries] = useState<Record<string, Entry>>({});
  const [saving, setSaving] = useState<string[]>([]);

  return ({ id, stored }: { id: string; stored: Entry }) => {
    const entry = entries[id] ?? stored;
    const change = (patch: (now: Entry) => Partial<Entry>) =>
      setEntries((all) => {
        const now = all[id] ?? stored;
        return { ...all, [id]: { ...now, ...patch(now) } };
      });

    async function save() {
      const percent = percentOf(entry.percent);
      change(() => ({ error: percent === null ? i18n.t('assignment.percentRange') : undefined }));
      if (percent === null) return;
      setSaving((ids) => [...ids, id]);
      const remark = entry.remark.trim() || null;
      await call('mark_homework', { assignment, target: id, percent, remark }).then(
        () =>
          change((now) => ({
            saved: now.percent === entry.percent && now.remark === entry.remark,
          })),
        (error) => change(() => ({ error: refusalText(error) })),
      );
      setSaving((ids) => ids.filter((one) => one !== id));
    }

    return {
      entry,
      edit: (typed: Partial<Entry>) => change(() => ({ ...typed, saved: false })),
      save: { run: save, busy: saving.includes(id) },
    };
  };
}
