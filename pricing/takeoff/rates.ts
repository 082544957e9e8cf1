/*
 * Puts prices on take-off lines and sums them up for the bill. A line's key, freed of its floor
 * prefix, looks up the rate; the priced lines then feed the stage totals and the grand total, and
 * grouping reads both back in the fixed order of the stages. The material summary works on
 * quantities alone, so rates don't affect it.
 */
import { sum } from '#/i18n/numbers';
import { ACCURATE_STAGES, type AccurateLine, type Stage } from './lines';

/** Rupees per unit of a line, by item: one rate serves the item on every floor. */
export type Rates = Readonly<Record<string, number>>;

/**
 * These must equal the keys given to `rcc`, which makes the three lines. A member that is absent
 * here has no default rates, so its lines are priced at 0.
 */
const RCC_MEMBERS = [
  'footing',
  'pedestal',
  'gb',
  'substr.col',
  'col',
  'slabbeam',
  'slab',
  'sill',
  'lintel',
  'chajja',
  'stair',
  'parapet.col',
];

/**
 * Each rate is per the unit of its line, so neighbours can't be compared directly: `brick.200` is
 * per m³, `brick.100` per m².
 */
export const DEFAULT_ACCURATE_RATES: Rates = {
  ...Object.fromEntries(
    RCC_MEMBERS.flatMap((member) => [
      [`${member}.concrete`, 6500],
      [`${member}.steel`, 75],
      [`${member}.shuttering`, 350],
    ]),
  ),
  'site.cleaning': 15,
  excavation: 250,
  'sand.filling': 800,
  'back.filling': 150,
  'plinth.filling': 300,
  'footing.pcc': 5500,
  'plinth.pcc': 5500,
  'gb.base.brick': 6500,
  'brick.plinth': 6500,
  'brick.200': 6500,
  'parapet.brick': 6500,
  'brick.100': 850,
  'plinth.dpc': 350,
  'plinth.bitumen': 80,
  'dpc.brick': 350,
  'plaster.6': 180,
  'plaster.12': 220,
  'plaster.15': 250,
  'parapet.plaster': 250,
  'floor.tile': 850,
  'toilet.walltile': 950,
  'toilet.floortile': 850,
  skirting: 250,
  'granite.threshold': 1800,
  'granite.windowsill': 1800,
  'paint.inner': 35,
  putty: 40,
  'paint.outer': 45,
  'parapet.paint': 45,
  'paint.grill': 60,
  'paint.door': 90,
  'stair.nosing': 250,
  'door.frame': 85000,
  'door.shutter': 1400,
  'door.ldrop': 80,
  'door.latch': 120,
  'door.handle': 150,
  'door.stopper': 60,
  'door.towerbolt': 90,
  'door.hinges': 40,
  'window.grill': 130,
  'window.glass': 450,
  'window.mesh': 180,
  'window.alu.bottom': 250,
  'window.alu.top': 250,
  'window.alu.side': 250,
  'window.alu.sidelock': 120,
};

/**
 * Digits are required after the first `floor.`, so `floor.0.floor.tile` becomes `floor.tile`, and
 * a key that is already bare stays as it is.
 */
export const rateKeyOf = (lineKey: string) => lineKey.replace(/^floor\.\d+\./, '');

export type PricedLine = AccurateLine & { rate: number; amount: number };

/** An item without a rate is listed at 0. */
export function priceBoq(lines: AccurateLine[], rates: Rates) {
  const priced = lines.map(({ key, stage, desc, qty, unit }): PricedLine => {
    const rate = rates[rateKeyOf(key)] ?? 0;
    return { key, stage, desc, qty, unit, rate, amount: qty * rate };
  });
  // A stage gets an entry with its first line, even if that amounts to 0. `groupByStage` relies on
  // this to tell a stage without lines from one that costs nothing.
  const stageTotals: Partial<Record<Stage, number>> = {};
  for (const { stage, amount } of priced) stageTotals[stage] = (stageTotals[stage] ?? 0) + amount;
  return { priced, stageTotals, total: sum(priced, ({ amount }) => amount) };
}

export type PricedBoq = ReturnType<typeof priceBoq>;

/** The stages that have lines, in the order of the bill. */
export const groupByStage = ({ priced, stageTotals }: PricedBoq) =>
  ACCURATE_STAGES.flatMap((stage) => {
    const total = stageTotals[stage];
    if (total === undefined) return [];
    return [{ stage, total, lines: priced.filter((line) => line.stage === stage) }];
  });

/** The main materials. The steel includes the window grills. */
export function summaryOf(lines: AccurateLine[]) {
  // Unit and word must both match: `brick.100` and `dpc.brick` contain the word but are in m², so
  // they stay out of the brick volume.
  const quantity = (unit: AccurateLine['unit'], word = '') =>
    sum(lines, (line) => (line.unit === unit && line.key.includes(word) ? line.qty : 0));
  return {
    concrete: quantity('Cum', 'concrete'),
    steel: quantity('KG'),
    brick: quantity('Cum', 'brick'),
  };
}
