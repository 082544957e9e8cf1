import { Chip, Inline, Txt } from '#/ui/kit';
import type { useQualitySync } from './useQualitySync';

/** How the sync stands; a tap starts one. `hint` is for who is not signed in: their documents stay on the phone. */
export function SyncLine(props: { sync: ReturnType<typeof useQualitySync>; hint: string }) {
  const { enabled, reached, pending, busy, doSync } = props.sync;
  if (!enabled)
    return <Txt kind="small">{`📴 Offline mode — device par save. (${props.hint})`}</Txt>;
  const rest = reached ? '☁ Synced — tap to sync' : '📴 Offline mode — tap to sync';
  const standing = pending > 0 ? `☁ ${pending} pending — Sync now` : rest;
  return (
    <Inline>
      <Chip label={busy ? '↻ Syncing…' : standing} disabled={busy} onPress={doSync} />
    </Inline>
  );
}
