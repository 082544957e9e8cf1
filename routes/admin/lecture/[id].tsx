/*
 * Lets an administrator watch a lecture and attach activities to moments in it. The player hands
 * its current time up on request, the screen keeps it as the due time, and the form reads and
 * changes that same value. Below stand the lecture's activities with their response figures and a
 * button to delete each. A lecture that is not found gives an empty state in place of all this.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '#/i18n';
import { DeleteButton } from '#/learning/class/DeleteButton';
import { ActivityForm } from '#/learning/lectures/ActivityForm';
import {
  type AnsweredActivity,
  activityFiguresOf,
  deleteActivity,
} from '#/learning/lectures/activities';
import { LectureVideo } from '#/learning/lectures/LectureVideo';
import { type BatchLecture, lectureOf, videoTime } from '#/learning/lectures/lectures';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import {
  Card,
  EmptyState,
  GhostButton,
  Inline,
  Rows,
  Screen,
  SectionTitle,
  Stack,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';

export default function LectureActivitiesScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // Keyed by the lecture, so that the due time picked in one video is not offered for another.
  return useAuth().isAdmin ? <LectureActivitiesAdmin key={id} id={id} /> : null;
}

function LectureActivitiesAdmin({ id }: { id: string }) {
  const { t } = useTranslation();
  const data = useData({ lecture: lectureOf(id), activities: activityFiguresOf(id) });
  // Held here because two children share it: the player sets it and the form both shows and edits
  // it. It is in seconds and starts at the beginning of the video.
  const [due, setDue] = useState(0);
  return (
    <Screen data={data}>
      {({ lecture, activities }) =>
        lecture ? (
          <>
            <Player lecture={lecture} onUseTime={setDue} />
            <ActivityForm lecture={id} due={{ value: due, onChange: setDue }} />
            <SectionTitle title={t('activity.listTitle', { count: activities.length })} />
            <Card>
              {activities.length === 0 ? (
                <Txt tone="neutral">{t('activity.empty')}</Txt>
              ) : (
                <Rows>
                  {activities.map((activity) => (
                    <Activity key={activity.id} activity={activity} />
                  ))}
                </Rows>
              )}
            </Card>
          </>
        ) : (
          <EmptyState icon="🎬" text={t('lecture.notFound')} />
        )
      }
    </Screen>
  );
}

/** The running time lives here, so that it redraws nothing else. */
function Player(props: { lecture: BatchLecture; onUseTime: (seconds: number) => void }) {
  const { t } = useTranslation();
  // Follows both the reported position and the position that comes with a change of playback
  // state, whose kind is ignored. The parent learns nothing of it until the button is pressed.
  const [seconds, setSeconds] = useState(0);
  // The negative margins draw the video out over the spacing around it. The button passes on whole
  // seconds: at 83.6 the due time becomes 84.
  return (
    <>
      <View style={{ marginHorizontal: -spacing.lg, marginTop: -spacing.sm }}>
        <LectureVideo
          id={props.lecture.youtube_id}
          title={props.lecture.title}
          onPosition={setSeconds}
          onState={(_, at) => setSeconds(at)}
        />
      </View>
      <Inline between>
        <Txt kind="figure">{`⏱ ${videoTime(seconds)}`}</Txt>
        <GhostButton
          small
          label={t('activity.useThisTime')}
          onPress={() => props.onUseTime(Math.round(seconds))}
        />
      </Inline>
    </>
  );
}

function Activity({ activity }: { activity: AnsweredActivity }) {
  const { t } = useTranslation();
  // Figures appear only when there are responses, which also keeps the division from having a zero
  // below the line. With count 8 and correct 6 the line ends in 75%. The index is compared with
  // null because 0 is a valid first answer; a null index leaves the share out.
  const { id, at_seconds, type, question, correct_index, count, correct } = activity;
  return (
    <Inline>
      <Stack grow gap="xs">
        <Txt kind="label" tone="primary">{`${videoTime(at_seconds)} · ${type.toUpperCase()}`}</Txt>
        <Txt numberOfLines={2}>{question}</Txt>
        {count > 0 && (
          <Txt kind="muted">
            {t('activity.responses', { count })}
            {correct_index !== null && ` · ${Math.round((correct / count) * 100)}% ✓`}
          </Txt>
        )}
      </Stack>
      <DeleteButton what={question} remove={() => deleteActivity(id)} />
    </Inline>
  );
}
