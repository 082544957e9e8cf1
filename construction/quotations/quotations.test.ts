/*
 * Runs the quotation store, the printed page and the conversion into a project against the phone's
 * store and a stubbed `fetch`. Expected numbers start at QTN-0001, so each test that counts them
 * needs a store that is empty when it begins. Failures are injected by spying on `store.get` or
 * `store.set`, or by `backend`, which logs the calls that change something and can act or fail
 * before one answer. The conversion tests compare that log over both attempts, so a repeated call
 * shows up as an extra entry.
 */
import { expect, test, vi } from 'vitest';
import { agreementTotal } from '#/construction/agreement/terms';
import { store } from '#/platform/store';
import { agreementFrom, convertQuotation } from './conversion';
import { quotationToHtml } from './document/document';
import { buildQualityBlocks } from './document/qualityPlan';
import { computeTotals, type Quotation } from './quotation';
import {
  deleteQuotation,
  duplicateQuotation,
  getQuotation,
  listQuotations,
  newQuotation,
  nextQuoteNumber,
  saveQuotation,
} from './store';
import { QUOTE_TEMPLATES } from './templates/templates';

/**
 * The id comes from quantity and rate, so two rows of one quotation must differ in one of them to
 * have ids of their own.
 */
const item = (qty: number, rate: number, desc = '') => ({
  id: `${qty}x${rate}`,
  desc,
  qty,
  unit: 'nos',
  rate,
});
/**
 * Without a key this is the blank template: no discount, 18% tax and an empty client. It takes a
 * number from the counter although nothing is stored.
 */
const quote = async (fields: Partial<Quotation> = {}) => ({ ...(await newQuotation()), ...fields });
/**
 * Returns the object as it was passed in; the stored copy has a later or equal `updatedAt`,
 * because saving stamps it again.
 */
async function saved(fields?: Partial<Quotation>) {
  const quotation = await quote(fields);
  await saveQuotation(quotation);
  return quotation;
}
/**
 * Sorted, because the list goes by `updatedAt` and quick saves may share a timestamp.
 */
const numbers = async () => (await listQuotations()).map(({ number }) => number).sort();

test('GST is charged after the discount, and nothing is rounded', () => {
  const totals = computeTotals({
    items: [item(2, 150.5), item(0, 99)],
    discountPct: 10,
    taxPct: 18,
  });
  // The order is that of the returned object: sub 2 × 150.5 = 301, discount 30.1, taxable 270.9,
  // tax 48.762, grand 319.662. `closeTo` absorbs floating-point error only.
  expect(Object.values(totals)).toEqual(
    [301, 30.1, 270.9, 48.762, 319.662].map((n) => expect.closeTo(n, 9)),
  );
});

test('every template names checklists that exist, and an unknown one is the blank one', async () => {
  expect(QUOTE_TEMPLATES).toHaveLength(15);
  expect(QUOTE_TEMPLATES.flatMap(({ items }) => items)).toHaveLength(71);
  // The added 'none' must be skipped, while the known checklists keep the order of the template.
  for (const { qualityWorkIds } of QUOTE_TEMPLATES)
    expect(buildQualityBlocks([...qualityWorkIds, 'none'], 'basic').map(({ id }) => id)).toEqual(
      qualityWorkIds,
    );
  // Ties the fallback to the last entry of the list, so the blank template has to stay last.
  expect(await newQuotation('castle')).toMatchObject({
    templateKey: QUOTE_TEMPLATES.at(-1)?.key,
    title: '',
  });
});

test('no number is handed out twice, whatever happens to the counter', async () => {
  const first = await saved();
  // Both copies ask before either is stored, so the list alone would give them the same number;
  // the queue and the saved counter keep them apart.
  await Promise.all([duplicateQuotation(first.id), duplicateQuotation(first.id)]);
  expect(await numbers()).toEqual(['QTN-0001', 'QTN-0002', 'QTN-0003']);
  // The first read after this is the counter's, inside `nextQuoteNumber`. The listed quotations
  // still give 3, hence QTN-0004, and the unread counter is left at 3.
  vi.spyOn(store, 'get').mockRejectedValueOnce(new Error('busy'));
  expect((await saved()).number).toBe('QTN-0004');
  expect(await store.get('quotation.counter')).toBe('3');
  expect((await saved()).number).toBe('QTN-0005');
  // Text that is not all digits counts as 0, so the highest listed number, 5, decides. Above 9999
  // the padding no longer adds anything and the number simply grows a digit.
  await store.set('quotation.counter', '1x');
  expect(await nextQuoteNumber()).toBe('QTN-0006');
  await store.set('quotation.counter', '9999');
  expect(await nextQuoteNumber()).toBe('QTN-10000');
});

test('a failed read or a damaged index loses no quotation', async () => {
  const [first] = [await saved(), await saved()];
  const get = vi.spyOn(store, 'get').mockRejectedValue(new Error('busy'));
  expect(await listQuotations()).toEqual([]);
  // The list may show nothing when reading fails, but saving and deleting must reject, or they
  // could replace the index with one made from an empty read.
  await expect(saveQuotation({ ...first, id: 'other' })).rejects.toThrow('busy');
  await expect(deleteQuotation(first.id)).rejects.toThrow('busy');
  get.mockRestore();
  // Broken JSON in the index: the next save has to bring back the two earlier quotations as well
  // as its own.
  await store.set('quotation.index', '[{');
  await saved();
  expect(await numbers()).toEqual(['QTN-0001', 'QTN-0002', 'QTN-0003']);
});

