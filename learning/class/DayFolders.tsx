/*
 * Shows the items of a batch as one folder for each day, and inside an opened day its items with a
 * form to add another. The chosen day alone decides which of the two screens is drawn, and both
 * read the same loaded items. The caller brings the texts, the row, its extra fields and the
 * function that stores an item. Storing comes first, then the notice to the students if the box is
 * ticked, and a notice that failed is kept for another try.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from '#/i18n';
import { newUuid } from '#/platform/random';
import type { Data } from '#/shell/data/queries';
import {
  Card,
  CardTitle,
  Checkbox,
  DayStepper,
  Inline,
  ListScreen,
  PrimaryButton,
  Row,
  SectionTitle,
  TextButton,
  TextField,
  useDay,
  useForm,
} from '#/ui/kit';
import { classDay, groupByDate } from './days';
import { type ClassNotice, notifyStudents } from './notifyStudents';
import { ErrorLine, refusalText, useSubmit } from './refusals';

type Label = 'addTitle' | 'openDay' | 'foldersTitle' | 'noFolders' | 'backToFolders';
type DayLabel = 'titlePlaceholder' | 'enterTitle' | 'addBtn' | 'listTitle' | 'empty' | 'notifTitle';

/**
 * Field is the name of the item's key that holds its day, such as doc_date, so one screen serves
 * items that name it differently.
 */
type Props<Field extends string, Item> = {
  batch: string;
  data: Data<{ items: Item[] }>;
  dateField: Field;
  text: (label: Label | DayLabel) => string;
  countText: (count: number) => string;
  row: (item: Item) => ReactNode;
  /** Stores a new item, and answers where a tap on its notice leads. */
  file: (title: string, day: string) => Promise<string>;
  /** The form's fields besides the title, what is wrong with them, and how they are emptied. */
  children?: ReactNode;
  wrong?: string | false;
  onFiled?: () => void;
};

/** What a batch is given day by day: a folder for each day, and in a day the form for one more. */
export function DayFolders<Field extends string, Item extends Record<Field, string>>(
  props: Props<Field, Item>,
) {
  const { batch, data, dateField, text, wrong = false } = props;
  const { t } = useTranslation();
  const stepper = useDay();
  // Empty while the folders are shown. It is apart from the stepper's day, so opening an old
  // folder does not move the stepper.
  const [day, setDay] = useState('');
  const { values, field, reset } = useForm({ title: '', notify: true });
  const title = values.title.trim();
  // The failed notice is kept whole, id included, because one sent again under the same id arrives
  // once.
  const [untold, setUntold] = useState<{ notice: ClassNotice; why: unknown }>();

  // If file throws, nothing after it runs, so no notice goes out for an item that was not stored.
  // The catch below keeps a failed notice from counting as a failed filing.
  async function fileAndTell() {
    const route = await props.file(title, day);
    if (!values.notify) return;
    const notice = {
      id: newUuid(),
      title: text('notifTitle'),
      body: `${title} · ${classDay(day)}`,
      batchId: batch,
      route,
    };
    // The item is filed and leaves the form, or the next tap would file it again.
    await notifyStudents(notice).catch((why) => setUntold({ notice, why }));
  }
  const add = useSubmit(fileAndTell, {
    // A missing title is reported before whatever the caller finds wrong with its own fields.
    check: () => (title ? wrong : text('enterTitle')),
    after: () => {
      // Names the title, so the notify choice carries over to the next item. The caller empties
      // its own fields in onFiled.
      reset('title');
      props.onFiled?.();
    },
  });
  const tellAgain = useSubmit(async () => untold && notifyStudents(untold.notice), {
    check: () => false,
    after: () => setUntold(undefined),
  });
  // An empty day leads back to the folders. The last error is cleared first, or it would show up
  // under the form of another day.
  const open = (day: string) => {
    add.clearError();
    setDay(day);
  };

  // The key makes React mount a new ListScreen when the view changes, rather than carry the state
  // of one list into the other.
  if (!day)
    return (
      <ListScreen
        key="folders"
        divided
        data={data}
        top={
          <Card>
            <CardTitle>{text('addTitle')}</CardTitle>
            <DayStepper {...stepper} label={classDay(stepper.value)} />
            <PrimaryButton label={text('openDay')} onPress={() => open(stepper.value)} />
          </Card>
        }
        header={() => <SectionTitle title={text('foldersTitle')} />}
        rows={({ items }) => groupByDate(items, dateField)}
        keyOf={({ date }) => date}
        row={({ date, items }) => (
          <Row
            icon="📁"
            title={classDay(date)}
            meta={props.countText(items.length)}
            onPress={() => open(date)}
          />
        )}
        empty={text('noFolders')}
      />
    );

  // While a notice waits to be sent again, its button takes the place of the add button.
  return (
    <ListScreen
      divided
      data={data}
      top={
        <Card>
          <Inline between>
            <TextButton label={text('backToFolders')} onPress={() => open('')} />
            <CardTitle>{`📁 ${classDay(day)}`}</CardTitle>
          </Inline>
          <TextField placeholder={text('titlePlaceholder')} maxLength={200} {...field('title')} />
          {props.children}
          <Checkbox label={t('batch.notifyStudents')} {...field('notify')} />
          {untold ? (
            <>
              <ErrorLine
                title={t('batch.notTold')}
                text={tellAgain.error || refusalText(untold.why)}
              />
              <PrimaryButton label={t('batch.notifyStudents')} action={tellAgain} />
            </>
          ) : (
            <PrimaryButton label={text('addBtn')} action={add} />
          )}
          <ErrorLine text={add.error} />
        </Card>
      }
      header={() => <SectionTitle title={text('listTitle')} />}
      rows={({ items }) => items.filter((item) => item[dateField] === day)}
      row={props.row}
      empty={text('empty')}
    />
  );
}
