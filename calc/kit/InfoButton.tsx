import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { GhostButton, PrimaryButton } from '#/ui/kit';
import { Sheet } from '#/ui/Sheet';
import { colors, font, fonts, radius, spacing } from '#/ui/theme';

/** A small "i" that explains an input, with a drawing and a second button where they help. */
export function InfoButton(props: {
  title?: string;
  text: string;
  diagram?: ReactNode;
  onSecondary?: () => void;
  secondaryLabel?: string;
}) {
  const { title, text, diagram, onSecondary, secondaryLabel = 'Rate ↗' } = props;
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const footer = (
    <View style={styles.footer}>
      {onSecondary && (
        <GhostButton
          label={secondaryLabel}
          onPress={() => {
            close();
            onSecondary();
          }}
        />
      )}
      <PrimaryButton label="Got it" onPress={close} />
    </View>
  );
  return (
    <>
      <Pressable
        role="button"
        aria-label={title ? `About ${title}` : 'Info'}
        hitSlop={13}
        onPress={() => setOpen(true)}
        style={styles.info}
      >
        <Text style={styles.letter}>i</Text>
      </Pressable>
      <Sheet dismissable footer={footer} onClose={close} title={title} visible={open}>
        {diagram && <View style={styles.diagram}>{diagram}</View>}
        <Text style={styles.text}>{text}</Text>
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({
  info: {
    alignItems: 'center',
    borderColor: colors.primary,
    borderRadius: radius.pill,
    borderWidth: 1,
    height: 18,
    justifyContent: 'center',
    width: 18,
  },
  letter: { color: colors.primary, fontFamily: fonts.semibold, fontSize: 11, lineHeight: 16 },
  diagram: { alignItems: 'center', marginBottom: spacing.md },
  text: { ...font('regular', 'md'), lineHeight: 22 },
  footer: {
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'flex-end',
    marginTop: spacing.sm,
  },
});
