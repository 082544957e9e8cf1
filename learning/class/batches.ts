import i18n from '#/i18n';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

export type Batch = { id: string; name: string; code: string };
export type Student = Awaited<ReturnType<typeof listStudents>>[number];

export const batchLabel = ({ name, code }: Batch) => `${name} · ${code}`;

export const nameOf = ({ full_name, email }: Pick<Student, 'full_name' | 'email'>): string =>
  full_name || email || i18n.t('common.student');

/** The newest first. */
export const allBatches = query('batches', () =>
  ask(backend.from('batches').select().order('created_at', { ascending: false }).order('id')),
);

/** How many accounts each batch has, whatever their status. */
export const memberCounts = query('batch members', async () => {
  const members = await ask(
    backend.from('profiles').select('batch_id').not('batch_id', 'is', null),
  );
  const counts: Record<string, number> = {};
  for (const { batch_id } of members) if (batch_id) counts[batch_id] = (counts[batch_id] ?? 0) + 1;
  return counts;
});

export const createBatch = (name: string, code: string, created_by: string | null) =>
  ask(
    backend
      .from('batches')
      .insert({ name: name.trim(), code: code.trim().toUpperCase(), created_by }),
  );

export const listStudents = (batch: string) =>
  ask(
    backend
      .from('profiles')
      .select('id, full_name, email, enrollment_no')
      .eq('batch_id', batch)
      .order('full_name')
      .order('id'),
  );
export const studentsOf = query('students', listStudents);

/**
 * With null the student leaves the class, and his enrollment number is free again. Refused when he is no
 * longer in the batch that he was `seen` in.
 */
export const setStudentBatch = (target: string, batch: string | null, seen: string) =>
  call('set_student_batch', { target, batch, seen });
