// A browser has no files that last, so a picture is its own address: a JPEG, small enough for the
// browser's store. A journey answers the page's `filechooser` event.

const LONGEST_SIDE = 1024;

async function asAddress(file: File): Promise<string> {
  const picture = await createImageBitmap(file);
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.ceil(picture.width * scale);
  canvas.height = Math.ceil(picture.height * scale);
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', 0.5);
}

export async function choosePhoto(camera: boolean): Promise<string | null> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept: 'image/*',
    hidden: true,
  });
  if (camera) input.setAttribute('capture', 'environment');
  document.body.append(input);
  await new Promise((closed) => {
    input.addEventListener('change', closed);
    input.addEventListener('cancel', closed);
    input.click();
  });
  input.remove();
  const file = input.files?.[0];
  return file ? asAddress(file).catch(() => null) : null;
}

export const keepPhoto = async (uri: string): Promise<string> => uri;

export const isOnPhone = (uri: string): boolean => /^(data|blob):/.test(uri);

export const thumbnailOf = async (uri: string): Promise<string | null> => uri;
