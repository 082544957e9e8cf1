import {
  Accuracy,
  getCurrentPositionAsync,
  requestForegroundPermissionsAsync,
  reverseGeocodeAsync,
} from 'expo-location';
import { FIX_PATIENCE, joinAddress, type Point } from './point';

/** Asks for the permission and takes one precise fix. Null when refused; throws without such a fix. */
export async function currentPosition(): Promise<Point | null> {
  const { granted, android } = await requestForegroundPermissionsAsync();
  if (!granted) return null;
  // It may be kilometres off, and each request asks for the precise one again.
  if (android?.accuracy === 'coarse') throw new Error('Only the approximate location is allowed');
  return new Promise((resolve, reject) => {
    // Under a slab the phone would look for satellites for ever.
    const timer = setTimeout(() => reject(new Error('No location fix')), FIX_PATIENCE);
    getCurrentPositionAsync({ accuracy: Accuracy.High })
      .then(({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }), reject)
      .finally(() => clearTimeout(timer));
  });
}

/**
 * The address of a point on one line, empty where none is known. Throws without a network, and without
 * the permission, which Android wants for any point.
 */
export async function addressAt({ lat, lng }: Point): Promise<string> {
  await requestForegroundPermissionsAsync();
  const [at] = await reverseGeocodeAsync({ latitude: lat, longitude: lng });
  return at
    ? joinAddress([at.name, at.street, at.district, at.city, at.region, at.postalCode])
    : '';
}
