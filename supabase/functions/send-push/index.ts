/*
 * Takes the id of a notification, finds out who asks, and lets `start_push` name the devices and
 * their texts. It then trades the service account's key for an access token and sends one message
 * per device, in groups. The answer tells how many devices there were and how many messages the
 * push service accepted.
 */
import { createClient } from '@supabase/supabase-js';
import { importPKCS8, SignJWT } from 'jose';
import { fail, serve } from '../_shared/serve.ts';

type ServiceAccount = {
  project_id: string;
  client_email: string;
  private_key: string;
  token_uri: string;
};

/** Delivers one stored notification to the phones it is meant for. The database says which, and what they show. */
serve(async (request) => {
  // The fallback to an empty object lets a body that is not JSON, or is null, end in the 400 below
  // instead of throwing.
  const { notification_id, signature } = (await request.json().catch(() => null)) ?? {};
  if (typeof notification_id !== 'string') return fail(400, 'invalid input: notification_id');
  const settings = Deno.env.get('FCM_SERVICE_ACCOUNT');
  if (!settings) return fail(503, 'No push is sent: FCM_SERVICE_ACCOUNT is not set.');
  const account: ServiceAccount = JSON.parse(settings);

  // Works with the service role instead of the caller's rights, so the caller's identity has to be
  // handed to `start_push` explicitly.
  const backend = createClient<BackendTypes>(
    Deno.env.get('SUPABASE_URL') ?? '',
    Deno.env.get('SUPABASE_SERVICE_ROLE_KEY') ?? '',
  );
  const token = request.headers.get('Authorization')?.replace(/^Bearer /i, '') ?? '';
  // The database signs what it asks for by itself; everybody else is signed in.
  const sender = signature ? null : (await backend.auth.getUser(token)).data.user;
  if (!signature && !sender) return fail(401, 'not authenticated');

  const { data: devices, error } = await backend.rpc('start_push', {
    p_notification: notification_id,
    p_sender: sender?.id,
    p_signature: signature,
  });
  if (error) return fail(error.code === '42501' ? 403 : 400, error.message);

  // Fetched once, before the loop, and shared by all pushes of this request. If it throws, no
  // message has gone out yet.
  const access = await signIn(account);
  const push = async ({ token, title, body, url, channel }: (typeof devices)[number]) => {
    const message = {
      token,
      notification: { title, body },
      data: url ? { url } : {},
      android: { priority: 'high', notification: { channel_id: channel } },
    };
    const answer = await fetch(
      `https://fcm.googleapis.com/v1/projects/${account.project_id}/messages:send`,
      {
        method: 'POST',
        headers: { Authorization: `Bearer ${access}`, 'Content-Type': 'application/json' },
        body: JSON.stringify({ message }),
      },
    );
    // The app was removed from that phone.
    if (answer.status === 404) await backend.from('push_tokens').delete().eq('token', token);
    return answer.ok;
  };
  let sent = 0;
  // 250 devices go out as 100, 100 and 50, each group after the one before has settled.
  // `allSettled` keeps one broken connection from ending the rest; it just isn't counted in
  // `sent`.
  for (let next = 0; next < devices.length; next += 100) {
    const results = await Promise.allSettled(devices.slice(next, next + 100).map(push));
    sent += results.filter((result) => result.status === 'fulfilled' && result.value).length;
  }
  return Response.json({ devices: devices.length, sent });
});

/**
 * The OAuth grant with a signed JWT: the account's private key signs a claim that names the
 * account and the scope, and the token address answers it with an access token.
 */
async function signIn({ client_email, private_key, token_uri }: ServiceAccount): Promise<string> {
  const assertion = await new SignJWT({
    scope: 'https://www.googleapis.com/auth/firebase.messaging',
  })
    .setProtectedHeader({ alg: 'RS256' })
    .setIssuer(client_email)
    .setAudience(token_uri)
    .setIssuedAt()
    .setExpirationTime('1h')
    .sign(await importPKCS8(private_key, 'RS256'));
  const answer = await fetch(token_uri, {
    method: 'POST',
    body: new URLSearchParams({
      grant_type: 'urn:ietf:params:oauth:grant-type:jwt-bearer',
      assertion,
    }),
  });
  if (!answer.ok) throw new Error(`The push service refuses the service account: ${answer.status}`);
  return (await answer.json()).access_token;
}
