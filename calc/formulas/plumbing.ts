/*
 * Estimates pipe lengths and fittings for the rooms of a building, and sizes a water tank from the
 * people it serves. Rooms map to lists of fixtures, and fixtures to metres of pipe by size, so
 * calcPlumbing walks both tables and scales what it finds by the room counts. The tank calculation
 * uses neither table.
 */
import { num, sum } from '#/i18n/numbers';

/**
 * The order here is also the order of the lines in the result. PipeSize derives from it, so a new
 * size needs a label in PIPE_LABELS too.
 */
export const PIPE_ORDER = [
  'sup15',
  'sup20',
  'sup25',
  'drain40',
  'drain50',
  'drain75',
  'soil110',
] as const;
type PipeSize = (typeof PIPE_ORDER)[number];

export const PIPE_LABELS: Record<PipeSize, string> = {
  sup15: 'CPVC 15 mm (½″) supply',
  sup20: 'CPVC 20 mm (¾″) supply',
  sup25: 'CPVC 25 mm (1″) supply',
  drain40: 'PVC 40 mm (1½″) waste',
  drain50: 'PVC 50 mm (2″) waste',
  drain75: 'PVC 75 mm (3″) waste',
  soil110: 'PVC 110 mm (4″) soil',
};

type Fixture = 'sink' | 'basin' | 'wc' | 'shower' | 'bathtub' | 'floortrap';

/** What one fixture takes: metres of pipe by size, and fittings. */
export const FIXTURE_PIPES: Record<
  Fixture,
  { pipes: Partial<Record<PipeSize, number>>; fittings: number }
> = {
  sink: { pipes: { sup15: 3, drain50: 3 }, fittings: 6 },
  basin: { pipes: { sup15: 4, drain40: 2.5 }, fittings: 6 },
  wc: { pipes: { sup15: 2, soil110: 4 }, fittings: 5 },
  shower: { pipes: { sup15: 5, drain50: 3 }, fittings: 6 },
  bathtub: { pipes: { sup20: 6, drain50: 3.5 }, fittings: 7 },
  floortrap: { pipes: { drain50: 2.5 }, fittings: 2 },
};

export const ROOM_KEYS = [
  'kitchen',
  'toilet',
  'bath',
  'bathToilet',
  'bathTub',
  'bathToiletTub',
] as const;
export type RoomKey = (typeof ROOM_KEYS)[number];

export const ROOM_FIXTURES: Record<RoomKey, Fixture[]> = {
  kitchen: ['sink'],
  toilet: ['wc', 'basin', 'floortrap'],
  bath: ['shower', 'basin', 'floortrap'],
  bathToilet: ['wc', 'shower', 'basin', 'floortrap'],
  bathTub: ['bathtub', 'shower', 'basin', 'floortrap'],
  bathToiletTub: ['wc', 'bathtub', 'shower', 'basin', 'floortrap'],
};

/** Takes how many there are of each room, as typed. */
export function calcPlumbing(rooms: Partial<Record<RoomKey, string | number>>) {
  const metres: Partial<Record<PipeSize, number>> = {};
  let fittings = 0;
  for (const room of ROOM_KEYS) {
    const count = num(rooms[room]);
    for (const fixture of ROOM_FIXTURES[room]) {
      const need = FIXTURE_PIPES[fixture];
      fittings += need.fittings * count;
      for (const size of PIPE_ORDER) {
        // Fixtures share sizes, so lengths add up per size: one bathToilet takes 2 + 5 + 4 = 11 m
        // of sup15.
        metres[size] = (metres[size] ?? 0) + (need.pipes[size] ?? 0) * count;
      }
    }
  }
  // Sizes that came to nothing are left out: a single toilet gives four lines, not seven.
  const lines = PIPE_ORDER.map((size) => ({ size, length: metres[size] ?? 0 })).filter(
    (line) => line.length > 0,
  );
  return { lines, totalLength: sum(lines, (line) => line.length), fittings };
}

/** Litres per person per day. */
export const DEFAULT_LPCD = 135;

/** Litres. */
export function calcWaterTank(persons: number, litresPerDay: number, days: number) {
  // Negative input counts as 0. Four persons at 135 litres for 2 days need 540 litres a day, so
  // 1,080 litres or 1.08 m³.
  const daily = Math.max(persons, 0) * Math.max(litresPerDay, 0);
  const capacity = daily * Math.max(days, 0);
  return { daily, capacity, capacityM3: capacity / 1000 };
}
