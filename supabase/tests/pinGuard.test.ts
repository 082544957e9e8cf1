/*
 * Tries PINs against the sign-in of one account and checks when it closes and what opens it again:
 * the end of the waiting time, a new PIN, or a code sent by mail.
 */
import { expect, test } from 'vitest';
import { raw } from '#/backend/sql';
import { backend, newClient, readCode } from '#/backend/testing';
import { person, refusal } from './people';

test('five wrong PINs close the account for a quarter of an hour, also to the right one', async () => {
  const anu = await person('anu@pin.test');
  const setPin = (pin: string) => refusal(anu.client.auth.updateUser({ password: `local-${pin}` }));
  const signIn = (pin: string) =>
    refusal(newClient().auth.signInWithPassword({ email: anu.email, password: `local-${pin}` }));
  // Even the fifth wrong PIN gets the ordinary answer; only the next attempt is told to wait.
  const guess = async (times: number) => {
    for (let i = 0; i < times; i++)
      expect(await signIn('000000')).toBe('Invalid login credentials');
  };
  await setPin('246810');
  await guess(4);
  expect(await signIn('246810')).toBeUndefined(); // and the count starts again
  await guess(5);
  expect(await signIn('246810')).toMatch(/too many attempts/i);
  // Ends the waiting time at once, so the test need not wait for it.
  await backend.database.run(
    raw(`update private.pin_guard set refused_until = now() where refused_until is not null`),
  );
  expect(await signIn('246810')).toBeUndefined();

  await guess(5);
  // The session from signing up is still open and can set a new PIN.
  await setPin('135790');
  expect(await signIn('135790')).toBeUndefined();

  await guess(5);
  const { email } = anu;
  await newClient().auth.signInWithOtp({ email });
  const token = await readCode(email);
  await newClient().auth.verifyOtp({ email, token, type: 'email' });
  expect(await signIn('135790')).toBeUndefined(); // who holds the mailbox need not wait
});
