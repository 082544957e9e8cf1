/*
 * Gathers the element templates of the four categories into one list, with lookup by key and by
 * category.
 */
import { BEAMS } from './beam';
import { COLUMNS } from './column';
import { FOOTINGS } from './footing';
import { SLABS } from './slab';
import type { Category } from './template';

export const ELEMENT_TEMPLATES = [...FOOTINGS, ...COLUMNS, ...BEAMS, ...SLABS];

/**
 * Keys must be unique across the categories: a later template with the same key would replace the
 * earlier one here.
 */
export const TEMPLATE_BY_KEY = new Map(ELEMENT_TEMPLATES.map((one) => [one.key, one]));

export const templatesByCategory = (category: Category) =>
  ELEMENT_TEMPLATES.filter((one) => one.category === category);

export const CATEGORY_ORDER: readonly Category[] = ['footing', 'column', 'beam', 'slab'];

export const CATEGORY_LABEL: Record<Category, string> = {
  footing: 'Footing',
  column: 'Column',
  beam: 'Beam',
  slab: 'Slab',
};
