/*
 * Shows a student's progress: level, daily quests, class figures, badges and a menu to further
 * pages. One call to the game hook feeds the sections, so they agree with each other. If its
 * totals hold new entries, confetti is shown over the page, and they are marked as celebrated when
 * it is done.
 */
import { router } from 'expo-router';
import { useTranslation } from '#/i18n';
import { BADGES } from '#/learning/progress/badges';
import { Confetti } from '#/learning/progress/Confetti';
import { percentage } from '#/learning/progress/figures';
import { markCelebrated, useGame } from '#/learning/progress/game';
import { OwnPage } from '#/learning/progress/gates';
import { LevelHero } from '#/learning/progress/LevelHero';
import type { StudentContext } from '#/learning/progress/studentContext';
import { BadgeGrid, QuestList, StatRing } from '#/learning/progress/widgets';
import { type UserProfile, useAuth } from '#/shell/session/session';
import { Card, GhostButton, Inline, Row, Rows, Screen, SectionTitle } from '#/ui/kit';
import { colors } from '#/ui/theme';

export default function Progress() {
  // The gate hands over a profile that is already there, so the dashboard can read its id and name
  // without checks.
  return <OwnPage>{(profile) => <Dashboard profile={profile} />}</OwnPage>;
}

function Dashboard({ profile }: { profile: UserProfile }) {
  const { t } = useTranslation();
  // Read in two ways: the screen takes the whole result and draws its content from the loaded
  // data, while the confetti stands outside the screen and must allow for data that is still
  // undefined.
  const game = useGame(profile);
  // The double negation turns both missing data and a length of 0 into false, while a length of 2
  // gives true. Marking waits for onDone and is not done when the confetti starts.
  return (
    <>
      <Screen data={game}>
        {({ totals: { xp, coins, earned }, signals, ctx }) => (
          <>
            <LevelHero name={profile.full_name} xp={xp} coins={coins} ctx={ctx} />
            <SectionTitle title={t('game.dailyQuests')} />
            <Card>
              <QuestList signals={signals} />
            </Card>
            <SectionTitle title={t('game.yourStats')} />
            <Stats ctx={ctx} />
            <SectionTitle title={t('game.badges', { have: earned.length, total: BADGES.length })} />
            <Card>
              <BadgeGrid earned={earned} />
            </Card>
            <Menu />
          </>
        )}
      </Screen>
      <Confetti show={!!game.data?.totals.newly.length} onDone={() => markCelebrated(profile.id)} />
    </>
  );
}

/**
 * Attendance and homework arrive as percentages, but the quiz figure is worked out here from the
 * correct and total counts. The first card leads to the report and the second to the leaderboard.
 */
function Stats({ ctx }: { ctx: StudentContext }) {
  const { t } = useTranslation();
  // A missing rank, or one of 0, selects the text for no rank. With a rank of 4 in a batch of 30,
  // both numbers go into the translation. The points are shown either way.
  const { leaderboard_rank: rank, batch_size: total, leaderboard_points: points } = ctx;
  return (
    <>
      <Card onPress={() => router.push('/me/report')}>
        <Inline>
          <StatRing label={t('game.attendance')} value={ctx.attendance_pct} />
          <StatRing label={t('game.homework')} value={ctx.homework_pct} color={colors.secondary} />
          <StatRing
            label={t('game.quiz')}
            value={percentage(ctx.quiz_correct, ctx.quiz_total)}
            color={colors.success}
          />
        </Inline>
      </Card>
      <Card>
        <Row
          icon="emoji_events"
          tone="warning"
          title={rank ? t('game.rank', { rank, total }) : t('game.noRank')}
          meta={t('game.points', { points })}
          to="/me/leaderboard"
        />
      </Card>
    </>
  );
}

/**
 * Drawn as part of the screen's loaded content, so these links appear together with the figures.
 * Being an admin adds one row and changes nothing else.
 */
function Menu() {
  const { t } = useTranslation();
  const { isAdmin, signOut } = useAuth();
  return (
    <>
      <Card>
        <Rows>
          <Row icon="person" title={t('sidebar.profile')} to="/me/profile" />
          <Row icon="notifications" title={t('sidebar.notifications')} to="/me/notifications" />
          <Row icon="menu_book" title={t('sidebar.documents')} to="/me/documents" />
          <Row icon="local_fire_department" title={t('sidebar.streak')} to="/me/streak" />
          {isAdmin && (
            <Row icon="admin_panel_settings" title={t('sidebar.adminPortal')} to="/admin" />
          )}
        </Rows>
      </Card>
      <GhostButton icon="logout" tone="error" label={t('common.signOut')} onPress={signOut} />
    </>
  );
}
