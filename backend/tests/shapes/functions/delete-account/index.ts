import { createClient } from '@supabase/supabase-js';

// Deletes the account of whoever calls it; their rows go with it through `on delete cascade`.
Deno.serve(async (request) => {
  const token = request.headers.get('Authorization')?.replace('Bearer ', '') ?? '';
  const admin = createClient(
    Deno.env.get('SUPABASE_URL') ?? '',
    Deno.env.get('SUPABASE_SERVICE_ROLE_KEY') ?? '',
  );
  const { data, error } = await admin.auth.getUser(token);
  if (error) return Response.json({ error: 'sign in first' }, { status: 401 });
  const removal = await admin.auth.admin.deleteUser(data.user.id);
  return removal.error
    ? Response.json({ error: removal.error.message }, { status: 500 })
    : Response.json({ deleted: data.user.id });
});
