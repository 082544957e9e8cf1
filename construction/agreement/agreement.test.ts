import { expect, test, vi } from 'vitest';
import { standInForBackend } from '#/tests/standIns';
import { getAgreement } from './agreement';
import { requestAgreementChange } from './changes';
import { listProposals } from './proposals';
import { agreementTotal, floorCosts } from './terms';

test('the total follows the cost method, and what is no number counts 0', () => {
  // The first floor gives 1200 × 1850.5 = 2,220,600, so the comma in the area must be understood.
  // The second has "abc" for an area and adds 0.
  const floors = [
    { name: ' Ground ', area: '1,200', rate: '1850.5' },
    { name: '', area: 'abc', rate: '1800' },
  ];
  const works = [{ label: 'Plaster', qty: '400', unit: 'sqft', rate: '55' }];
  // One set of terms goes through the three methods: slab reads the floors, item reads the works
  // (400 × 55 = 22,000), and lumpsum takes the typed 900.
  const totals = (['slab', 'item', 'lumpsum'] as const).map((cost_method) =>
    agreementTotal({ cost_method, floors, works }, '900'),
  );
  expect(totals).toEqual([2_220_600, 22_000, 900]);
  // Names are trimmed, and an unnamed floor is called by its place.
  expect(floorCosts(floors).map(({ label }) => label)).toEqual(['Ground', 'Floor 2']);
});

test('no agreement is null, and missing or odd terms read as empty ones', async () => {
  standInForBackend([]);
  expect(await getAgreement('p1')).toBeNull();
  // The numeric area becomes the text '900', while a timeline that is no object turns into blank
  // fields.
  standInForBackend([{ terms: { floors: [{ area: 900 }], timeline: 'soon' } }]);
  expect((await getAgreement('p1'))?.terms).toEqual({
    cost_method: 'lumpsum',
    floors: [{ name: '', area: '900', rate: '' }],
    works: [],
    scope: '',
    timeline: { start: '', months: '' },
    from_quotation: null,
  });
});

test('a proposal is read by its kind, in rupees unless it names a currency', async () => {
  standInForBackend([
    { id: 'a', kind: 'escalation', payload: { delta: -500, spec: null } },
    { id: 'b', kind: 'wbs_schedule', payload: { currency: 'USD' } },
  ]);
  // toMatchObject checks just the listed fields, so others may be present.
  expect(await listProposals('p1')).toMatchObject([
    { id: 'a', payload: { delta: -500, spec: '', currency: 'INR' } },
    { id: 'b', payload: { milestones: [], currency: 'USD' } },
  ]);
});

test('a change request is pushed to each real id, and stands when a push fails', async () => {
  const pushed: unknown[] = [];
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    if (!String(address).endsWith('send-push'))
      return Response.json({ id: 'r1', notification_ids: ['', 'n1', 'n2'] });
    // The push is recorded before the failure is thrown, so the attempt counts although it fails.
    pushed.push(JSON.parse(String(body)));
    throw new TypeError('Network request failed');
  });
  expect(await requestAgreementChange('p1', 'edit')).toBe('r1');
  // The id may come back before the pushes have gone out, hence the wait. The empty id gets no
  // push.
  await vi.waitFor(() =>
    expect(pushed).toEqual([{ notification_id: 'n1' }, { notification_id: 'n2' }]),
  );
});
