/*
 * Plays a lecture and interrupts it with activities at set positions. The player reports its
 * position and state; a due activity opens a sheet, which pauses the video, and continuing closes
 * it and plays on. At the end, activities still left are opened one after another, and only then
 * does the final tally appear.
 */
import { useLocalSearchParams } from 'expo-router';
import { useRef, useState } from 'react';
import { useTranslation } from '#/i18n';
import { ActivitySheet } from '#/learning/lectures/ActivitySheet';
import { activitiesOf, type LectureActivity, type Verdict } from '#/learning/lectures/activities';
import { Finished, LectureVideo } from '#/learning/lectures/LectureVideo';
import { type BatchLecture, lectureOf } from '#/learning/lectures/lectures';
import type { VideoState } from '#/platform/Video';
import { useData } from '#/shell/data/queries';
import { Card, Choice, EmptyState, Notice, Screen, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';

const SPEEDS = [0.5, 1, 1.25, 1.5, 2].map((key) => ({ key, label: `${key}×` }));
/** Seconds between two looks at the position. What falls due before the next one opens now. */
const TICK = 0.4;

/**
 * Loads the lecture and its activities together. The id is the key of the player below, so another
 * lecture starts with a new tally and no activity marked as done.
 */
export default function LecturePlayer() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation();
  const data = useData({ lecture: lectureOf(id), activities: activitiesOf(id) });
  return (
    <Screen data={data}>
      {({ lecture, activities }) =>
        lecture ? (
          <Watching key={id} lecture={lecture} activities={activities} />
        ) : (
          <EmptyState icon="🎬" text={t('lecture.notFound')} />
        )
      }
    </Screen>
  );
}

function Watching({
  lecture,
  activities,
}: {
  lecture: BatchLecture;
  activities: LectureActivity[];
}) {
  const { t } = useTranslation();
  const [playing, setPlaying] = useState(false);
  const [ended, setEnded] = useState(false);
  const [speed, setSpeed] = useState(1);
  const [open, setOpen] = useState<LectureActivity>();
  const [tally, setTally] = useState({ correct: 0, total: 0 });
  // A ref and not state: resume adds an id and must find it there in the same call, and nothing
  // drawn depends on it.
  const continued = useRef(new Set<string>());

  // The first in the list's order that has been reached and not continued. One skipped by seeking
  // ahead therefore still opens.
  const dueBy = (seconds: number) =>
    activities.find(({ id, at_seconds }) => at_seconds <= seconds && !continued.current.has(id));
  // An open activity is kept, whatever else falls due. For one at 10 seconds, a look at 9.7
  // reaches 10.1 and opens it, while a look at 9.5 reaches only 9.9.
  const stopIfDue = (seconds: number) => setOpen((now) => now ?? dueBy(seconds + TICK));

  function follow(state: VideoState) {
    // Waiting leaves the wish to play as it was, so a pause for loading does not stop the video.
    if (state !== 'waiting') setPlaying(state === 'playing');
    if (state !== 'ended') return;
    setEnded(true);
    // Infinity makes everything left due, even an activity set later than the video's end.
    stopIfDue(Infinity);
  }
  function count({ is_correct }: Verdict) {
    // An answer without a verdict stays out of the tally. From 1 of 2, a right answer gives 2 of 3
    // and a wrong one 1 of 3.
    if (is_correct === null) return;
    setTally(({ correct, total }) => ({ correct: correct + Number(is_correct), total: total + 1 }));
  }
  function resume({ id }: LectureActivity) {
    // Must come before dueBy, which would otherwise find the same activity again.
    continued.current.add(id);
    // After the end the next activity opens directly, as the video no longer plays towards it.
    // Before the end the sheet closes and the position decides.
    setOpen(ended ? dueBy(Infinity) : undefined);
    setPlaying(!ended);
  }

  return (
    <>
      <Card style={{ marginVertical: -spacing.sm, padding: 0 }}>
        <LectureVideo
          id={lecture.youtube_id}
          title={lecture.title}
          playing={playing && !open && !ended}
          rate={speed}
          every={TICK * 1000}
          onPosition={activities.length > 0 ? stopIfDue : undefined}
          onState={follow}
        >
          {ended && !open && <Finished {...tally} />}
        </LectureVideo>
      </Card>
      <Card>
        <Txt kind="heading">{lecture.title}</Txt>
        {lecture.description ? <Txt>{lecture.description}</Txt> : null}
        {activities.length > 0 && (
          <Notice icon="quiz" text={t('lecture.hasActivities', { count: activities.length })} />
        )}
        <Choice label={t('lecture.speed')} options={SPEEDS} value={speed} onChange={setSpeed} />
        <Txt kind="muted">{t('lecture.qualityHint')}</Txt>
      </Card>
      {open && (
        <ActivitySheet
          key={open.id}
          activity={open}
          onVerdict={count}
          onContinue={() => resume(open)}
        />
      )}
    </>
  );
}
