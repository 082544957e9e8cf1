/*
 * Shows the lectures grouped by topic, plays the chosen one above the list and gives admins a form
 * for adding another. Pressing a row puts that lecture in state, and both the player and the
 * highlighted row are drawn from it. The form's values are checked first, then sent with an id by
 * the add action, which afterwards empties and closes the form.
 */
import { useState } from 'react';
import { LectureVideo } from '#/learning/lectures/LectureVideo';
import {
  addTopicLecture,
  groupByTopic,
  NO_VIDEO_ID,
  type TopicLecture,
  topicLectures,
} from '#/learning/lectures/library';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { humanError, textOf } from '#/shell/errors/humanError';
import { useAuth } from '#/shell/session/session';
import {
  Buttons,
  Card,
  CardTitle,
  GhostButton,
  ListScreen,
  Panel,
  PrimaryButton,
  Row,
  Stack,
  TextButton,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { radius } from '#/ui/theme';

export default function LecturesLibrary() {
  const { isAdmin } = useAuth();
  const data = useData({ lectures: topicLectures() });
  // Holds the whole lecture, not just its id, so the player needs no lookup in the list. It is
  // undefined until the first press, and until then there is no player.
  const [selected, select] = useState<TopicLecture>();
  const [adding, setAdding] = useState(false);
  // The values live here and not in the form's card, so Cancel, which only hides the card, keeps
  // what was typed for the next opening.
  const { values, field, reset } = useForm({ topic: '', title: '', youtubeUrl: '' });
  const once = useRetryId();
  // The id comes from once, which is given the values together with the call. The check refuses if
  // one field is blank after trimming, so a topic of two spaces counts as missing; with all three
  // filled it yields false.
  const add = useAction(() => once(values, (id) => addTopicLecture(id, values)), {
    check: () =>
      Object.values(values).some((text) => !text.trim()) && [
        'Missing',
        'Enter topic, title and a YouTube link.',
      ],
    failed: 'Could not add',
    // This one failure is recognised by its text and shown word for word, because it tells the
    // admin what is wrong with the link. Other errors go through humanError.
    explain: (error) => (textOf(error) === NO_VIDEO_ID ? NO_VIDEO_ID : humanError(error)),
    after: () => {
      reset();
      setAdding(false);
    },
  });

  return (
    <ListScreen
      key={selected?.id} // a new page begins at its top, where the player is
      data={data}
      header={() => (
        <>
          {selected && <Player lecture={selected} />}
          {isAdmin && !adding && (
            <TextButton label="+ Add a lecture" onPress={() => setAdding(true)} />
          )}
          {isAdmin && adding && (
            <Card>
              <TextField placeholder="Topic (e.g. Concrete)" {...field('topic')} />
              <TextField placeholder="Lecture title" maxLength={200} {...field('title')} />
              <TextField
                placeholder="YouTube link"
                autoCapitalize="none"
                inputMode="url"
                {...field('youtubeUrl')}
              />
              <Buttons>
                <GhostButton
                  label="Cancel"
                  tone="neutral"
                  disabled={add.busy}
                  onPress={() => setAdding(false)}
                />
                <PrimaryButton label="Add lecture" action={add} />
              </Buttons>
            </Card>
          )}
        </>
      )}
      rows={({ lectures }) => groupByTopic(lectures)}
      keyOf={({ topic }) => topic}
      row={({ topic, items }) => (
        <Card>
          <CardTitle>{topic}</CardTitle>
          <Stack gap="sm">
            {items.map((lecture) => (
              <Panel key={lecture.id} tone={lecture.id === selected?.id ? 'primary' : 'neutral'}>
                <Row
                  icon="play_circle"
                  title={lecture.title}
                  arrow={false}
                  onPress={() => select(lecture)}
                />
              </Panel>
            ))}
          </Stack>
        </Card>
      )}
      empty="No lectures yet."
    />
  );
}

/**
 * The wrapper's hidden overflow is what clips the video to the rounded corners. A null or empty
 * description leaves no blank line behind.
 */
function Player({ lecture }: { lecture: TopicLecture }) {
  return (
    <Card>
      <Stack style={{ borderRadius: radius.md, overflow: 'hidden' }}>
        <LectureVideo id={lecture.youtube_id} title={lecture.title} />
      </Stack>
      <Txt kind="heading">{lecture.title}</Txt>
      {lecture.description ? <Txt>{lecture.description}</Txt> : null}
    </Card>
  );
}
