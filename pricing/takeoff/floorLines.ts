/*
 * Turns the measurements of one floor into its bill lines, from the columns and slab down to the
 * window rails. The inner and outer walls are first reduced to runs, a face and opening widths,
 * which are then combined into volumes and areas; the stairs and the openings are worked out by
 * helpers of their own. Later measures lean on earlier ones: the 200 mm brickwork needs the 100 mm
 * figure, and the plaster needs the wall tiles and skirting. Nothing is stored between calls, so
 * the same input gives the same lines.
 */
import { roundUp } from '#/i18n/numbers';
import type { AccurateFloor, AccurateInput, OpeningGroup, StairSpec } from './input';
import { type AccurateLine, columnLines, inStage, overAll, rcc, statedSteel } from './lines';

const DOOR_FRAME_SECTION = 0.125 * 0.075;
const GRILL_SPACING = 0.1;
/**
 * A bar of 0.01 m by 0.01 m at 7850 kg/m³ comes to 0.785 kg a metre.
 */
const GRILL_KG_PER_M = 0.01 * 0.01 * 7850;

/**
 * Holds a deduction that outgrows its gross measure at 0. Without it, one contradictory wall or
 * toilet would lower the sum that it is added to.
 */
const pos = (value: number) => Math.max(0, value);
const widthOf = (openings: OpeningGroup[]) => overAll(openings, ({ W }) => W);
const areaOf = (openings: OpeningGroup[]) => overAll(openings, ({ W, H }) => W * H);

/** The inner or the outer walls of a floor, which stand under its beams. */
function wallsOf(floor: AccurateFloor, side: 'Inner' | 'Outer') {
  const doors = floor[`doors${side}`];
  const windows = floor[`windows${side}`];
  // May be negative when the openings are longer than the beams, so the runs and the face are
  // clamped, each by itself. With 20 m of inner beam, 18 m of it open, 2 m remain; four doors of
  // 0.9 m take 3.6 m, and netRun becomes 0 while lintelRun stays 2.
  const length = floor[`slabBeamLen${side}`] - floor[`beamOpeningLen${side}`];
  return {
    length,
    thickness: side === 'Inner' ? floor.innerWallThk : floor.outerWallThk,
    lintelRun: pos(length),
    netRun: pos(length - widthOf(doors)),
    face: pos(length * (floor.height - floor.slabBeamD) - areaOf(doors) - areaOf(windows)),
    doorWidth: widthOf(doors),
    windowWidth: widthOf(windows),
  };
}

