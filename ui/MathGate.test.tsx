/*
 * Drives `MathGate` through its field and button with `randomInt` mocked, so that the sums are
 * known. One test covers the range of the sums and a wrong answer, the other when `onPass` may run
 * a second time.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import * as random from '#/platform/random';
import { MathGate } from './MathGate';

const noop = () => {};

/** The smallest and the greatest draw. */
const draws = { least: () => 0, most: (below: number) => below - 1 };

// With "most", `randomInt(7)` gives 6, so plus shows 8 + 8. For minus the first number is 12 + 17
// = 29, and the second is 1 + 26 = 27, which leaves 2.
test.each([
  ['+', 'least', '2 + 2', 4],
  ['+', 'most', '8 + 8', 16],
  ['-', 'least', '12 - 1', 11],
  ['-', 'most', '29 - 27', 2],
] as const)('the "%s" sum with the %s numbers', async (op, draw, sum, result) => {
  vi.spyOn(random, 'randomInt').mockImplementation(draws[draw]);
  const onPass = vi.fn();
  render(<MathGate visible op={op} title="Approve" onPass={onPass} onClose={noop} />);
  screen.getByText(`Solve: ${sum} = ?`);
  const answer = screen.getByPlaceholderText('Answer');
  const confirm = screen.getByRole('button', { name: 'Confirm' });

  // The field is still empty, which counts as 0 and matches no sum.
  await userEvent.click(confirm);
  screen.getByText(/Galat answer/);
  // The spaces check that `Number` ignores them; typing also clears the error without confirming.
  await userEvent.type(answer, ` ${result} `);
  expect(screen.queryByText(/Galat answer/)).toBeNull();
  expect(onPass).not.toHaveBeenCalled();

  await userEvent.dblClick(confirm);
  expect(onPass).toHaveBeenCalledTimes(1);
});

test('an answer counts again when its work has ended, or when the sum is shown again', async () => {
  vi.spyOn(random, 'randomInt').mockReturnValue(0);
  let end = noop;
  const onPass = vi.fn(
    () =>
      new Promise<void>((resolve) => {
        // Hands the resolver out, so the test decides when the work ends.
        end = resolve;
      }),
  );
  const gate = (visible: boolean) => (
    <MathGate visible={visible} op="+" title="Approve" onPass={onPass} onClose={noop} />
  );
  const { rerender } = render(gate(true));
  const answer = (text: string) => userEvent.type(screen.getByPlaceholderText('Answer'), text);

  // The second Enter comes while the promise is pending and must be dropped.
  await answer('4{Enter}{Enter}');
  expect(onPass).toHaveBeenCalledTimes(1);
  end();
  await screen.findByText('Confirm');
  // The 4 is still in the field, so Enter alone answers again.
  await answer('{Enter}');
  expect(onPass).toHaveBeenCalledTimes(2);

  rerender(gate(false));
  // Showing the gate again mounts a fresh one with an empty field, though the second promise never
  // resolved.
  rerender(gate(true));
  await answer('4{Enter}');
  expect(onPass).toHaveBeenCalledTimes(3);
});
