/*
 * Defines the one-way and two-way slab templates, each as two perpendicular sets of straight bars
 * built by meshBars. The bars functions get lengths in mm and describe one slab; template()
 * supplies the slab cover and applies the number of slabs.
 */
import { meshBars } from './mesh';
import { count, dia, metres, mm, template } from './template';

/**
 * The field must keep the name `n`, because template() reads values.n as the multiplier for the
 * bar counts.
 */
const n = count('No. of slabs', 1);

export const SLABS = [
  template({
    key: 'slab-oneway',
    category: 'slab',
    label: 'One-way slab',
    description: 'Main bars span the short direction; distribution bars run along the length.',
    fields: {
      Lx: metres('Short span (Lx)', 3),
      Ly: metres('Long span (Ly)', 5),
      mainDia: dia('Main bar dia', 10),
      mainSpacing: mm('Main bar spacing', 125),
      distDia: dia('Distribution bar dia', 8),
      distSpacing: mm('Distribution spacing', 150),
      n,
    },
    // The span that sets a bar's length is `along`, the other one sets how many there are. With Lx
    // 3000, Ly 5000 and cover 20, main bars are 2960 mm long and counted over 4960 mm.
    bars: (v, cover) => [
      meshBars('M', 'Main bars (span Lx)', {
        diaMm: v.mainDia,
        spacing: v.mainSpacing,
        along: v.Lx,
        across: v.Ly,
        cover,
      }),
      meshBars('D', 'Distribution bars (span Ly)', {
        diaMm: v.distDia,
        spacing: v.distSpacing,
        along: v.Ly,
        across: v.Lx,
        cover,
      }),
    ],
  }),
  template({
    key: 'slab-twoway',
    category: 'slab',
    label: 'Two-way slab',
    description: 'Main reinforcement in both directions.',
    fields: {
      Lx: metres('Span X (Lx)', 4),
      Ly: metres('Span Y (Ly)', 4),
      diaX: dia('Bar dia (span X)', 10),
      spacingX: mm('Spacing (span X)', 125),
      diaY: dia('Bar dia (span Y)', 10),
      spacingY: mm('Spacing (span Y)', 125),
      n,
    },
    // Same crossing as in the one-way slab, but neither direction is secondary, so each has its
    // own diameter and spacing of equal standing.
    bars: (v, cover) => [
      meshBars('MX', 'Bars along span X', {
        diaMm: v.diaX,
        spacing: v.spacingX,
        along: v.Lx,
        across: v.Ly,
        cover,
      }),
      meshBars('MY', 'Bars along span Y', {
        diaMm: v.diaY,
        spacing: v.spacingY,
        along: v.Ly,
        across: v.Lx,
        cover,
      }),
    ],
  }),
];
