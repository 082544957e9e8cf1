/*
 * Lists the students of a batch, each with buttons to move them to another batch or to remove them
 * from this one. Both go through one action in the row: a batch id moves, null removes. The
 * batches are loaded along with the students, and each row offers all but the current one in a
 * sheet.
 */
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import type { Data } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { Buttons, GhostButton, ListScreen, Row, Rows, Sheet, Txt } from '#/ui/kit';
import { type Batch, batchLabel, nameOf, type Student, setStudentBatch } from './batches';
import { ErrorLine, refusalText } from './refusals';
import { StudentRow } from './StudentRow';

export function StudentsTab(props: {
  batch: string;
  data: Data<{ students: Student[]; batches: Batch[] }>;
}) {
  const { t } = useTranslation();
  return (
    <ListScreen
      divided
      data={props.data}
      rows={({ students }) => students}
      row={(student, { batches }) => (
        <Member
          batch={props.batch}
          student={student}
          others={batches.filter(({ id }) => id !== props.batch)}
        />
      )}
      empty={t('batch.noStudents')}
    />
  );
}

/**
 * Each row keeps its own sheet and error, so a refusal shows under the student it concerns.
 */
function Member(props: { batch: string; student: Student; others: Batch[] }) {
  const { batch, student, others } = props;
  const { t } = useTranslation();
  const [moving, setMoving] = useState(false);
  const [error, setError] = useState('');
  const name = nameOf(student);
  const [remove, cancel] = [t('batch.removeStudent'), t('common.cancel')];

  const change = useAction(
    (to: string | null) => {
      // The sheet closes before the call is made, so a refusal is in sight in the row and not
      // behind the sheet.
      setMoving(false);
      setError('');
      // Here batch is the one the student was seen in: if he has been moved elsewhere since, the
      // call is refused rather than overruling that.
      return setStudentBatch(student.id, to, batch);
    },
    {
      // Only a removal asks first. For a move the test gives false, as picking a batch in the
      // sheet was already a second step.
      confirm: (to) =>
        to === null && {
          title: remove,
          message: t('batch.removeConfirm', { name }),
          label: remove,
          cancel,
          danger: true,
        },
      failed: (why) => setError(refusalText(why)),
    },
  );

  return (
    <>
      <StudentRow student={student} />
      <Buttons>
        <GhostButton
          small
          label={t('batch.moveStudent')}
          disabled={change.busy}
          onPress={() => setMoving(true)}
        />
        <GhostButton
          small
          label={remove}
          tone="error"
          loading={change.busy}
          onPress={() => change.run(null)}
        />
      </Buttons>
      <ErrorLine text={error} />
      <Sheet
        visible={moving}
        title={t('batch.moveTitle', { name })}
        onClose={() => setMoving(false)}
        footer={<GhostButton label={cancel} tone="neutral" onPress={() => setMoving(false)} />}
      >
        {others.length === 0 ? (
          <Txt tone="neutral">{t('batch.noOtherBatches')}</Txt>
        ) : (
          <Rows>
            {others.map((other) => (
              <Row key={other.id} title={batchLabel(other)} onPress={() => change.run(other.id)} />
            ))}
          </Rows>
        )}
      </Sheet>
    </>
  );
}
