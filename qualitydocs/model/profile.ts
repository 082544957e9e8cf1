/**
 * Holds the choices offered for a project's units, type and currency, with two pure helpers that
 * format a currency code and a coordinate pair.
 */
export const QTY_UNITS = ['nos', 'room', 'sqm', 'cum', 'rmt'];

export const PROJECT_TYPES = [
  'Residential',
  'Commercial',
  'Industrial',
  'Institutional',
  'Infrastructure',
  'Mixed-use',
  'Township',
  'Other',
];

export const CURRENCIES = [
  { code: 'INR', symbol: '₹' },
  { code: 'USD', symbol: '$' },
  { code: 'EUR', symbol: '€' },
  { code: 'GBP', symbol: '£' },
  { code: 'AED', symbol: 'د.إ' },
  { code: 'SAR', symbol: '﷼' },
];

/**
 * A code that isn't listed comes back as it is.
 */
export const currencySymbol = (code: string): string =>
  CURRENCIES.find((currency) => currency.code === code)?.symbol ?? code;

export const mapsLink = (lat: number, lng: number): string =>
  `https://www.google.com/maps/search/?api=1&query=${lat},${lng}`;
