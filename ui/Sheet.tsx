import { memo, type ReactNode, type RefObject } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { IconButton } from './buttons';
import { Dialog } from './Dialog';
import { FieldOrder } from './FieldOrder';
import { useCoveredEdges } from './PageFrame';
import { ui } from './styles';
import { Txt } from './Txt';
import { colors, spacing } from './theme';

type Props = {
  visible: boolean;
  /** Called by the phone's back button and a browser's Escape key. */
  onClose: () => void;
  /** A tap beside the sheet closes it too. */
  dismissable?: boolean;
  /**
   * What it holds is being saved: until the answer comes, the sheet can't be left and takes no other input.
   * A failure would lose what was typed, and a late answer would close the next sheet.
   */
  busy?: boolean;
  title?: string;
  /** An arrow before the title, for a sheet that shows one page after another. */
  onBack?: () => void;
  danger?: boolean;
  /** What a screen reader says when the sheet opens; its title if not given. */
  label?: string;
  /** Where the keyboard opens at once. */
  focus?: RefObject<TextInput | null>;
  /** Off for a sheet that holds a list with a scroll of its own. */
  scrolls?: boolean;
  /** Stays in view below the content. */
  footer?: ReactNode;
  /** Drawn on the dimmed page, beneath the card. */
  backdrop?: ReactNode;
  children?: ReactNode;
};

/** The one dialog of the app: a card in the middle of the dimmed page, clear of the keyboard. */
export function Sheet(props: Props) {
  const { visible, dismissable, busy = false, title, danger, label = title, focus } = props;
  const { scrolls = true, onBack, footer, children } = props;
  const close = () => busy || props.onClose();
  const { top, bottom, side } = useCoveredEdges();
  const clear = {
    paddingTop: Math.max(spacing.xxl, top + spacing.sm),
    paddingBottom: Math.max(spacing.xxl, bottom + spacing.sm),
    paddingHorizontal: spacing.lg + side,
  };
  return (
    <Dialog
      aria-label={label}
      onRequestClose={close}
      // Android opens the keyboard only for an input whose window already has the focus.
      onShow={() => setTimeout(() => focus?.current?.focus(), 50)}
      transparent
      visible={visible}
    >
      <View
        aria-hidden
        onResponderRelease={dismissable ? close : undefined}
        onStartShouldSetResponder={() => true}
        style={styles.scrim}
      />
      {props.backdrop}
      <KeyboardAvoidingView behavior="padding" pointerEvents="box-none" style={styles.fill}>
        <View pointerEvents="box-none" style={[styles.frame, clear]}>
          <View collapsable={false} pointerEvents={busy ? 'none' : 'auto'} style={styles.card}>
            <Still moving={visible}>
              {title ? (
                <View style={styles.head}>
                  {onBack ? (
                    <IconButton
                      icon="arrow_back"
                      label="Back"
                      onPress={onBack}
                      style={styles.back}
                    />
                  ) : null}
                  <Txt kind="heading" grow tone={danger ? 'error' : undefined}>
                    {title}
                  </Txt>
                </View>
              ) : null}
              {scrolls && children ? (
                <ScrollView
                  keyboardShouldPersistTaps="handled"
                  style={styles.body}
                  contentContainerStyle={styles.content}
                >
                  <FieldOrder held={busy}>{children}</FieldOrder>
                </ScrollView>
              ) : (
                <FieldOrder held={busy}>{children}</FieldOrder>
              )}
              {footer ? <View style={styles.footer}>{footer}</View> : null}
            </Still>
          </View>
        </View>
      </KeyboardAvoidingView>
    </Dialog>
  );
}

/** While a sheet fades out it keeps what it showed last, though its caller has cleared that. */
const Still = memo(
  ({ children }: { moving: boolean; children: ReactNode }) => children,
  (_, next) => !next.moving,
);

const styles = StyleSheet.create({
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: colors.scrim },
  fill: { flex: 1 },
  frame: {
    alignItems: 'center',
    flex: 1,
    justifyContent: 'center',
  },
  card: {
    ...ui.popup,
    flexShrink: 1,
    gap: spacing.md,
    maxWidth: 420,
    padding: spacing.xl,
    width: '100%',
  },
  // In a card as high as the window a text by itself would lose its last lines.
  footer: { gap: spacing.md },
  head: { alignItems: 'center', flexDirection: 'row' },
  back: { marginStart: -spacing.md, marginVertical: -spacing.md },
  body: { flexGrow: 0, flexShrink: 1, marginHorizontal: -spacing.xl },
  content: { gap: spacing.md, paddingHorizontal: spacing.xl },
});
