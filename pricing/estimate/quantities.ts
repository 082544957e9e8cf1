/*
 * Turns the description of a building into amounts of material, as pure arithmetic on the input.
 * Plot, coverage and floors first give areas and wall surfaces in metres. Concrete and wall
 * volumes then come either from the measured elements or from thumb rules, and both ways yield the
 * same four figures. The shared concrete and brick formulas split those into cement, sand,
 * aggregate and bricks, and the last step converts to bags, kg, cft and sqft.
 */
import { calcBrick } from '#/calc/formulas/brick';
import {
  boxVolume,
  calcConcrete,
  circularVolume,
  MIX_PRESETS,
  type Mix,
} from '#/calc/formulas/concrete';
import { M3_TO_FT3 as M3_TO_CFT, M2_TO_FT2 as SQFT_PER_SQM } from '#/calc/formulas/earthwork';
import { FT_PER_M } from '#/calc/kit/units';
import { clamp, sum } from '#/i18n/numbers';
import type { EstimationAssumptions } from './assumptions';
import {
  type DetailedElements,
  detailedHasData,
  type EstimationInput,
  type FoundationSpec,
} from './input';

export { FT_PER_M, M3_TO_CFT, SQFT_PER_SQM };
/** Against the built-up area. */
export const CARPET_FACTOR = 0.7;
export const SUPER_BUILTUP_FACTOR = 1.25;
export const PCC_THICKNESS_MM = 100;

/**
 * Widened to string keys because the grade in the input is a plain string; a lookup can therefore
 * miss and needs a fallback.
 */
const MIXES: Record<string, Mix> = MIX_PRESETS;

/** m³ of beams and columns per m² built up: a taller building needs heavier ones. */
export const autoBeamColumnPerSqm = (floors: number) => 0.07 + 0.006 * clamp(floors, 1, 6);

/** m³ of footings by thumb rule. The shares weigh against each other, whatever they add up to. */
export function footingVolume(
  { types }: FoundationSpec,
  footprint: number,
  a: EstimationAssumptions,
): number {
  // Isolated footings, and any type without an entry below, use this figure unchanged.
  const pad = a.isolatedFootingVolPerSqm;
  const perSqm: Record<string, number> = {
    raft: a.raftThicknessMm / 1000,
    pile: a.pileVolPerSqm,
    pileCap: a.pileCapVolPerSqm,
    trapezoidal: pad * 0.85,
    stepped: pad * 0.9,
    strap: pad * 1.1,
    combined: pad * 1.05,
  };
  // Zero and negative shares go first, so the total is positive whenever a share remains. Shares
  // of 30 and 20 add up to 50 and take 60% and 40% of the footprint.
  const shares = types.filter(({ sharePct }) => sharePct > 0);
  const total = sum(shares, ({ sharePct }) => sharePct);
  return sum(
    shares,
    ({ type, sharePct }) => footprint * (sharePct / total) * (perSqm[type] ?? pad),
  );
}

/** m³ of concrete above and below the plinth and of walls with their openings; m² that are dug out. */
type Structure = { above: number; below: number; walls: number; dug: number };

/**
 * Sizes are in metres. Beams and slabs carry no count, so each row stands for its whole length or
 * area. A footing with a count of 0 digs nothing.
 */
function measured({ footings, columns, beams, slabs, walls }: DetailedElements): Structure {
  return {
    above:
      sum(columns, (c) =>
        c.shape === 'circular'
          ? circularVolume(c.diaM, c.heightM, c.count)
          : boxVolume(c.widthM, c.depthM, c.heightM, c.count),
      ) +
      sum(beams, (b) => boxVolume(b.lengthM, b.widthM, b.depthM)) +
      sum(slabs, (s) => s.areaSqm * s.thicknessM),
    below: sum(footings, (f) => boxVolume(f.lengthM, f.breadthM, f.depthM, f.count)),
    walls: sum(walls, (w) => w.areaSqm * w.thicknessM),
    dug: sum(footings, (f) => f.count * f.lengthM * f.breadthM),
  };
}

