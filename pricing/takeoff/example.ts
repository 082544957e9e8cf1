// A building of three storeys whose bill is known: the engine is checked against it.
import { type AccurateFloor, type AccurateInput, blankAccurateInput, blankFloor } from './input';

/**
 * Names follow the position and the sizes are shared: doors(5, 3, 2, 1, 1) gives D-1 to D-5,
 * twelve doors of one size.
 */
const groups = <Sizes>(prefix: string, counts: number[], sizes: Sizes) =>
  counts.map((count, i) => ({ name: `${prefix}-${i + 1}`, count, ...sizes }));

const doors = (...counts: number[]) => groups('D', counts, { W: 0.9, H: 2.1 });
const windows = (...counts: number[]) => groups('W', counts, { W: 1.2, H: 1.2 });
/**
 * Has no name or W; each toilet of a storey adds its own.
 */
const toilet = { count: 1, L: 1.5, wallTileHeight: 2.4, doorW: 0.75, doorH: 2.1 };

/**
 * Whatever isn't listed here comes from blankFloor, so a changed default there moves this
 * building's bill too.
 */
const storey = (name: string): AccurateFloor => ({
  ...blankFloor(),
  name,
  height: 3.3,
  slabArea: 350,
  slabBeamLenInner: 130,
  slabBeamLenOuter: 132,
  doorsInner: doors(5, 3, 2, 1, 1),
  doorsOuter: doors(5, 3, 2, 1, 1),
  windowsInner: windows(4, 3, 6, 5, 4),
  windowsOuter: windows(4, 3, 6, 5, 4),
  toilets: [
    { name: 'Toilet-1', W: 2.1, ...toilet },
    { name: 'Toilet-2', W: 2.4, ...toilet },
  ],
  stair: { treadGoing: 0.3, riserHeight: 0.15, width: 1.2, waistThk: 0.1 },
});

/**
 * Footing counts run from 4 to 8 like those of the columns, so each group pairs with its own. The
 * top storey is lower and has no inner doors, inner windows or toilets, which exercises empty
 * groups. The parapet brings in the External stage. The tests fix this building at 189 lines and
 * an exact total, so any edit here needs new figures there.
 */
export const exampleAccurateInput: AccurateInput = {
  ...blankAccurateInput(),
  projectName: 'Worked example (G+2)',
  plotL: 30,
  plotW: 25,
  footings: [1.5, 1.6, 1.7, 1.8, 2].map((side, i) => ({
    name: `F-${i + 1}`,
    count: i + 4,
    L: side,
    W: side,
    H: i === 0 ? 0.15 : 0.2,
    trapH: 0.2,
  })),
  columns: groups('C', [4, 5, 6, 7, 8], { W: 0.3, D: 0.45 }),
  groundBeam: { width: 0.2, depth: 0.35, innerLen: 150, outerLen: 180, baseBrickH: 0.1 },
  plinthArea: 350,
  floors: [
    storey('GF'),
    storey('FF'),
    {
      ...storey('SF'),
      height: 2.8,
      slabBeamLenInner: 0,
      beamOpeningLenInner: 0,
      beamOpeningLenOuter: 18,
      doorsInner: [],
      doorsOuter: doors(1),
      windowsInner: [],
      windowsOuter: windows(2),
      toilets: [],
    },
  ],
  parapet: { height: 1.2, wallThk: 0.2, perimeter: 132 },
};
