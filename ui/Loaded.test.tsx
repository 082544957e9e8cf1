/*
 * Runs `Loaded` inside a `Screen` on a real query, with a loader that each test scripts. The same
 * query goes to both, so "Try again" and "Refresh" call the same loader.
 */
import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { ErrorText, Loaded, Screen } from './kit';

function Requests({ load }: { load: () => Promise<string[]> }) {
  // Without `retry: false` the query would repeat a failed load by itself, using up the scripted
  // answers before the error shows.
  const requests = useQuery({ queryKey: ['requests'], queryFn: load, retry: false });
  return (
    <Screen refresh={requests}>
      <Loaded query={requests} empty="No requests yet">
        {(rows) => rows.map((row) => <Text key={row}>{row}</Text>)}
      </Loaded>
    </Screen>
  );
}

/**
 * A new client for each call keeps one test's cached rows out of the next.
 */
const open = (load: () => Promise<string[]>) =>
  render(
    <QueryClientProvider client={new QueryClient()}>
      <ErrorText value={(error) => String(error)}>
        <Requests load={load} />
      </ErrorText>
    </QueryClientProvider>,
  );

test('a failed load says why and tries again; a failed refresh keeps what is there', async () => {
  const load = vi.fn<() => Promise<string[]>>();
  // One answer per load: the first fails, "Try again" gets the row, and "Refresh" fails.
  load
    .mockRejectedValueOnce('No access')
    .mockResolvedValueOnce(['Cement'])
    .mockRejectedValue('Gone');
  open(load);
  await screen.findByText('No access');
  expect(screen.queryByText('No requests yet')).toBeNull();
  await userEvent.click(screen.getByText('Try again'));
  await screen.findByText('Cement');
  await userEvent.click(screen.getByText('Refresh'));
  await screen.findByText('Gone');
  // `getByText` throws when nothing matches, so this line alone checks that the row outlived the
  // failed refresh.
  screen.getByText('Cement');
});

test('an empty list says so', async () => {
  open(async () => []);
  await screen.findByText('No requests yet');
});
