/*
 * Tests the alert host from the outside: each test mounts it, raises alerts through Alert.alert
 * and answers them as a user would. Mocks behind the buttons show which answers ran and how often.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { Alert } from '#/platform/alert';
import { AlertHost } from './AlertHost';

/**
 * Raised inside act, so that the host has drawn the alert before the next line looks for it.
 */
const ask = (...args: Parameters<typeof Alert.alert>) => act(() => Alert.alert(...args));

test('an alert offers all its answers and takes one of them, once', async () => {
  const chosen = vi.fn();
  render(<AlertHost />);
  ask('Add photo', 'From where?', [
    { text: 'Cancel', style: 'cancel' },
    ...['Camera', 'Gallery', 'Drive'].map((text) => ({ text, onPress: () => chosen(text) })),
  ]);
  // Cancel was given first but is expected last, as with three or more answers.
  const names = screen.getAllByRole('button').map((button) => button.textContent);
  expect(names).toEqual(['Camera', 'Gallery', 'Drive', 'Cancel']);
  // The second click must not answer again.
  await userEvent.dblClick(screen.getByText('Gallery'));
  expect(chosen.mock.calls).toEqual([['Gallery']]);
});

test('Escape cancels, and the next alert waits for the one before', async () => {
  const cancel = vi.fn();
  const remove = vi.fn();
  render(<AlertHost />);
  ask('Delete?', '', [
    { text: 'No', style: 'cancel', onPress: cancel },
    { text: 'Delete', style: 'destructive', onPress: remove },
  ]);
  ask('Saved');
  expect(screen.queryByText('Saved')).toBeNull();
  // A dialog listens once it has faded in, which takes no time here but never ends by itself.
  for (const layer of document.querySelectorAll('div')) fireEvent.animationEnd(layer);
  await userEvent.keyboard('{Escape}');
  expect([cancel, remove].map((f) => f.mock.calls.length)).toEqual([1, 0]);
  await screen.findByText('Saved');
});
