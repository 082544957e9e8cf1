import type { Action } from './action';
import { PrimaryButton } from './buttons';
import { TextField } from './fields';
import { Inline, Panel, Stack } from './layout';
import { Txt } from './Txt';
import type { Bound } from './useForm';

export type Reply = { id: string; body: string; author_name?: string | null };

/**
 * Replies, and with `send` the line to write one. The typed text (`value`, `onChange`) lives in the
 * screen, as the rows of a list come and go.
 */
export function Thread(
  props: Partial<Bound<string>> & {
    replies: readonly Reply[];
    send?: Action;
  },
) {
  const { replies, send, value = '', onChange } = props;
  const blank = !value.trim();
  return (
    <Stack gap="sm">
      {replies.map((reply) => (
        <Panel key={reply.id} style={{ gap: 0 }}>
          <Txt kind="label" tone="secondary">
            {reply.author_name || 'Someone'}
          </Txt>
          <Txt>{reply.body}</Txt>
        </Panel>
      ))}
      {send ? (
        <Inline>
          <TextField
            grow
            enterKeyHint="send"
            onChange={onChange}
            onSubmitEditing={() => blank || send.busy || send.run()}
            placeholder="Reply…"
            value={value}
          />
          <PrimaryButton small label="Send" action={send} disabled={blank} />
        </Inline>
      ) : null}
    </Stack>
  );
}