test('the page prints text as text, every row that counts, and no empty block', async () => {
  const page = quotationToHtml(
    await quote({
      clientName: '<b>A</b>',
      clientAddress: '<i>\nPune',
      items: [item(5, 0), item(1, 110.5, 'Paint'), item(1, -100)],
      terms: [' '],
    }),
  );
  expect(page).toContain('&lt;b&gt;A&lt;/b&gt;');
  expect(page).toContain('&lt;i&gt;<br>Pune');
  // Drops the styles, then turns each run of tags and white space into one space, so that only the
  // visible text is compared.
  const text = page.replace(/<style>.*<\/style>/s, '').replace(/(<[^>]+>|\s)+/g, ' ');
  // The row 5 × 0 without a description is left out, the one of −100 stays. Each figure is rounded
  // by itself: 10.5 prints as 11, the tax of 1.89 as 2 and the total of 12.39 as 12.
  expect(text).toContain(
    'Amount 1 Paint 1 nos ₹ 110.50 ₹ 111 2 1 nos − ₹ 100 − ₹ 100 Sub-total ₹ 11 GST (18%) ₹ 2 GRAND TOTAL ₹ 12 Payment Schedule',
  );
  expect(text).not.toMatch(/<b>A|Quality Assurance Plan|Conditions|Notes|undefined/);
});

test.each([
  [[item(1, 1000)], 10, 18, 1062],
  [[item(2, 150.5), item(0, 99)], 10, 18, 319.662],
  [[item(1, 1000), item(-2, 50), item(1, -100)], -5, 0, 840],
])(
  'the rows of the agreement add up to the quoted price',
  async (items, discountPct, taxPct, price) => {
    // In the third case 1000 − 100 − 100 leaves 800, and a discount of −5% adds 40, which makes
    // 840.
    const { totalCost, terms } = agreementFrom(await quote({ items, discountPct, taxPct }));
    expect(totalCost).toBeCloseTo(price, 6);
    expect(agreementTotal(terms, 0)).toBeCloseTo(price, 6);
  },
);

/** The id of the project that was last made. */
let made = '';
/** A backend that makes projects; `meanwhile` runs before it answers the procedure `during`, once. */
function backend(
  meanwhile: () => Promise<unknown>,
  during = 'set_agreement',
  agreement = { created_at: 'Monday', updated_at: 'Monday' },
) {
  const calls: string[] = [];
  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    const name = /rpc\/(\w+)/.exec(String(url))?.[1];
    if (String(url).includes('/agreements'))
      return Response.json(calls.includes('set_agreement') ? [{ terms: {}, ...agreement }] : []);
    // Logged before `meanwhile` runs, so a call whose answer is lost still counts as carried out.
    // Reads without a body are not logged.
    if (name || body) calls.push(name ?? 'change');
    if (name === 'create_project') made = JSON.parse(String(body)).p_id;
    // The current call is already in the log, so a count of 1 means the first one; a retry gets
    // its answer.
    if (name === during && calls.filter((call) => call === during).length === 1) await meanwhile();
    return Response.json(name === 'invite_to_project' ? { invitation_id: 'i', token: 't' } : made);
  });
  return calls;
}

test('a conversion keeps what was edited meanwhile, and brings back nothing that was deleted', async () => {
  const quotation = await saved();
  backend(() => saveQuotation({ ...quotation, notes: 'New' }));
  await convertQuotation(quotation, 'org');
  expect(await getQuotation(quotation.id)).toMatchObject({
    notes: 'New',
    status: 'accepted',
    projectId: made,
  });
  const calls = backend(() => deleteQuotation(quotation.id));
  await convertQuotation(quotation, 'org');
  // The stale copy has no `projectId`, so a second project is made, yet the deleted quotation is
  // not stored again.
  expect(calls).toEqual(['create_project', 'set_agreement']);
  expect(await numbers()).toEqual([]);
});

test('on a full phone the retry neither makes a second project nor invites again', async () => {
  const quotation = await saved({ clientPhone: '9822011111' });
  const calls = backend(async () => {});
  // Only the phone's writes fail; the backend has done its part by then, and the retry must
  // recognise that.
  const set = vi.spyOn(store, 'set').mockRejectedValue(new Error('full'));
  await expect(convertQuotation(quotation, 'org')).rejects.toThrow('full');
  set.mockRestore();
  expect(await convertQuotation(quotation, 'org')).toEqual({
    projectId: made,
    invitation: 'unsent',
  });
  expect(calls).toEqual(['create_project', 'set_agreement', 'invite_to_project']);
});

test.each([
  ['makes what is missing', 'create_project', 'Monday', ['create_project', 'set_agreement']],
  [
    'renews the agreement that nobody has touched',
    'set_agreement',
    'Monday',
    ['create_project', 'set_agreement', 'set_agreement'],
  ],
  ['leaves one that was edited', 'set_agreement', 'Tuesday', ['create_project', 'set_agreement']],
])('a retry after a lost answer %s', async (_, lost, updated_at, expected) => {
  const quotation = await saved();
  const calls = backend(() => Promise.reject(new TypeError('Failed to fetch')), lost, {
    created_at: 'Monday',
    updated_at,
  });
  await expect(convertQuotation(quotation, 'org')).rejects.toBeDefined();
  // The price changes between the attempts, yet the retry must end in the same project. Equal
  // `created_at` and `updated_at` mark an agreement as untouched, so it is set again; 'Tuesday'
  // marks it as edited.
  const edited = { ...quotation, items: [item(1, 900)] };
  expect(await convertQuotation(edited, 'org')).toMatchObject({ projectId: made });
  expect(calls).toEqual(expected);
});
