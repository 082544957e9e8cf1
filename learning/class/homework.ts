/*
 * Reads and creates assignments, and runs the marking of one. markSheetOf gives each student an
 * entry with what is stored, useMarking lays the typed fields over it, and store merges them with
 * the row as it is at that moment before sending. The values an entry last knew of decide which
 * fields count as changed.
 */
import { useState } from 'react';
import i18n from '#/i18n';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { isSame } from '#/shell/storage/drafts';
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

type Mark = { percent: string; remark: string };
/** A student's two fields, and what the backend had when they were last read or saved. */
type Entry = Mark & { known: Mark; saved: boolean; error?: string };

/**
 * A missing row and a null both become empty text, which is what the input fields hold.
 */
const markOf = (row?: { percent: number | null; remark: string | null } | null): Mark => ({
  percent: String(row?.percent ?? ''),
  remark: row?.remark ?? '',
});

const marks = () => backend.from('homework_marks').select('user_id, percent, remark');

/** The students to mark, each with what is stored. Null when there is no such assignment. */
export const markSheetOf = query(
  'mark sheet',
  async (id: string) => {
    const [assignment, rows] = await Promise.all([
      ask(backend.from('assignments').select().eq('id', id).maybeSingle()),
      ask(marks().eq('assignment_id', id)),
    ]);
    if (!assignment) return null;
    // This read has to wait for the assignment, which names the batch.
    const students = (await listStudents(assignment.batch_id)).map((student) => {
      const row = rows.find(({ user_id }) => user_id === student.id);
      // known starts equal to the two fields, so nothing counts as changed yet.
      const stored: Entry = { ...markOf(row), known: markOf(row), saved: !!row };
      return { ...student, stored };
    });
    return { title: assignment.title, students };
  },
  { once: true },
);

/** Null for anything but 0 to 100. */
const percentOf = (typed: string): number | null =>
  /^\d+$/.test(typed) && Number(typed) <= 100 ? Number(typed) : null;

/** Saves what was changed, over what a colleague may have changed since. Answers what is stored then. */
async function store(
  assignment: string,
  target: string,
  { known, ...typed }: Entry,
): Promise<Mark> {
  const row = await ask(
    marks().match({ assignment_id: assignment, user_id: target }).maybeSingle(),
  );
  // Without a row there is nothing to merge with, and what is typed stands.
  const now = row ? markOf(row) : typed;
  // A field left alone takes the stored value, a changed one wins. With 70 known and 80 stored by
  // now, a typed 70 gives 80 and a typed 75 gives 75.
  const percent = typed.percent === known.percent ? now.percent : typed.percent;
  const remark = (typed.remark === known.remark ? now.remark : typed.remark).trim();
  await call('mark_homework', {
    assignment,
    target,
    percent: Number(percent),
    remark: remark || null,
  });
  return { percent, remark };
}

/** What is typed and being saved on a mark sheet. It lives above the rows, which come and go. */
export function useMarking(assignment: string) {
  // Holds only the students that were touched; the others fall back to stored.
  const [entries, setEntries] = useState<Record<string, Entry>>({});
  // A list, as several rows can be saving at once.
  const [saving, setSaving] = useState<string[]>([]);

  // Calls no hook itself, so it can be used for any number of rows.
  return ({ id, stored }: { id: string; stored: Entry }) => {
    const entry = entries[id] ?? stored;
    const change = (patch: (now: Entry) => Partial<Entry>) =>
      setEntries((all) => {
        // Taken from the newest state and not from entry, or what is typed during a save would be
        // lost.
        const now = all[id] ?? stored;
        return { ...all, [id]: { ...now, ...patch(now) } };
      });

    async function save() {
      const wrong = percentOf(entry.percent) === null;
      change(() => ({ error: wrong ? i18n.t('assignment.percentRange') : undefined }));
      if (wrong) return;
      setSaving((ids) => [...ids, id]);
      try {
        const known = await store(assignment, id, entry);
        change((now) => {
          // entry is what was sent. A field that still matches it shows what was stored, and one
          // typed on meanwhile stays: sent 70 and now 75 keeps 75, with saved false.
          const percent = now.percent === entry.percent ? known.percent : now.percent;
          const remark = now.remark === entry.remark ? known.remark : now.remark;
          return { percent, remark, known, saved: isSame({ percent, remark }, known) };
        });
      } catch (error) {
        change(() => ({ error: refusalText(error) }));
      }
      setSaving((ids) => ids.filter((one) => one !== id));
    }

    return {
      entry,
      edit: (typed: Partial<Entry>) => change(() => ({ ...typed, saved: false })),
      save: { run: save, busy: saving.includes(id) },
    };
  };
}
