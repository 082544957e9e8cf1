import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { backend, isSupabaseConfigured, openSideDoor } from '#/shell/data/backend';
import { humanError } from '#/shell/errors/humanError';
import { signInWithGoogle } from './googleSignIn';
import {
  derivePin,
  introduce,
  isValidEmail,
  isValidPin,
  mapAuthError,
  saysNoAccount,
  setPin,
} from './signIn';

/** Log in; or sign up and "forgot PIN", which go through details, new PIN and e-mailed code. */
export type Mode = 'login' | 'signup' | 'forgot';
type Step = 'details' | 'pin' | 'otp';

type Form = {
  mode: Mode;
  step: Step;
  info: string;
} & Record<'name' | 'email' | 'mobile' | 'pin' | 'confirmPin' | 'code', string>;

const NEW_FORM: Form = {
  mode: 'login',
  step: 'details',
  info: '',
  name: '',
  email: '',
  mobile: '',
  pin: '',
  confirmPin: '',
  code: '',
};

/** What the sign-in screen holds and does. */
export function useSignIn() {
  const { t } = useTranslation();
  const [form, setForm] = useState(NEW_FORM);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');
  // What a code has opened. The code is used up; the PIN may still be missing.
  const [opened, setOpened] = useState<typeof backend | null>(null);

  // A phone may fill in several fields at once.
  const change = (part: Partial<Form>) => setForm((now) => ({ ...now, ...part }));

  const { mode, step, info, pin, confirmPin } = form;
  const email = form.email.trim();

  const badDetails = () => {
    if (!isSupabaseConfigured) return t('auth.setupPending');
    return isValidEmail(email) ? '' : t('auth.invalidEmail');
  };

  /** Shows what is wrong with the input or, if nothing is, does the work and shows its problem. */
  async function attempt(problem: string, work: () => Promise<string>) {
    setError(problem);
    change({ info: '' });
    if (problem || busy) return;
    setBusy(true);
    setError(await work().catch(humanError));
    setBusy(false);
  }

  async function enter(): Promise<string> {
    const { error } = await backend.auth.signInWithPassword({ email, password: derivePin(pin) });
    return error ? mapAuthError(error.message, t) : '';
  }

  const logIn = () => attempt(badDetails() || (isValidPin(pin) ? '' : t('auth.enterPin')), enter);

  const continueToPin = () =>
    attempt(
      badDetails() || (mode === 'signup' && !form.name.trim() ? t('auth.enterName') : ''),
      async () => {
        change({ step: 'pin' });
        return '';
      },
    );

  const sendCode = () => {
    const mismatch = pin === confirmPin ? '' : t('auth.pinMismatch');
    return attempt(isValidPin(pin) ? mismatch : t('auth.enterPin'), async () => {
      const { error } = await backend.auth.signInWithOtp({
        email,
        options:
          mode === 'signup'
            ? { data: { full_name: form.name.trim(), mobile: form.mobile.trim() } }
            : { shouldCreateUser: false },
      });
      if (error && mode === 'forgot' && saysNoAccount(error.message)) return t('auth.noAccount');
      if (error) return mapAuthError(error.message, t);
      setOpened(null);
      change({ step: 'otp', code: '', info: t('auth.codeSent', { email }) });
      return '';
    });
  };

  // The app opens only with the new PIN: one that was not saved can't look saved, not even when the
  // phone dies in between.
  const verify = () => {
    const token = form.code.trim();
    return attempt(opened || token.length === 6 ? '' : t('auth.enterCode'), async () => {
      const door = opened ?? openSideDoor();
      if (!opened) {
        const { error } = await door.auth.verifyOtp({ email, token, type: 'email' });
        if (error) return mapAuthError(error.message, t);
        setOpened(door);
      }
      await setPin(door, pin);
      if (mode === 'signup') await introduce(door, form.name.trim(), form.mobile.trim());
      return enter();
    });
  };

  const withGoogle = () => attempt('', async () => (await signInWithGoogle()).error ?? '');

  function switchTo(next: Mode) {
    change({ mode: next, step: 'details', info: '', pin: '', confirmPin: '', code: '' });
    setError('');
  }

  return {
    mode,
    step,
    typed: form,
    email,
    busy,
    error,
    info,
    opened: opened !== null,
    type: change,
    switchTo,
    setStep: (next: Step) => change({ step: next }),
    logIn,
    continueToPin,
    sendCode,
    verify,
    withGoogle,
  };
}

export type SignInForm = ReturnType<typeof useSignIn>;
