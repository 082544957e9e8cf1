import { roundUp, sum } from '#/i18n/numbers';

export const WORKER_TYPES = [
  'mason',
  'helperMale',
  'helperFemale',
  'barBender',
  'painter',
  'tiler',
  'carpenter',
  'plumber',
  'electrician',
  'operator',
] as const;
export type WorkerType = (typeof WORKER_TYPES)[number];

/** Rupees per day. Rules of thumb: the user sets what their area pays. */
export const DEFAULT_WAGES: Record<WorkerType, number> = {
  mason: 800,
  helperMale: 600,
  helperFemale: 450,
  barBender: 750,
  painter: 700,
  tiler: 800,
  carpenter: 850,
  plumber: 800,
  electrician: 800,
  operator: 700,
};

/** The units offered for a dimension, the usual one first. They are names: nothing is converted. */
export const UNIT_BY_DIM = {
  volume: ['m³', 'cft'],
  area: ['m²', 'sqft'],
  length: ['m', 'rft'],
  count: ['nos'],
  weight: ['quintal', 'kg'],
} as const;

/** The kinds of work and what each is measured in. */
export const WORK_PRESETS = {
  brickwork: 'volume',
  concrete: 'volume',
  plaster: 'area',
  painting: 'area',
  tiling: 'area',
  flooring: 'area',
  excavation: 'volume',
  steel: 'weight',
  custom: 'volume',
} as const satisfies Record<string, keyof typeof UNIT_BY_DIM>;
export type Work = keyof typeof WORK_PRESETS;

export type Worker = { type: WorkerType; count: number; dailyWage: number };

/** What one unit of work costs, from a crew and what it does in a day. */
export function calcLabourRate(crew: Worker[], dailyOutput: number) {
  const count = (worker: Worker) => Math.max(worker.count, 0);
  const crewDailyCost = sum(crew, (w) => count(w) * Math.max(w.dailyWage, 0));
  const totalWorkers = sum(crew, count);
  const perUnit = (total: number) => (dailyOutput > 0 ? total / dailyOutput : 0);
  return {
    crewDailyCost,
    totalWorkers,
    ratePerUnit: perUnit(crewDailyCost),
    manDaysPerUnit: perUnit(totalWorkers),
  };
}

export function calcLabourTotals(
  rate: { ratePerUnit: number; manDaysPerUnit: number },
  dailyOutput: number,
  quantity: number,
) {
  const amount = Math.max(quantity, 0);
  return {
    totalCost: rate.ratePerUnit * amount,
    totalManDays: rate.manDaysPerUnit * amount,
    days: dailyOutput > 0 ? roundUp(amount / dailyOutput) : 0,
  };
}
