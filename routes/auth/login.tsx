import { router } from 'expo-router';
import type { TFunction } from 'i18next';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { DigitsInput, EmailInput, MobileInput, NameInput } from '#/accounts/profile/inputs';
import LanguageSwitcher from '#/accounts/profile/LanguagePicker';
import { type Mode, useSignIn } from '#/accounts/signIn/useSignIn';
import { useTranslation } from '#/i18n';
import { isGoogleConfigured } from '#/shell/data/backend';
import { useBackendProblem } from '#/shell/data/backendReach';
import { KeyboardAwareScrollView } from '#/ui/KeyboardAwareScrollView';
import { Notice, PrimaryButton } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { Text } from '#/ui/Text';
import { colors, font, fontSize, fonts, inks, radius, spacing } from '#/ui/theme';

type Form = ReturnType<typeof useSignIn>;

export default function Login() {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const form = useSignIn();
  const problem = useBackendProblem();

  return (
    <KeyboardAwareScrollView
      message={form.error || form.info}
      contentContainerStyle={[styles.page, { paddingTop: top + spacing.xxl }]}
    >
      <View style={[styles.language, { top: top + spacing.sm }]}>
        <LanguageSwitcher />
      </View>
      <Image aria-hidden source={require('#/assets/tavrel-mark-512.png')} style={styles.mark} />
      <Text role="heading" style={styles.title}>
        {t('appName')}
      </Text>
      <Text style={styles.subtitle}>{subtitle(form, t)}</Text>

      {form.step === 'details' && <Details form={form} />}
      {form.step === 'pin' && <NewPin form={form} />}
      {form.step === 'otp' && <Code form={form} />}

      {form.info ? <Notice tone="success" text={form.info} /> : null}
      {form.error && form.error !== problem ? <Notice tone="error" text={form.error} /> : null}
      {problem ? (
        <>
          <Notice tone="warning" icon="cloud_off" text={problem} />
          <Link text="Open the calculators" onPress={() => router.replace('/')} />
        </>
      ) : null}
    </KeyboardAwareScrollView>
  );
}

function subtitle({ mode, step, email }: Form, t: TFunction): string {
  if (step === 'otp') return t('auth.subtitleOtp', { email });
  if (step === 'pin')
    return t(mode === 'forgot' ? 'auth.subtitleNewPin' : 'auth.subtitleCreatePin');
  if (mode === 'forgot') return t('auth.subtitleReset');
  return t(mode === 'signup' ? 'auth.subtitleSignup' : 'auth.subtitleLogin');
}

/** Who it is and, for a log-in, the PIN. */
function Details({ form }: { form: Form }) {
  const { t } = useTranslation();
  const { mode, typed, type, busy, switchTo } = form;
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
    <>
      {mode === 'forgot' ? null : (
        <View style={styles.tabs}>
          {tab('login', t('auth.tabLogin'))}
          {tab('signup', t('auth.tabSignup'))}
        </View>
      )}
      {mode === 'signup' ? (
        <NameInput
          label={t('common.fullName')}
          onChange={(name) => type({ name })}
          placeholder={t('auth.namePlaceholder')}
          value={typed.name}
        />
      ) : null}
      <EmailInput
        autoComplete="email"
        label={t('common.email')}
        onChange={(email) => type({ email })}
        placeholder="name@example.com"
        value={typed.email}
      />
      {mode === 'signup' ? (
        <MobileInput
          label={t('common.mobile')}
          onChange={(mobile) => type({ mobile })}
          placeholder={t('auth.mobilePlaceholder')}
          value={typed.mobile}
        />
      ) : null}
      {mode === 'login' ? (
        <DigitsInput
          label={t('auth.pinLabel')}
          onChange={(pin) => type({ pin })}
          onSubmitEditing={form.logIn}
          secureTextEntry
          value={typed.pin}
        />
      ) : null}

      <PrimaryButton
        label={mode === 'login' ? t('auth.logIn') : t('auth.continue')}
        loading={busy}
        onPress={mode === 'login' ? form.logIn : form.continueToPin}
        style={styles.main}
      />

      {mode === 'login' ? (
        <>
          <Link text={t('auth.forgotPin')} onPress={() => switchTo('forgot')} />
          {isGoogleConfigured ? <Google form={form} /> : null}
          <Link
            lead={t('auth.newHere')}
            text={t('auth.createAccount')}
            onPress={() => switchTo('signup')}
          />
        </>
      ) : null}
      {mode === 'signup' ? (
        <Link
          lead={t('auth.haveAccount')}
          text={t('auth.logIn')}
          onPress={() => switchTo('login')}
        />
      ) : null}
      {mode === 'forgot' ? (
        <Link text={t('auth.backToLogin')} onPress={() => switchTo('login')} />
      ) : null}
    </>
  );
}

function NewPin({ form }: { form: Form }) {
  const { t } = useTranslation();
  const { typed, type } = form;
  return (
    <>
      <DigitsInput
        autoFocus
        editable={!form.busy}
        label={t('auth.pinLabel')}
        onChange={(pin) => type({ pin })}
        secureTextEntry
        value={typed.pin}
      />
      <DigitsInput
        editable={!form.busy}
        label={t('auth.confirmPin')}
        onChange={(confirmPin) => type({ confirmPin })}
        onSubmitEditing={form.sendCode}
        secureTextEntry
        value={typed.confirmPin}
      />
      <PrimaryButton
        label={t('auth.sendCode')}
        loading={form.busy}
        onPress={form.sendCode}
        style={styles.main}
      />
      <Link disabled={form.busy} text={t('common.back')} onPress={() => form.setStep('details')} />
    </>
  );
}

function Code({ form }: { form: Form }) {
  const { t } = useTranslation();
  return (
    <>
      <DigitsInput
        autoFocus
        editable={!form.opened}
        label={t('auth.codeLabel')}
        onChange={(code) => form.type({ code })}
        onSubmitEditing={form.verify}
        value={form.typed.code}
      />
      <PrimaryButton
        label={form.mode === 'signup' ? t('auth.verifyFinish') : t('auth.verifySetPin')}
        loading={form.busy}
        onPress={form.verify}
        style={styles.main}
      />
      <Link disabled={form.busy} text={t('auth.resendCode')} onPress={form.sendCode} />
      <Link
        disabled={form.busy}
        text={t('auth.changeEmail')}
        onPress={() => form.setStep('details')}
      />
    </>
  );
}

function Google({ form }: { form: Form }) {
  const { t } = useTranslation();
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

function Link(props: { text: string; lead?: string; disabled?: boolean; onPress: () => void }) {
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
  main: { marginTop: spacing.sm },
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
