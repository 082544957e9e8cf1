import { uploadFile } from '#/platform/transfer';
import { backend, SUPABASE_ANON_KEY, SUPABASE_URL } from './backend';

const objects = () => `${SUPABASE_URL.replace(/\/+$/, '')}/storage/v1/object`;

/**
 * Stores a file of this phone under `<bucket>/<name>`, in place of one that lies there. Gives the
 * storage's status, 200 to 299 when stored, or null when nobody is signed in.
 */
export async function uploadToBucket(
  path: string,
  uri: string,
  contentType: string,
): Promise<number | null> {
  const { session } = (await backend.auth.getSession()).data;
  if (!session) return null;
  const { status } = await uploadFile(`${objects()}/${path}`, uri, {
    Authorization: `Bearer ${session.access_token}`,
    apikey: SUPABASE_ANON_KEY,
    'x-upsert': 'true',
    'Content-Type': contentType,
  });
  return status;
}

/** The link of `<bucket>/<name>` in a bucket that everyone may read. */
export const publicLink = (path: string): string => `${objects()}/public/${path}`;

/** Such a link as it was stored, in this app's own backend whatever host it names. */
export const ownLink = (link: string): string => publicLink(link.replace(/^.*\/public\//, ''));
