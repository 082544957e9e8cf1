import type { Database } from '#/supabase/types';
import { openTestBackend } from './tests/backend.ts';

/**
 * The app's own migrations on a backend in memory, shared by all test files of one run:
 *
 *     const ravi = await signUp('ravi@example.com', { full_name: 'Ravi' });
 *     const { data, error } = await ravi.client.from('profiles').select();
 */
export const { admin, anonymous, asUser, backend, newClient, readCode, signUp } =
  await openTestBackend<Database>('supabase');
