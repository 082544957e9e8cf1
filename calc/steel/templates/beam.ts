/*
 * Defines the beam templates: the fields each form asks for and the bars that follow from them.
 * The two full beams share their fields and get their common bars from `beamBars`, then choose and
 * adjust them; the single stirrup needs only the section. Lengths reach `bars` in mm, also those
 * typed in metres. The bars are those of one beam: the number of beams is asked for but not read
 * here.
 */
import { crankExtra, stirrupCount, stirrupCuttingLength } from '#/calc/steel/rules';
import type { BbsSettings } from '#/calc/steel/settings';
import { count, dia, metres, mm, template, type Values } from './template';

const SECTION = { b: mm('Beam width (b)', 230), D: mm('Beam depth (D)', 450) };
const stirrupDia = dia('Stirrup dia', 8);

/**
 * Kept apart from `TOP_AND_STIRRUPS` so that the bent-up beam can put its own field between the
 * two groups.
 */
const SPAN_AND_BOTTOM = {
  clearSpan: metres('Clear span', 4),
  support: mm('Support width (each end)', 230),
  ...SECTION,
  botDia: dia('Bottom bar dia', 16),
  nBot: count('No. of bottom bars', 3),
};
const TOP_AND_STIRRUPS = {
  topDia: dia('Top bar dia', 12),
  nTop: count('No. of top bars', 2),
  stirrupDia,
  stirrupSpacing: mm('Stirrup spacing', 150),
  n: count('No. of beams', 1),
};

/**
 * `v` may hold more fields than these, so both full beams can pass their values as they are.
 */
function beamBars(
  v: Values<typeof SPAN_AND_BOTTOM & typeof TOP_AND_STIRRUPS>,
  cover: number,
  s: BbsSettings,
) {
  // Over both supports, less the cover at the ends.
  const cuttingLengthMm = Math.max(0, v.clearSpan + 2 * v.support - 2 * cover);
  // With the defaults and 25 mm cover: 4000 + 2 × 230 - 2 × 25 = 4410 mm, for top and bottom bars
  // alike.
  const straight = { shapeCode: '00', cuttingLengthMm };
  // Stirrups are counted over the clear span only, not over the supports: 4000 / 150 is 26.67, so
  // 27. Each is cut at 2 × 680 - 200 + 150 - 48 = 1262 mm by default.
  return {
    bottom: {
      ...straight,
      barMark: 'B-bot',
      description: 'Bottom straight bars',
      diaMm: v.botDia,
      numBars: v.nBot,
    },
    top: {
      ...straight,
      barMark: 'B-top',
      description: 'Top straight bars (anchor)',
      diaMm: v.topDia,
      numBars: v.nTop,
    },
    stirrups: {
      barMark: 'St',
      description: 'Two-legged stirrups (shape 51)',
      shapeCode: '51',
      diaMm: v.stirrupDia,
      numBars: stirrupCount(v.clearSpan, v.stirrupSpacing),
      cuttingLengthMm: stirrupCuttingLength(v.b, v.D, v.stirrupDia, cover, s),
    },
  };
}

export const BEAMS = [
  template({
    key: 'beam-simple',
    category: 'beam',
    label: 'Simple beam (straight bars)',
    description: 'Rectangular beam — straight top & bottom bars + two-legged stirrups.',
    fields: { ...SPAN_AND_BOTTOM, ...TOP_AND_STIRRUPS },
    bars(v, cover, s) {
      const { bottom, top, stirrups } = beamBars(v, cover, s);
      return [bottom, top, stirrups];
    },
  }),
  template({
    key: 'beam-bentup',
    category: 'beam',
    label: 'Beam with bent-up bars',
    description:
      'Rectangular beam — straight + 45° bent-up (cranked) bottom bars + extra top bars at supports + stirrups.',
    fields: { ...SPAN_AND_BOTTOM, nBentUp: count('No. of bent-up bars', 1), ...TOP_AND_STIRRUPS },
    // Bent-up bars are taken out of the bottom bars, not added to them: 3 bottom bars with 1 bent
    // up leave 2 straight.
    bars(v, cover, s) {
      const { bottom, top, stirrups } = beamBars(v, cover, s);
      // The height between the covers, 450 - 50 = 400 by default. Each crank adds 0.42 × 400 = 168
      // mm, so two make 4410 into 4746. A depth under twice the cover counts as no rise, so a
      // crank never shortens the bar.
      const rise = Math.max(0, v.D - 2 * cover);
      // An entry that comes out `false` is left out of the schedule, so there is no row of 0 bars
      // when all or none are bent up.
      return [
        v.nBot > v.nBentUp && { ...bottom, numBars: v.nBot - v.nBentUp },
        v.nBentUp > 0 && {
          barMark: 'B-bent',
          description: 'Bottom bent-up bars (shape 26, 2×45° cranks)',
          shapeCode: '26',
          diaMm: v.botDia,
          numBars: v.nBentUp,
          cuttingLengthMm: bottom.cuttingLengthMm + 2 * crankExtra(rise, s),
        },
        top,
        stirrups,
      ];
    },
  }),
  template({
    key: 'beam-ring',
    category: 'beam',
    label: 'Beam stirrup / ring (single)',
    description: 'Cutting length & weight for a single two-legged beam stirrup (shape 51).',
    fields: { ...SECTION, stirrupDia, nos: count('No. of stirrups', 1) },
    // At least one stirrup is counted, so that a blank or zero number still shows the length and
    // weight of a single one.
    bars: (v, cover, s) => [
      {
        barMark: 'St',
        description: 'Two-legged beam stirrup (shape 51)',
        shapeCode: '51',
        diaMm: v.stirrupDia,
        numBars: Math.max(1, v.nos),
        cuttingLengthMm: stirrupCuttingLength(v.b, v.D, v.stirrupDia, cover, s),
      },
    ],
  }),
];
