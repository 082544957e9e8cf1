/*
 * Shows the strokes it is given in a dashed box and keeps nothing of them itself: both the
 * dialog's result and the clearing go out through `onChange`, and the box changes when the new
 * strokes come back in. When locked, the box takes no tap and the button to clear is gone.
 */
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { Stack, TextButton, Txt } from '#/ui/kit';
import { colors, inks, radius } from '#/ui/theme';
import { Ink } from './Ink';
import { SignModal } from './SignModal';
import type { ViewBox } from './strokes';

export const SIGN_PAD_HEIGHT = 90;
const HINT = '✍  Sign karne ke liye tap karein';

/** Shows a signature; a tap opens the dialog in which it is drawn. */
export function SignaturePad(props: {
  paths: string[];
  vb?: ViewBox;
  /**
   * Clearing sends an empty list and no box.
   */
  onChange: (paths: string[], vb?: ViewBox) => void;
  /** Only shows. */
  locked?: boolean;
  /** Hears when the dialog opens and closes. */
  onOpen?: (open: boolean) => void;
}) {
  const { paths, vb, onChange, locked, onOpen } = props;
  const [open, show] = useState(false);
  // The one way to open and close, so that `onOpen` hears of both.
  const setOpen = (open: boolean) => {
    show(open);
    onOpen?.(open);
  };
  const signed = paths.length > 0;
  return (
    <Stack gap="xs">
      <Pressable
        role="button"
        aria-label={signed ? 'Signature' : HINT}
        disabled={locked}
        onPress={() => setOpen(true)}
        style={styles.box}
      >
        {signed ? (
          <Ink paths={paths} vb={vb} pen={2} />
        ) : (
          <Txt kind="muted">{locked ? '—' : HINT}</Txt>
        )}
      </Pressable>
      {signed && !locked && (
        <TextButton label="Clear signature" onPress={() => onChange([])} style={styles.clear} />
      )}
      {open && (
        <SignModal
          paths={paths}
          vb={vb}
          onCancel={() => setOpen(false)}
          onDone={(paths, vb) => {
            // The strokes go out before `onOpen` hears of the closing. Closing also unmounts the
            // dialog, so the next opening starts from the strokes passed in by then.
            onChange(paths, vb);
            setOpen(false);
          }}
        />
      )}
    </Stack>
  );
}

const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: inks.borderStrong,
    borderRadius: radius.md,
    borderStyle: 'dashed',
    borderWidth: 1,
    height: SIGN_PAD_HEIGHT,
    justifyContent: 'center',
    overflow: 'hidden',
  },
  clear: { alignSelf: 'flex-end' },
});
