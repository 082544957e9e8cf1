/*
 * Writes a post to the open community or to one project's feed, with people mentioned by name.
 * Text, cursor and picked people sit in one form value, because a pick changes all three together
 * and a sent post clears them at once. At each render the text before the cursor decides who is
 * suggested. A pick writes the name into the text and keeps the person's id beside it, and sending
 * compares the two again.
 */
import { useRef } from 'react';
import type { TextInput } from 'react-native';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { memberLabel, type ProjectMember, roleLabel } from '#/shell/session/projects';
import { Card, Chip, Inline, Input, PrimaryButton, Txt, useForm } from '#/ui/kit';
import {
  createCommunityPost,
  createProjectPost,
  type FeedScope,
  MENTIONS_PENDING_MSG,
  postFailure,
} from './feeds';
import {
  activeMentionIds,
  cursorAfterEdit,
  insertMentionAt,
  mentionQueryAt,
  type PickedMention,
  suggestMembers,
} from './mentions';
import { Suggestions } from './Suggestions';

export type ComposerProps = {
  /**
   * Null means the open community. Picked ids are not sent there, since `createCommunityPost`
   * takes none.
   */
  project: FeedScope;
  /** Who can be mentioned. */
  members?: readonly ProjectMember[];
  placeholder: string;
};

const BLANK: { text: string; cursor: number; picked: PickedMention[] } = {
  text: '',
  cursor: 0,
  picked: [],
};

/** Where a new post is written. */
export function Composer({ project, members = [], placeholder }: ComposerProps) {
  const input = useRef<TextInput>(null);
  const { values, set, reset } = useForm(BLANK);
  const { text, cursor, picked } = values;
  // With no mention being typed the query is null, the list is empty and `Suggestions` draws
  // nothing.
  const suggestions = suggestMembers(members, mentionQueryAt(text, cursor));

  const pick = (member: ProjectMember) => {
    const mention = { id: member.user_id, name: memberLabel(member) || 'member' };
    // Somebody picked twice gets the name in the text twice but a single chip, as the chips are
    // keyed by id.
    const known = picked.some(({ id }) => id === mention.id);
    set({
      ...insertMentionAt(text, cursor, mention.name),
      picked: known ? picked : [...picked, mention],
    });
    input.current?.focus();
  };

  const once = useRetryId();
  const post = useAction(
    async () => {
      const body = text.trim();
      if (project === null) await once(body, (id) => createCommunityPost(body, id));
      else {
        const mentions = activeMentionIds(text, picked);
        const sent = await once(body, (id) => createProjectPost(project, body, mentions, id));
        // The post itself is stored by now, so this is a notice and not a failure, and the form is
        // still cleared.
        if (!sent.mentionsDelivered) Alert.alert('Post ho gaya', MENTIONS_PENDING_MSG);
      }
      // Reached only when sending didn't throw, so a failed post keeps its words.
      reset();
    },
    { failed: 'Post nahi hua', explain: postFailure },
  );

  return (
    <Card>
      <Input
        multiline
        ref={input}
        placeholder={placeholder}
        onSelectionChange={({ nativeEvent }) => set({ cursor: nativeEvent.selection.start })}
        value={text}
        onChange={(typed) => set({ text: typed, cursor: cursorAfterEdit(text, typed) })}
      />
      <Suggestions people={suggestions} keyOf={(member) => member.user_id} onPick={pick}>
        {(member) => (
          <>
            <Txt grow numberOfLines={1}>
              {memberLabel(member)}
            </Txt>
            <Txt kind="muted">{roleLabel(member.project_role)}</Txt>
          </>
        )}
      </Suggestions>
      {picked.length > 0 && (
        <Inline wrap>
          {picked.map((one) => (
            <Chip
              active
              key={one.id}
              label={`@${one.name} ✕`}
              onPress={() => set({ picked: picked.filter((other) => other !== one) })}
            />
          ))}
        </Inline>
      )}
      <PrimaryButton
        small
        label="Post"
        action={post}
        disabled={!text.trim()}
        style={{ alignSelf: 'flex-end', minWidth: 96 }}
      />
    </Card>
  );
}
