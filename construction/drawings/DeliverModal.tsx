import { useAction } from '#/shell/data/useAction';
import { FormSheet, TextField, Txt, useForm } from '#/ui/kit';
import { respondWorkSpec, type WorkSpecRequest } from './requests';

/** The consultant's answer to a request. It opens with what was delivered before. */
export function DeliverModal({
  request,
  onClose,
}: {
  request: WorkSpecRequest;
  onClose: () => void;
}) {
  const { values, field } = useForm({
    summary: request.spec_snapshot?.summary ?? '',
    items: request.spec_snapshot?.items.join('\n') ?? '',
    note: '',
  });
  const deliver = useAction(
    () =>
      respondWorkSpec(request.id, 'delivered', {
        note: values.note.trim(),
        spec: {
          summary: values.summary.trim(),
          items: values.items
            .split('\n')
            .map((line) => line.trim())
            .filter(Boolean),
        },
      }),
    { failed: 'Could not deliver', after: onClose },
  );
  return (
    <FormSheet title="Deliver spec" saveLabel="Deliver" action={deliver} onClose={onClose}>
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