/** What a building takes, before wastage, in the units in which it is bought. */
export function quantitiesOf(input: EstimationInput) {
  const { assumptions: a, foundation, plotLengthM, plotBreadthM } = input;
  // Floors and flats count as at least one, so a 0 in the input still gives a building. The
  // defaults give 2 floors × 1 flat = 2 units.
  const floors = Math.max(1, input.floors);
  const units = floors * Math.max(1, input.flatsPerFloor);
  // Kept within 0 to 1: the footprint cannot exceed the plot, and the square root below never
  // meets a negative number.
  const coverage = clamp(input.coverageFactor, 0, 1);
  const footprint = plotLengthM * plotBreadthM * coverage;
  // With the defaults, 12.19 × 9.14 × 0.65 = 72.42 m² of footprint, and two floors make 144.84 m²,
  // or about 1,559 sqft.
  const builtUp = footprint * floors;
  // The building has the proportions of its plot.
  const perimeter = 2 * (plotLengthM + plotBreadthM) * Math.sqrt(coverage);
  const outerWalls = perimeter * input.floorHeightM * floors;
  const innerWalls = outerWalls * a.internalWallFactor;
  const doors = sum(Object.values(input.doors), (door) => door.countPerUnit);
  const windowSqft = input.windows.countPerUnit * units * a.avgWindowSqft;
  // Doors and windows are counted per unit and sized in sqft, while walls are in m², hence the
  // division. `windowSqft` itself stays in sqft because it is also returned.
  const openings = (doors * units * a.avgDoorSqft + windowSqft) / SQFT_PER_SQM;

  // Measured rows count only in detailed mode and once any list has a row. From then on an empty
  // list adds nothing; it does not fall back to its thumb rule. Plaster and paint surfaces follow
  // the plot in both modes.
  const { above, below, walls, dug }: Structure =
    input.mode === 'detailed' && detailedHasData(input.detailed)
      ? measured(input.detailed)
      : {
          above: builtUp * (a.slabThicknessMm / 1000 + autoBeamColumnPerSqm(floors)),
          below: footingVolume(foundation, footprint, a) + perimeter * a.plinthBeamSecM2,
          walls:
            (outerWalls * a.externalWallThicknessMm + innerWalls * a.internalWallThicknessMm) /
            1000,
          dug: footprint,
        };
  // An unknown grade is mixed as M20.
  const concrete = calcConcrete(above + below, MIXES[input.concreteGrade] ?? MIX_PRESETS.M20);
  // All openings are deducted at the thickness of the inner walls, and the floor of 0 stops large
  // openings from giving negative brickwork.
  const masonry = calcBrick(Math.max(0, walls - (openings * a.internalWallThicknessMm) / 1000));

  // The default excavation is 72.42 m² × 1.2 m × 35.31 = 3,069.02 cft. A negative depth counts as
  // 0.
  return {
    units,
    builtUpSqft: builtUp * SQFT_PER_SQM,
    cementBags: concrete.cementBags + masonry.cementBags,
    steelKg: concrete.wetVolume * a.steelKgPerM3,
    sandCft: (concrete.sandVolume + masonry.sandVolume) * M3_TO_CFT,
    aggregateCft: concrete.aggregateVolume * M3_TO_CFT,
    excavationCft: dug * Math.max(0, foundation.depthM) * M3_TO_CFT,
    pccCft: dug * (PCC_THICKNESS_MM / 1000) * M3_TO_CFT,
    bricks: masonry.numberOfBricks,
    /** Both faces of the inner walls, and the ceilings. */
    insideSqft: Math.max(0, innerWalls * 2 + builtUp - openings) * SQFT_PER_SQM,
    outsideSqft: Math.max(0, outerWalls - openings) * SQFT_PER_SQM,
    windowSqft,
  };
}
export type Quantities = ReturnType<typeof quantitiesOf>;
