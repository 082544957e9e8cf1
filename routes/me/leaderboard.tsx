/*
 * Shows a batch's ranking, with a podium above and a row for each student below. The class gate
 * supplies the batch and the user's own id; the id goes to the podium and is compared with each
 * row to highlight the user's place. Nothing is sorted here: a place is simply the row's position
 * in the query's result.
 */
import { useTranslation } from '#/i18n';
import { ClassPage } from '#/learning/progress/gates';
import { MEDALS, Podium } from '#/learning/progress/Podium';
import { type LeaderboardRow, leaderboardOf } from '#/learning/progress/records';
import { useData } from '#/shell/data/queries';
import { Avatar, Icon, Inline, ListScreen, SectionTitle, Stack, Txt } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';

export default function Leaderboard() {
  return (
    <ClassPage name="leaderboard">{(batch, me) => <Ranking batch={batch} me={me} />}</ClassPage>
  );
}

/**
 * The place is found by object identity, which works because rows hands the list the ranking array
 * itself. If rows returned copies, indexOf would give -1 and the place would read #0.
 */
function Ranking({ batch, me }: { batch: string; me: string }) {
  const { t } = useTranslation();
  const data = useData({ ranking: leaderboardOf(batch) });
  return (
    <ListScreen
      divided
      data={data}
      header={({ ranking }) => (
        <>
          <SectionTitle title={t('leaderboard.heading')} />
          {ranking.length > 0 && <Podium rows={ranking} me={me} />}
        </>
      )}
      rows={({ ranking }) => ranking}
      keyOf={({ user_id }) => user_id}
      row={(row, { ranking }) => (
        <Place row={row} place={ranking.indexOf(row)} mine={row.user_id === me} />
      )}
      empty={t('leaderboard.noData')}
    />
  );
}

// Reaches to the edges of its row.
const HIGHLIGHT = {
  backgroundColor: colors.resultBg,
  marginHorizontal: -spacing.lg,
  marginVertical: -10,
  paddingHorizontal: spacing.lg,
  paddingVertical: 10,
};

/**
 * The place counts from zero. One without a medal prints its number plus one, so index 5 would
 * read #6. A student without a name gets the general label, while the avatar still receives the
 * name as stored.
 */
function Place({ row, place, mine }: { row: LeaderboardRow; place: number; mine: boolean }) {
  const { t } = useTranslation();
  // The highlight's negative margins are matched by equal paddings, so the tint spreads outward
  // while the text stays in line with the other rows.
  return (
    <Inline style={mine && HIGHLIGHT}>
      <Txt kind="strong" center style={{ minWidth: 32 }}>
        {MEDALS[place] ?? `#${place + 1}`}
      </Txt>
      <Avatar name={row.name} size={40} />
      <Stack grow style={{ gap: 0 }}>
        <Txt kind="strong" numberOfLines={1} tone={mine ? 'primary' : undefined}>
          {row.name || t('common.student')}
          {mine && t('leaderboard.youSuffix', { you: t('common.you') })}
        </Txt>
        <Inline gap="xs" wrap>
          <Icon name="calendar_month" size={15} />
          <Txt kind="small">{row.attendance_pct}%</Txt>
          <Txt kind="small">·</Txt>
          <Icon name="edit_note" size={15} />
          <Txt kind="small">{row.homework_pct}%</Txt>
          <Txt kind="small">·</Txt>
          <Txt kind="small">🔥</Txt>
          <Txt kind="small">{row.streak}</Txt>
        </Inline>
      </Stack>
      <Stack style={{ gap: 0 }}>
        <Txt kind="figure" center>
          {row.points}
        </Txt>
        <Txt kind="small" center>
          pts
        </Txt>
      </Stack>
    </Inline>
  );
}
