/** A place on the earth, in decimal degrees. */
export type Point = { lat: number; lng: number };

/** 17.38500, 78.48670: exact to about a metre. */
export const pointText = ({ lat, lng }: Point): string => `${lat.toFixed(5)}, ${lng.toFixed(5)}`;

export const GEOCODER = 'https://nominatim.openstreetmap.org';

/** So many milliseconds the app waits for a location fix. */
export const FIX_PATIENCE = 30_000;

/** Each part once: geocoders often give the street as the name too. */
export const joinAddress = (parts: (string | null | undefined)[]): string =>
  [...new Set(parts.filter(Boolean))].join(', ');
