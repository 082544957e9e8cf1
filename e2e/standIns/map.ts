/*
 * Answers tile and geocoder requests inside the browser context with fixed data, and records what
 * the map asked for. Both handlers write to the one object that the caller gets back, so it keeps
 * filling as pages make calls.
 */
import type { BrowserContext } from '@playwright/test';

const PLACES = [
  { display_name: 'Kondapur, <b>Serilingampally</b>, Telangana', lat: '17.4622', lon: '78.3568' },
  { display_name: 'Kondapalli', lat: '16.6198', lon: '80.5424' },
];
const TILE = `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256"><path d="M0 0h256v256H0z" fill="#e8efe0" stroke="white" stroke-width="8"/></svg>`;

/** Answers for the map's tiles and the geocoder. */
export async function standInForMaps(context: BrowserContext) {
  const maps = {
    zooms: new Set<number>(),
    searches: [] as Record<string, string>[],
  };
  await context.route(/tile\.openstreetmap\.org/, (route) => {
    // The path starts with a slash, so `/12/2900/1800.png` splits into an empty string, then `12`,
    // the zoom.
    maps.zooms.add(Number(new URL(route.request().url()).pathname.split('/')[1]));
    return route.fulfill({ contentType: 'image/svg+xml', body: TILE });
  });
  await context.route(/nominatim\.openstreetmap\.org/, (route) => {
    const asked = Object.fromEntries(new URL(route.request().url()).searchParams);
    const headers = { 'access-control-allow-origin': '*' };
    // Without `lat` it is a search by text, which gets the same places whatever was asked.
    if (!asked.lat) {
      maps.searches.push(asked);
      return route.fulfill({ headers, json: PLACES });
    }
    // Echoes the latitude, so `lat=17.5` gives `Road 17.5` and the answer tells which point was
    // asked.
    const road = `Road ${asked.lat}`;
    return route.fulfill({ headers, json: { name: road, address: { road, city: 'Hyderabad' } } });
  });
  return maps;
}
