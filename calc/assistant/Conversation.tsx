/*
 * Shows the chat as bubbles, the user's on the right and the AI's on the left, and lets an answer
 * be shared as a community post. An answer takes the message before it as its question, so the two
 * are expected to alternate. A share runs from the button through `askWhere`, where the user picks
 * the audience, to `share`, which creates the post.
 */
import { useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { createPost, type PostScope } from '#/learning/community/posts';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { messageOf } from '#/shell/errors/failures';
import { TextButton, Txt } from '#/ui/kit';
import { colors, fonts, radius, spacing } from '#/ui/theme';
import type { AiMessage } from './client';
import { plainAndBold } from './marks';
import { WARNING } from './useChat';

/** Questions and answers, with the newest in view. `hint` stands there until the first. */
export function Conversation(props: { messages: AiMessage[]; busy: boolean; hint: string }) {
  const { messages, busy, hint } = props;
  const { t } = useTranslation();
  // Used when the content's height changes, which covers new messages as well as the "thinking"
  // line, so no effect has to watch `messages`.
  const scroll = useRef<ScrollView>(null);
  // With "handled", a tap on the share button works at once while the keyboard is open, instead of
  // only closing it.
  return (
    <ScrollView
      ref={scroll}
      aria-live="polite"
      contentContainerStyle={styles.list}
      keyboardShouldPersistTaps="handled"
      onContentSizeChange={() => scroll.current?.scrollToEnd()}
    >
      {messages.length === 0 && (
        <Txt tone="neutral" center style={styles.hint}>
          {hint}
        </Txt>
      )}
      {messages.map(({ role, content }, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: messages are only ever added at the end
        <View key={i} style={role === 'user' ? styles.mine : styles.theirs}>
          {role === 'user' ? (
            <Txt selectable style={[styles.bubble, styles.question]}>
              {content}
            </Txt>
          ) : (
            <Answer question={messages[i - 1]?.content ?? ''} answer={content} />
          )}
        </View>
      ))}
      {busy && <Txt kind="muted">{t('ai.thinking')}</Txt>}
    </ScrollView>
  );
}

function Answer({ question, answer }: { question: string; answer: string }) {
  const { t } = useTranslation();
  // A failure arrives as an ordinary message and is told apart only by how it begins. It is shown
  // in the error colour and can't be shared.
  const failed = answer.startsWith(WARNING);
  // Every second piece is bold: "Use **6** bags" gives "Use ", "6" and " bags", and the piece at
  // index 1 is drawn bold. Joining the pieces gives the text without its stars.
  const pieces = plainAndBold(answer);
  const body = `❓ ${question}\n\n🤖 ${pieces.join('')}`; // a feed shows plain text
  const once = useRetryId();
  // The id is asked for by scope and body together, so the same answer shared with the batch and
  // with the community counts as two posts.
  const share = useAction(
    (scope: PostScope) =>
      once([scope, body], (id) => createPost({ id, body, scope, isQuery: true, source: 'ai' })),
    { failed: t('community.error'), explain: messageOf, after: () => Alert.alert(t('ai.shared')) },
  );
  // Nothing is posted until a scope is picked; cancelling only closes the question.
  const askWhere = () =>
    Alert.alert(t('ai.shareTitle'), t('ai.shareMsg'), [
      { text: t('community.batch'), onPress: () => share.run('batch') },
      { text: t('community.global'), onPress: () => share.run('community') },
      { text: t('common.cancel'), style: 'cancel' },
    ]);
  return (
    <>
      <Txt selectable tone={failed ? 'error' : undefined} style={styles.bubble}>
        {pieces.map((piece, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: an answer never changes
          <Text key={i} style={i % 2 === 1 && styles.bold}>
            {piece}
          </Text>
        ))}
      </Txt>
      {!failed && (
        <TextButton label={`↗ ${t('ai.share')}`} loading={share.busy} onPress={askWhere} />
      )}
    </>
  );
}

/**
 * `flexGrow` lets a short list fill the screen, and the hint's automatic margins then centre it in
 * that height.
 */
const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: spacing.md, padding: spacing.lg },
  hint: { marginVertical: 'auto' },
  mine: { alignItems: 'flex-end', paddingStart: spacing.xxl },
  theirs: { alignItems: 'flex-start', paddingEnd: spacing.xxl },
  bubble: {
    backgroundColor: colors.surface,
    borderRadius: radius.lg,
    maxWidth: '100%',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  bold: { fontFamily: fonts.bold },
  question: { backgroundColor: colors.primary, color: colors.surface },
});