/** The lines of the floor at this place in the building. */
export function floorLines(
  input: AccurateInput,
  floor: AccurateFloor,
  place: number,
): AccurateLine[] {
  const { height, slabArea, slabThickness, slabBeamW, slabBeamD, toilets, stair } = floor;
  const { slabBeamLenInner: innerBeams, slabBeamLenOuter: outerBeams, chajjaThk } = floor;
  const member = rcc(input);
  const inner = wallsOf(floor, 'Inner');
  const outer = wallsOf(floor, 'Outer');
  // Adds inner and outer walls after weighting each by its own thickness, so a length becomes an
  // area and a face becomes a volume.
  const timesThickness = (measure: keyof typeof inner) =>
    inner[measure] * inner.thickness + outer[measure] * outer.thickness;
  const doors = [...floor.doorsInner, ...floor.doorsOuter];
  const windows = [...floor.windowsInner, ...floor.windowsOuter];

  // The part of a beam that shows below the slab: 0.3 - 0.125 = 0.175 m.
  const drop = slabBeamD - slabThickness;
  const beams = (innerBeams + outerBeams) * slabBeamW * slabBeamD;
  // An inner beam is shuttered on two sides below the slab and underneath; an outer beam has one
  // side at full depth, as no slab meets it there. With 20 m inner, 44 m outer and a width of 0.2
  // m: 20 × 0.55 + 44 × 0.675 = 40.7 m².
  const beamSides =
    innerBeams * (2 * drop + slabBeamW) + outerBeams * (drop + slabBeamD + slabBeamW);
  // The plan area of the walls between the doors, in m². It serves as a bill line itself and,
  // times a height, as the volume of the sill and of the DPC band.
  const dpc = timesThickness('netRun');
  const sill = dpc * floor.sillHeight;
  const sillFace = (inner.netRun + outer.netRun) * floor.sillHeight;
  const lintel = timesThickness('lintelRun') * floor.lintelHeight;
  const lintelFace = (inner.lintelRun + outer.lintelRun) * floor.lintelHeight;
  // Without a thickness the area must be 0 too, or the shuttering would still be billed for a
  // chajja that has no concrete.
  const chajja = chajjaThk > 0 ? (outer.doorWidth + outer.windowWidth) * floor.chajjaProjection : 0;

  const brick100 = pos(inner.face - sillFace - lintelFace);
  // Volume of all walls, less the concrete bands and less the 100 mm brickwork. That one is in m²,
  // so it is multiplied by the inner thickness first. For the blank floor: 8.379 - 0.359 - 0.8 -
  // 0.1795 - 0 = 7.0405 m³.
  const brick200 = pos(
    timesThickness('face') - sill - lintel - dpc * floor.dpcBandThk - brick100 * inner.thickness,
  );

  // Clamped for each toilet before adding up. One of 1.2 × 1.8 m, tiled 2.1 m high, with a door of
  // 0.75 × 2.1 m, gives 12.6 - 1.575 = 11.025 m².
  const wallTiles = overAll(toilets, ({ L, W, wallTileHeight, doorW, doorH }) =>
    pos(2 * (L + W) * wallTileHeight - doorW * doorH),
  );
  // Inner walls have skirting on both sides, outer walls on one.
  const skirting = (2 * inner.netRun + outer.netRun) * floor.skirtingHeight;
  // Only the inner doors are deducted and the other openings added back, as a review flag tells.
  const openings = (areaOf(floor.doorsInner) - areaOf(floor.doorsOuter) - areaOf(windows)) / 2;
  const grossFace = (inner.length + outer.length) * (height - slabThickness);
  const plaster = pos((grossFace - openings - wallTiles - skirting) / 2);
  const innerPaint = slabArea + plaster + plaster / 2;

  // The order here is the order within each stage of the bill, which is why Finishes comes in
  // several pieces. The place in the key keeps the same item apart from floor to floor, and
  // pricing strips it again.
  return [
    ...inStage(
      'Superstructure',
      ...columnLines(input, 'col', 'Column', height, statedSteel(input.columns)),
      ...member('slabbeam', 'Slab Beam', beams, beamSides),
      ...member('slab', 'Slab', slabArea * slabThickness, slabArea),
      ...member('sill', 'Sill Bend', sill, 2 * sillFace),
      ...member('lintel', 'Lintel Beam', lintel, 2 * lintelFace),
      ...member('chajja', 'Chajja', chajja * chajjaThk, chajja),
    ),
    ...inStage(
      'Masonry',
      ['brick.200', 'Brick Work 200mm Wall', brick200, 'Cum'],
      ['brick.100', 'Brick Work 100mm Wall', brick100, 'Sqm'],
      ['dpc.brick', 'DPC On Brick Work', dpc, 'Sqm'],
    ),
    ...inStage('Finishes', ['plaster.6', 'Plaster 6mm', slabArea, 'Sqm']),
    ...(toilets.length > 0
      ? inStage(
          'Finishes',
          ['toilet.walltile', 'Toilet Wall Tile', wallTiles, 'Sqm'],
          ['toilet.floortile', 'Toilet Floor Tile', overAll(toilets, ({ L, W }) => L * W), 'Sqm'],
        )
      : []),
    ...inStage(
      'Finishes',
      ['plaster.12', 'Plaster 12mm', plaster, 'Sqm'],
      ['plaster.15', 'Plaster 15mm', plaster, 'Sqm'],
      ['floor.tile', 'Floor Tile', slabArea, 'Sqm'],
      ['skirting', 'Skirting', skirting, 'Sqm'],
      ['granite.threshold', 'Door Threshold Granite', timesThickness('doorWidth'), 'Sqm'],
      ['granite.windowsill', 'Window Sill Granite', timesThickness('windowWidth'), 'Sqm'],
    ),
    ...(stair ? stairLines(input, stair, height) : []),
    ...inStage(
      'Finishes',
      ['paint.inner', 'Inner Painting', innerPaint, 'Sqm'],
      ['putty', 'Wall Putty', innerPaint, 'Sqm'],
      ['paint.outer', 'Outer Painting', plaster / 2, 'Sqm'],
      ['paint.grill', 'Window Grill Painting', areaOf(windows), 'Sqm'],
      ['paint.door', 'Door Painting', areaOf(doors), 'Sqm'],
    ),
    ...openingLines(doors, windows),
  ].map(({ key, stage, desc, qty, unit }) => ({
    key: `floor.${place}.${key}`,
    stage,
    desc: `${floor.name} ${desc}`,
    qty,
    unit,
  }));
}

