/** Reading the numbers people type, and printing quantities and money. The whole app uses these. */

/** Takes out the commas that group digits (1,25,000 and 125,000); those of "2,5" and "0,125" stay. */
export function ungroup(text: string): string {
  return text.replace(/(?<=(?<![\d.,])[1-9][\d,]*),(?=(?:\d{2,3},)*\d{3})/g, '');
}

/** The number a typed text begins with, also a negative one, or 0. */
export function signedNum(value: string | number | null | undefined): number {
  const read = Number.parseFloat(ungroup(String(value)));
  return Number.isFinite(read) ? read : 0;
}

/** The number a typed text begins with, or 0 where that isn't a positive number. */
export const num = (value: string | number | null | undefined): number =>
  Math.max(0, signedNum(value));

/** Money to be booked: null unless the whole text is a number, so that "12abc" and "2,5" book nothing. */
export function typedAmount(text: string): number | null {
  const digits = ungroup(text.trim());
  return /^(\d+\.?\d*|\.\d+)$/.test(digits) ? Number(digits) : null;
}

/** A quantity with Indian digit grouping, at most three decimals and no trailing zeros. */
export function fmt(value: number | null | undefined, decimals = 2): string {
  if (typeof value !== 'number' || !Number.isFinite(value)) return '0';
  const text = group(rounded(Math.abs(value), decimals));
  return value < 0 && text !== '0' ? `-${text}` : text;
}

/** A quantity of work or material, with its unit if it has one: 1,250.5 sqft, 0.004 ton. */
export const formatQty = (qty: number | null | undefined, unit?: string | null): string =>
  `${fmt(qty, 3)} ${unit ?? ''}`.trim();

/** 2.25%, 35.9%. */
export const formatPercent = (percent: number | null | undefined): string => `${fmt(percent)}%`;

/** Without a computer's dust: 4.02 m are 4019.9999999999995 mm to it, which would lose a bar. */
export const exact = (value: number): number => Number(value.toPrecision(12));

/** The next whole number, where 100 × 1.1 (110.00000000000001 to a computer) needs 110 tiles. */
export const roundUp = (value: number): number => Math.ceil(exact(value));

/** Of numbers, or of one `value` of each row. */
export const sum = <Row>(rows: readonly Row[], value: (row: Row) => number = Number): number =>
  rows.reduce((total, row) => total + value(row), 0);

/** Between `least` and `most`; what is no number counts as 0. */
export const clamp = (value: number, least: number, most: number): number =>
  Math.max(least, Math.min(value || 0, most));

/** The minus stands before the currency, with a blank where the currency has one: −₹5, − ₹ 5. */
const priced = (sign: string, digits: string, gap = '') =>
  digits.startsWith('-') ? `−${gap}${sign}${digits.slice(1)}` : sign + digits;

/** A cost among the results of a calculator, and on paper: ₹ 20,250. */
export const inr = (amount: number): string => priced('₹ ', fmt(amount, 0), ' ');

type Amount = string | number | null | undefined;

/** Whole rupees: ₹12,34,568. */
export const formatMoney = (amount: Amount): string => priced('₹', fmt(wholeRupees(amount), 0));

/** Short for tiles and charts: ₹1.25 Cr, ₹12.35 L, ₹99,999. */
export function formatMoneyCompact(amount: Amount): string {
  const rupees = wholeRupees(amount);
  const size = Math.abs(rupees);
  if (size >= 1e7) return priced('₹', `${rounded(rupees / 1e7, 2)} Cr`);
  if (size >= 1e5) return priced('₹', `${rounded(rupees / 1e5, 2)} L`);
  return formatMoney(rupees);
}

/** Money of a project or quotation: rupees as above, any other currency as "AED 12,500.5". */
export function formatCurrency(amount: Amount, currency?: string | null, form?: 'compact'): string {
  if (form) return formatMoneyCompact(amount).replace('₹', signOf(currency));
  if (inRupees(currency)) return formatMoney(amount);
  return priced(signOf(currency), fmt(Number(amount), decimalsOf(currency)));
}

/** What comes on top of a cost, or off it: +₹5,000, −₹5,000. */
export const formatExtra = (amount: number, currency?: string | null): string =>
  (amount > 0 ? '+' : '') + formatCurrency(amount, currency);

/** Money to the paisa, without a sign: 8.50, and 2,250 where it has none. */
export const fmtPaise = (amount: number, currency?: string | null): string =>
  fmt(amount, decimalsOf(currency)).replace(/\.\d$/, '$&0');

/** A rate, so that it multiplies out to the amount beside it: ₹8.50, AED 2,250. */
export const formatRate = (rate: number, currency?: string | null): string =>
  priced(signOf(currency), fmtPaise(rate, currency));

/** The same on paper, and beside a cost of `inr`: ₹ 8.50, AED 2,250. */
export const inrRate = (rate: number, currency?: string | null): string =>
  priced(`${currencySign(currency)} `, fmtPaise(rate, currency), ' ');

/** What an amount is typed in: ₹, AED. */
export const currencySign = (currency?: string | null): string => signOf(currency).trim();

const inRupees = (currency?: string | null) => !currency || currency === 'INR';
const signOf = (currency?: string | null) => (inRupees(currency) ? '₹' : `${currency} `);
const decimalsOf = (currency?: string | null) => (/KWD|OMR/.test(currency ?? '') ? 3 : 2);

function wholeRupees(amount: Amount): number {
  const value = typeof amount === 'string' ? Number(ungroup(amount)) : (amount ?? 0);
  return Number.isFinite(value) ? Math.round(value) : 0;
}

function rounded(size: number, decimals: number): string {
  if (size >= 1e21) return BigInt(size).toString(); // toFixed would print an exponent
  const text = size.toFixed(decimals);
  const thousandths = Math.round(Number(`${text}e3`));
  // Beyond 2^53 a number has no thousandths left to round.
  if (decimals <= 3 || !Number.isSafeInteger(thousandths)) return String(Number(text));
  return String(thousandths / 1000);
}

function group(digits: string): string {
  const [whole = '', fraction] = digits.split('.');
  const grouped = whole.replace(/\d(?=(?:\d\d)+\d$)/g, '$&,');
  return fraction ? `${grouped}.${fraction}` : grouped;
}
