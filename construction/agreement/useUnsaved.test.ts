import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import * as session from '#/shell/session/session';
import { standInForBackend } from '#/tests/standIns';
import { getAgreement } from './agreement';
import { useCostForm } from './cost/costForm';
import { saveRows, useRateList } from './materials/rateRows';
import { listLockedRates } from './rates';

/** What the builder's phone reads of the agreement. */
async function read(total_cost: number, locked_rate: number, terms = {}) {
  // The amounts double as the times of change, so a new amount is a new version of the record and
  // the same amount is the same version.
  const [updated_at, locked_at] = [`${total_cost}`, `${locked_rate}`];
  // Set anew before each of the two reads, as each needs rows of a different form.
  standInForBackend([{ total_cost, currency: 'INR', terms, signed_at: null, updated_at }]);
  const agreement = await getAgreement('villa');
  standInForBackend([
    { material_key: 'Cement', label: 'Cement', unit: 'bag', locked_rate, locked_at },
  ]);
  return { agreement, rates: await listLockedRates('villa') };
}
type Stored = Awaited<ReturnType<typeof read>>;

const useForms = ({ agreement, rates }: Stored) => ({
  cost: useCostForm('villa', agreement),
  list: useRateList('villa', rates, false),
});

/** Opens both of its forms. */
async function open(stored: Stored) {
  // The user stays the same across openings. Drafts are kept by owner, so another id would not
  // find what was typed before.
  vi.spyOn(session, 'useAuth').mockReturnValue({
    ready: true,
    configured: true,
    session: null,
    userId: 'ravi',
    profile: null,
    isAdmin: false,
    profileLoading: false,
    refreshProfile: async () => {},
    signOut: async () => {},
  });
  const { result, rerender, unmount } = renderHook(useForms, { initialProps: stored });
  const ready = { ready: true };
  // Typing has to wait for this: the stored draft is read asynchronously, and restoring it would
  // replace edits made earlier.
  await waitFor(() => expect(result.current).toMatchObject({ cost: ready, list: ready }));
  const type = (lumpsum: string, rate: string) =>
    act(() => {
      result.current.cost.change((now) => ({ ...now, lumpsum }));
      result.current.list.change((rows) => rows.map((row) => ({ ...row, rate })));
    });
  // What the user is told: whether a draft was restored, the colleagues' cost, and the colleagues'
  // rates.
  const told = () => {
    const { cost, list } = result.current;
    return [cost.restored, cost.colleagues, list.contested.map(({ rate }) => rate)];
  };
  return { result, type, told, reload: rerender, close: unmount };
}

// The two rows differ in what the reopened form finds: the saved 10,00,000 and 1410.5 already, or
// still the old 9,00,000 and 400.
test.each([
  ['before', 1_000_000, 1410.5],
  ['after', 900_000, 400],
])('a save that is answered %s the return to its form is nobody else’s', async (_, ...known) => {
  const first = await open(await read(900_000, 400));
  first.type('10,00,000', '1,410.50 ');
  first.close();

  const second = await open(await read(...known));
  second.reload(await read(1_000_000, 1410.5));
  expect(second.result.current).toMatchObject({ cost: { dirty: false }, list: { dirty: false } });
  // Typed over the record that now holds the save, so nothing is restored and nothing is
  // contested.
  second.type('10,50,000', '1,420');
  expect(second.told()).toEqual([false, '', []]);
  second.close();

  // The draft was typed over 10,00,000 and the record now says 12,00,000, which the builder did
  // not send, so it is contested.
  const third = await open(await read(1_200_000, 1500));
  expect(third.told()).toEqual([true, '₹12,00,000', ['1500']]);
});

test('nor is it where he has typed on before the answer', async () => {
  const first = await open(await read(900_000, 400));
  first.type('10,00,000', '1,410.50 ');
  first.close();

  const second = await open(await read(900_000, 400));
  second.type('10,50,000', '1,420');
  // The record now differs from the typed 10,50,000, but equals what the draft found at opening
  // would have saved. It therefore counts as the user's own.
  second.reload(await read(1_000_000, 1410.5));
  expect(second.told()).toEqual([true, '', []]);
  second.reload(await read(1_200_000, 1500));
  expect(second.told()).toEqual([true, '₹12,00,000', ['1500']]);
  second.close();
});

test('a typed lump sum outlasts that a colleague has changed the cost method', async () => {
  const { result, type, told, reload } = await open(await read(900_000, 400));
  type('11,00,000', '400');
  // 1000 × 1500 makes the ₹15,00,000 that the colleague's change is reported with.
  const slab = { cost_method: 'slab', floors: [{ name: 'Ground', area: '1000', rate: '1500' }] };
  reload(await read(1_500_000, 400, slab));
  expect(result.current.cost.value.lumpsum).toBe('11,00,000');
  expect(told()).toEqual([false, '₹15,00,000', []]);
});

test('a rate that was saved stands, though a row was removed while that ran', async () => {
  const { result, type } = await open(await read(0, 400));
  type('', '410');
  const { list } = result.current; // as the save and the removal that begin now will call it
  await act(() => saveRows('villa', list));
  // Called on the object from before the save, whose record still says 400. `outdated` must keep
  // the saved 410 and not put that older record over it.
  act(() => list.outdated());
  expect(result.current.list.value).toMatchObject([{ rate: '410' }]);
});
