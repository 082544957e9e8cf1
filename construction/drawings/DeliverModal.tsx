/*
 * Lets a consultant write or revise the spec of a request and deliver it. The fields start from
 * the request's snapshot, and the typed text is turned back into a spec on each render. If the
 * snapshot changes while the sheet is open, the form takes note during render and may show the
 * other spec in a notice. The snapshot last taken in is sent along as `seen`.
 */
import { useState } from 'react';
import { useAction } from '#/shell/data/useAction';
import { isSame } from '#/shell/storage/drafts';
import { FormSheet, Notice, TextField, Txt, useForm } from '#/ui/kit';
import { type DeliveredSpec, deliverSpec, type WorkSpecRequest } from './requests';

/**
 * Turns a spec into field text, the reverse of how `spec` is read below: items ['a', 'b'] become
 * "a\nb". Without a spec both fields are empty.
 */
const formOf = (spec: DeliveredSpec | null) => ({
  summary: spec?.summary ?? '',
  items: spec?.items.join('\n') ?? '',
});

/** The consultant's answer to a request. It opens with what was delivered before. */
export function DeliverModal(props: { request: WorkSpecRequest; onClose: () => void }) {
  const { request, onClose } = props;
  const { spec_snapshot: delivered } = request;
  const { values, field, follow } = useForm({ ...formOf(delivered), note: '' });
  // Blank lines and outer spaces are dropped, so "Cube test\n\n Slump " gives ['Cube test',
  // 'Slump'].
  const spec = {
    summary: values.summary.trim(),
    items: values.items
      .split('\n')
      .map((line) => line.trim())
      .filter(Boolean),
  };
  // The snapshot that the form has taken in so far, which can lag behind the props for one render.
  const [seen, setSeen] = useState(delivered);
  const [colleagues, setColleagues] = useState<DeliveredSpec | null>(null);
  // React allows setting state during render only under a condition that soon turns false;
  // `setSeen` does that here, and without it the component would render endlessly.
  if (!isSame(seen, delivered)) {
    setSeen(delivered);
    // `spec` still comes from the values before `follow`, so a snapshot equal to what is typed
    // raises no notice.
    setColleagues(isSame(spec, delivered) ? null : delivered);
    follow({ ...formOf(delivered), note: '' });
  }
  const deliver = useAction(
    () => deliverSpec(request.id, { spec, note: values.note.trim(), seen }),
    { failed: 'Could not deliver', after: onClose },
  );
  return (
    <FormSheet title="Deliver spec" saveLabel="Deliver" action={deliver} onClose={onClose}>
      {colleagues && (
        <Notice
          tone="warning"
          title="Delivered by somebody else meanwhile"
          text={[colleagues.summary, ...colleagues.items].filter(Boolean).join('\n')}
        />
      )}
      <Txt kind="muted">This is snapshotted onto the linked work item.</Txt>
      <TextField
        label="Spec summary"
        multiline
        placeholder="e.g. M25 design mix, 40mm clear cover, cure 14 days"
        {...field('summary')}
      />
      <TextField
        label="Checklist items (one per line)"
        multiline
        placeholder={'Cube test at 7 & 28 days\nSlump 100±25mm\nCover blocks @ 1m c/c'}
        style={{ minHeight: 128 }}
        {...field('items')}
      />
      <TextField
        label="Note to the team (optional)"
        placeholder="Covering message"
        {...field('note')}
      />
    </FormSheet>
  );
}
