// Files in the user's own Google Drive. Nothing here throws or tries again: a failure is null or false.
import * as v from '@badrap/valita';
import { cacheText, downloadFile, readBase64, uploadFile } from '#/platform/transfer';
import { fetchWithTimeout } from '#/shell/data/fetchWithTimeout';
import { distrustDriveToken, getDriveToken } from './connection';

export type DriveUploadResult = { fileId: string; link: string | null };

const FILES = 'https://www.googleapis.com/drive/v3/files';
const UPLOAD = 'https://www.googleapis.com/upload/drive/v3/files?uploadType=media&fields=id';

const fileAt = (id: string) => `${FILES}/${encodeURIComponent(id)}`;

const idOf = (answer: unknown) => v.object({ id: v.string() }).parse(answer, { mode: 'strip' }).id;

type Access = { Authorization: string };

async function withDrive<T>(work: (access: Access) => Promise<T>): Promise<T | null> {
  try {
    const token = await getDriveToken();
    return token ? await work({ Authorization: `Bearer ${token}` }) : null;
  } catch {
    return null;
  }
}

async function read({ status, body }: { status: number; body: string }): Promise<unknown> {
  if (status === 401) await distrustDriveToken();
  if (status < 200 || status > 299) throw new Error(`Drive answered with ${status}`);
  return body ? JSON.parse(body) : null;
}

async function request(access: Access, method: string, url: string, json?: object) {
  const answer = await fetchWithTimeout(url, {
    method,
    headers: json ? { ...access, 'Content-Type': 'application/json' } : access,
    body: json && JSON.stringify(json),
  });
  return read({ status: answer.status, body: await answer.text() });
}

const sendBytes = async (access: Access, uri: string, type: string) =>
  idOf(await read(await uploadFile(UPLOAD, uri, { ...access, 'Content-Type': type })));

/** A file that could not be named is in the Drive all the same. */
async function giveName(access: Access, id: string, name: string, folderId?: string | null) {
  const folder = folderId ? `?addParents=${encodeURIComponent(folderId)}` : '';
  await request(access, 'PATCH', fileAt(id) + folder, { name }).catch(async () => {
    // The folder may be deleted, or lie in a colleague's Drive.
    if (folderId) await giveName(access, id, name);
  });
}

const linkOf = (access: Access, id: string): Promise<string | null> =>
  request(access, 'GET', `${fileAt(id)}?fields=webViewLink`)
    .then(
      (file) => v.object({ webViewLink: v.string() }).parse(file, { mode: 'strip' }).webViewLink,
    )
    .catch(() => null);

/** Uploads a photo, which only its owner can see. */
export const uploadToDrive = (uri: string, name: string): Promise<DriveUploadResult | null> =>
  withDrive(async (access) => {
    const fileId = await sendBytes(access, uri, 'image/jpeg');
    await giveName(access, fileId, name);
    return { fileId, link: await linkOf(access, fileId) };
  });

/** Uploads a PDF that anyone with its link can read. */
export const uploadPdfToDrive = (
  uri: string,
  name: string,
  folderId?: string | null,
): Promise<DriveUploadResult | null> =>
  withDrive(async (access) => {
    const fileId = await sendBytes(access, uri, 'application/pdf');
    await makeDrivePublic(fileId);
    await giveName(access, fileId, name, folderId);
    return { fileId, link: await linkOf(access, fileId) };
  });

/** Uploads a JSON text. */
export const uploadTextToDrive = (name: string, text: string): Promise<DriveUploadResult | null> =>
  withDrive(async (access) => {
    const fileId = await sendBytes(access, await cacheText(name, text), 'application/json');
    await giveName(access, fileId, name);
    return { fileId, link: null };
  });

/** Gives the new folder's id. */
export const createDriveFolder = (name: string, parentId?: string | null): Promise<string | null> =>
  withDrive(async (access) => {
    const folder = {
      name,
      mimeType: 'application/vnd.google-apps.folder',
      parents: parentId ? [parentId] : undefined,
    };
    return idOf(await request(access, 'POST', `${FILES}?fields=id`, folder));
  });

/** True when anyone with the link may now read the file. */
export async function makeDrivePublic(fileId: string): Promise<boolean> {
  if (!fileId) return false;
  const opened = await withDrive(async (access) => {
    const anyone = { role: 'reader', type: 'anyone' };
    await request(access, 'POST', `${fileAt(fileId)}/permissions`, anyone);
    return true;
  });
  return opened ?? false;
}

/** Fetches a file into the cache under `name` and gives its local address. */
export const downloadDriveFile = (fileId: string, name: string): Promise<string | null> =>
  withDrive((access) => downloadFile(`${fileAt(fileId)}?alt=media`, name, access));

export async function downloadDriveFileBase64(
  fileId: string,
  name: string,
): Promise<string | null> {
  const uri = await downloadDriveFile(fileId, name);
  return uri && readBase64(uri).catch(() => null);
}

/** "%PDF-" as base64. */
const PDF_START = 'JVBERi';

/** A PDF by its public link: the user's own connection reaches only what that user uploaded. */
export async function downloadPublicPdfBase64(
  fileId: string,
  name: string,
): Promise<string | null> {
  const link = `https://drive.google.com/uc?export=download&id=${encodeURIComponent(fileId)}`;
  const data = await downloadFile(link, name, {})
    .then(readBase64)
    .catch(() => null);
  // For a file that is not public, the sign-in page comes as a success.
  return data?.startsWith(PDF_START) ? data : null;
}
