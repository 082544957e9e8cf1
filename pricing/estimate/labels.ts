/*
 * Holds the fixed order of the bill's heads and the words that bills and reports show for heads
 * and options.
 */
import { capitalised } from '#/i18n/words';

/** The heads of a bill, in the order in which screens and files list them. */
export const CATEGORY_ORDER = [
  'foundation',
  'structure',
  'masonry',
  'finishes',
  'flooring',
  'painting',
  'mep',
  'doorsWindows',
  'extras',
] as const;
/**
 * Taken from the tuple, so a head added there without a label below fails to compile.
 */
export type BoqCategory = (typeof CATEGORY_ORDER)[number];

export const BOQ_CATEGORY_LABELS: Record<BoqCategory, string> = {
  foundation: 'Foundation & Earthwork',
  structure: 'Structure (RCC)',
  masonry: 'Masonry',
  finishes: 'Plaster & Finishes',
  flooring: 'Flooring & Tiling',
  painting: 'Painting',
  mep: 'Plumbing & Electrical',
  doorsWindows: 'Doors & Windows',
  extras: 'Extras',
};

/** How the lines of a bill name the options of the input. */
export const MATERIAL_LABELS: Record<string, string> = {
  redClay: 'Red Clay',
  flyAsh: 'Fly Ash',
  aac: 'AAC Block',
  ceramicTile: 'Ceramic Tile',
  vitrifiedTile: 'Vitrified Tile',
  granite: 'Granite',
  marble: 'Marble',
  kotaStone: 'Kota Stone',
  quartz: 'Quartz',
  tiled: 'Tiled',
  economy: 'Economy',
  standard: 'Standard',
  premium: 'Premium',
  cheap: 'Economy',
  TMT: 'TMT',
  TMX: 'TMX',
  OPC43: 'OPC 43',
  OPC53: 'OPC 53',
  PPC: 'PPC',
  PSC: 'PSC',
  distemper: 'Distemper',
  emulsion: 'Emulsion',
  premiumEmulsion: 'Premium Emulsion',
  texture: 'Texture',
  brickWall: 'Brick Wall',
  ssRailing: 'SS Railing',
  glassWithSsFrame: 'Glass + SS Frame',
  aluminiumSection: 'Glass railing with Aluminium section',
  flushDoor: 'Flush Door',
  wpcDoor: 'WPC Door',
  teakWood: 'Teak Wood',
  pvcDoor: 'PVC Door',
  steelDoor: 'Steel Door',
  msGate: 'MS Gate',
  ssGate: 'SS Gate',
  castIronGate: 'Cast Iron Gate',
  aluminium: 'Aluminium',
  upvc: 'uPVC',
  woodenGlazed: 'Wooden Glazed',
  isolated: 'Isolated',
  raft: 'Raft/Mat',
  pile: 'Pile',
  pileCap: 'Pile Cap',
  strip: 'Strip',
};

/**
 * An option missing from the table still gets a readable name from its own key: `trapezoidal`, a
 * footing type that the quantities know, has no entry and is capitalised instead.
 */
export const labelOf = (key: string) => MATERIAL_LABELS[key] ?? capitalised(key);

/**
 * The HTML page prints this once: with the bill, or after the changes if there is a comparison.
 */
export const THUMB_RULE_NOTE =
  'Thumb-rule estimate — verify critical quantities before procurement.';
