/*
 * Holds the app's tools in two read-only tables, the main menu and the material tools, each in its
 * written order. Both are filled through one helper when the module loads, and it works out from
 * the route whether a tool is ready. Colours come mostly from the theme.
 */
import type { Href } from 'expo-router';
import { colors } from './theme';

/** A tool of the app. Its title is the text `menu.<key>` or `material.<key>`. */
export type MenuEntry = {
  key: string;
  /** An emoji, on a square of `color`. */
  icon: string;
  color: string;
  /** The Material Symbol that the launchers draw. */
  symbol?: string;
  route?: Href;
  status: 'ready' | 'soon';
};

/**
 * `status` follows from `route`: 'shuttering' is given none and becomes 'soon'. `satisfies` keeps
 * the two status words as literal types; widened to `string`, they would not fit the tables below.
 */
const entry = (key: string, icon: string, color: string, route?: Href, symbol?: string) =>
  ({ key, icon, color, symbol, route, status: route ? 'ready' : 'soon' }) satisfies MenuEntry;

/**
 * A path can differ from its key, as '/conversion' does for 'converter', so it cannot be built
 * from the key.
 */
export const MENU_CATEGORIES: readonly MenuEntry[] = [
  entry('projects', '🗂️', colors.navy, '/projects', 'folder_open'),
  entry('calculator', '🧮', colors.primary, '/calculator', 'calculate'),
  entry('estimation', '🏠', colors.violet, '/estimation', 'home'),
  entry('quotation', '🧾', colors.info, '/quotation', 'receipt_long'),
  entry('rate', '💹', colors.success, '/rate', 'trending_up'),
  entry('converter', '📐', colors.secondary, '/conversion', 'architecture'),
  entry('material', '📦', colors.primaryLight, '/material', 'inventory_2'),
  entry('steel', '🔩', colors.primaryDark, '/steel', 'hardware'),
  entry('labour', '👷', colors.warning, '/labour', 'engineering'),
  entry('quality', '✅', colors.success, '/quality2', 'verified'),
];

export const MATERIAL_ITEMS: readonly MenuEntry[] = [
  entry('excavation', '⛏️', '#8D6E63', '/excavation'),
  entry('concrete', '🏗️', colors.navy, '/concrete'),
  entry('shuttering', '🪵', '#A1887F'),
  entry('brickwork', '🧱', colors.error, '/brick'),
  entry('plaster', '🧰', colors.violet, '/plaster'),
  entry('flooring', '⬜', '#5D4037', '/flooring'),
  entry('painting', '🎨', colors.primaryLight, '/painting'),
  entry('railing', '🚧', '#607D8B', '/railing'),
  entry('plumbing', '🚰', colors.info, '/plumbing'),
  entry('electrical', '💡', colors.warning, '/electrical'),
];
