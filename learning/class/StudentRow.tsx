/*
 * Draws one student as a row, with whatever the caller puts at its end.
 */
import type { ReactNode } from 'react';
import { Avatar, Row } from '#/ui/kit';
import { useNarrow } from '#/ui/layout';
import { nameOf, type Student } from './batches';

/** `crowded`: on a small phone the name needs the initials' room. */
export function StudentRow(props: { student: Student; end?: ReactNode; crowded?: boolean }) {
  const { student, end, crowded } = props;
  // useNarrow stands first: behind crowded it could be skipped in some renders, which React
  // forbids for hooks.
  const bare = useNarrow() && crowded;
  return (
    <Row
      oneLine
      icon={bare ? null : <Avatar name={student.full_name} size={40} />}
      title={nameOf(student)}
      meta={student.enrollment_no}
      end={end}
    />
  );
}
