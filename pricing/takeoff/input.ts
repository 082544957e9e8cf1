// A framed building, element by element. Lengths are in metres, whatever unit the screen shows.
import * as v from '@badrap/valita';

const size = v.number();
const group = { name: v.string(), count: v.number() };
/** Of the whole group (for columns, on one floor), in place of the steel per m³ of concrete. */
const steelKg = v.number().optional();

/** A pad of `L` × `W` × `H` under a sloped part that is `trapH` high. */
const FootingGroup = v.object({ ...group, L: size, W: size, H: size, trapH: size, steelKg });
export type FootingGroup = v.Infer<typeof FootingGroup>;

const ColumnGroup = v.object({ ...group, W: size, D: size, steelKg });
export type ColumnGroup = v.Infer<typeof ColumnGroup>;

const GroundBeamSpec = v.object({
  width: size,
  depth: size,
  innerLen: size,
  outerLen: size,
  baseBrickH: size,
});
export type GroundBeamSpec = v.Infer<typeof GroundBeamSpec>;

const OpeningGroup = v.object({ ...group, W: size, H: size });
export type OpeningGroup = v.Infer<typeof OpeningGroup>;

const ToiletGroup = v.object({
  ...group,
  L: size,
  W: size,
  wallTileHeight: size,
  doorW: size,
  doorH: size,
});

const StairSpec = v.object({ treadGoing: size, riserHeight: size, width: size, waistThk: size });
export type StairSpec = v.Infer<typeof StairSpec>;

const AccurateFloor = v.object({
  name: v.string(),
  height: size,
  slabArea: size,
  slabThickness: size,
  slabBeamW: size,
  slabBeamD: size,
  slabBeamLenInner: size,
  slabBeamLenOuter: size,
  /** The lengths of beam under which no wall is built. */
  beamOpeningLenInner: size,
  beamOpeningLenOuter: size,
  innerWallThk: size,
  outerWallThk: size,
  sillHeight: size,
  lintelHeight: size,
  dpcBandThk: size,
  chajjaProjection: size,
  chajjaThk: size,
  skirtingHeight: size,
  doorsInner: v.array(OpeningGroup),
  doorsOuter: v.array(OpeningGroup),
  windowsInner: v.array(OpeningGroup),
  windowsOuter: v.array(OpeningGroup),
  toilets: v.array(ToiletGroup),
  stair: StairSpec.optional(),
});
export type AccurateFloor = v.Infer<typeof AccurateFloor>;

const ParapetSpec = v.object({ height: size, wallThk: size, perimeter: size });
export type ParapetSpec = v.Infer<typeof ParapetSpec>;

export const AccurateInput = v.object({
  projectName: v.string(),
  plotL: size,
  plotW: size,
  siteMargin: size,
  /** Each pairs with the column group at its place, else with the first. */
  footings: v.array(FootingGroup),
  columns: v.array(ColumnGroup),
  footingDepth: size,
  excavMargin: size,
  sandThk: size,
  pccThk: size,
  groundBeam: GroundBeamSpec,
  plinthHeight: size,
  dpcHeight: size,
  floorPccThk: size,
  plinthArea: size,
  /** The bottom floor first. */
  floors: v.array(AccurateFloor),
  parapet: ParapetSpec.optional(),
  steelCoeffKgPerM3: v.number(),
  /** Widens the pad and its column where the sloped part is measured. */
  footingFrustumOffset: size,
});
export type AccurateInput = v.Infer<typeof AccurateInput>;

// What the "add" buttons append to a list.

const next = (prefix: string, list: unknown[]) => ({
  name: `${prefix}-${list.length + 1}`,
  count: 1,
});

export const nextFooting = (list: FootingGroup[]): FootingGroup => ({
  ...next('F', list),
  L: 1.2,
  W: 1.2,
  H: 0.2,
  trapH: 0.2,
});
export const nextColumn = (list: ColumnGroup[]) => ({ ...next('C', list), W: 0.3, D: 0.45 });
export const nextDoor = (list: OpeningGroup[]) => ({ ...next('D', list), W: 0.9, H: 2.1 });
export const nextWindow = (list: OpeningGroup[]) => ({ ...next('W', list), W: 1.2, H: 1.2 });

/** A copy of the last floor. The two may share their lists, as no edit changes one in place. */
export const nextFloor = (floors: AccurateFloor[]): AccurateFloor => ({
  ...(floors.at(-1) ?? blankFloor()),
  name: `Floor ${floors.length}`,
});

export const parapetOver = (floors: AccurateFloor[]): ParapetSpec => ({
  height: 1.2,
  wallThk: 0.2,
  perimeter: floors.at(-1)?.slabBeamLenOuter ?? 100,
});

export const blankFloor = (): AccurateFloor => ({
  name: 'GF',
  height: 3,
  slabArea: 100,
  slabThickness: 0.125,
  slabBeamW: 0.2,
  slabBeamD: 0.3,
  slabBeamLenInner: 20,
  slabBeamLenOuter: 44,
  beamOpeningLenInner: 18,
  beamOpeningLenOuter: 25,
  innerWallThk: 0.1,
  outerWallThk: 0.2,
  sillHeight: 0.1,
  lintelHeight: 0.2,
  dpcBandThk: 0.05,
  chajjaProjection: 0.6,
  chajjaThk: 0.1,
  skirtingHeight: 0.1,
  doorsInner: [{ ...nextDoor([]), count: 4 }],
  doorsOuter: [{ name: 'D-M', count: 1, W: 1.05, H: 2.1 }],
  windowsInner: [],
  windowsOuter: [{ ...nextWindow([]), count: 5 }],
  toilets: [
    { name: 'Toilet-1', count: 1, L: 1.2, W: 1.8, wallTileHeight: 2.1, doorW: 0.75, doorH: 2.1 },
  ],
  stair: { treadGoing: 0.3, riserHeight: 0.15, width: 1, waistThk: 0.1 },
});

export const blankAccurateInput = (): AccurateInput => ({
  projectName: '',
  plotL: 12,
  plotW: 10,
  siteMargin: 2,
  footings: [{ ...nextFooting([]), count: 4 }],
  columns: [{ name: 'C-1', count: 4, W: 0.23, D: 0.3 }],
  footingDepth: 1.5,
  excavMargin: 0.6,
  sandThk: 0.1,
  pccThk: 0.15,
  groundBeam: { width: 0.2, depth: 0.3, innerLen: 20, outerLen: 44, baseBrickH: 0.1 },
  plinthHeight: 1.2,
  dpcHeight: 0.05,
  floorPccThk: 0.1,
  plinthArea: 100,
  floors: [blankFloor()],
  steelCoeffKgPerM3: 110,
  footingFrustumOffset: 0.2,
});
