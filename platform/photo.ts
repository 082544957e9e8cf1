import { Directory, File, Paths } from 'expo-file-system';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';

/**
 * Takes a picture, or lets the user choose one, and answers its file in the phone's cache. Null
 * when the user refuses or cancels.
 */
export async function choosePhoto(camera: boolean): Promise<string | null> {
  const launch = camera ? launchCameraAsync : launchImageLibraryAsync;
  try {
    // The library is the system's own picker, which needs no permission.
    if (camera && !(await requestCameraPermissionsAsync()).granted) return null;
    const { assets } = await launch({ mediaTypes: 'images', quality: 0.5 });
    return assets?.[0]?.uri ?? null;
  } catch {
    return null;
  }
}

const keptPhotos = () => new Directory(Paths.document, 'photos');

/** Moves a picture out of the cache, which Android empties when the phone is full. */
export async function keepPhoto(uri: string): Promise<string> {
  try {
    const folder = keptPhotos();
    folder.create({ idempotent: true });
    const picked = new File(uri);
    const kept = new File(folder, picked.name);
    await picked.move(kept);
    return kept.uri;
  } catch {
    return uri;
  }
}

/** Where the pickers put their files. Reports and the app's own store lie elsewhere. */
const PICKED = ['ImagePicker', 'ImageManipulator', 'DocumentPicker'];

/**
 * False for the address of a file on a colleague's phone. Only what the pickers gave counts: addresses
 * come in shared documents, and none may get a bill or the app's own store uploaded.
 */
export function isOnPhone(uri: string): boolean {
  try {
    const file = new File(uri);
    const folder = file.parentDirectory.uri; // of the address as the phone resolves it
    const picked = PICKED.map((name) => new Directory(Paths.cache, name));
    return [keptPhotos(), ...picked].some(({ uri }) => uri === folder) && file.exists;
  } catch {
    return false;
  }
}

/** A small copy of a picture as a data address, for a printed page. Null when it can't be read. */
export async function thumbnailOf(uri: string): Promise<string | null> {
  try {
    const work = ImageManipulator.manipulate(uri).resize({ width: 480 });
    const small = await work.renderAsync();
    const saved = await small.saveAsync({ base64: true, compress: 0.6, format: SaveFormat.JPEG });
    work.release();
    small.release();
    return saved.base64 ? `data:image/jpeg;base64,${saved.base64}` : null;
  } catch {
    return null;
  }
}
