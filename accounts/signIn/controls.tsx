/*
 * Draws the controls used in signing in: the tabs for log-in and sign-up, the Google button and a
 * text link. They keep no state. The first two take the whole `SignInForm`, call its functions and
 * are drawn again from what it then holds, while the link knows just the props it is given.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { markChosen } from '#/ui/markChosen';
import { Text } from '#/ui/Text';
import { colors, font, fontSize, fonts, inks, radius, spacing } from '#/ui/theme';
import type { Mode, SignInForm } from './useSignIn';

export function ModeTabs({ form: { mode, switchTo } }: { form: SignInForm }) {
  const { t } = useTranslation();
  // Called as a plain function, not used as a component, so it reads `mode` and `switchTo`
  // directly. Pressing the tab that is already open still runs `switchTo`, which empties PIN and
  // code and goes back to the details; name, e-mail and mobile number stay.
  const tab = (to: Mode, label: string) => (
    <Pressable
      role="button"
      {...markChosen(mode === to)}
      onPress={() => switchTo(to)}
      style={[styles.tab, mode === to && styles.tabOpen]}
    >
      <Text style={[styles.tabText, mode === to && styles.tabTextOpen]}>{label}</Text>
    </Pressable>
  );
  return (
    <View style={styles.tabs}>
      {tab('login', t('auth.tabLogin'))}
      {tab('signup', t('auth.tabSignup'))}
    </View>
  );
}

export function Google({ form }: { form: SignInForm }) {
  const { t } = useTranslation();
  // While another request runs, a press would start nothing yet still clear the message on show,
  // so the button is disabled.
  return (
    <>
      <View style={styles.or}>
        <View style={styles.line} />
        <Text style={styles.linkLead}>{t('auth.or')}</Text>
        <View style={styles.line} />
      </View>
      <Pressable
        role="button"
        android_ripple={{ color: colors.ripple }}
        disabled={form.busy}
        onPress={form.withGoogle}
        style={styles.google}
      >
        <Text style={styles.g}>G</Text>
        <Text style={styles.googleText}>{t('auth.continueWithGoogle')}</Text>
      </Pressable>
    </>
  );
}

export function Link(props: {
  text: string;
  lead?: string;
  disabled?: boolean;
  onPress: () => void;
}) {
  // JSX drops the line break between the two texts, so a space between them has to come from
  // `lead` or `text`.
  return (
    <Pressable
      role="button"
      disabled={props.disabled}
      onPress={props.onPress}
      style={({ pressed }) => [styles.link, pressed && { opacity: 0.6 }]}
    >
      <Text style={styles.linkLead}>
        {props.lead}
        <Text style={styles.linkText}>{props.text}</Text>
      </Text>
    </Pressable>
  );
}

/**
 * A link is at least 48 high as a touch target, but its margins of -6 above and below let it take
 * up as little as 36 in the column.
 */
const styles = StyleSheet.create({
  tabs: {
    backgroundColor: colors.sunken,
    borderRadius: radius.pill,
    flexDirection: 'row',
    padding: spacing.xs,
  },
  tab: {
    alignItems: 'center',
    borderRadius: radius.pill,
    flex: 1,
    justifyContent: 'center',
    minHeight: 44,
  },
  tabOpen: { backgroundColor: colors.surface },
  tabText: font('medium', 'md', 'textMuted'),
  tabTextOpen: { color: colors.primary, fontFamily: fonts.semibold },
  link: { alignItems: 'center', justifyContent: 'center', marginVertical: -6, minHeight: 48 },
  linkLead: { ...font('regular', 'sm', 'textMuted'), textAlign: 'center' },
  linkText: { color: colors.primary, fontFamily: fonts.semibold },
  or: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  line: { backgroundColor: colors.borderStrong, flex: 1, height: 1 },
  google: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: colors.borderStrong,
    borderRadius: radius.pill,
    borderWidth: 1,
    flexDirection: 'row',
    gap: spacing.md,
    justifyContent: 'center',
    minHeight: 48,
    overflow: 'hidden',
  },
  g: { color: inks.info, fontFamily: fonts.bold, fontSize: fontSize.lg },
  googleText: font('semibold', 'md'),
});
