import type { ReactNode } from 'react';
import { Avatar, Row } from '#/ui/kit';
import { nameOf, type Student } from './batches';

export function StudentRow({ student, end }: { student: Student; end?: ReactNode }) {
  return (
    <Row
      oneLine
      icon={<Avatar name={student.full_name} size={40} />}
      title={nameOf(student)}
      meta={student.enrollment_no}
      end={end}
    />
  );
}
