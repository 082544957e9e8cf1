import * as v from '@badrap/valita';
import { ungroup } from '#/i18n/numbers';
import type { Point } from '#/platform/point';
import { call } from '#/shell/data/call';
import { lenient } from '#/shell/data/lenient';

const Fence = v.object({ lat: v.number(), lng: v.number(), radiusM: lenient(v.number(), 0) });
export type Fence = v.Infer<typeof Fence>;

/** The circle that counts as the site; null until the builder has set it. */
export function fenceOf(project: { profile: unknown }): Fence | null {
  const read = v.object({ geo_fence: Fence }).try(project.profile, { mode: 'strip' });
  return read.ok ? read.value.geo_fence : null;
}

export const setProjectGeofence = (
  p_project: string,
  p_lat: number,
  p_lng: number,
  p_radius: number,
) => call('set_project_geofence', { p_project, p_lat, p_lng, p_radius });

export const DEFAULT_RADIUS = 100;

/** A negative radius stays negative: the backend refuses it, where a default would hide the slip. */
export const typedRadius = (text: string): number =>
  Number.parseFloat(ungroup(text)) || DEFAULT_RADIUS;

const EARTH_DIAMETER = 12_742_000;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

export function haversineMeters(a: Point, b: Point): number {
  const h =
    Math.sin(radians(b.lat - a.lat) / 2) ** 2 +
    Math.cos(radians(a.lat)) * Math.cos(radians(b.lat)) * Math.sin(radians(b.lng - a.lng) / 2) ** 2;
  return EARTH_DIAMETER * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** What the phone tells its user. The verdict that is stored is the backend's own. */
export const isInsideFence = (position: Point, fence: Fence | null): boolean =>
  fence !== null && haversineMeters(position, fence) <= fence.radiusM;
