/*
 * Checks the form, chip, stepper, bar and list components mostly through what a user can press,
 * type and read. Components are rendered into a DOM, and mocked callbacks record what they report.
 * Those mocks don't feed a new value back, so a controlled component keeps the `value` it was
 * given until the test renders it again.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import * as clock from '#/platform/clock';
import { shares } from './Bar';
import {
  Choice,
  DayStepper,
  FormSheet,
  ListScreen,
  NumberField,
  Screen,
  TextField,
  Txt,
  useForm,
} from './kit';

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));

test('the next record begins with the fields that are kept', () => {
  const { result } = renderHook(() => useForm({ amount: '', method: 'UPI' }));
  // Taken from the first render and used throughout: both changes below must survive, although
  // this `field` was made before either.
  const { field } = result.current;
  act(() => {
    field('amount').onChange('500');
    field('method').onChange('Cash');
  });
  expect(result.current.values).toEqual({ amount: '500', method: 'Cash' });
  act(() => result.current.reset('amount'));
  expect(result.current.values).toEqual({ amount: '', method: 'Cash' });

  // This `reset` dates from before "70" is typed. The amount has changed since, so it stays; the
  // method hasn't, so it returns to "UPI".
  const { reset } = result.current; // as the save that begins now will call it
  act(() => field('amount').onChange('70'));
  act(() => reset());
  expect(result.current.values).toEqual({ amount: '70', method: 'UPI' });
});

test('a sheet that saves takes no text and is not left, until it has failed', async () => {
  const onClose = vi.fn();
  const sheet = (busy: boolean) => (
    <FormSheet title="Expense" action={{ run: () => {}, busy }} onClose={onClose}>
      <TextField label="Amount" />
    </FormSheet>
  );
  // The pointer check is off because user-event would otherwise throw on an element that takes no
  // pointer events, before the test could see that nothing happened.
  const leave = async () => {
    await userEvent.type(screen.getByLabelText('Amount'), '9', { pointerEventsCheck: 0 });
    await userEvent.click(screen.getByText('Cancel'), { pointerEventsCheck: 0 });
  };
  const { rerender } = render(sheet(true));
  await leave();
  expect(onClose).not.toHaveBeenCalled();
  expect(screen.getByLabelText('Amount')).toHaveProperty('value', '');
  rerender(sheet(false));
  await leave();
  expect(onClose).toHaveBeenCalledOnce();
  expect(screen.getByLabelText('Amount')).toHaveProperty('value', '9');
});

test('chips give one key, none at a second tap, or many', async () => {
  const onChange = vi.fn();
  // `null` and 0 are both real keys here: `null` must show as chosen, and a tap on "Sun" must
  // report 0 and not count as no choice.
  const days = [
    { key: null, label: 'None' },
    { key: 0, label: 'Sun' },
  ];
  render(
    <>
      <Choice options={days} value={null} onChange={onChange} />
      <Choice clearable options={['Cash']} value="Cash" onChange={onChange} />
      <Choice many options={['Sand', 'Steel']} value={['Sand']} onChange={onChange} />
    </>,
  );
  // `getByRole` throws when nothing matches, so this line is a check in itself.
  screen.getByRole('button', { name: 'None', pressed: true });
  for (const name of ['Sun', 'Cash', 'Steel', 'Sand']) await press(name);
  // The last tap gives an empty list, not "Steel", because the `value` is still "Sand" alone when
  // "Sand" is tapped off.
  expect(onChange.mock.calls).toEqual([[0], [null], [['Sand', 'Steel']], [[]]]);
});

test('"Next" goes down the page, also to a field that came later, and past one that is locked', async () => {
  const form = (height: boolean) => (
    <Screen>
      <NumberField label="Length" />
      {height && <NumberField label="Height" />}
      <TextField label="Area" editable={false} />
      <TextField label="Note" />
    </Screen>
  );
  // "Height" mounts after "Area" and "Note", so an order by time of mounting would send Enter to
  // the wrong field.
  render(form(false)).rerender(form(true));
  await userEvent.type(screen.getByLabelText('Length'), '3{Enter}2{Enter}wall');
  expect(screen.getByDisplayValue('2')).toBe(screen.getByLabelText('Height'));
  expect(screen.getByDisplayValue('wall')).toBe(screen.getByLabelText('Note'));
});

test.each([
  ['day', '2026-03-01', '2026-02-28'],
  ['month', '2026-03', '2026-02'],
] as const)('the %s steps back, but not past today', async (unit, today, before) => {
  // Five past midnight, local time, on 1 March (months count from 0). A date read in UTC would
  // still be in February wherever clocks run ahead of it.
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 2, 1, 0, 5).getTime());
  const onChange = vi.fn();
  render(<DayStepper unit={unit} value={today} onChange={onChange} />);
  await press(`Previous ${unit}`);
  expect(onChange.mock.calls).toEqual([[before]]);
  expect(screen.getByLabelText(`Next ${unit}`).getAttribute('aria-disabled')).toBe('true');
});

// 50 is cut to the 30 that 70 leaves free. Negative and NaN values take no width, 10 of 40 is 25%,
// and a total of 0 gives 0 instead of a division by zero.
test.each([
  [[70, 50], 100, [70, 30]],
  [[-5, Number.NaN, 10], 40, [0, 0, 25]],
  [[10], 0, [0]],
])('a bar of %j out of %d', (values, of, widths) => {
  expect(
    shares(
      values.map((value) => ({ value })),
      of,
    ),
  ).toEqual(widths);
});

// Undefined data means nothing has loaded, which an empty list does not. After a failure, rows
// already there stay below the message, and "Try again" is expected just where there are none.
test.each([
  ['loading', undefined, null, 'Top'],
  ['failed', undefined, new Error(), 'TopCould not loadSomething went wrong.Try again'],
  ['empty', [], null, 'TopHeadNo bills'],
  ['filled', ['RA 1'], null, 'TopHeadRA 1'],
  ['not refreshed', ['RA 1'], new Error(), 'TopCould not loadSomething went wrong.HeadRA 1'],
])('a list that is %s', (_, data: string[] | undefined, error, text) => {
  const { container } = render(
    <ListScreen
      data={{ data, error, refetch: async () => {} }}
      top={<Txt>Top</Txt>}
      header={() => <Txt>Head</Txt>}
      rows={(bills) => bills}
      row={(bill) => <Txt>{bill}</Txt>}
      empty="No bills"
    />,
  );
  // `textContent` also reads what is hidden from screen readers, so those elements are emptied to
  // leave the wording alone.
  for (const icon of container.querySelectorAll('[aria-hidden]')) icon.textContent = '';
  expect(container.textContent).toBe(`${text}Refresh`);
});
