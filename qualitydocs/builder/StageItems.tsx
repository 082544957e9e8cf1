/*
 * Shows the items of one stage and lets the user add, rewrite and remove them. The items and the
 * text waiting to be added both belong to the caller; each change goes up as a whole new array
 * made from the `value` last received. The state kept here is which item is being edited. Taps
 * that add or delete a row pass through `addsRow` and `deletesRow`, so that a quick second tap
 * doesn't hit the row that moved into place.
 */
import { useState } from 'react';
import { Pressable } from 'react-native';
import type { Stage } from '#/qualitydocs/model/document';
import { Badge, type Bound, Card, IconButton, Inline, Row, Rows, TextField, Txt } from '#/ui/kit';
import { TARGET } from '#/ui/theme';
import { type Item, newItem } from './items';
import { addsRow, deletesRow } from './rowTaps';

/**
 * Typed as a `Record`, so a stage without its heading would not compile.
 */
const HEADS: Record<Stage, [title: string, hint: string]> = {
  before: ['Before work', 'Kaam shuru hone se pehle'],
  during: ['During work', 'Kaam ke dauran'],
  after: ['After work', 'Kaam ke baad'],
};

/** One stage of a checklist that is being written. */
export function StageItems(props: {
  stage: Stage;
  value: Item[];
  onChange: (items: Item[]) => void;
  /** The text that waits for its "+". */
  next: Bound<string>;
}) {
  const { value: items, onChange, next } = props;
  const [title, hint] = HEADS[props.stage];
  // The item's id rather than its place, so the field stays with its item when one above is
  // removed. At most one item is open.
  const [editing, setEditing] = useState<string | null>(null);

  // An id that is no longer among the items matches nothing, so writing to it adds no row.
  const write = (id: string, text: string) =>
    onChange(items.map((item) => (item.id === id ? { id, text } : item)));
  const remove = (id: string) => onChange(items.filter((item) => item.id !== id));

  // Blank text is left in the field and adds nothing. " Cured " is added as "Cured", and the field
  // is then emptied for the next item.
  function add() {
    if (!next.value.trim()) return;
    onChange([...items, newItem(next.value.trim())]);
    next.onChange('');
  }

  // Typing has already put the text into the list, so leaving the field only trims it. An item
  // left blank is removed, which can't be done while typing, or clearing the text to write anew
  // would delete the row.
  function endEditing({ id, text }: Item) {
    if (text.trim()) write(id, text.trim());
    else remove(id);
    // A tap on another item may have opened that one before this blur arrives. Only the item's own
    // editing is ended, or the new field would close at once.
    setEditing((other) => (other === id ? null : other));
  }

  return (
    <Card>
      <Row title={title} meta={hint} end={<Badge label={`${items.length}`} tone="primary" />} />
      {items.length === 0 ? (
        <Txt kind="muted">Abhi koi item nahi — niche likh kar jodein.</Txt>
      ) : (
        <Rows>
          {items.map((item, at) => (
            <Inline key={item.id} style={{ marginVertical: -6 }}>
              <Txt kind="label" style={{ flexShrink: 0 }}>{`${at + 1}.`}</Txt>
              {editing === item.id ? (
                // Each key goes into the list: a tap on "save" does not take a phone's focus away.
                <TextField
                  grow
                  grows
                  autoFocus
                  aria-label={`${title}: item ${at + 1}`}
                  value={item.text}
                  onChange={(text) => write(item.id, text)}
                  onBlur={() => endEditing(item)}
                />
              ) : (
                <Pressable
                  role="button"
                  style={{ flex: 1, justifyContent: 'center', minHeight: TARGET }}
                  onPress={() => setEditing(item.id)}
                >
                  <Txt>{item.text}</Txt>
                </Pressable>
              )}
              <IconButton
                icon="close"
                label={`${title}: remove item ${at + 1}`}
                onPress={deletesRow(() => remove(item.id))}
              />
            </Inline>
          ))}
        </Rows>
      )}
      <Inline>
        <TextField
          grow
          aria-label={`${title}: new item`}
          placeholder="+ item jodein…"
          enterKeyHint="done"
          blurOnSubmit={false}
          onSubmitEditing={add}
          {...next}
        />
        <IconButton filled icon="add" label={`${title}: add item`} onPress={addsRow(add)} />
      </Inline>
    </Card>
  );
}
