/*
 * Holds the table of bar shapes and computes the cutting length of a bar from its shape code,
 * diameter and measures. A call to `shapeCuttingLength` finds the shape in the map, `termsOf`
 * turns the diameter and settings into hook, lap and bend amounts, and the shape's rule adds and
 * subtracts them. Nothing is rounded or held at zero on the way, so a caller must be ready for a
 * negative result, as `makeRow` is. The sketches are joined in by code, so that a shape's drawing
 * and its rule travel together.
 */
import { bendDeduction, hookLength, lapLength } from './rules';
import type { BbsSettings } from './settings';
import { SKETCHES, type Sketch } from './sketches';

/** A bar's measures in mm, by the letters of its sketch. */
export type Dimensions = Record<string, number>;

/**
 * For example, shape 51 of 8 mm with A 200 and B 400 under the default settings: the outline is 2
 * × 600 = 1200, two hooks add 2 × 75 because 9 × 8 = 72 is under the least length, and three bends
 * take 3 × 24, which gives 1278 mm.
 */
export type BarShape = {
  /**
   * Text, not a number: '00' and '01' would lose their leading zero.
   */
  code: string;
  name: string;
  /** The letters that the user gives a measure for. */
  params: string[];
  /** Of one bar of `d` mm. Below zero while the measures are smaller than the bends take. */
  cuttingLength: (d: number, dimensions: Dimensions, settings: BbsSettings) => number;
  /**
   * Its labels must include every letter in `params`, or the user could not see what a measure
   * refers to.
   */
  draw: Sketch;
};

/** What a rule is written in: the measures, the diameter, a hook, a lap and what each bend takes. */
const termsOf = (
  d: number,
  { A = 0, B = 0, C = 0, D = 0, E = 0, F = 0 }: Dimensions,
  settings: BbsSettings,
) => ({
  ...{ A, B, C, D, E, F, d },
  h: hookLength(d, settings),
  lap: lapLength(d, settings),
  b45: bendDeduction(45, d, settings),
  b90: bendDeduction(90, d, settings),
  b135: bendDeduction(135, d, settings),
});

/**
 * Builds one line of the table. `code` has to be a key of `SKETCHES`, so a shape without a sketch
 * does not compile. `letters` is split into single characters, 'ABC' into A, B and C, and must
 * name the same measures as `rule` reads: a letter left out would not be listed in `params`, and a
 * measure that is not given counts as 0 without any error.
 */
const shape = (
  code: keyof typeof SKETCHES,
  name: string,
  letters: string,
  rule: (terms: ReturnType<typeof termsOf>) => number,
): BarShape => ({
  code,
  name,
  params: [...letters],
  // The arguments are passed on as they come, so `cuttingLength` and `termsOf` must keep the same
  // order: diameter, measures, settings. With small measures the bends can outweigh the legs: an
  // L-bend of 12 mm with A and B at 0 gives -24 by default.
  cuttingLength: (...bar) => rule(termsOf(...bar)),
  draw: SKETCHES[code],
});

