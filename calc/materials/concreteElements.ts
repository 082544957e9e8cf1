/*
 * Describes as data which concrete elements can be cast, which shapes each comes in, what is
 * measured for a shape and which formula gives its volume. Common measures are defined once and
 * shared between shapes, and small builders add the key, label and formula for boxes and
 * cylinders. The measures are matched to the arguments of the volume function by position, so
 * their order is part of the calculation as well as of the form.
 */
import type { ParseKeys } from 'i18next';
import {
  boxVolume,
  circularVolume,
  flangedBeamVolume,
  stairStepsOnlyVolume,
  stairVolume,
  trapezoidalFootingVolume,
} from '#/calc/formulas/concrete';
import { count, length as measure, number, type Shape } from '#/calc/kit/shape';

const length = measure('concrete.fLength');
const width = measure('concrete.fWidth');
const depth = measure('concrete.fDepth');
const height = measure('concrete.fHeight');
const thickness = measure('concrete.fThickness');
const diameter = measure('concrete.fDiameter');

/**
 * These six counts share the name 'n' and differ just in their label, so a shape can hold one of
 * them at most. A staircase needs two numbers at once, which is why steps and flights have names
 * of their own.
 */
const beds = count('n', 'concrete.fNoPcc');
const footings = count('n', 'concrete.fNoFootings');
const piles = count('n', 'concrete.fNoPiles');
const columns = count('n', 'concrete.fNoColumns');
const beams = count('n', 'concrete.fNoBeams');
const slabs = count('n', 'concrete.fNoSlabs');

const steps = number('steps', 'concrete.fNoSteps', 'nos');
const riser = measure('concrete.fRiserHeight', 0.15);
const tread = measure('concrete.fTreadGoing', 0.3);
const waist = measure('concrete.fWaistSlabThickness', 0.15);
const stairWidth = measure('concrete.fStairWidth', 1);
const flights = count('flights', 'concrete.fNoFlights');

/**
 * Spread into both the T-beam and the L-beam, which add their own key and label. A change to the
 * measures or the formula here affects both.
 */
const flangedBeam = {
  measures: [
    measure('concrete.fFlangeWidth'),
    measure('concrete.fFlangeThickness'),
    measure('concrete.fWebWidth'),
    measure('concrete.fTotalDepth'),
    length,
    beams,
  ],
  volume: flangedBeamVolume,
};

/**
 * All the measures reach the formula as plain numbers, so swapping the bottom and top sizes would
 * still compile and quietly give another volume.
 */
const trapezoidalFooting = {
  measures: [
    measure('concrete.fBottomLength'),
    measure('concrete.fBottomWidth'),
    measure('concrete.fTopLength'),
    measure('concrete.fTopWidth'),
    measure('concrete.fBaseSlabHeight'),
    measure('concrete.fSlopedHeight'),
    footings,
  ],
  volume: trapezoidalFootingVolume,
};

/**
 * The key is fixed, so an element can have one box at most, or two of its shapes would share the
 * key 'rect'. The same holds for round and 'circ'.
 */
const box = (...measures: Shape['measures']): Shape => ({
  key: 'rect',
  label: 'concrete.shRectangular',
  measures,
  volume: boxVolume,
});

const round = (label: ParseKeys, ...measures: Shape['measures']): Shape => ({
  key: 'circ',
  label,
  measures,
  volume: circularVolume,
});

/**
 * The table below is a Record over these keys, so a new key fails to compile until it has an entry
 * with at least one shape.
 */
export type ElementKey = 'volume' | 'pcc' | 'footing' | 'column' | 'beam' | 'slab' | 'stair';

/** What is cast on a site, the shapes it comes in and what one measures of each. */
export const CONCRETE_ELEMENTS: Record<
  ElementKey,
  { label: ParseKeys; shapes: [Shape, ...Shape[]] }
> = {
  volume: {
    label: 'concrete.elByVolume',
    shapes: [box(length, measure('concrete.fBreadthWidth'), measure('concrete.fDepthHeight'))],
  },
  pcc: {
    label: 'concrete.elPCC',
    shapes: [box(length, width, thickness, beds)],
  },
  footing: {
    label: 'concrete.elFooting',
    shapes: [
      box(length, width, depth, footings),
      { key: 'trap', label: 'concrete.shTrapezoidal', ...trapezoidalFooting },
      round(
        'concrete.shPile',
        measure('concrete.fPileDiameter'),
        measure('concrete.fPileDepth'),
        piles,
      ),
    ],
  },
  column: {
    label: 'concrete.elColumn',
    shapes: [
      box(width, depth, height, columns),
      round('concrete.shCircular', diameter, height, columns),
      {
        key: 'square',
        label: 'concrete.shSquare',
        measures: [measure('concrete.fSide'), height, columns],
        // One side is asked for but boxVolume wants two, so it is passed twice: a side of 0.3, a
        // height of 3 and 2 columns become boxVolume(0.3, 0.3, 3, 2).
        volume: (side = 0, tall = 0, n) => boxVolume(side, side, tall, n),
      },
    ],
  },
  beam: {
    label: 'concrete.elBeam',
    shapes: [
      box(width, depth, length, beams),
      { key: 'tbeam', label: 'concrete.shTBeam', ...flangedBeam },
      { key: 'lbeam', label: 'concrete.shLBeam', ...flangedBeam },
    ],
  },
  slab: {
    label: 'concrete.elSlab',
    shapes: [
      box(length, width, thickness, slabs),
      round('concrete.shCircular', diameter, thickness, slabs),
    ],
  },
  stair: {
    label: 'concrete.elStaircase',
    shapes: [
      {
        key: 'waist',
        label: 'concrete.shWaistSlab',
        measures: [steps, riser, tread, waist, stairWidth, flights],
        volume: stairVolume,
      },
      {
        key: 'steps',
        label: 'concrete.shStepsOnly',
        measures: [steps, riser, tread, stairWidth, flights],
        volume: stairStepsOnlyVolume,
      },
    ],
  },
};
