/*
 * Puts the chat screen together from three hooks: the settings give the provider, key and
 * assistant switch, `useDrawing` gives the PDF, and `useChat` takes all of these and holds the
 * messages. Without a key, `KeySetup` takes the place of the chat. `changeKey` serves both ways:
 * `KeySetup` passes it the new key, the 🔑 button null. Only the unsent text is state of this
 * component.
 */
import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { useAuth } from '#/shell/session/session';
import { KeyboardAware } from '#/ui/KeyboardAware';
import { Checkbox, Input, PrimaryButton, Txt, tones, ui } from '#/ui/kit';
import { colors, fontSize, spacing } from '#/ui/theme';
import { Conversation } from './Conversation';
import { KeySetup } from './KeySetup';
import { useAiSettings } from './useAiSettings';
import { useChat } from './useChat';
import { useDrawing } from './useDrawing';

const DRAWING_HINT =
  'Is drawing ke baare me poochiye — e.g. "Is drawing me kya detail hai?", "Dimensions batao", "Reinforcement check karo".';

/** The chat with the user's own AI; with `drawingFileId`, about that PDF in Drive. */
export function AIScreen(props: { drawingFileId?: string; drawingName?: string }) {
  const { t } = useTranslation();
  const { profile } = useAuth();
  const { provider, key, assistant, changeKey, switchAssistant } = useAiSettings();
  // Called for a plain chat too, with undefined, since hooks can't be called conditionally.
  const { loading, attachment } = useDrawing(props.drawingFileId);
  // The profile is passed on only while the assistant is switched on; otherwise the chat gets null
  // for the student.
  const chat = useChat({ provider, key, attachment, student: assistant ? profile : null });
  const [text, setText] = useState('');
  // True from the start of loading, so the chip and the drawing hint don't wait for the PDF. If
  // loading ends without an attachment, both give way to the plain chat.
  const aboutDrawing = loading || !!attachment;

  // The answer isn't awaited, so the field empties at once. The button is the guard: it is
  // disabled for blank text, and while the drawing loads, as the question would go out without it.
  const send = () => {
    void chat.ask(text.trim());
    setText('');
  };
  // `forgetStudent` runs whichever way the switch goes, so neither mode carries on with what the
  // chat held before.
  const flip = (on: boolean) => {
    switchAssistant(on);
    chat.forgetStudent();
  };

  return (
    <KeyboardAware style={ui.screen}>
      {aboutDrawing && <DrawingChip name={props.drawingName || 'Drawing'} loading={loading} />}
      {key ? (
        <>
          <View style={styles.switch}>
            <Checkbox label={`🎓 ${t('ai.assistant')}`} value={assistant} onChange={flip} />
            {assistant && <Txt kind="muted">{t('ai.assistantNote')}</Txt>}
          </View>
          <Conversation
            messages={chat.messages}
            busy={chat.busy}
            hint={aboutDrawing ? DRAWING_HINT : t('ai.emptyChat')}
          />
          <View style={styles.composer}>
            <Pressable
              role="button"
              aria-label="Remove API key"
              onPress={() => changeKey(null)}
              style={ui.target}
            >
              <Text style={{ fontSize: fontSize.lg }}>🔑</Text>
            </Pressable>
            <Input
              grows
              placeholder={t('ai.inputPlaceholder')}
              value={text}
              onChange={setText}
              style={styles.input}
            />
            <PrimaryButton
              small
              label={t('ai.send')}
              disabled={loading || !text.trim()}
              loading={chat.busy}
              onPress={send}
              style={styles.send}
            />
          </View>
        </>
      ) : (
        <KeySetup provider={provider} onSave={changeKey} />
      )}
    </KeyboardAware>
  );
}

/**
 * The status role lets a screen reader announce the change from loading to analyzing. The spinner
 * is hidden from it because the text says the same.
 */
function DrawingChip({ name, loading }: { name: string; loading: boolean }) {
  return (
    <View role="status" style={styles.drawing}>
      {loading ? <ActivityIndicator aria-hidden color={tones.info.strong} /> : <Text>📐</Text>}
      <Txt kind="label" tone="info" numberOfLines={2}>
        {loading ? `Loading ${name}…` : `Analyzing: ${name}`}
      </Txt>
    </View>
  );
}

/**
 * `flex-end` keeps the two buttons at the bottom while the input grows up to 120 points; the send
 * button shares the input's least height so that they line up on a single line of text.
 */
const styles = StyleSheet.create({
  drawing: {
    alignItems: 'center',
    backgroundColor: tones.info.wash,
    flexDirection: 'row',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  switch: {
    backgroundColor: colors.surface,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  composer: {
    alignItems: 'flex-end',
    backgroundColor: colors.surface,
    flexDirection: 'row',
    gap: spacing.sm,
    padding: spacing.sm,
  },
  input: { flex: 1, maxHeight: 120, minHeight: ui.input.minHeight },
  send: { minHeight: ui.input.minHeight },
});
