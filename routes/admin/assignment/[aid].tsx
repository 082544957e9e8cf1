/*
 * Lets an administrator give each student of one homework a percentage and a remark, saved row by
 * row. The mark sheet supplies the title and the students, while useMarking keeps what is typed
 * for each of them with its saved state and error. A row reads its entry from there, sends
 * keystrokes back through edit and stores them with save.
 */
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from '#/i18n';
import { nameOf } from '#/learning/class/batches';
import { markSheetOf, useMarking } from '#/learning/class/homework';
import { ErrorLine } from '#/learning/class/refusals';
import { StudentRow } from '#/learning/class/StudentRow';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Card,
  GhostButton,
  Inline,
  Input,
  ListScreen,
  PrimaryButton,
  TextField,
  Txt,
} from '#/ui/kit';

export default function MarkHomeworkScreen() {
  const { aid } = useLocalSearchParams<{ aid: string }>();
  // The key remounts the sheet for another assignment, so entries typed for one are not carried
  // into the next. For somebody who is no administrator MarkHomework is never mounted, and its
  // data is not requested.
  return useAuth().isAdmin ? <MarkHomework key={aid} assignment={aid} /> : null;
}

function MarkHomework({ assignment }: { assignment: string }) {
  const { t } = useTranslation();
  const data = useData({ sheet: markSheetOf(assignment) });
  const markingOf = useMarking(assignment);
  return (
    <ListScreen
      data={data}
      header={({ sheet }) =>
        sheet && <Txt kind="heading">{sheet.title || t('assignment.title')}</Txt>
      }
      rows={({ sheet }) => sheet?.students ?? []}
      row={(student) => {
        // The hook runs once above and returns this lookup, since hooks cannot be called per row.
        // The percentage is held as text, so "0" counts as a mark and gets the prominent button,
        // while an empty field does not.
        const { entry, edit, save } = markingOf(student);
        // Down a whole class, only what waits to be saved stands out.
        const Save = entry.percent && !entry.saved ? PrimaryButton : GhostButton;
        // Characters other than digits are dropped before they reach the entry: "85%" is stored as
        // "85".
        return (
          <Card>
            <StudentRow
              student={student}
              end={entry.saved && <Badge label={t('assignment.saved')} tone="success" />}
            />
            <Inline>
              <Input
                aria-label={`${nameOf(student)}: %`}
                inputMode="numeric"
                maxLength={3}
                placeholder="%"
                selectTextOnFocus
                style={{ width: 64 }}
                value={entry.percent}
                onChange={(typed) => edit({ percent: typed.replace(/\D/g, '') })}
              />
              <TextField
                grow
                maxLength={2000}
                placeholder={t('assignment.remarkPlaceholder')}
                value={entry.remark}
                onChange={(remark) => edit({ remark })}
              />
            </Inline>
            <Save small label={t('common.save')} action={save} />
            <ErrorLine text={entry.error} />
          </Card>
        );
      }}
      empty={t('assignment.noStudents')}
    />
  );
}
