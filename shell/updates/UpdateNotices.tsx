import { type ReactNode, useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { checkForUpdate } from '#/platform/updates';
import { ApkUpdateNotice } from './ApkUpdateNotice';
import { type AppRelease, checkForApkUpdate } from './releases';
import { UpdateBanner } from './UpdateBanner';

/** Looks for updates once, and shows what it finds above its children until the user closes it. */
export function UpdateNotices({ children }: { children: ReactNode }) {
  const [closed, setClosed] = useState(false);
  const [release, setRelease] = useState<AppRelease | null>(null);
  useEffect(() => {
    void checkForUpdate();
    void checkForApkUpdate().then(setRelease);
  }, []);

  // Each provider measures its own place: only what stands on top keeps clear of the status bar.
  return (
    <>
      {!closed && <UpdateBanner onClose={() => setClosed(true)} />}
      <SafeAreaProvider>
        {release && <ApkUpdateNotice release={release} onClose={() => setRelease(null)} />}
        <SafeAreaProvider>{children}</SafeAreaProvider>
      </SafeAreaProvider>
    </>
  );
}
