/*
 * Edits the conditions as a list of plain strings. They have no ids, so a change, a removal and
 * the shown number all go by place, and each one hands edit a whole new array.
 */
import { Card, GhostButton, IconButton, Inline, TextField, Txt } from '#/ui/kit';
import type { Edit } from './useAutosaved';

/**
 * Removing place 1 from ['a', 'b', 'c'] leaves 'c' in the field that showed 'b'. That works
 * because the text comes from value.
 */
export function Conditions({ terms, edit }: { terms: string[]; edit: Edit }) {
  return (
    <Card>
      {terms.map((term, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: conditions are known by their place
        <Inline key={place}>
          <Txt kind="label" style={{ minWidth: 16 }}>{`${place + 1}.`}</Txt>
          <TextField
            grow
            grows
            placeholder="Condition…"
            value={term}
            onChange={(text) => edit({ terms: terms.map((old, i) => (i === place ? text : old)) })}
          />
          <IconButton
            icon="close"
            tone="error"
            label={`Remove condition ${place + 1}`}
            onPress={() => edit({ terms: terms.filter((_, i) => i !== place) })}
          />
        </Inline>
      ))}
      <GhostButton label="＋ Add condition" onPress={() => edit({ terms: [...terms, ''] })} />
    </Card>
  );
}
