import { useState } from 'react';
import { TextButton } from './buttons';

/** Under the newest rows of a list, while it has older ones. */
export function ShowMore({ of }: { of: { more?: () => Promise<void> } | undefined }) {
  const [busy, setBusy] = useState(false);
  const more = of?.more;
  if (!more) return null;
  const show = () => {
    setBusy(true);
    void more().finally(() => setBusy(false));
  };
  return <TextButton label="Show more" icon="expand_more" loading={busy} onPress={show} />;
}
