import { File, Paths } from 'expo-file-system';
import { printToFileAsync } from 'expo-print';
import { isAvailableAsync, shareAsync } from 'expo-sharing';

// Each hands a made file to the user through the share sheet (in a browser: a download, the print
// dialog) and answers false where this phone can't share. The sheet's title is the file's name if not
// given.

type Shared = { name: string; mimeType: string; title?: string };
type Fill = (file: File) => void | Promise<void>;

async function share({ name, mimeType, title = name }: Shared, fill: Fill) {
  if (!(await isAvailableAsync())) return false;
  const file = new File(Paths.cache, name.replace(/[\\/:*?"<>|]/g, '-'));
  if (file.exists) file.delete();
  await fill(file);
  await shareAsync(file.uri, { mimeType, dialogTitle: title });
  return true;
}

export const shareFile = (
  name: string,
  mimeType: string,
  base64: string,
  title?: string,
): Promise<boolean> =>
  share({ name, mimeType, title }, (file) => {
    file.create();
    file.write(base64, { encoding: 'base64' });
  });

export const shareText = (
  name: string,
  mimeType: string,
  text: string,
  title?: string,
): Promise<boolean> =>
  share({ name, mimeType, title }, (file) => {
    file.create();
    file.write(text);
  });

/** Prints a page to a PDF file called `name` and shares it. */
export async function sharePdf(html: string, name: string, title?: string): Promise<boolean> {
  // A4 in points; without a size it would be US Letter. Its text doesn't grow with the phone's.
  const { uri } = await printToFileAsync({ html, width: 595, height: 842, textZoom: 100 });
  return share({ name, mimeType: 'application/pdf', title }, (file) => new File(uri).move(file));
}
