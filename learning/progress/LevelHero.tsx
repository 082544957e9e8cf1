/*
 * Draws the head of the student's progress: name, batch, streak, coins, level and the way to the
 * next level. The level is worked out from `xp` alone by `levelFromXp`, and its result is spread
 * into both `LevelBadge` and `XPBar`, so the two can't disagree. The batch, enrolment number and
 * streak come from `ctx`.
 */
import { useEffect, useState } from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { Avatar, Inline, Stack, Txt, ui } from '#/ui/kit';
import { Text } from '#/ui/Text';
import { colors, font, radius, spacing } from '#/ui/theme';
import { type LevelInfo, levelFromXp } from './levels';
import { Meter } from './Meter';
import type { StudentContext } from './studentContext';

const VEIL = 'rgba(255,255,255,0.22)';

/** Who the student is, and how far he has come. */
export function LevelHero(props: {
  /**
   * Null and an empty name both show the translated word for a student.
   */
  name: string | null;
  xp: number;
  coins: number;
  ctx: StudentContext;
}) {
  const { name, xp, coins, ctx } = props;
  const { t } = useTranslation();
  const level = levelFromXp(xp);
  // The key on `LevelBadge` is the level, so reaching a new one mounts the badge again and replays
  // its spring. XP gained within a level moves only the bar. The dot after the batch is held to it
  // by non-breaking spaces and appears only when an enrolment number follows.
  return (
    <View style={[ui.hero, styles.hero]}>
      <Inline gap="md">
        <Avatar name={name} size={52} />
        <View style={styles.grow}>
          <Txt kind="heading" numberOfLines={1} style={styles.white}>
            {name || t('common.student')}
          </Txt>
          {ctx.batch ? (
            <Inline wrap style={styles.batch}>
              <Txt kind="small" style={styles.white}>
                {ctx.enrollment ? `${ctx.batch}\u00a0·\u00a0` : ctx.batch}
              </Txt>
              <Txt kind="small" style={styles.white}>
                {ctx.enrollment}
              </Txt>
            </Inline>
          ) : null}
        </View>
        <View style={styles.counts}>
          <CoinChip coins={coins} />
          <Txt kind="strong" style={styles.white}>{`🔥 ${ctx.streak_current}`}</Txt>
        </View>
      </Inline>
      <LevelBadge key={level.level} {...level} />
      <XPBar {...level} />
    </View>
  );
}

const CoinChip = ({ coins }: { coins: number }) => (
  <Txt kind="strong" style={[styles.white, styles.coins]}>{`🪙 ${coins}`}</Txt>
);

/**
 * `progress` is a fraction and `Meter` wants a percentage, so 0.25 is passed as 25. Without a
 * `nextName` there is no level above, and the line says so instead of counting XP.
 */
function XPBar({ progress, intoLevel, span, nextName }: LevelInfo) {
  const { t } = useTranslation();
  return (
    <Stack gap="xs">
      <Meter label="XP" percent={progress * 100} color={colors.accent} track={VEIL} height={12} />
      <Txt kind="small" style={styles.white}>
        {nextName
          ? t('game.xpToNext', { have: intoLevel, need: span, name: nextName })
          : t('game.maxLevel')}
      </Txt>
    </Stack>
  );
}

function LevelBadge({ level, name }: LevelInfo) {
  // Starts at 0.6 of full size and springs to 1. The function form creates the value once, so
  // later renders don't put the badge back to small.
  const [scale] = useState(() => new Animated.Value(0.6));
  useEffect(() => {
    // The native driver is used on every platform but the web.
    const useNativeDriver = Platform.OS !== 'web';
    const spring = Animated.spring(scale, {
      toValue: 1,
      friction: 5,
      tension: 90,
      useNativeDriver,
    });
    spring.start();
    // Ends the spring when the badge unmounts, as it does at each change of level.
    return () => spring.stop();
  }, [scale]);
  // The square is hidden from screen readers because the text beside it gives the same level. Its
  // two lines don't follow the user's font size, since the square has a fixed height: 14 and 28
  // make 42 of its 56.
  return (
    <Inline gap="md">
      <Animated.View aria-hidden style={[styles.square, { transform: [{ scale }] }]}>
        <Text allowFontScaling={false} style={styles.lvl}>
          LVL
        </Text>
        <Text allowFontScaling={false} style={styles.level}>
          {level}
        </Text>
      </Animated.View>
      <View style={styles.grow}>
        <Txt kind="title" style={styles.white}>
          {name}
        </Txt>
        <Txt kind="small" style={styles.white}>{`Level ${level}`}</Txt>
      </View>
    </Inline>
  );
}

const styles = StyleSheet.create({
  hero: { backgroundColor: colors.primary, gap: spacing.lg },
  white: { color: colors.surface },
  batch: { gap: 0 }, // the enrolment number moves down whole
  grow: { flex: 1 },
  counts: { alignItems: 'center', gap: spacing.xs },
  coins: {
    backgroundColor: colors.primaryDark,
    borderRadius: radius.pill,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
  },
  square: {
    alignItems: 'center',
    backgroundColor: colors.accent,
    borderRadius: radius.md,
    height: 56,
    justifyContent: 'center',
    width: 56,
  },
  lvl: { ...font('bold', 'sm', 'textMax'), fontSize: 11, lineHeight: 14 },
  level: { ...font('bold', 'xl', 'textMax'), lineHeight: 28 },
});
