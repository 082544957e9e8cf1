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
export function Thread<R extends Reply>(
  props: Partial<Bound<string>> & {
    replies: readonly R[];
    send?: Action;
    /** The line over a reply, if not its author. */
    byline?: (reply: R) => string;
    onLongPress?: (reply: R) => void;
    empty?: string;
    placeholder?: string;
    sendLabel?: string;
  },
) {
  const { replies, send, value = '', onChange, byline, onLongPress, empty } = props;
  const { placeholder = 'Reply…', sendLabel = 'Send' } = props;
  const blank = !value.trim();
  return (
    <Stack gap="sm">
      {replies.map((reply) => (
        <Panel key={reply.id} style={{ gap: 0 }}>
          <Txt kind="label" tone="secondary">
            {byline?.(reply) ?? (reply.author_name || 'Someone')}
          </Txt>
          <Txt onLongPress={onLongPress && (() => onLongPress(reply))}>{reply.body}</Txt>
        </Panel>
      ))}
      {empty && replies.length === 0 ? <Txt kind="muted">{empty}</Txt> : null}
      {send ? (
        <Inline>
          <TextField
            grow
            enterKeyHint="send"
            onChange={onChange}
            onSubmitEditing={() => blank || send.busy || send.run()}
            placeholder={placeholder}
            value={value}
          />
          <PrimaryButton small label={sendLabel} action={send} disabled={blank} />
        </Inline>
      ) : null}
    </Stack>
  );
}
