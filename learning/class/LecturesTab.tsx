/*
 * Lists a batch's lectures by day and adds new ones from a YouTube link with an optional
 * description. DayFolders keeps the title, the day and the notice; the link and the description
 * live here and are emptied once a lecture is filed. A tap on a row leads to the page where the
 * lecture is managed.
 */
import { useTranslation } from '#/i18n';
import { addLecture, deleteLecture, lecturesOf } from '#/learning/lectures/lectures';
import { parseYouTubeId } from '#/learning/lectures/youTubeId';
import { useData } from '#/shell/data/queries';
import { useRetryId } from '#/shell/data/useRetryId';
import { Row, TextField, useForm } from '#/ui/kit';
import { DayFolders } from './DayFolders';
import { DeleteButton } from './DeleteButton';
import { classDay } from './days';

export function LecturesTab({ batch }: { batch: string }) {
  const { t } = useTranslation();
  const data = useData({ items: lecturesOf(batch) });
  const { values, field, reset } = useForm({ link: '', description: '' });
  // Empty for a link in which no video id is found, and that is what turns wrong into the message
  // below.
  const youtube_id = parseYouTubeId(values.link) ?? '';
  const once = useRetryId();

  async function file(title: string, lecture_date: string) {
    // A blank description is stored as null, not as empty text.
    const description = values.description.trim() || null;
    const lecture = { batch_id: batch, title, description, youtube_id, lecture_date };
    // The id that comes back goes into the route, so the notice leads to this very lecture.
    const id = await once(lecture, (id) => addLecture({ id, ...lecture }));
    return `/lecture/${id}`;
  }

  return (
    <DayFolders
      batch={batch}
      data={data}
      dateField="lecture_date"
      text={(label) => t(`lectures.${label}`)}
      countText={(count) => t('lectures.itemCount', { count })}
      wrong={!youtube_id && t('lectures.enterUrl')}
      file={file}
      onFiled={() => reset()}
      row={({ id, title, lecture_date }) => (
        <Row
          icon="🎬"
          title={title}
          meta={[classDay(lecture_date), t('activity.tapToManage')]}
          to={`/admin/lecture/${id}`}
          arrow={false}
          end={<DeleteButton what={title} remove={() => deleteLecture(id)} />}
        />
      )}
    >
      <TextField
        autoCapitalize="none"
        inputMode="url"
        placeholder={t('lectures.urlPlaceholder')}
        {...field('link')}
      />
      <TextField
        maxLength={2000}
        placeholder={t('lectures.descPlaceholder')}
        {...field('description')}
      />
    </DayFolders>
  );
}
