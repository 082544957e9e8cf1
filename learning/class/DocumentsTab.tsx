/*
 * Lists a batch's documents by day and files new ones as a web address with a type. DayFolders
 * runs the title, the day and the notice, while the type and the link are held and checked here
 * and stored through file. A tap on a row opens its address in the browser.
 */
import { useTranslation } from '#/i18n';
import { isWebAddress, openInBrowser } from '#/platform/links';
import { useData } from '#/shell/data/queries';
import { useRetryId } from '#/shell/data/useRetryId';
import { Choice, Row, TextField, useForm } from '#/ui/kit';
import { DayFolders } from './DayFolders';
import { DeleteButton } from './DeleteButton';
import { classDay } from './days';
import { addDocument, DOC_FILE_TYPES, deleteDocument, documentsOf, glyphOf } from './documents';

const TYPES = DOC_FILE_TYPES.map(({ key, label, glyph }) => ({ key, label: `${glyph} ${label}` }));

export function DocumentsTab({ batch }: { batch: string }) {
  const { t } = useTranslation();
  const data = useData({ items: documentsOf(batch) });
  const { values, field, reset } = useForm({ type: 'pdf', link: '' });
  // Trimmed once here, so the address that is checked is also the one that is stored.
  const file_url = values.link.trim();
  const once = useRetryId();

  // The id comes from once, and addDocument skips an id that is already there, so another try
  // under the same id adds no second row.
  async function file(title: string, doc_date: string) {
    const document = { batch_id: batch, title, file_url, file_type: values.type, doc_date };
    await once(document, (id) => addDocument({ id, ...document }));
    return '/me/documents';
  }

  return (
    <DayFolders
      batch={batch}
      data={data}
      dateField="doc_date"
      text={(label) => t(`documents.${label}`)}
      countText={(count) => t('documents.itemCount', { count })}
      wrong={!isWebAddress(file_url) && t('documents.enterUrl')}
      file={file}
      onFiled={() => reset('link')}
      row={(one) => (
        <Row
          icon={glyphOf(one.file_type)}
          title={one.title}
          meta={classDay(one.doc_date)}
          onPress={() => openInBrowser(one.file_url)}
          arrow={false}
          end={<DeleteButton what={one.title} remove={() => deleteDocument(one.id)} />}
        />
      )}
    >
      <Choice options={TYPES} {...field('type')} />
      <TextField
        autoCapitalize="none"
        inputMode="url"
        placeholder={t('documents.urlPlaceholder')}
        {...field('link')}
      />
    </DayFolders>
  );
}