// biome-ignore format: a table, one shape to a line
export const SHAPES: readonly BarShape[] = [
  shape('00', 'Straight', 'A', ({ A }) => A),
  shape('01', 'Straight (cut to length)', 'A', ({ A }) => A),
  shape('11', 'L-bend', 'AB', ({ A, B, b90 }) => A + B - b90),
  shape('12', 'L-bend (radiused)', 'AB', ({ A, B, b90 }) => A + B - b90),
  shape('13', 'Hook + leg (semi-circular)', 'ABC', ({ A, B, C, d, b90 }) => A + B + Math.PI * (C + d) / 2 - b90),
  shape('14', 'Sloped + leg', 'ABC', ({ A, B, C, b45 }) => A + B + C - 2 * b45),
  shape('15', 'Sloped + base', 'ABC', ({ A, B, C, b45 }) => A + B + C - 2 * b45),
  shape('21', 'Open U (3 sides)', 'ABC', ({ A, B, C, b90 }) => A + B + C - 2 * b90),
  shape('22', 'U with semicircular end', 'ABCD', ({ A, B, C, D, d, b90 }) => A + B + D + Math.PI * (C + d) / 2 - 2 * b90),
  shape('23', 'Z-bend (crank)', 'ABC', ({ A, B, C, b90 }) => A + B + C - 2 * b90),
  shape('24', 'Cranked (sloped offset)', 'ABCD', ({ A, B, C, D, b45 }) => A + B + C + D - 2 * b45),
  shape('25', 'Dipped (V offset)', 'ABCDE', ({ A, B, C, D, E, b45 }) => A + B + C + D + E - 4 * b45),
  shape('26', 'Cranked with base', 'ABCD', ({ A, B, C, D, b45 }) => A + B + C + D - 3 * b45),
  shape('27', 'Cranked + bend', 'ABCD', ({ A, B, C, D, b45, b90 }) => A + B + C + D - 2 * b45 - b90),
  shape('28', 'Cranked + bend (mirror)', 'ABCD', ({ A, B, C, D, b45, b90 }) => A + B + C + D - 2 * b45 - b90),
  shape('29', 'Sloped + double bend', 'ABCD', ({ A, B, C, D, b45, b90 }) => A + B + C + D - 2 * b45 - b90),
  shape('31', 'Tray (down-up)', 'ABCD', ({ A, B, C, D, b90 }) => A + B + C + D - 3 * b90),
  shape('32', 'Step (offset legs)', 'ABCD', ({ A, B, C, D, b90 }) => A + B + C + D - 3 * b90),
  shape('33', 'Closed link (semicircular ends)', 'AB', ({ A, B, d }) => 2 * A + Math.PI * (B + d)),
  shape('34', 'Trapezoid (2 slopes)', 'ABCDE', ({ A, B, C, D, E, b45, b90 }) => A + B + C + D + E - 2 * b45 - 2 * b90),
  shape('35', 'Sloped tray + leg', 'ABCDE', ({ A, B, C, D, E, b45, b90 }) => A + B + C + D + E - 2 * b45 - 2 * b90),
  shape('36', 'Step + slope', 'ABCDE', ({ A, B, C, D, E, b45, b90 }) => A + B + C + D + E - 2 * b45 - 2 * b90),
  shape('41', 'Closed channel', 'ABCD', ({ A, B, C, D, b90 }) => A + B + C + D - 3 * b90),
  shape('44', 'Tray with returns', 'ABCDE', ({ A, B, C, D, E, b90 }) => A + B + C + D + E - 4 * b90),
  shape('46', 'Trough (W)', 'ABCDE', ({ A, B, C, D, E, b45 }) => A + B + C + D + E - 4 * b45),
  shape('47', 'Closed stirrup (2 legs)', 'ABCD', ({ A, B, C, D, h, b90 }) => 2 * A + B + C + D + 2 * h - 3 * b90),
  shape('51', 'Closed rectangular link', 'AB', ({ A, B, h, b135 }) => 2 * (A + B) + 2 * h - 3 * b135),
  shape('56', 'Hexagonal link', 'ABCDEF', ({ A, B, C, D, E, F, h, b45, b90 }) => A + B + C + D + E + F + 2 * h - 4 * b45 - b90),
  shape('63', 'Closed square link', 'AB', ({ A, B, h, b135 }) => 2 * (A + B) + 2 * h - 3 * b135),
  shape('64', 'Closed link with tail', 'ABCDEF', ({ A, B, C, D, E, F, h, b90 }) => A + B + C + D + E + F + 2 * h - 5 * b90),
  shape('67', 'Arc / cambered bar', 'AB', ({ A, B }) => B > 0 ? B + (8 * A * A) / (3 * B) : 0),
  shape('75', 'Circular ring / link', 'A', ({ A, lap }) => Math.PI * A + lap),
  shape('77', 'Helix / spiral (per turn)', 'A', ({ A }) => Math.PI * A),
];

/**
 * Codes must be unique in `SHAPES`: of two alike, the map would keep the later one, while the list
 * would still show both.
 */
export const SHAPE_BY_CODE = new Map(SHAPES.map((one) => [one.code, one]));

/** 0 for a code that is no shape. */
export const shapeCuttingLength = (
  code: string,
  d: number,
  dimensions: Dimensions,
  settings: BbsSettings,
): number => SHAPE_BY_CODE.get(code)?.cuttingLength(d, dimensions, settings) ?? 0;
