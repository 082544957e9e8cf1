/*
 * Draws the sign-in page for whichever step the form is in: details, PIN or emailed code.
 * useSignIn holds mode, step, values and messages, and the steps here work on that one form
 * object. When the backend has a problem, a warning and a way to the calculators are added below
 * the step.
 */
import { router } from 'expo-router';
import type { TFunction } from 'i18next';
import { Link } from '#/accounts/signIn/controls';
import { SignInPage } from '#/accounts/signIn/SignInPage';
import { Code, Details, NewPin } from '#/accounts/signIn/steps';
import { type SignInForm, useSignIn } from '#/accounts/signIn/useSignIn';
import { useTranslation } from '#/i18n';
import { useBackendProblem } from '#/shell/data/backendReach';
import { Notice } from '#/ui/kit';

export default function Login() {
  const { t } = useTranslation();
  const form = useSignIn();
  // The form's error can be this same text; the comparison below then shows it once, as the
  // warning.
  const problem = useBackendProblem();

  return (
    <SignInPage subtitle={subtitle(form, t)} message={form.error || form.info}>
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
    </SignInPage>
  );
}

/**
 * The step is tested before the mode, since the code step reads the same for all modes. Resetting
 * a PIN thus goes from subtitleReset at the details to subtitleOtp at the code and subtitleNewPin
 * at the PIN.
 */
function subtitle({ mode, step, email }: SignInForm, t: TFunction): string {
  if (step === 'otp') return t('auth.subtitleOtp', { email });
  if (step === 'pin')
    return t(mode === 'forgot' ? 'auth.subtitleNewPin' : 'auth.subtitleCreatePin');
  if (mode === 'forgot') return t('auth.subtitleReset');
  return t(mode === 'signup' ? 'auth.subtitleSignup' : 'auth.subtitleLogin');
}
