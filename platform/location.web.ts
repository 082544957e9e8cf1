/*
 * Finds the browser's position and turns a point into a one-line address through the web geocoder.
 * A refused permission gives null, while a timeout or another failed fix rejects.
 */
import * as v from '@badrap/valita';
import { FIX_PATIENCE, GEOCODER, joinAddress, type Point } from './point';

export const currentPosition = (): Promise<Point | null> =>
  new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      ({ code, PERMISSION_DENIED }) =>
        code === PERMISSION_DENIED ? resolve(null) : reject(new Error('No location fix')),
      { enableHighAccuracy: true, timeout: FIX_PATIENCE },
    ),
  );

const Place = v.object({ name: v.string().optional(), address: v.record(v.string()).optional() });

// A browser has no geocoder of its own.
export async function addressAt({ lat, lng }: Point): Promise<string> {
  const answer = await fetch(`${GEOCODER}/reverse?format=jsonv2&lat=${lat}&lon=${lng}`, {
    headers: { 'Accept-Language': 'en' },
  });
  // Strip mode drops the answer's other fields instead of failing on them. An answer with neither
  // name nor address ends as an empty text.
  const { name, address: at = {} } = Place.parse(await answer.json(), { mode: 'strip' });
  const city = at.city ?? at.town ?? at.village;
  return joinAddress([name, at.road, at.suburb, city, at.state, at.postcode]);
}
