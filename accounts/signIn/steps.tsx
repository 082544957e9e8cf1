/*
 * Draws the three steps of signing in: the details, the new PIN and the e-mailed code. Each
 * component gets the same `SignInForm`, shows what that holds and reports typing through `type`;
 * checks, requests and most moves between steps happen in the form. Log-in ends on the details,
 * while sign-up and a forgotten PIN go on through `continueToPin`, `sendCode` and `verify`. The
 * typed values outlive each step, since the code step still needs the PIN and, on sign-up, the
 * name and mobile number.
 */
import { StyleSheet } from 'react-native';
import { DigitsInput, EmailInput, MobileInput, NameInput } from '#/accounts/profile/inputs';
import { useTranslation } from '#/i18n';
import { isGoogleConfigured } from '#/shell/data/backend';
import { PrimaryButton } from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { Google, Link, ModeTabs } from './controls';
import type { SignInForm } from './useSignIn';

/** Who it is and, for a log-in, the PIN. */
export function Details({ form }: { form: SignInForm }) {
  const { t } = useTranslation();
  const { mode, typed, type, busy, switchTo } = form;
  // A part that a mode doesn't need is `null` and still holds its place among the children, so
  // React keeps the same e-mail field, focus included, when the mode changes.
  return (
    <>
      {mode === 'forgot' ? null : <ModeTabs form={form} />}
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

export function NewPin({ form }: { form: SignInForm }) {
  const { t } = useTranslation();
  const { typed, type } = form;
  // The fields are locked while the code is being sent: `verify` later stores the PIN without
  // comparing it again, so an edit made meanwhile would slip past the check. With `123456` and
  // `123457` no code is sent. Going back changes just the step and keeps both entries.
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

export function Code({ form }: { form: SignInForm }) {
  const { t } = useTranslation();
  // Once the code is accepted it is used up, so its field locks, and a further press on the button
  // skips the code and tries again to save the PIN. Asking for a new code runs the PIN checks of
  // `sendCode` once more and, if it is sent, empties and unlocks the field.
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

const styles = StyleSheet.create({
  main: { marginTop: spacing.sm },
});
