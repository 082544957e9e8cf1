/**
 * The coefficients that turn a building into quantities. Wastage and contingency are fractions.
 * Every estimate stores them all, though no quantity reads those of beams, columns, foundation steel,
 * the levelling bed and plaster.
 */
export const DEFAULT_ASSUMPTIONS = {
  slabThicknessMm: 125,
  beamVolPerSqm: 0.05,
  columnVolPerSqm: 0.04,
  steelKgPerM3: 95,
  steelKgPerM3Foundation: 60,
  pccThicknessMm: 100,
  isolatedFootingVolPerSqm: 0.08,
  raftThicknessMm: 200,
  pileVolPerSqm: 0.12,
  pileCapVolPerSqm: 0.06,
  plinthBeamSecM2: 0.069,
  externalWallThicknessMm: 230,
  internalWallThicknessMm: 115,
  internalWallFactor: 0.9,
  plasterIntThicknessMm: 12,
  plasterExtThicknessMm: 15,
  avgDoorSqft: 21,
  avgWindowSqft: 15,
  wastageStructure: 0.03,
  wastageMasonry: 0.05,
  wastageFinishes: 0.05,
  contingencyPct: 0.04,
};
/**
 * Follows the defaults: a coefficient added or removed there changes this type too. The unit
 * stands only in the name, so the compiler can't notice millimetres used as metres. A slab of 125
 * is 0.125 m, and 50 m² of it make 6.25 m³.
 */
export type EstimationAssumptions = typeof DEFAULT_ASSUMPTIONS;

/**
 * Tells how one coefficient is presented and holds no value itself; that lies under `key` in an
 * `EstimationAssumptions`.
 */
export type AssumptionRow = {
  /**
   * A misspelt or removed coefficient fails to compile here. The reverse isn't checked: one
   * without a row, such as `pccThicknessMm`, compiles and simply can't be tuned.
   */
  key: keyof EstimationAssumptions;
  label: string;
  /**
   * Text for display, which converts nothing. Where `pct` is set it says %, while the stored value
   * stays a fraction: 0.05 is shown as 5, and a typed 5 has to be stored as 0.05, since the bill
   * multiplies by 1 + wastage and would otherwise make six times the quantity.
   */
  unit: string;
  /** Shown only when the foundation has this type. */
  cond?: 'raft';
  /** A fraction, shown and typed in percent. */
  pct?: boolean;
};
/**
 * `info` is fixed prose that quotes some defaults, such as the 100 mm of PCC, so it has to be
 * edited by hand when such a default changes.
 */
export type AssumptionGroup = { title: string; info: string; rows: AssumptionRow[] };

/** Those that the user may tune. */
export const ASSUMPTION_GROUPS: AssumptionGroup[] = [
  {
    title: 'Structure',
    info: 'Slab thickness drives slab concrete; Steel in RCC is the reinforcement per m³ of concrete (≈80–110 kg/m³ typical). Beam & column concrete are auto-assumed from the number of floors and size.',
    rows: [
      { key: 'slabThicknessMm', label: 'Slab thickness', unit: 'mm' },
      { key: 'steelKgPerM3', label: 'Steel in RCC', unit: 'kg/m³' },
    ],
  },
  {
    title: 'Foundation',
    info: 'Raft thickness applies only if you selected a raft/mat foundation. Plinth beam section is the tie-beam cross-section all around. PCC (100 mm) and footing concrete are auto-assumed; foundation steel uses the same Steel-in-RCC value.',
    rows: [
      { key: 'raftThicknessMm', label: 'Raft thickness', unit: 'mm', cond: 'raft' },
      { key: 'plinthBeamSecM2', label: 'Plinth beam section', unit: 'm²' },
    ],
  },
  {
    title: 'Masonry & Plaster',
    info: 'Internal wall factor = internal wall area ÷ external wall area. Most homes have more internal partitions than the outer shell, so this is often 0.8–1.2. Raising it adds brick + plaster quantity.',
    rows: [
      { key: 'externalWallThicknessMm', label: 'External wall', unit: 'mm' },
      { key: 'internalWallThicknessMm', label: 'Internal wall', unit: 'mm' },
      { key: 'internalWallFactor', label: 'Internal wall factor', unit: '×' },
      { key: 'plasterIntThicknessMm', label: 'Internal plaster', unit: 'mm' },
      { key: 'plasterExtThicknessMm', label: 'External plaster', unit: 'mm' },
    ],
  },
  {
    title: 'Openings (auto-deduct)',
    info: 'Average door & window sizes — used to subtract opening area from wall/plaster/brick quantities.',
    rows: [
      { key: 'avgDoorSqft', label: 'Avg door size', unit: 'sqft' },
      { key: 'avgWindowSqft', label: 'Avg window size', unit: 'sqft' },
    ],
  },
  {
    title: 'Wastage & Contingency',
    info: 'Wastage % = extra material lost in cutting/handling/breakage (steel ~3%, masonry/finishes ~5%). Contingency % = a buffer on the whole estimate for price changes, minor scope additions and site surprises (commonly 3–7%).',
    rows: [
      { key: 'wastageStructure', label: 'Structure wastage', unit: '%', pct: true },
      { key: 'wastageMasonry', label: 'Masonry wastage', unit: '%', pct: true },
      { key: 'wastageFinishes', label: 'Finishes wastage', unit: '%', pct: true },
      { key: 'contingencyPct', label: 'Contingency', unit: '%', pct: true },
    ],
  },
];
