import { useState } from 'react';
import { GhostButton, IconButton, Inline, TextField, Txt } from '#/ui/kit';
import { addsRow, deletesRow } from './rowTaps';

/** A point's number in a checklist editor, and the buttons that move and delete it. */
export function PointHead(props: {
  number: number;
  of: number;
  onMove: (delta: number) => void;
  onDelete: () => void;
}) {
  const { number, of, onMove, onDelete } = props;
  return (
    <Inline gap="xs">
      <Txt kind="strong" grow>{`${number}.`}</Txt>
      <IconButton
        icon="arrow_upward"
        label={`Move point ${number} up`}
        disabled={number === 1}
        onPress={() => onMove(-1)}
      />
      <IconButton
        icon="arrow_downward"
        label={`Move point ${number} down`}
        disabled={number === of}
        onPress={() => onMove(1)}
      />
      <IconButton
        icon="close"
        tone="error"
        label={`Delete point ${number}`}
        onPress={deletesRow(onDelete)}
      />
    </Inline>
  );
}

/** The line in which one more point is written. A blank one adds nothing. */
export function NewPoint({ onAdd }: { onAdd: (text: string) => void }) {
  const [text, setText] = useState('');
  const add = () => {
    if (!text.trim()) return;
    onAdd(text);
    setText('');
  };
  return (
    <Inline>
      <TextField
        grow
        placeholder="New checklist point…"
        value={text}
        onChange={setText}
        onSubmitEditing={add}
      />
      <GhostButton small label="＋ Add" onPress={addsRow(add)} />
    </Inline>
  );
}
