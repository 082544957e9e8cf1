/*
 * Shows one quotation of the list, with its status and total, and offers what can be done with it.
 * The card holds only the summary entry, so sharing, duplicating and deleting go to the store by
 * id. Conversion is different: it belongs to the parent, which passes in the handler and whether
 * this quotation is being converted.
 */
import { router } from 'expo-router';
import { exportQuotationPdf } from '#/construction/quotations/document/document';
import { type QuotationMeta, rupees, STATUS_LABEL } from '#/construction/quotations/quotation';
import { deleteQuotation, duplicateQuotation, getQuotation } from '#/construction/quotations/store';
import { reasonOf } from '#/construction/quotations/wording';
import { useAction } from '#/shell/data/useAction';
import {
  Card,
  Inline,
  Links,
  Stack,
  StatusBadge,
  type StatusTable,
  TextButton,
  Txt,
} from '#/ui/kit';

/**
 * Labels come from STATUS_LABEL, so the badge and the editor's status choice use the same words;
 * only the tone is decided here.
 */
const STATUSES: StatusTable = {
  draft: [STATUS_LABEL.draft, 'neutral'],
  sent: [STATUS_LABEL.sent, 'primary'],
  accepted: [STATUS_LABEL.accepted, 'success'],
  rejected: [STATUS_LABEL.rejected, 'error'],
};

const open = (id: string) => router.push({ pathname: '/quotation/edit', params: { id } });

export function QuotationCard(props: {
  entry: QuotationMeta;
  converting: boolean;
  onConvert: () => void;
}) {
  const { id, number, status, clientName, title, templateName, grandTotal } = props.entry;
  // Nothing stored changes by sharing, hence no reload afterwards.
  const share = useAction(
    async () => {
      // The entry lacks the items and terms that the PDF prints, so the full quotation is read
      // when the button is pressed. If it is gone by then, nothing is shared.
      const quotation = await getQuotation(id);
      if (quotation) await exportQuotationPdf(quotation);
    },
    { failed: 'Could not share', explain: reasonOf, reloads: false },
  );
  const onDuplicate = useAction(() => duplicateQuotation(id), {
    failed: 'Could not duplicate',
    explain: reasonOf,
    // Opens the copy and not the original, so the next edits go to the new quotation. If no copy
    // was made, the list stays.
    after: (copy) => copy && open(copy.id),
  });
  const remove = useAction(() => deleteQuotation(id), {
    confirm: {
      title: 'Delete quotation',
      message: `Delete ${number} for "${clientName || 'client'}"?`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Could not delete',
    explain: reasonOf,
  });
  return (
    <Card onPress={() => open(id)}>
      <Stack gap="xs">
        <Inline between>
          <Txt kind="label" tone="primary">
            {number}
          </Txt>
          <StatusBadge status={status} table={STATUSES} />
        </Inline>
        <Txt kind="strong">{clientName || 'Unnamed client'}</Txt>
        <Txt kind="muted">{`${title || templateName} · ${rupees(grandTotal)}`}</Txt>
      </Stack>
      <Links>
        <TextButton
          label={props.converting ? 'Converting…' : '→ Project'}
          onPress={props.onConvert}
        />
        <TextButton label="Share PDF" action={share} />
        <TextButton label="Duplicate" action={onDuplicate} />
        <TextButton label="Delete" tone="error" action={remove} />
      </Links>
    </Card>
  );
}
