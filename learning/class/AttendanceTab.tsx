/*
 * Lets the attendance of a batch be marked for one day, student by student, with the number of
 * each status above the list. The day comes from the stepper and goes into useAttendance, which
 * gives back the marks, the function that sends one, and the refusals. A tap on a letter calls
 * mark; the mark shows on the button and in the counts while it is still being sent, and a refused
 * one is named in the line under the list.
 */
import { Pressable, StyleSheet, Text } from 'react-native';
import { useTranslation } from '#/i18n';
import { Card, DayStepper, Inline, ListScreen, type Tone, Txt, tones, ui, useDay } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, font, radius } from '#/ui/theme';
import { ATTENDANCE_STATUSES, useAttendance } from './attendance';
import { nameOf, type Student } from './batches';
import { classDay } from './days';
import { ErrorLine } from './refusals';
import { StudentRow } from './StudentRow';

const MOST_NAMES = 6;

export function AttendanceTab({ batch, students }: { batch: string; students: Student[] }) {
  const { t } = useTranslation();
  const stepper = useDay();
  const day = stepper.value;
  const { marks, mark, isSending, refused } = useAttendance(batch, day);
  // Called without a status it counts the students who have no mark, since their entry is
  // undefined: of 30 students with 25 present and 2 absent, the dash shows 3. It goes over the
  // students, so a mark of somebody who is not in the list is left out.
  const count = (status?: string) =>
    marks.data ? students.filter(({ id }) => marks.data?.[id] === status).length : '…';

  // Refusals of other days stay listed after the stepper moves, so those names carry their day.
  const names = refused.map(
    (one) => nameOf(one.student) + (one.day === day ? '' : ` (${classDay(one.day)})`),
  );
  // splice cuts names down in place and answers what it took off: of eight refusals six stay in
  // names and more is 2, so the title ends in +2.
  const more = names.splice(MOST_NAMES).length;

  return (
    <ListScreen
      divided
      data={marks}
      top={
        <Card>
          <DayStepper
            {...stepper}
            label={classDay(day)}
            backLabel={t('batch.goToToday')}
            nowLabel={t('common.today')}
          />
          <Inline between>
            {ATTENDANCE_STATUSES.map(({ status, letter, tone }) => (
              <SummaryPill key={status} label={letter} tone={tone} count={count(status)} />
            ))}
            <SummaryPill label="—" tone="neutral" count={count()} />
          </Inline>
        </Card>
      }
      rows={() => students}
      row={(student, statuses) => (
        <StudentRow
          crowded
          student={student}
          end={ATTENDANCE_STATUSES.map(({ status, letter, tone }) => (
            <StatusButton
              key={status}
              letter={letter}
              tone={tone}
              label={`${nameOf(student)}: ${status}`}
              chosen={statuses[student.id] === status}
              disabled={isSending(student)}
              onPress={() => mark(student, status)}
            />
          ))}
        />
      )}
      empty={t('batch.noStudents')}
    >
      {/* Under the list it is in sight from every row, and moves none from under the thumb. */}
      <ErrorLine
        title={`${names.join(', ')}${more ? ` +${more}` : ''}`}
        text={refused.at(-1)?.text}
      />
    </ListScreen>
  );
}

function SummaryPill({ label, count, tone }: { label: string; count: number | '…'; tone: Tone }) {
  return <Txt kind="strong" tone={tone} grow center>{`● ${label} ${count}`}</Txt>;
}

function StatusButton(props: {
  letter: string;
  label: string;
  tone: Tone;
  chosen: boolean;
  disabled: boolean;
  onPress: () => void;
}) {
  // What is left in press is disabled and onPress, which go to the Pressable as they are.
  const { letter, label, tone, chosen, ...press } = props;
  const { strong } = tones[tone];
  return (
    <Pressable
      role="button"
      aria-label={label}
      {...markChosen(chosen)}
      {...press}
      style={[
        ui.target,
        styles.round,
        chosen && { backgroundColor: strong, borderColor: strong },
        press.disabled && ui.inert,
      ]}
    >
      <Text style={[styles.letter, { color: chosen ? colors.surface : strong }]}>{letter}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  round: { borderColor: colors.borderStrong, borderRadius: radius.pill, borderWidth: 1 },
  letter: font('bold', 'md'),
});
