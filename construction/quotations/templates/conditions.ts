// How the patterns are paid, one stage to a line, and the conditions that they share.

export const BY_STAGE = [
  'Booking / mobilisation advance: 10% on award of work.',
  'Foundation & plinth complete: 15%.',
  'RCC superstructure complete: 30% (stage-wise per slab).',
  'Brickwork & plaster complete: 20%.',
  'Flooring, doors & finishing: 15%.',
  'Painting & handover: 10% (retention released after snag clearance).',
];

/**
 * No stage has a fixed share here: the measured work sets each bill, and only the 5% retention is
 * a percentage. Each entry becomes one line of the payment terms, so an entry must not contain a
 * line break.
 */
export const BY_LABOUR_BILL = [
  'Weekly / fortnightly labour bill against measured work.',
  'Payment within 3 days of measurement.',
  '5% retention released on completion & snag clearance.',
];

/**
 * Like the labour bill, this follows measured quantities, but the seven days run from the
 * certified bill and not from the measurement.
 */
export const BY_RUNNING_BILL = [
  'Running Account (RA) bills on measured quantities every fortnight.',
  'Payment within 7 days of certified RA bill.',
  '5% retention, released after defect liability period.',
];

/**
 * Only the advance and the retention have a percentage. The stages between them depend on the
 * number of footings and slabs, so these figures are not meant to add up to 100.
 */
export const BY_CASTING = [
  'Mobilisation advance: 10%.',
  'Per-footing / per-slab stage payment against casting.',
  'Balance on structure completion.',
  '5% retention released after 28-day cube results.',
];

/**
 * The shares cover the whole price: 30 + 40 + 25 + 5 = 100. Changing one means changing another.
 */
export const BY_PROGRESS = [
  '30% advance on award of work.',
  '40% on material delivery / mid-stage completion.',
  '25% on completion.',
  '5% retention released after 30 days snag-free.',
];

/**
 * These also make 100: 40 + 50 + 10, with the last part held back until the leak check.
 */
export const BY_LEAK_TEST = [
  '40% advance on award.',
  '50% on completion after ponding test.',
  '10% after 7-day leak-free verification.',
];

/** A pattern whose own conditions replace the first of these takes the rest. */
export const GENERAL = [
  'Rates include labour and the specified material only; anything not listed is extra.',
  'GST is extra, unless this quotation shows it as included.',
  'Steel, cement and ready-mixed concrete will be of the brand and grade in the approved specification; a change of brand asked for by the client may change the rates.',
  'Water, electricity and access to the site are provided by the client, free of cost to the contractor.',
  'Any change of drawing, scope or specification is extra work and will be quoted separately.',
  'Statutory approvals, sanction fees and government charges are borne by the client, unless stated otherwise.',
  'The work will follow the attached quality assurance plan (IS / CPWD norms).',
];
