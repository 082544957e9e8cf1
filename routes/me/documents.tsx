/*
 * Shows a batch's documents as folders by date, then the files of the folder that was opened. Both
 * views read the same query and are told apart by one state value, the chosen date, so entering or
 * leaving a folder changes state and not the route.
 */
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { fullDate, groupByDate } from '#/learning/class/days';
import { documentsOf, iconOf } from '#/learning/class/documents';
import { ClassPage } from '#/learning/progress/gates';
import { openInBrowser } from '#/platform/links';
import { useData } from '#/shell/data/queries';
import { CardTitle, Icon, Inline, ListScreen, Row, TextButton } from '#/ui/kit';

export default function Documents() {
  return <ClassPage name="documents">{(batch) => <Folders batch={batch} />}</ClassPage>;
}

function Folders({ batch }: { batch: string }) {
  const { t } = useTranslation();
  const data = useData({ documents: documentsOf(batch) });
  // Empty means that no folder is open. Otherwise it holds a date exactly as the documents carry
  // it, since the file list matches it with strict equality.
  const [day, setDay] = useState('');
  const list = { data, divided: true, empty: t('documents.empty') };

  // The key differs from that of the list below, which has none, so React mounts a fresh list on
  // each switch instead of carrying one list's inner state, such as its scroll position, into the
  // other.
  if (!day)
    return (
      <ListScreen
        key="folders"
        {...list}
        rows={({ documents }) => groupByDate(documents, 'doc_date')}
        keyOf={({ date }) => date}
        row={({ date, items }) => (
          <Row
            icon="folder"
            title={fullDate(date)}
            meta={t('documents.itemCount', { count: items.length })}
            onPress={() => setDay(date)}
          />
        )}
      />
    );
  return (
    <ListScreen
      {...list}
      top={
        <Inline between>
          <TextButton label={t('documents.backToFolders')} onPress={() => setDay('')} />
          <Inline>
            <Icon name="folder" />
            <CardTitle>{fullDate(day)}</CardTitle>
          </Inline>
        </Inline>
      }
      rows={({ documents }) => documents.filter(({ doc_date }) => doc_date === day)}
      row={({ title, file_type, file_url }) => (
        <Row
          icon={iconOf(file_type)}
          title={title}
          meta={fullDate(day)}
          arrow={false}
          end={<Icon name="open_in_new" size={18} />}
          onPress={() => openInBrowser(file_url)}
        />
      )}
    />
  );
}
