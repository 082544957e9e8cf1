import type { TFunction } from 'i18next';
import { type backend, PIN_PREFIX } from '#/shell/data/backend';
import { humanError } from '#/shell/errors/humanError';

export const isValidEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);

export const isValidPin = (pin: string): boolean => /^[0-9]{6}$/.test(pin);

/** The password behind a PIN. */
export const derivePin = (pin: string): string => PIN_PREFIX + pin;

/** What the sign-in service reports, in words for the user. */
export function mapAuthError(message: string, t: TFunction): string {
  if (/invalid login credentials/i.test(message)) return t('auth.invalidPin');
  if (/rate|too many|429/i.test(message)) return t('auth.tooManyTries');
  return humanError(message);
}

/** Asked for a code to a new PIN, the service says so when it knows no such account. */
export const saysNoAccount = (message: string): boolean =>
  /not.*(found|exist|allow)|signup/i.test(message);

type Door = typeof backend;

/** Gives the account that a code has just opened its PIN. */
export async function setPin(door: Door, pin: string): Promise<void> {
  const { error } = await door.auth.updateUser({ password: derivePin(pin) });
  // Who chooses the PIN that the account already has gets what they want.
  if (error && error.code !== 'same_password') throw error;
}

/** The address may have had an account before: what was left blank stays there as it is. */
export async function introduce(door: Door, full_name: string, mobile: string): Promise<void> {
  const { data } = await door.auth.getSession();
  await door
    .from('profiles')
    .update(mobile ? { full_name, mobile } : { full_name })
    .eq('id', data.session?.user.id ?? '')
    .throwOnError();
}
