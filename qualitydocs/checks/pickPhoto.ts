import { choosePhoto, isOnPhone, keepPhoto } from '#/platform/photo';
import type { Photo } from '#/qualitydocs/model/document';
import { newPhoto, photoRemoteUrl } from '#/qualitydocs/model/photos';

/** A new photo from the camera or the library; null when the user refuses or cancels. */
export async function pickPhoto(camera: boolean): Promise<Photo | null> {
  const uri = await choosePhoto(camera);
  return uri ? newPhoto(await keepPhoto(uri)) : null;
}

/** What to show: the file where this phone has it, else the uploaded copy. */
export const photoDisplayUri = (photo: Photo): string | undefined =>
  isOnPhone(photo.localUri) ? photo.localUri : (photoRemoteUrl(photo) ?? undefined);
