import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import * as membership from '#/shell/session/membership';
import { standInForBackend } from '#/tests/standIns';
import { ExpenseQuickAdd } from './ExpenseQuickAdd';

const memberOf = (name: string, project_role: string) => ({
  project_id: name,
  project_role,
  status: 'active',
  projects: { id: name, name, org_id: '', status: 'active', location: null, project_type: null },
});

test('a failed expense goes out again under its id, until it is changed or saved', async () => {
  const projects = [memberOf('Villa', 'builder'), memberOf('Tower', 'client')];
  const none = { orgs: [], error: null, isBuilder: true, ownerOrg: null, refresh: async () => {} };
  vi.spyOn(membership, 'useMembership').mockReturnValue({ ...none, ready: true, projects });
  const backend = standInForBackend();
  const { unmount } = render(<ExpenseQuickAdd />);
  const log = async (amount: string) => {
    fireEvent.change(screen.getByLabelText('Amount spent'), { target: { value: amount } });
    // The button reads "Saved" for a moment after a success, so both labels have to match. Without
    // the pointer check, user-event doesn't throw at a button whose style takes no pointer events.
    await userEvent.click(screen.getByText(/Log expense|Saved/), {
      pointerEventsCheck: 0,
    });
  };

  backend.offline = true;
  // "12abc" leaves the button disabled and sends nothing, so the first body is that of 15.
  for (const amount of ['12abc', '15', '1,50,000', '1,50,000']) await log(amount);
  await screen.findByRole('alert');
  backend.offline = false;
  await log('1,50,000');
  await screen.findByText('Added. Log another, or close.');
  await log('1,50,000');

  // Nobody knows whether 15 was booked: typed again later, in a new sheet, it is the same entry.
  unmount();
  render(<ExpenseQuickAdd />);
  fireEvent.click(screen.getByText('Villa'));
  await log('15');

  const sent = backend.calls
    .filter(({ url }) => url.endsWith('add_ledger_entry'))
    .map(({ body }) => body);
  expect(sent[1]).toMatchObject({ p_project: 'Villa', p_amount: 150_000, p_head: null });
  const texts = sent.map((body) => JSON.stringify(body));
  // Each body becomes the index of the first one equal to it. The three tries at 1,50,000 share
  // index 1, the one after the success is new at 4, and 15 in the new sheet matches the first body
  // again.
  expect(texts.map((text) => texts.indexOf(text))).toEqual([0, 1, 1, 1, 4, 0]);
});
