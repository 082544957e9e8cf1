import * as v from '@badrap/valita';
import { expect } from 'vitest';
import * as testing from '#/backend/testing';
import type { Database } from '#/supabase/types';
import { makers } from '#/tests/site';

const { admin, signUp } = testing;
export const { newPerson, newSite, newBatch } = makers(testing);

type Profile = Database['public']['Tables']['profiles']['Update'];

/** Signs somebody up, and gives the profile what only the operator may give. */
export async function person(email: string, profile?: Profile) {
  const somebody = await signUp(email, { full_name: email.split('@')[0] });
  if (profile) {
    const { error } = await admin.from('profiles').update(profile).eq('id', somebody.id);
    if (error) throw error;
  }
  return somebody;
}

/** The answer's data; an error fails the test. */
export async function ok<T>(answer: PromiseLike<{ data: T; error: unknown }>) {
  const { data, error } = await answer;
  expect(error).toBeNull();
  return data as NonNullable<T>;
}

/** The error's text; `undefined` when nothing was refused. */
export const refusal = async (answer: PromiseLike<{ error: { message: string } | null }>) =>
  (await answer).error?.message;

/** The id in a procedure's answer. */
export const idOf = (answer: unknown) =>
  v.object({ id: v.string() }).parse(answer, { mode: 'strip' }).id;
