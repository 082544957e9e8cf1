/*
 * Shows the user's day streak, the milestones reached and the time counted towards today's goal.
 * The streak comes from a query and today's seconds from a separate hook, so the lower card can
 * move on without the streak being loaded again.
 */
import { useEffect, useState } from 'react';
import { Animated, Platform } from 'react-native';
import { useTranslation } from '#/i18n';
import { percentage } from '#/learning/progress/figures';
import { OwnPage } from '#/learning/progress/gates';
import { Meter } from '#/learning/progress/Meter';
import { streakOf } from '#/learning/progress/records';
import { useTimeToday } from '#/learning/progress/useTimeToday';
import { useData } from '#/shell/data/queries';
import { STREAK_GOAL_SECONDS } from '#/shell/streak';
import { Badge, Card, CardTitle, Inline, Screen, Txt } from '#/ui/kit';
import { colors } from '#/ui/theme';

/**
 * Lengths in days, compared with the best streak and not the current one, so a milestone stays
 * open after a streak breaks. With a best of 8 and a current streak of 1, 3 and 7 are open and 30
 * is locked.
 */
const MILESTONES = [3, 7, 30];
/**
 * Whole minutes, for the texts only; the meter works with the exact seconds.
 */
const goal = Math.round(STREAK_GOAL_SECONDS / 60);

export default function MyStreak() {
  return <OwnPage>{({ id }) => <Streak user={id} />}</OwnPage>;
}

function Streak({ user }: { user: string }) {
  const { t } = useTranslation();
  const data = useData({ streak: streakOf(user) });
  // The finished look depends on marked, not on the seconds reaching the goal. Until then the
  // minutes are rounded down, so 119 seconds read as 1 and no minute is shown before it is
  // complete.
  const { seconds, marked } = useTimeToday(user);
  const title = t('streak.todayGoal', { min: goal });
  return (
    <Screen data={data}>
      {({ streak: { current, best } }) => (
        <>
          <Card style={{ alignItems: 'center' }}>
            <Flame />
            <Txt kind="figure" tone="primary" style={{ fontSize: 56, lineHeight: 64 }}>
              {current}
            </Txt>
            <Txt kind="heading">{t(`streak.dayStreak_${plural(current)}`, { count: current })}</Txt>
            <Txt tone="neutral">{t(`streak.best_${plural(best)}`, { count: best })}</Txt>
            <Inline>
              {MILESTONES.map((days) => (
                <Badge
                  key={days}
                  label={`${best >= days ? '🔥' : '🔒'} ${days}`}
                  tone={best >= days ? 'warning' : 'neutral'}
                />
              ))}
            </Inline>
          </Card>
          <Card>
            <CardTitle>{title}</CardTitle>
            <Meter
              label={title}
              percent={percentage(seconds, STREAK_GOAL_SECONDS)}
              color={marked ? colors.success : colors.primary}
              height={14}
            />
            <Txt tone={marked ? 'success' : undefined}>
              {marked
                ? t('streak.done')
                : t('streak.progress', { mins: Math.floor(seconds / 60), goal })}
            </Txt>
          </Card>
          <Txt kind="muted" center>
            {t('streak.hint', { goal })}
          </Txt>
        </>
      )}
    </Screen>
  );
}

/** Hindi's own rule would take 0 for a singular. */
const plural = (count: number) => (count === 1 ? 'one' : 'other');

function Flame() {
  // Made by an initializer, so the same animated value is kept through every render and the
  // running loop stays tied to what is drawn.
  const [scale] = useState(() => new Animated.Value(1));
  useEffect(() => {
    // The native driver is asked for only off the web, where there is no native side to run it.
    const to = (toValue: number) =>
      Animated.timing(scale, { toValue, duration: 700, useNativeDriver: Platform.OS !== 'web' });
    // Each beat grows and shrinks again in 1400 ms. It ends at 1, where the next one begins, so
    // the loop has no jump.
    const pulse = Animated.loop(Animated.sequence([to(1.12), to(1)]));
    pulse.start();
    // Without this the loop would go on after the page is gone.
    return () => pulse.stop();
  }, [scale]);
  return (
    <Animated.Text aria-hidden style={{ fontSize: 72, transform: [{ scale }] }}>
      🔥
    </Animated.Text>
  );
}
