/*
 * Shows a small round mark that opens a sheet with an explanation. Whether the sheet is open is
 * the component's own state, so a parent supplies the content but can't open or close it. Both
 * footer buttons close the sheet, and the optional one then calls the parent.
 */
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Buttons, GhostButton, PrimaryButton, Sheet, Txt, ui } from '#/ui/kit';
import { colors, fonts, radius, TARGET } from '#/ui/theme';

const MARK = 18;

/** A small "i" that explains an input, with a drawing and a second button where they help. */
export function InfoButton(props: {
  /**
   * Heads the sheet and also names the button for screen readers, which otherwise say just "Info".
   */
  title?: string;
  text: string;
  diagram?: ReactNode;
  /**
   * Without this callback the second button is left out, even if `secondaryLabel` is given.
   */
  onSecondary?: () => void;
  secondaryLabel?: string;
}) {
  const { title, text, diagram, onSecondary, secondaryLabel = 'Rate ↗' } = props;
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const footer = (
    <Buttons>
      {onSecondary && (
        <GhostButton
          label={secondaryLabel}
          onPress={() => {
            // Closes first, so the sheet isn't still open when the callback runs.
            close();
            onSecondary();
          }}
        />
      )}
      <PrimaryButton label="Got it" onPress={close} />
    </Buttons>
  );
  return (
    <>
      <Pressable
        role="button"
        aria-label={title ? `About ${title}` : 'Info'}
        onPress={() => setOpen(true)}
        style={styles.target}
      >
        <View style={styles.info}>
          <Text allowFontScaling={false} style={styles.letter}>
            i
          </Text>
        </View>
      </Pressable>
      <Sheet dismissable footer={footer} onClose={close} title={title} visible={open}>
        {diagram && <View style={styles.diagram}>{diagram}</View>}
        <Txt>{text}</Txt>
      </Sheet>
    </>
  );
}

/**
 * The margin is negative where TARGET exceeds MARK: a target of 48 gets -15 on each side and takes
 * up 18 in the layout.
 */
const styles = StyleSheet.create({
  // The whole target around a small mark, without making its line taller.
  target: { ...ui.target, margin: (MARK - TARGET) / 2 },
  info: {
    alignItems: 'center',
    borderColor: colors.primary,
    borderRadius: radius.pill,
    borderWidth: 1,
    height: MARK,
    justifyContent: 'center',
    width: MARK,
  },
  letter: { color: colors.primary, fontFamily: fonts.semibold, fontSize: 11, lineHeight: 16 },
  diagram: { alignItems: 'center' },
});
