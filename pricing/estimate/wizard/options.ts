/*
 * Turns small tables of labels into the lists of choices for an estimate: building, place,
 * quality, grades, materials, rooms and sides. A table pairs the key that is kept with the words
 * that are shown, and `options` hands both to `optionsOf` with a lookup from key to label. So a
 * label can be reworded without touching an estimate, and the place of a line in its table sets
 * its place in the list.
 */
import { optionsOf } from '#/ui/options';

// What the wizard offers. The keys are stored with estimates and name the rates: never change one.

/** The options of a table of labels, in its order. */
const options = <Key extends string>(labels: Record<Key, string>) =>
  optionsOf(labels, (key) => labels[key]);

export const BUILDING_TYPES = options({ bungalow: 'Bungalow', highrise: 'High-rise / Apartment' });
export const MODES = options({ quick: 'Quick', detailed: 'Detailed' });
/**
 * A bare number would not do as a key here: JavaScript puts whole-number keys first in an object,
 * so it would lose its place in the list.
 */
export const CITY_TIERS = options({
  metro: 'Metro',
  tier1: 'Tier-1 City',
  tier2: 'Tier-2 City',
  tier3: 'Tier-3 / Town',
});
export const QUALITY_TIERS = options({
  basic: 'Basic',
  classic: 'Classic',
  premium: 'Premium',
  royal: 'Royal',
});
/**
 * Capitals count: the works of the rate areas write the same grades small, as in `rcc_m20`, so
 * neither spelling can stand in for the other.
 */
export const CONCRETE_GRADES = options({ M15: 'M15', M20: 'M20', M25: 'M25' });
export const STEEL_TYPES = options({ TMT: 'TMT', TMX: 'TMX' });
export const STEEL_GRADES = options({ Fe415: 'Fe 415', Fe500: 'Fe 500', Fe550: 'Fe 550' });
export const CEMENT_GRADES = options({ OPC43: 'OPC 43', OPC53: 'OPC 53', PPC: 'PPC', PSC: 'PSC' });
/**
 * These keys differ from those of the brick materials in a rate area, which are `bricks`,
 * `flyAshBrick` and `aacBlock`.
 */
export const BRICK_TYPES = options({ redClay: 'Red Clay', flyAsh: 'Fly Ash', aac: 'AAC Block' });
export const FOUNDATION_TYPES = options({
  isolated: 'Isolated (flat)',
  trapezoidal: 'Trapezoidal',
  stepped: 'Stepped',
  strap: 'Strap',
  combined: 'Combined',
  strip: 'Strip / Wall',
  raft: 'Raft / Mat',
  pile: 'Pile',
  pileCap: 'Pile Cap',
});
export const FLOORING_MATERIALS = options({
  ceramicTile: 'Ceramic Tile',
  vitrifiedTile: 'Vitrified Tile',
  granite: 'Granite',
  marble: 'Marble',
  kotaStone: 'Kota Stone',
});
export const KITCHEN_PLATFORM_MATERIALS = options({
  granite: 'Granite',
  quartz: 'Quartz',
  tiled: 'Tiled',
});
export const WALL_TILE_SPECS = options({
  economy: 'Economy',
  standard: 'Standard',
  premium: 'Premium',
});
/**
 * `texture` fits the work `paint_texture`, while the material in a rate area is `texturePaint`.
 */
export const PAINT_TYPES = options({
  distemper: 'Distemper',
  emulsion: 'Emulsion',
  premiumEmulsion: 'Premium Emulsion',
  texture: 'Texture',
});
export const FALSE_CEILING_LOCATIONS = options({
  halls: 'Hall / Living',
  bedrooms: 'Bedrooms',
  kitchen: 'Kitchen',
  bathrooms: 'Bathrooms',
});
export const FITTING_GRADES = options({
  economy: 'Economy',
  standard: 'Standard',
  premium: 'Premium',
});
export const RAILING_TYPES = options({
  brickWall: 'Brick Wall',
  ssRailing: 'SS Railing',
  glassWithSsFrame: 'Glass + SS Frame',
  aluminiumSection: 'Glass railing + Aluminium section',
});
export const BATHROOM_DOOR_MATERIALS = options({
  pvcDoor: 'PVC',
  wpcDoor: 'WPC',
  flushDoor: 'Flush',
});
/**
 * `flushDoor` and `wpcDoor` are in the three door lists under the same keys, but a key such as
 * `pvcDoor` is in one list alone.
 */
export const INNER_DOOR_MATERIALS = options({
  flushDoor: 'Flush',
  wpcDoor: 'WPC',
  teakWood: 'Teak Wood',
});
export const MAIN_DOOR_MATERIALS = options({
  teakWood: 'Teak Wood',
  wpcDoor: 'WPC',
  flushDoor: 'Flush',
  steelDoor: 'Steel',
});
export const GATE_MATERIALS = options({
  msGate: 'MS Steel',
  ssGate: 'SS',
  castIronGate: 'Cast Iron',
});
export const WINDOW_MATERIALS = options({
  aluminium: 'Aluminium',
  upvc: 'uPVC',
  woodenGlazed: 'Wooden Glazed',
});
export const BOUNDARY_SIDES = options({
  front: 'Front',
  back: 'Back',
  left: 'Left',
  right: 'Right',
});
