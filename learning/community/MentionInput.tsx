import { useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { useData } from '#/shell/data/queries';
import { Avatar, Input, Stack, Txt } from '#/ui/kit';
import { activeMentionIds, insertMentionAt, mentionQueryAt, type PickedMention } from './mentions';
import { type MentionUser, usersMatching } from './posts';
import { Suggestions } from './Suggestions';

/** A text in which an at sign suggests the people of a post's scope. */
export function MentionInput(props: {
  value: string;
  onChangeText: (text: string) => void;
  /** Hears who of the people picked here the text names. */
  onMentionsChange: (ids: string[]) => void;
  scope: string;
  placeholder?: string;
  /** What a screen reader calls it, if not its placeholder. */
  label?: string;
  minHeight?: number;
}) {
  const { value, onChangeText, onMentionsChange, scope, placeholder } = props;
  const { label = placeholder, minHeight = 90 } = props;
  const input = useRef<TextInput>(null);
  const [caret, setCaret] = useState(0);
  const [picked, setPicked] = useState<PickedMention[]>([]);
  const position = caret || value.length; // a field that was not touched yet has its caret at 0
  const users = useUsers(mentionQueryAt(value, position), scope);

  const change = (text: string, cursor = text.length, people = picked) => {
    onChangeText(text);
    setCaret(cursor);
    setPicked(people);
    onMentionsChange(activeMentionIds(text, people));
  };

  const pick = ({ id, full_name, enrollment_no }: MentionUser) => {
    const name = (full_name || enrollment_no || 'user').trim();
    const { text, cursor } = insertMentionAt(value, position, name);
    const place = picked.findIndex((one) => one.id === id);
    change(
      text,
      cursor,
      place < 0
        ? [...picked, { id, name }]
        : picked.map((one, i) => (i === place ? { id, name } : one)),
    );
    input.current?.focus();
  };

  return (
    <Stack gap="sm">
      <Input
        multiline
        ref={input}
        aria-label={label}
        onChange={(text) => change(text)}
        onSelectionChange={({ nativeEvent }) => setCaret(nativeEvent.selection.start)}
        placeholder={placeholder}
        style={{ minHeight }}
        value={value}
      />
      <Suggestions people={users} keyOf={({ id }) => id} onPick={pick}>
        {({ full_name, enrollment_no }) => (
          <>
            <Avatar name={full_name} size={32} />
            <View style={{ flex: 1 }}>
              <Txt numberOfLines={1}>{full_name || enrollment_no || 'User'}</Txt>
              {enrollment_no ? <Txt kind="muted">{enrollment_no}</Txt> : null}
            </View>
          </>
        )}
      </Suggestions>
    </Stack>
  );
}

const NOBODY: MentionUser[] = [];

/** The last answer stays until the next is there, so that the box doesn't blink at every key. */
function useUsers(query: string | null, scope: string): MentionUser[] {
  const { data, error } = useData({ users: query !== null && usersMatching(query, scope) });
  const [last, setLast] = useState(NOBODY);
  const users = query === null || error ? NOBODY : (data?.users ?? last);
  if (users !== last) setLast(users);
  return users;
}
