/*
 * Checks the wording of a sent post and of an offer.
 */
import { expect, test } from 'vitest';
import { offerText, postedText } from './wording';

// Covers none, singular and plural.
test.each([
  [0, 'Abhi is trade ka koi registered'],
  [1, '1 Plaster sub-contractor ko'],
  [2, '2 Plaster sub-contractors ko'],
])('%d notified', (notified, text) => expect(postedText(notified, 'plaster')).toContain(text));

// Covers paise, a missing unit, left-out days or crew, and a lumpsum that ignores the unit.
test.each([
  [
    { rate: 22.5, rate_type: 'per_unit', days: 8, crew: 4 },
    'sqft',
    '₹22.50/sqft · 8 din · 4 labour/din',
  ],
  [{ rate: 22, rate_type: 'per_unit', days: null, crew: 4 }, null, '₹22/unit · 4 labour/din'],
  [{ rate: 185000, rate_type: 'lumpsum', days: null, crew: null }, 'sqft', '₹1,85,000 (lumpsum)'],
])('an offer reads %#', (offer, unit, text) => expect(offerText(offer, unit)).toBe(text));
