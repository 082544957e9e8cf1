/*
 * Reports a student's attendance and homework: a summary first, then the marked days one by one,
 * then the homework marks. Both queries are loaded as one data object, which the list divides: the
 * days feed the header and rows, the marks feed the footer. The summary tiles and the day badges
 * take their statuses and tones from the same table, so they match.
 */
import { useTranslation } from '#/i18n';
import { ATTENDANCE_STATUSES } from '#/learning/class/attendance';
import { classDay } from '#/learning/class/days';
import { attendanceFigures, homeworkAverage, markTone } from '#/learning/progress/figures';
import { ClassPage } from '#/learning/progress/gates';
import { type HomeworkMark, markedDaysOf, marksOf } from '#/learning/progress/records';
import { useData } from '#/shell/data/queries';
import {
  Card,
  Columns,
  Icon,
  Inline,
  ListScreen,
  Row,
  Rows,
  SectionTitle,
  StatTile,
  StatusBadge,
  type StatusTable,
  Txt,
} from '#/ui/kit';
import { fontSize } from '#/ui/theme';

export default function ClassReport() {
  // The batch is ignored, because both queries go by the student alone.
  return <ClassPage name="report">{(_, student) => <Report student={student} />}</ClassPage>;
}

function Report({ student }: { student: string }) {
  const { t } = useTranslation();
  const data = useData({ days: markedDaysOf(student), marks: marksOf(student) });
  // Maps each status to its label and tone, the form the badge looks up. It is built inside the
  // component because the labels depend on the current language. A status added to the shared list
  // also needs a text under report.status.
  const statuses: StatusTable = Object.fromEntries(
    ATTENDANCE_STATUSES.map(({ status, tone }) => [status, [t(`report.status.${status}`), tone]]),
  );
  // The key joins batch and date, since days are not limited to one batch and the same date could
  // then occur twice.
  return (
    <ListScreen
      divided
      data={data}
      header={({ days }) => <Attendance days={days} />}
      rows={({ days }) => days}
      keyOf={({ batch_id, date }) => batch_id + date}
      row={({ date, status }) => (
        <Inline between>
          <Txt>{classDay(date)}</Txt>
          <StatusBadge status={status} table={statuses} />
        </Inline>
      )}
      empty={t('report.noAttendance')}
      footer={({ marks }) => <Homework marks={marks} />}
    />
  );
}

/**
 * Needs nothing but the status of each day. The figures hold the overall percentage and, under
 * each status's own name, the value for its tile. The count beside the percentage is the number of
 * marked days, whatever their status.
 */
function Attendance({ days }: { days: { status: string }[] }) {
  const { t } = useTranslation();
  const figures = attendanceFigures(days);
  return (
    <>
      <SectionTitle title={t('report.attendance')} />
      <Card>
        <Overall
          percent={figures.attendance_pct}
          label={t('report.overallAttendance')}
          of={t('report.dayMarked', { count: days.length })}
        />
        <Columns>
          {ATTENDANCE_STATUSES.map(({ status, tone }) => (
            <StatTile
              key={status}
              label={t(`report.status.${status}`)}
              value={figures[status]}
              tone={tone}
            />
          ))}
        </Columns>
      </Card>
      <SectionTitle title={t('report.dayByDay')} />
    </>
  );
}

/**
 * Without marks a plain text is shown, so no average is asked of an empty list. A mark whose
 * percent is null reads 0% and takes the tone of 0. The average receives the marks unchanged, so
 * how it treats a null is decided there. An assignment without a title gets a general one.
 */
function Homework({ marks }: { marks: HomeworkMark[] }) {
  const { t } = useTranslation();
  return (
    <>
      <SectionTitle title={t('report.homework')} />
      <Card>
        {marks.length === 0 ? (
          <Txt tone="neutral">{t('report.noHomework')}</Txt>
        ) : (
          <Rows>
            <Overall
              percent={homeworkAverage(marks)}
              label={t('report.avgHomework')}
              of={t('report.assignment', { count: marks.length })}
            />
            {marks.map(({ assignment_id, assignments, percent, remark }) => (
              <Row
                key={assignment_id}
                title={assignments?.title || t('report.assignmentFallback')}
                end={<Txt kind="strong" tone={markTone(percent ?? 0)}>{`${percent ?? 0}%`}</Txt>}
              >
                {remark ? (
                  <Inline gap="xs">
                    <Icon name="edit_note" size={18} />
                    <Txt kind="muted">{remark}</Txt>
                  </Inline>
                ) : null}
              </Row>
            ))}
          </Rows>
        )}
      </Card>
    </>
  );
}

/**
 * The large percentage takes the place of the row's icon. It is printed as it comes, without
 * rounding, so the caller decides its precision.
 */
const Overall = ({ percent, label, of }: { percent: number; label: string; of: string }) => (
  <Row
    icon={
      <Txt kind="figure" tone="primary" style={{ fontSize: fontSize.xxl }}>{`${percent}%`}</Txt>
    }
    title={label}
    meta={of}
  />
);
