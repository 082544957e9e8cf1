/*
 * Lists a batch's assignments by day and creates new ones, with DayFolders running the form and
 * the notice. There are no fields besides the title, so file needs only the title and the day. A
 * tap on a row leads to the page of that assignment.
 */
import { useTranslation } from '#/i18n';
import { useData } from '#/shell/data/queries';
import { useRetryId } from '#/shell/data/useRetryId';
import { Row } from '#/ui/kit';
import { DayFolders } from './DayFolders';
import { classDay } from './days';
import { assignmentsOf, createAssignment } from './homework';

/**
 * Maps the labels DayFolders asks for to keys among the batch texts. The const assertion keeps the
 * keys as literals for t, rather than plain strings.
 */
const TEXTS = {
  addTitle: 'batch.newAssignment',
  openDay: 'batch.openDay',
  foldersTitle: 'batch.hwFolders',
  noFolders: 'batch.noHwFolders',
  backToFolders: 'batch.backToFolders',
  titlePlaceholder: 'batch.titlePlaceholder',
  enterTitle: 'batch.enterTitle',
  addBtn: 'batch.createAssignment',
  listTitle: 'batch.assignments',
  empty: 'batch.emptyAssignments',
  notifTitle: 'batch.notifTitle',
} as const;

export function HomeworkTab({ batch }: { batch: string }) {
  const { t } = useTranslation();
  const data = useData({ items: assignmentsOf(batch) });
  const once = useRetryId();

  async function file(title: string, day: string) {
    await once([title, day], (id) => createAssignment(batch, title, day, id));
    return '/me/report';
  }

  return (
    <DayFolders
      batch={batch}
      data={data}
      dateField="date"
      text={(label) => t(TEXTS[label])}
      countText={(count) => t('batch.itemCount', { count })}
      file={file}
      row={({ id, title, date }) => (
        <Row title={title} meta={classDay(date)} to={`/admin/assignment/${id}`} />
      )}
    />
  );
}
