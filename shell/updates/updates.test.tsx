/*
 * Checks the comparison of versions, then the two notices as a user meets them, by clicking on
 * their visible words. The platform functions are spied on through their module namespaces, so the
 * components call the spies.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, test, vi } from 'vitest';
import { Alert } from '#/platform/alert';
import * as links from '#/platform/links';
import * as restart from '#/platform/restart';
import * as updates from '#/platform/updates';
import { ApkUpdateNotice } from './ApkUpdateNotice';
import { isNewer } from './releases';
import { UpdateBanner } from './UpdateBanner';

/**
 * Gives the insets that the notices read, without measuring a screen.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
    {children}
  </SafeAreaInsetsContext>
);

// Numbers are compared, not letters: as text, '1.2.10' would sort before '1.2.9'.
test.each([
  ['1.2.10', '1.2.9', true],
  ['1.3', '1.2.9', true],
  ['1.2.9', '1.3', false],
  ['1.2', '1.2.0', false],
  ['2.0-beta', '2.0', false],
])('%s is newer than %s: %s', (version, than, newer) => {
  expect(isNewer(version, than)).toBe(newer);
});

test('a failed download is told and can be tried again; the app restarts only with the update', async () => {
  vi.spyOn(updates, 'useUpdate').mockReturnValue({
    pending: false,
    downloading: false,
    progress: 0.456,
  });
  // One rejection only: the second click gets past the download, and the restart follows.
  vi.spyOn(updates, 'downloadUpdate').mockRejectedValueOnce(new Error('offline'));
  const restarted = vi.spyOn(restart, 'restartApp').mockResolvedValue();
  render(<UpdateBanner onClose={() => {}} />, { wrapper });

  await userEvent.click(screen.getByText('Update'));
  screen.getByText('Update failed. Check internet and try again.');
  expect(restarted).not.toHaveBeenCalled();

  await userEvent.click(screen.getByText('Update'));
  // The mock reports 0.456 from the start, but the figure shows only once a press has made the
  // banner busy.
  screen.getByText('Downloading update — 46%');
  // The mocked restart returns at once and nothing resets `step`, so the banner stays busy and
  // without buttons.
  expect(screen.queryByRole('button')).toBeNull();
  expect(restarted).toHaveBeenCalledOnce();
});

test('a mandatory release stays on the screen when its link does not open', async () => {
  // False stands for a link that did not open. The notice must then alert and leave `onClose`
  // alone.
  const opened = vi.spyOn(links, 'openLink').mockResolvedValue(false);
  const alerted = vi.spyOn(Alert, 'alert').mockImplementation(() => {});
  const onClose = vi.fn();
  const release = {
    version_name: '2.0',
    apk_url: 'https://files.test/app.apk',
    notes: null,
    mandatory: true,
    installedVersion: '1.0',
  };
  render(<ApkUpdateNotice release={release} onClose={onClose} />, { wrapper });

  await userEvent.click(screen.getByText('Download & Update'));
  expect(opened).toHaveBeenCalledWith(release.apk_url);
  expect(alerted).toHaveBeenCalledWith('Download nahi ho paaya', expect.any(String));
  expect(onClose).not.toHaveBeenCalled();
});
