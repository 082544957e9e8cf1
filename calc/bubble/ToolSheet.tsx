/*
 * Draws a titled page inside a transparent dialog, with a strip of scrim above it and the screen
 * beneath left in place. The covered edges of the window decide how far down the sheet starts and
 * how far in its header row sits, while the children go into a page frame under that header. The
 * header has a close button in every case and a back button just when a back handler is given.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Dialog } from '#/ui/Dialog';
import { Icon, IconButton, Txt } from '#/ui/kit';
import { PageFrame, useCoveredEdges } from '#/ui/PageFrame';
import { colors, radius, spacing } from '#/ui/theme';

/** A page over the whole screen, which stays as it is underneath. */
export function ToolSheet(props: {
  icon: string;
  label: string;
  /** Given while a page lies under this one. */
  onBack?: () => void;
  /**
   * Also answers the dialog's own close request, but just while `onBack` is absent; with a page
   * underneath, that request goes back to it instead.
   */
  onClose: () => void;
  children: ReactNode;
}) {
  const { icon, label, onBack, onClose, children } = props;
  const { top, side } = useCoveredEdges();
  return (
    <Dialog aria-label={label} onRequestClose={onBack ?? onClose} transparent>
      <View style={[styles.backdrop, { paddingTop: top + spacing.sm }]}>
        <View style={styles.sheet}>
          <View style={[styles.header, { paddingHorizontal: side + spacing.xs }]}>
            {onBack && <IconButton filled icon="arrow_back" label="Back" onPress={onBack} />}
            <Icon name={icon} color={colors.surface} style={!onBack && styles.first} />
            <Txt kind="heading" grow numberOfLines={1} style={styles.title}>
              {label}
            </Txt>
            <IconButton filled icon="close" label="Close" onPress={onClose} />
          </View>
          <PageFrame>{children}</PageFrame>
        </View>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  backdrop: { backgroundColor: colors.scrim, flex: 1 },
  sheet: {
    backgroundColor: colors.background,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
    flex: 1,
    overflow: 'hidden',
  },
  header: {
    alignItems: 'center',
    backgroundColor: colors.primary,
    flexDirection: 'row',
    gap: spacing.sm,
    // With the gap above it as tall as a screen's header, which `KeyboardAware` counts on.
    minHeight: 48,
  },
  first: { marginStart: spacing.md },
  title: { color: colors.surface },
});
