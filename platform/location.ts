import {
  Accuracy,
  getCurrentPositionAsync,
  requestForegroundPermissionsAsync,
  reverseGeocodeAsync,
} from 'expo-location';
import { FIX_PATIENCE, joinAddress, type Point } from './point';

/** Asks for the permission and takes one precise fix. Null when refused; throws without a fix. */
export async function currentPosition(): Promise<Point | null> {
  const { granted } = await requestForegroundPermissionsAsync();
  if (!granted) return null;
  return new Promise((resolve, reject) => {
    // Under a slab the phone would look for satellites for ever.
    const timer = setTimeout(() => reject(new Error('No location fix')), FIX_PATIENCE);
    getCurrentPositionAsync({ accuracy: Accuracy.High })
      .then(({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }), reject)
      .finally(() => clearTimeout(timer));
  });
}

/** The address of a point on one line, empty where none is known. Throws without a network. */
export async function addressAt({ lat, lng }: Point): Promise<string> {
  const [at] = await reverseGeocodeAsync({ latitude: lat, longitude: lng });
  return at
    ? joinAddress([at.name, at.street, at.district, at.city, at.region, at.postalCode])
    : '';
}