function stairLines(input: AccurateInput, stair: StairSpec, height: number) {
  const { treadGoing, riserHeight, width, waistThk } = stair;
  const risers = roundUp(height / riserHeight);
  // The top riser ends on the floor above, so there is one tread fewer than risers. A height of 3
  // m with risers of 0.15 m has 20 risers and 19 treads.
  const treads = pos(risers - 1);
  const waist = Math.hypot(treads * treadGoing, height);
  // The sloping slab plus a triangle of concrete under each tread, over the width. With 19 treads
  // of 0.3 m the slope is 6.44 m long; at 0.1 m thick and 1 m wide that makes 0.644 + 0.4275,
  // about 1.07 m³.
  const concrete = (waist * waistThk + (treadGoing / 2) * riserHeight * treads) * width;
  const shuttering = (waist + risers * riserHeight) * width;
  return [
    ...inStage('Superstructure', ...rcc(input)('stair', 'Stair', concrete, shuttering)),
    ...inStage('Finishes', ['stair.nosing', 'Stair Nosing', treads * width, 'Rm']),
  ];
}

function openingLines(doors: OpeningGroup[], windows: OpeningGroup[]) {
  const count = overAll(doors, () => 1);
  // A head and two sides, with no piece at the bottom: a door of 0.9 × 2.1 m takes 5.1 m of frame.
  const frames = overAll(doors, ({ W, H }) => W + 2 * H) * DOOR_FRAME_SECTION;
  // Bars run both ways, and each way needs area / spacing metres. A window of 1.2 × 1.2 m gets
  // 28.8 m, or about 22.6 kg.
  const grillBars = (2 * areaOf(windows)) / GRILL_SPACING;
  const sides = 4 * overAll(windows, ({ H }) => H);
  return inStage(
    'Openings',
    ['door.frame', 'Door Frame', frames, 'Cum'],
    ['door.shutter', 'Door Shutter', areaOf(doors), 'Sqm'],
    ['door.ldrop', 'L-Drop', count, 'No'],
    ['door.latch', 'Latch', count, 'No'],
    ['door.handle', 'Handle', 2 * count, 'No'],
    ['door.stopper', 'Door Stopper', count, 'No'],
    ['door.towerbolt', 'Tower Bolt', count, 'No'],
    ['door.hinges', 'Hinges', 3 * count, 'No'],
    ['window.grill', 'Window Grill', grillBars * GRILL_KG_PER_M, 'KG'],
    ['window.glass', 'Window Glass', areaOf(windows), 'Sqm'],
    ['window.mesh', 'Window Mesh', areaOf(windows) / 2, 'Sqm'],
    ['window.alu.bottom', 'Aluminium Window Bottom Rail', widthOf(windows), 'Rm'],
    ['window.alu.top', 'Aluminium Window Top Rail', widthOf(windows), 'Rm'],
    ['window.alu.side', 'Aluminium Window Side', sides, 'Rm'],
    ['window.alu.sidelock', 'Aluminium Window Side Lock', sides / 2, 'Rm'],
  );
}
