/*
 * Holds the table that gives each concrete element its shapes, and each shape the measures to ask
 * for and the function that turns them into a volume. The order of a shape's measures matters,
 * because the volume functions take their values by position and not by name. Swapping two entries
 * still compiles and quietly changes the result. Where a shape has a count, it stands last, after
 * the lengths.
 */
import type { ParseKeys } from 'i18next';
import {
  boxVolume,
  circularVolume,
  flangedBeamVolume,
  stairStepsOnlyVolume,
  stairVolume,
  trapezoidalFootingVolume,
} from './concrete';
import { count, length, number, type Shape } from './shape';

/**
 * One object serves both stair shapes, so a change to it reaches the waist slab and the steps-only
 * stair alike.
 */
const steps = number('steps', 'concrete.fNoSteps', 'nos');
const riser = length('concrete.fRiserHeight', 0.15);
const tread = length('concrete.fTreadGoing', 0.3);
/**
 * Asked for by the waist slab shape alone. The steps-only list leaves it out, so there the stair
 * width is the fourth value and not the fifth, and each shape needs a volume function of its own.
 */
const waist = length('concrete.fWaistSlabThickness', 0.15);
const stairWidth = length('concrete.fStairWidth', 1);
/**
 * Has a key of its own, where the other shapes keep their count under `n`.
 */
const flights = count('flights', 'concrete.fNoFlights');

/**
 * Spread into both the T and the L beam, which differ in key and label alone: the same six entries
 * give the same volume for either.
 */
const flangedBeam = {
  measures: [
    length('concrete.fFlangeWidth'),
    length('concrete.fFlangeThickness'),
    length('concrete.fWebWidth'),
    length('concrete.fTotalDepth'),
    length('concrete.fLength'),
    count('n', 'concrete.fNoBeams'),
  ],
  volume: flangedBeamVolume,
};

/**
 * The tuple type demands at least one shape, so code that takes an element's first shape needs no
 * check for an empty list.
 */
type ConcreteElement = { label: ParseKeys; shapes: [Shape, ...Shape[]] };
/**
 * The table below is a record over these keys, so a key added here doesn't compile until it has a
 * label and shapes there.
 */
export type ElementKey = 'volume' | 'pcc' | 'footing' | 'column' | 'beam' | 'slab' | 'stair';

/** What is cast on a site, the shapes it comes in and what one measures of each. */
export const CONCRETE_ELEMENTS: Record<ElementKey, ConcreteElement> = {
  volume: {
    label: 'concrete.elByVolume',
    shapes: [
      {
        key: 'v',
        label: 'concrete.elByVolume',
        measures: [
          length('concrete.fLength'),
          length('concrete.fBreadthWidth'),
          length('concrete.fDepthHeight'),
        ],
        volume: boxVolume,
      },
    ],
  },
  pcc: {
    label: 'concrete.elPCC',
    shapes: [
      {
        key: 'pcc',
        label: 'concrete.elPCC',
        measures: [
          length('concrete.fLength'),
          length('concrete.fWidth'),
          length('concrete.fThickness'),
          count('n', 'concrete.fNoPcc'),
        ],
        volume: boxVolume,
      },
    ],
  },
  footing: {
    label: 'concrete.elFooting',
    shapes: [
      {
        key: 'rect',
        label: 'concrete.shRectangular',
        measures: [
          length('concrete.fLength'),
          length('concrete.fWidth'),
          length('concrete.fDepth'),
          count('n', 'concrete.fNoFootings'),
        ],
        volume: boxVolume,
      },
      {
        key: 'trap',
        label: 'concrete.shTrapezoidal',
        measures: [
          length('concrete.fBottomLength'),
          length('concrete.fBottomWidth'),
          length('concrete.fTopLength'),
          length('concrete.fTopWidth'),
          length('concrete.fBaseSlabHeight'),
          length('concrete.fSlopedHeight'),
          count('n', 'concrete.fNoFootings'),
        ],
        volume: trapezoidalFootingVolume,
      },
      {
        key: 'pile',
        label: 'concrete.shPile',
        measures: [
          length('concrete.fPileDiameter'),
          length('concrete.fPileDepth'),
          count('n', 'concrete.fNoPiles'),
        ],
        volume: circularVolume,
      },
    ],
  },
  column: {
    label: 'concrete.elColumn',
    shapes: [
      {
        key: 'rect',
        label: 'concrete.shRectangular',
        measures: [
          length('concrete.fWidth'),
          length('concrete.fDepth'),
          length('concrete.fHeight'),
          count('n', 'concrete.fNoColumns'),
        ],
        volume: boxVolume,
      },
      {
        key: 'circ',
        label: 'concrete.shCircular',
        measures: [
          length('concrete.fDiameter'),
          length('concrete.fHeight'),
          count('n', 'concrete.fNoColumns'),
        ],
        volume: circularVolume,
      },
      {
        key: 'square',
        label: 'concrete.shSquare',
        measures: [
          length('concrete.fSide'),
          length('concrete.fHeight'),
          count('n', 'concrete.fNoColumns'),
        ],
        // A square column is a box with two equal sides, so the one measured side is passed twice:
        // a side of 0.3, a height of 3 and a count of 4 become `boxVolume(0.3, 0.3, 3, 4)`. A
        // missing side or height counts as 0, while a missing count is handed on as undefined.
        volume: (side = 0, height = 0, n) => boxVolume(side, side, height, n),
      },
    ],
  },
  beam: {
    label: 'concrete.elBeam',
    shapes: [
      {
        key: 'rect',
        label: 'concrete.shRectangular',
        measures: [
          length('concrete.fWidth'),
          length('concrete.fDepth'),
          length('concrete.fLength'),
          count('n', 'concrete.fNoBeams'),
        ],
        volume: boxVolume,
      },
      { key: 'tbeam', label: 'concrete.shTBeam', ...flangedBeam },
      { key: 'lbeam', label: 'concrete.shLBeam', ...flangedBeam },
    ],
  },
  slab: {
    label: 'concrete.elSlab',
    shapes: [
      {
        key: 'rect',
        label: 'concrete.shRectangular',
        measures: [
          length('concrete.fLength'),
          length('concrete.fWidth'),
          length('concrete.fThickness'),
          count('n', 'concrete.fNoSlabs'),
        ],
        volume: boxVolume,
      },
      {
        key: 'circ',
        label: 'concrete.shCircular',
        measures: [
          length('concrete.fDiameter'),
          length('concrete.fThickness'),
          count('n', 'concrete.fNoSlabs'),
        ],
        volume: circularVolume,
      },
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
