import { Directory, File, Paths } from 'expo-file-system';
import { Image } from 'expo-image';
import { ImageManipulator, SaveFormat, type SaveOptions } from 'expo-image-manipulator';
import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';

/** In pixels: a crack still shows in it, and a site's network carries it in a few seconds. */
const LONGEST_SIDE = 2560;

/** A JPEG of a picture, at most `side` pixels wide and high. A large picture is never whole in memory. */
async function smaller(uri: string, side: number, options: SaveOptions) {
  const picture = await Image.loadAsync(uri, { maxWidth: side, maxHeight: side });
  const work = ImageManipulator.manipulate(picture);
  const result = await work.renderAsync();
  const saved = await result.saveAsync({ ...options, format: SaveFormat.JPEG });
  for (const held of [result, work, picture]) held.release();
  return saved;
}

/**
 * Takes a picture, or lets the user choose one, and answers its file in the phone's cache. Null
 * when the user refuses or cancels.
 */
export async function choosePhoto(camera: boolean): Promise<string | null> {
  const launch = camera ? launchCameraAsync : launchImageLibraryAsync;
  try {
    // The library is the system's own picker, which needs no permission.
    if (camera && !(await requestCameraPermissionsAsync()).granted) return null;
    const { assets } = await launch({ mediaTypes: 'images' });
    const taken = assets?.[0]?.uri;
    return taken ? await lighter(taken) : null;
  } catch {
    return null;
  }
}

/** A picture that can't be read is kept as it is. */
async function lighter(taken: string): Promise<string> {
  try {
    const { uri } = await smaller(taken, LONGEST_SIDE, { compress: 0.5 });
    new File(taken).delete();
    return uri;
  } catch {
    return taken;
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
    const { base64 } = await smaller(uri, 640, { base64: true, compress: 0.6 });
    return base64 ? `data:image/jpeg;base64,${base64}` : null;
  } catch {
    return null;
  }
}
