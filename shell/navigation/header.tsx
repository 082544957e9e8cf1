import { colors, fonts } from '#/ui/theme';

/** The look of every navigation header, of the stacks and of the tabs. */
export const headerOptions = {
  headerStyle: { backgroundColor: colors.surface },
  headerTintColor: colors.navy,
  headerTitleStyle: { color: colors.textMax, fontFamily: fonts.semibold },
  headerShadowVisible: false,
  freezeOnBlur: true, // a covered screen isn't drawn again
} as const;
