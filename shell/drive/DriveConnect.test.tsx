/*
 * Checks that the chip follows a grant refused during another Drive call: the failed refresh
 * inside `createDriveFolder` disconnects, and that reloads the query the chip reads.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { queries } from '#/shell/data/queries';
import { standInForGoogle } from '#/tests/drive';
import { DriveConnect } from './DriveConnect';
import { createDriveFolder } from './drive';

test('the chip offers to connect again as soon as Google refuses the grant', async () => {
  const google = await standInForGoogle();
  render(
    <QueryClientProvider client={queries}>
      <DriveConnect />
    </QueryClientProvider>,
  );
  await screen.findByText(/Drive connected/);
  // Nothing tells the chip of this; the next Drive call has to find out.
  google.revoke();
  expect(await createDriveFolder('Drawings')).toBeNull();
  await screen.findByText(/Connect Google Drive/);
});
