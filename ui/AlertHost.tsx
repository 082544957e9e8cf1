import { useSyncExternalStore } from 'react';
import { type AlertButton, StyleSheet, View } from 'react-native';
import { alertQueue, type QueuedAlert } from '#/platform/alertQueue';
import { GhostButton, PrimaryButton } from './buttons';
import { QuestionHost } from './questions';
import { Sheet } from './Sheet';
import { Txt } from './Txt';
import { spacing } from './theme';

/** Draws the alerts that the phone itself doesn't, one after the other. Mounted once, by the root. */
export function AlertHost() {
  const alerts = useSyncExternalStore(alertQueue.subscribe, alertQueue.read, alertQueue.read);
  const current = alerts.find((alert) => alert.open);
  return (
    <>
      <QuestionHost />
      {alerts.map((alert) => (
        <AlertSheet key={alert.id} alert={alert} visible={alert === current} />
      ))}
    </>
  );
}

function AlertSheet({ alert, visible }: { alert: QueuedAlert; visible: boolean }) {
  const { id, title, message, buttons } = alert;
  const answer = (button: AlertButton) => {
    if (!alert.open) return;
    alertQueue.close(id);
    button.onPress?.();
  };
  const cancel = buttons.find((b) => b.style === 'cancel') ?? (buttons.length === 1 && buttons[0]);
  // One or two answers stand side by side while they fit, more stand in a column, cancel last.
  const few = buttons.length < 3;
  const inOrder = few
    ? buttons
    : [...buttons.filter((b) => b !== cancel), ...buttons.filter((b) => b === cancel)];
  const text = message ? <Txt tone="neutral">{message}</Txt> : null;
  const answers = (
    <View style={few ? styles.row : styles.column}>
      {inOrder.map((button, i) => (
        <Answer
          // biome-ignore lint/suspicious/noArrayIndexKey: the buttons of an alert never change
          key={i}
          button={button}
          plain={!few}
          onPress={() => answer(button)}
        />
      ))}
    </View>
  );
  return (
    <Sheet
      // A column may be longer than the screen and scrolls with the message.
      footer={few && answers}
      label={[title, message].filter(Boolean).join('. ')}
      onClose={() => cancel && answer(cancel)}
      title={title}
      visible={visible}
    >
      {few ? (
        text
      ) : (
        <>
          {text}
          {answers}
        </>
      )}
    </Sheet>
  );
}

function Answer(props: { button: AlertButton; plain: boolean; onPress: () => void }) {
  const { button, plain, onPress } = props;
  const { text = 'OK', style } = button;
  const own = plain ? undefined : styles.answer;
  if (style === 'cancel') {
    return <GhostButton label={text} tone="neutral" onPress={onPress} style={own} />;
  }
  const danger = style === 'destructive';
  return plain ? (
    <GhostButton label={text} tone={danger ? 'error' : 'primary'} onPress={onPress} />
  ) : (
    <PrimaryButton label={text} danger={danger} onPress={onPress} style={own} />
  );
}

const styles = StyleSheet.create({
  // Two answers too long for one row wrap upwards: cancel, the first, ends at the bottom.
  row: { flexDirection: 'row', flexWrap: 'wrap-reverse', gap: spacing.sm, marginTop: spacing.sm },
  answer: { flexGrow: 1, minWidth: '48%', paddingHorizontal: spacing.lg },
  column: { gap: spacing.sm },
});
