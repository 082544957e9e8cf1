import { File, Paths } from 'expo-file-system';
import { whileMoving } from './whileMoving';

// A `uri` names a file on this phone, as the pickers and the functions here give it.

type Headers = Record<string, string>;

const inCache = (name: string) => new File(Paths.cache, name.replace(/[\\/:*?"<>|]/g, '-'));

/** Posts a file's raw bytes. A refusal is an answer; a broken or stalled connection throws. */
export const uploadFile = (
  url: string,
  uri: string,
  headers: Headers,
): Promise<{ status: number; body: string }> =>
  whileMoving((watch) => new File(uri).upload(url, { headers, ...watch }));

/** Fetches a file into the cache, in place of one of that name, and gives its uri. A refusal throws. */
export async function downloadFile(url: string, name: string, headers: Headers): Promise<string> {
  const file = await whileMoving((watch) =>
    File.downloadFileAsync(url, inCache(name), { headers, idempotent: true, ...watch }),
  );
  return file.uri;
}

/** Writes a text into the cache, in place of a file of that name, and gives its uri. */
export async function cacheText(name: string, text: string): Promise<string> {
  const file = inCache(name);
  file.create({ overwrite: true });
  file.write(text);
  return file.uri;
}

export const readBase64 = (uri: string): Promise<string> => new File(uri).base64();
