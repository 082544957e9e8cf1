/*
 * Estimates wire, circuits, MCBs and load from the number of electrical points of each kind.
 * POINT_SPECS gives every kind its watts, metres of wire, gauge and circuit, and one loop adds
 * these up by circuit and by gauge. The circuits are then derived from the finished sums, so the
 * loop has to be complete first.
 */
import { num, roundUp } from '#/i18n/numbers';

/**
 * Sets the order in which `wireByGauge` lists its entries, and the Gauge type is derived from it.
 */
export const GAUGE_ORDER = ['g1_5', 'g2_5', 'g4'] as const;
type Gauge = (typeof GAUGE_ORDER)[number];
export const GAUGE_LABELS: Record<Gauge, string> = {
  g1_5: '1.5 mm²',
  g2_5: '2.5 mm²',
  g4: '4 mm²',
};

/**
 * The loop in calcElectrical runs over this list, so a kind of point is counted only if it stands
 * here; the type of POINT_SPECS then demands a spec for it.
 */
export const POINT_KEYS = [
  'light',
  'fan',
  'socket5',
  'socket16',
  'ac',
  'geyser',
  'exhaust',
] as const;
export type PointKey = (typeof POINT_KEYS)[number];

/** Per point: its load, its wire in metres, and the kind of circuit it hangs on. */
export const POINT_SPECS: Record<
  PointKey,
  { watts: number; gauge: Gauge; run: number; circuit: 'light' | 'power' | 'dedicated' }
> = {
  light: { watts: 60, gauge: 'g1_5', run: 8, circuit: 'light' },
  fan: { watts: 80, gauge: 'g1_5', run: 8, circuit: 'light' },
  socket5: { watts: 100, gauge: 'g1_5', run: 8, circuit: 'light' },
  socket16: { watts: 1000, gauge: 'g2_5', run: 10, circuit: 'power' },
  ac: { watts: 2000, gauge: 'g4', run: 12, circuit: 'dedicated' },
  geyser: { watts: 2000, gauge: 'g4', run: 10, circuit: 'dedicated' },
  exhaust: { watts: 60, gauge: 'g1_5', run: 8, circuit: 'light' },
};

export const LIGHT_CIRCUIT_W = 800;
export const LIGHT_CIRCUIT_POINTS = 10;
export const POWER_CIRCUIT_W = 3000;
/** The share of the connected load that runs at one time. */
export const DIVERSITY = 0.7;

/** Takes how many there are of each point, as typed. */
export function calcElectrical(counts: Partial<Record<PointKey, string | number>>) {
  const points = { light: 0, power: 0, dedicated: 0 };
  const watts = { light: 0, power: 0, dedicated: 0 };
  const wire: Record<Gauge, number> = { g1_5: 0, g2_5: 0, g4: 0 };
  for (const key of POINT_KEYS) {
    // Counts may be text, and `+=` with text would join digits instead of adding.
    const count = num(counts[key]);
    const spec = POINT_SPECS[key];
    points[spec.circuit] += count;
    watts[spec.circuit] += spec.watts * count;
    wire[spec.gauge] += spec.run * count;
  }

  // Load and number of points each set a minimum, and the larger wins: 25 lights are 1500 W, which
  // needs 2 circuits, but 25 points need 3.
  const circuitsLight = Math.max(
    roundUp(watts.light / LIGHT_CIRCUIT_W),
    roundUp(points.light / LIGHT_CIRCUIT_POINTS),
  );
  // Only the load counts here: four 16 A sockets are 4000 W, hence 2 circuits.
  const circuitsPower = roundUp(watts.power / POWER_CIRCUIT_W);
  // Every dedicated point has a circuit to itself, whatever its load.
  const circuitsDedicated = points.dedicated;
  const totalCircuits = circuitsLight + circuitsPower + circuitsDedicated;
  const connectedW = watts.light + watts.power + watts.dedicated;
  return {
    totalPoints: points.light + points.power + points.dedicated,
    wireByGauge: GAUGE_ORDER.map((gauge) => ({ gauge, length: wire[gauge] })).filter(
      ({ length }) => length > 0,
    ),
    totalWire: wire.g1_5 + wire.g2_5 + wire.g4,
    circuitsLight,
    circuitsPower,
    circuitsDedicated,
    totalCircuits,
    mcbs: totalCircuits > 0 ? totalCircuits + 1 : 0,
    connectedW,
    demandW: connectedW * DIVERSITY,
  };
}
