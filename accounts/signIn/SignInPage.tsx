/*
 * Draws the frame that the steps of signing in share: language picker, mark, app name and
 * subtitle, with the step itself passed in as `children`. It holds no state of its own; `message`
 * goes straight to the scroll view.
 */
import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import LanguageSwitcher from '#/accounts/profile/LanguagePicker';
import { useTranslation } from '#/i18n';
import { KeyboardAwareScrollView } from '#/ui/KeyboardAwareScrollView';
import { Text } from '#/ui/Text';
import { font, spacing } from '#/ui/theme';

/** The app's mark and the choice of language, over one step of signing in. */
export function SignInPage(props: { subtitle: string; message?: string; children: ReactNode }) {
  const { t } = useTranslation();
  // The top inset is added in two places: the picker is positioned absolutely, so the page's top
  // padding doesn't move it.
  const { top } = useSafeAreaInsets();
  return (
    <KeyboardAwareScrollView
      message={props.message}
      contentContainerStyle={[styles.page, { paddingTop: top + spacing.xxl }]}
    >
      <View style={[styles.language, { top: top + spacing.sm }]}>
        <LanguageSwitcher />
      </View>
      <Image aria-hidden source={require('#/assets/tavrel-mark-512.png')} style={styles.mark} />
      <Text role="heading" style={styles.title}>
        {t('appName')}
      </Text>
      <Text style={styles.subtitle}>{props.subtitle}</Text>
      {props.children}
    </KeyboardAwareScrollView>
  );
}

/**
 * The subtitle's negative margin cancels the page's `gap` of the same size, so it sits right under
 * the title.
 */
const styles = StyleSheet.create({
  page: {
    alignSelf: 'center',
    gap: spacing.md,
    maxWidth: 460,
    paddingBottom: spacing.xxl,
    paddingHorizontal: spacing.xl,
    width: '100%',
  },
  language: { end: spacing.md, position: 'absolute' },
  mark: { alignSelf: 'center', height: 84, width: 84 },
  title: { ...font('bold', 'xxl', 'primary'), textAlign: 'center' },
  subtitle: {
    ...font('regular', 'md', 'textMuted'),
    marginTop: -spacing.md,
    textAlign: 'center',
  },
});
