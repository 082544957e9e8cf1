/*
 * Offers the app's calculators to a language model as named tools and runs the one it calls. The
 * table below joins a name, a description for the model and typed parameters to a small function
 * that hands the values to a formula. From it come the declarations, which tell the model what it
 * may call, and the lookup in `runTool`, so the two can't drift apart. Arguments from the model
 * pass through the parameters' readers before a formula sees them, and a thrown error becomes an
 * `error` result.
 */
import { evaluateScientific } from '#/calc/custom/formula';
import { AREA_UNITS, convertArea } from '#/calc/formulas/area';
import { calcBrick } from '#/calc/formulas/brick';
import { calcConcrete, MIX_PRESETS, volumeFromDimensions } from '#/calc/formulas/concrete';
import { calcExcavation, DEFAULT_SOIL_KEY, SOIL_TYPES } from '#/calc/formulas/earthwork';
import { calcPaint, calcPlaster, calcTiles } from '#/calc/formulas/plaster';
import { evaluateConstruction, groupParts } from '#/calc/keypad/construction';
import { calcSteel } from '#/calc/steel/weight';
import { ungroup } from '#/i18n/numbers';
import { choice, number, text, tool } from './tool';

// The model does no arithmetic: it is offered the calculators that the screens use.

const keysOf = (table: readonly { key: string }[]) => table.map(({ key }) => key);
/**
 * A Map can be looked up with a plain string. The `mix` that arrives is already one of these keys
 * or the fallback M20, so the `??` after the lookup mainly satisfies the type.
 */
const MIXES = new Map(Object.entries(MIX_PRESETS));
/**
 * Shared by `fromKey` and `toKey`. The list is a hint, not a check: a unit such as 'x' still
 * reaches `convertArea`, gives NaN without a note, and is echoed in the result as it was sent.
 */
const areaUnit = text(keysOf(AREA_UNITS));

/**
 * Names must be unique, since a call finds the first match. A number without a fallback of its own
 * is declared required, yet becomes 0 when the model leaves it out: calc_steel without
 * `numberOfBars` gives a total weight of 0.
 */
const TOOLS = [
  tool(
    'calc_concrete',
    'Concrete material estimate (cement bags, sand m³, aggregate m³) for a wet concrete volume and nominal mix grade.',
    {
      wetVolume: number('Wet concrete volume in cubic metres (m³)'),
      mix: choice('Nominal mix grade', [...MIXES.keys()], 'M20'),
    },
    ({ wetVolume, mix }) => calcConcrete(wetVolume, MIXES.get(mix) ?? MIX_PRESETS.M20),
  ),
  tool(
    'volume_box',
    'Volume (m³) of a rectangular/box element from length, breadth, depth (all in metres).',
    { length: number(), breadth: number(), depth: number() },
    ({ length, breadth, depth }) => ({ volume_m3: volumeFromDimensions(length, breadth, depth) }),
  ),
  tool(
    'calc_steel',
    'Steel reinforcement weight (kg) for round bars: unit weight, total length, total weight.',
    {
      diameterMm: number('Bar diameter in mm'),
      lengthM: number('Length of one bar in metres'),
      numberOfBars: number(),
    },
    ({ diameterMm, lengthM, numberOfBars }) => calcSteel(diameterMm, lengthM, numberOfBars),
  ),
  tool(
    'calc_brick',
    'Brickwork estimate (number of bricks, mortar m³, cement bags, sand m³) for a wall volume (m³). Uses standard 190×90×90 mm bricks + 10 mm joint + 1:6 mortar.',
    { wallVolume: number('Wall volume in m³') },
    ({ wallVolume }) => calcBrick(wallVolume),
  ),
  tool(
    'calc_excavation',
    'Excavation disposal estimate from a net dig volume (m³) and soil type (bulking factor).',
    { netVolumeM3: number(), soil: choice('Soil type', keysOf(SOIL_TYPES), DEFAULT_SOIL_KEY) },
    ({ netVolumeM3, soil }) => calcExcavation(netVolumeM3, soil),
  ),
  tool(
    'convert_area',
    'Convert an area/land value between units.',
    { value: number(), fromKey: areaUnit, toKey: areaUnit },
    ({ value, fromKey, toKey }, sent) => ({
      result: convertArea(value, fromKey, toKey),
      toKey: sent.toKey,
    }),
  ),
  tool(
    'calc_plaster',
    'Plaster materials (cement bags, sand m³) for an area (m²), thickness (mm) and cement:sand ratio.',
    {
      area: number('Area in m²'),
      thicknessMm: number('Thickness in mm (default 12)', 12),
      ratioCement: number('Cement parts (default 1)', 1),
      ratioSand: number('Sand parts (default 6)', 6),
    },
    ({ area, thicknessMm, ratioCement, ratioSand }) =>
      calcPlaster(area, thicknessMm, { cement: ratioCement, sand: ratioSand }),
  ),
  tool(
    'calc_paint',
    'Paint litres needed for an area (m²) and number of coats.',
    { area: number(), coats: number('default 2', 2) },
    ({ area, coats }) => calcPaint(area, coats),
  ),
  tool(
    'calc_tiles',
    'Number of tiles for a floor area (m²) given tile size (mm) and wastage %.',
    {
      floorArea: number(),
      tileWidthMm: number(),
      tileHeightMm: number(),
      wastagePct: number('default 10', 10),
    },
    ({ floorArea, tileWidthMm, tileHeightMm, wastagePct }) =>
      calcTiles(floorArea, tileWidthMm, tileHeightMm, wastagePct),
  ),
  tool(
    'evaluate_construction',
    'Evaluate a construction expression with units / feet-inch (e.g. "3 ft 6 in + 5 ft 4 in", "2.5 m * 3 m"). Returns primary + secondary unit strings.',
    { expression: text() },
    ({ expression }) => {
      // Grouping commas go first, so that '1,200 mm * 1 m' is read as 1200 mm and gives 1.2 m².
      // Feet and inches must count as one length: '5 ft 6 in * 2' is 11 ft 0 in, not 5 ft plus
      // twice 6 in.
      const { primary, secondary } = evaluateConstruction(groupParts(ungroup(expression)));
      return { primary, secondary };
    },
  ),
  tool(
    'evaluate_scientific',
    'Evaluate a scientific math expression (+ − × ÷ ^ % sin cos tan log ln √ π).',
    { expression: text() },
    ({ expression }) => ({ result: evaluateScientific(expression) }),
  ),
];

/**
 * In the order of the table; `run` stays behind, as the service needs just the description.
 */
export const TOOL_DECLARATIONS = TOOLS.map(({ declaration }) => declaration);

/** Never throws: a failure goes back to the model as the result. */
export function runTool(name: string, args: Record<string, unknown>): object {
  const called = TOOLS.find(({ declaration }) => declaration.name === name);
  try {
    // The call stays inside the `try` because the evaluators throw on bad input: '(1 m' comes back
    // as { error: 'Mismatched parentheses' }.
    return called ? called.run(args) : { error: `Unknown tool: ${name}` };
  } catch (error) {
    // An Error with an empty message, or a thrown value that is no Error, is turned into text
    // instead, so that `error` still says something.
    return { error: (error instanceof Error && error.message) || String(error) };
  }
}
