/** Profiles and posts store the key; the backend knows the same keys. */
export const TRADES = [
  { key: 'excavation', label: 'Earthwork / Excavation (JCB)', icon: '🚜' },
  { key: 'rcc', label: 'RCC / Concreting', icon: '🏗️' },
  { key: 'shuttering', label: 'Shuttering / Centering', icon: '🪵' },
  { key: 'steel_fixing', label: 'Steel fixing / Bar bending', icon: '🔩' },
  { key: 'brickwork', label: 'Brickwork / Blockwork', icon: '🧱' },
  { key: 'plaster', label: 'Plaster', icon: '🪣' },
  { key: 'tiles', label: 'Tiles / Flooring', icon: '◼️' },
  { key: 'stone', label: 'Granite / Marble / Stone', icon: '🪨' },
  { key: 'painting', label: 'Painting / Putty / POP', icon: '🎨' },
  { key: 'false_ceiling', label: 'False ceiling', icon: '⬜' },
  { key: 'electrical', label: 'Electrical wiring', icon: '⚡' },
  { key: 'plumbing', label: 'Plumbing / Sanitary', icon: '🚿' },
  { key: 'waterproofing', label: 'Waterproofing', icon: '💧' },
  { key: 'fabrication', label: 'Welding / Fabrication', icon: '🔧' },
  { key: 'aluminium', label: 'Aluminium / UPVC windows', icon: '🪟' },
  { key: 'carpentry', label: 'Carpentry / Woodwork', icon: '🪚' },
  { key: 'grill_railing', label: 'Grills / Railing / Gates', icon: '🛡️' },
  { key: 'labour_supply', label: 'Labour gang supply', icon: '👷' },
  { key: 'demolition', label: 'Demolition / Tod-phod', icon: '🔨' },
  { key: 'road_paver', label: 'Road / Paver block', icon: '🛣️' },
  { key: 'boring_piling', label: 'Boring / Piling', icon: '🕳️' },
  { key: 'solar', label: 'Solar installation', icon: '☀️' },
  { key: 'interior', label: 'Interior fit-out', icon: '🛋️' },
  { key: 'turnkey', label: 'Full construction (with material)', icon: '🏠' },
  { key: 'other', label: 'Other / Misc work', icon: '🧰' },
];

/**
 * Undefined for a key not in the list, including ''; the functions below each choose their own
 * fallback.
 */
const tradeOf = (key: string) => TRADES.find((trade) => trade.key === key);

/**
 * An unknown key is shown as it stands, so a post with a trade missing from the list still reads
 * as something.
 */
export const tradeLabel = (key: string): string => tradeOf(key)?.label ?? key;
/**
 * Falls back to the toolbox, the same icon the 'other' trade has.
 */
export const tradeIcon = (key: string): string => tradeOf(key)?.icon ?? '🧰';
/**
 * For 'plaster' this gives "🪣 Plaster". NewPost offers these texts as options and finds the trade
 * again by its text, so no two trades may end up with the same icon and label together; the first
 * would be taken for both.
 */
export const tradeText = (key: string): string => `${tradeIcon(key)} ${tradeLabel(key)}`;
