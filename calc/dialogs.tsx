/*
 * Shows cards in a modal over the current screen, and a small round button that opens one to
 * explain an input. Dialog holds no open state: its caller passes `open` and has to turn it false
 * in `onClose`, or the card stays up. InfoButton is such a caller and keeps the flag in its own
 * local state, so one button's card opens and closes without touching another's.
 */
import { type ReactNode, useState } from 'react';
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { GhostButton, PrimaryButton, ui } from '#/ui/kit';
import { colors, fontSize, fonts, radius, spacing } from '#/ui/theme';

/** A card over the dimmed screen. The back button and a tap beside the card close it. */
export function Dialog(props: {
  open: boolean;
  onClose: () => void;
  title?: string;
  children: ReactNode;
}) {
  // The scrim is a sibling laid under the card, not its parent, so a tap on the card does not
  // reach the scrim's `onPress` and leaves the dialog open.
  return (
    <Modal
      animationType="fade"
      onRequestClose={props.onClose}
      statusBarTranslucent
      transparent
      visible={props.open}
    >
      <View style={styles.page}>
        <Pressable
          aria-label="Close"
          onPress={props.onClose}
          style={[StyleSheet.absoluteFill, { backgroundColor: colors.scrim }]}
        />
        <View style={styles.card}>
          {props.title && (
            <Text role="heading" style={styles.title}>
              {props.title}
            </Text>
          )}
          {props.children}
        </View>
      </View>
    </Modal>
  );
}

/** A small "i" that explains an input, with a drawing and a second button where they help. */
export function InfoButton(props: {
  /**
   * Also names the button for screen readers, as in "About Length"; without it they hear "Info".
   */
  title?: string;
  text: string;
  diagram?: ReactNode;
  /**
   * The second button is drawn only when this is given, so `secondaryLabel` has no effect alone.
   */
  onSecondary?: () => void;
  secondaryLabel?: string;
}) {
  const { title, text, diagram, onSecondary, secondaryLabel = 'Rate ↗' } = props;
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label={title ? `About ${title}` : 'Info'}
        hitSlop={13}
        onPress={() => setOpen(true)}
        style={styles.info}
      >
        <Text style={styles.infoText}>i</Text>
      </Pressable>
      <Dialog title={title} open={open} onClose={close}>
        {diagram && <View style={styles.diagram}>{diagram}</View>}
        <Text style={styles.text}>{text}</Text>
        <View style={styles.footer}>
          {onSecondary && (
            <GhostButton
              label={secondaryLabel}
              onPress={() => {
                // The card is told to close before the handler runs, so whatever the handler opens
                // is not left beneath it.
                close();
                onSecondary();
              }}
            />
          )}
          <PrimaryButton label="Got it" onPress={close} />
        </View>
      </Dialog>
    </>
  );
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', flex: 1, justifyContent: 'center', padding: spacing.xl },
  card: { ...ui.popup, maxWidth: 420, padding: spacing.xl, width: '100%' },
  title: {
    color: colors.primary,
    fontFamily: fonts.bold,
    fontSize: fontSize.lg,
    marginBottom: spacing.md,
  },
  diagram: { alignItems: 'center', marginBottom: spacing.md },
  text: { color: colors.text, fontFamily: fonts.regular, fontSize: fontSize.md, lineHeight: 22 },
  footer: {
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'flex-end',
    marginTop: spacing.xl,
  },
  info: {
    alignItems: 'center',
    borderColor: colors.primary,
    borderRadius: radius.pill,
    borderWidth: 1,
    height: 18,
    justifyContent: 'center',
    width: 18,
  },
  infoText: { color: colors.primary, fontFamily: fonts.semibold, fontSize: 11, lineHeight: 16 },
});
