/*
 * Builds the kit's shared look from the theme's values once, when the module loads: a table of
 * colour pairs by tone, and one style sheet that the page parts apply. `Screen` puts `content` on
 * its scroll container, and `Card` and `Hero` are laid out inside it. Their side margins of -16
 * undo its side padding of 16, and the hero's top margin of -8 undoes its top padding of 8, so
 * these values must change together. Colours named through `font` come from `inks`, so 'textMuted'
 * gives #5C6470 there, while `colors.textMuted` is #6E7683.
 */
import { StyleSheet } from 'react-native';
import {
  BUBBLE_TOP,
  colors,
  elevation,
  font,
  fontSize,
  fonts,
  inks,
  radius,
  spacing,
  TARGET,
} from './theme';

/** The strong colour (text, border, value) and the wash (background) of each tone. */
export const tones = {
  primary: { strong: inks.primary, wash: colors.resultBg },
  secondary: { strong: inks.secondary, wash: colors.secondaryLight },
  success: { strong: inks.success, wash: colors.successBg },
  error: { strong: inks.error, wash: colors.errorBg },
  warning: { strong: inks.warning, wash: colors.warningBg },
  info: { strong: inks.info, wash: colors.infoBg },
  violet: { strong: inks.violet, wash: colors.violetBg },
  neutral: { strong: inks.textMuted, wash: colors.surfaceAlt },
} as const;

/**
 * Taken from the table's own keys, so a tone added there is accepted at once, and one removed
 * stops its users from compiling. Code that looks up `tones[tone]` therefore finds both colours
 * for each name: `Panel`, whose default is 'neutral', reads the wash #F6F3F4. The strong colour
 * comes from `inks` and can be darker than the entry of the same name in `colors`: 'warning' gives
 * #92400E, not #B45309. Swapping in the `colors` value would lose the contrast that `inks` keeps
 * for text on its own wash.
 */
export type Tone = keyof typeof tones;

/** The kit's look, for screens that lay something out on their own. */
export const ui = StyleSheet.create({
  screen: { backgroundColor: colors.background, flex: 1 },
  // On a tablet the page stays a column that the eye can follow.
  content: {
    alignSelf: 'center',
    gap: spacing.sm,
    maxWidth: 720,
    paddingBottom: BUBBLE_TOP,
    paddingHorizontal: spacing.lg,
    paddingTop: spacing.sm,
    width: '100%',
  },
  center: {
    alignItems: 'center',
    backgroundColor: colors.background,
    flex: 1,
    justifyContent: 'center',
    padding: spacing.xl,
  },
  row2: { flexDirection: 'row', gap: spacing.sm },
  rowBetween: { alignItems: 'center', flexDirection: 'row', justifyContent: 'space-between' },
  muted: font('regular', 'sm', 'textMuted'),
  hint: { ...font('regular', 'sm', 'textFaint'), lineHeight: 18 },

  // Bands that run edge to edge: they cancel the page's side inset and bring their own.
  card: {
    backgroundColor: colors.surface,
    gap: spacing.md,
    marginHorizontal: -spacing.lg,
    padding: spacing.lg,
  },
  cardTitle: font('bold', 'md'),
  sectionTitle: {
    color: inks.textMuted,
    fontFamily: fonts.bold,
    fontSize: 11,
    letterSpacing: 0.8,
    marginTop: spacing.sm,
  },
  hero: {
    backgroundColor: colors.surface,
    gap: spacing.xs,
    marginHorizontal: -spacing.lg,
    marginTop: -spacing.sm,
    padding: spacing.lg,
  },
  heroRow: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.sm },
  heroBadge: {
    marginTop: 2,
    backgroundColor: colors.resultBg,
    borderRadius: radius.pill,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
  },
  heroBadgeText: font('semibold', 'sm', 'primary'),

  button: {
    alignItems: 'center',
    borderRadius: radius.pill,
    flexDirection: 'row',
    gap: 6,
    justifyContent: 'center',
    minHeight: 48,
    overflow: 'hidden',
    paddingHorizontal: spacing.xl,
    paddingVertical: spacing.sm,
  },
  buttonText: { fontFamily: fonts.semibold, fontSize: fontSize.md, textAlign: 'center' },
  target: { alignItems: 'center', justifyContent: 'center', minHeight: TARGET, minWidth: TARGET },
  inert: { opacity: 0.6 },

  input: {
    ...font('regular', 'md'),
    backgroundColor: colors.surface,
    borderColor: inks.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    minHeight: 48,
    outlineColor: colors.primary,
    paddingHorizontal: spacing.md,
    paddingVertical: 11, // with its line and edges no higher than a number's box beside it
  },
  label: font('medium', 'sm', 'textMuted'),

  chip: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: colors.borderStrong,
    borderRadius: radius.pill,
    borderWidth: 1,
    justifyContent: 'center',
    minHeight: 36,
    overflow: 'hidden',
    paddingHorizontal: 14,
    paddingVertical: 6,
  },
  chipActive: { backgroundColor: colors.resultBg, borderColor: colors.primary },
  chipText: font('medium', 'sm', 'textMuted'),
  chipTextActive: { color: colors.primary, fontFamily: fonts.semibold },

  badge: {
    alignSelf: 'flex-start',
    borderRadius: radius.pill,
    marginVertical: 'auto', // in a line it stands in the middle
    paddingHorizontal: 10,
    paddingVertical: 3,
  },
  badgeText: { fontFamily: fonts.semibold, fontSize: fontSize.sm },

  tile: { alignItems: 'center', flexGrow: 1, paddingVertical: spacing.xs },
  tileValue: { ...font('bold', 'lg'), lineHeight: 32, textAlign: 'center' },
  tileLabel: { ...font('regular', 'sm', 'textMuted'), textAlign: 'center' },

  empty: { alignItems: 'center', gap: spacing.md, paddingVertical: spacing.xl },
  emptyIcon: {
    alignItems: 'center',
    backgroundColor: colors.sunken,
    borderRadius: radius.pill,
    height: 52,
    justifyContent: 'center',
    width: 52,
  },
  emptyEmoji: { fontSize: 30 },
  emptyText: { ...font('regular', 'md', 'textMuted'), lineHeight: 21, textAlign: 'center' },

  /** The white card of dialogs and pop-up menus. */
  popup: { backgroundColor: colors.surface, borderRadius: radius.xl, ...elevation.high },
});
