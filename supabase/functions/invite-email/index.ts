/*
 * Takes an `invitation_id` from the request body, has the database release the mail's contents,
 * and posts them to the configured mail service. The settings and the input are checked first, so
 * a request that fails there never reaches the database.
 */
import { createClient } from '@supabase/supabase-js';
import { fail, serve } from '../_shared/serve.ts';

/** Mails one invitation. The database says whether the caller may, how often, and what the mail tells. */
serve(async (request) => {
  const [url, key, from] = ['MAIL_URL', 'MAIL_KEY', 'MAIL_FROM'].map((name) => Deno.env.get(name));
  if (!url || !from) return fail(503, 'No mail is sent: MAIL_URL and MAIL_FROM are not set.');

  // Carries the caller's own Authorization header, so the procedure runs with that person's rights
  // and not with those of the server.
  const caller = createClient<BackendTypes>(
    Deno.env.get('SUPABASE_URL') ?? '',
    Deno.env.get('SUPABASE_ANON_KEY') ?? '',
    { global: { headers: { Authorization: request.headers.get('Authorization') ?? '' } } },
  );
  // A body that is not JSON becomes null, and ends in the 400 below like a missing id.
  const invitation_id = (await request.json().catch(() => null))?.invitation_id;
  if (typeof invitation_id !== 'string') return fail(400, 'invalid input: invitation_id');
  const { data: mail, error } = await caller
    .rpc('start_invitation_mail', { p_invitation: invitation_id })
    .single();
  // 42501 is PostgreSQL's code for insufficient privilege.
  if (error) return fail(error.code === '42501' ? 403 : 400, error.message);

  const answer = await fetch(url, {
    method: 'POST',
    headers: { Authorization: `Bearer ${key}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({
      from,
      to: mail.recipient,
      subject: `${mail.inviter} invites you to ${mail.place}`,
      text: `${mail.inviter} invites you to join "${mail.place}" on Kol Vane as ${mail.role}.

Open this link on the phone that has the Kol Vane app:
${mail.link}

The invitation also waits under the bell in the app once you have signed up with this e-mail address.`,
    }),
  });
  return answer.ok
    ? Response.json({ sent: true })
    : fail(502, `The mail service answered ${answer.status}.`);
});
