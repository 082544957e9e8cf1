/*
 * Shows the builder a project's profit and loss, where the money went, and the single ledger
 * entries. Summary and entries are loaded side by side, and the summary is not added up from the
 * rows, so a list loaded only in part does not change the totals. Entries marked as editable can
 * be deleted with a long press.
 */
import { useState } from 'react';
import { AddModal } from '#/construction/ledger/AddModal';
import {
  deleteLedgerEntry,
  type LedgerEntry,
  ledgerOf,
  type PlSummary,
  plSummaryOf,
} from '#/construction/ledger/ledger';
import { ProfitAndLoss } from '#/construction/ledger/ProfitAndLoss';
import { Only } from '#/construction/Only';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Bar,
  Card,
  CardTitle,
  Fact,
  ListScreen,
  PrimaryButton,
  Row,
  SectionTitle,
  ShowMore,
  Stack,
  Txt,
} from '#/ui/kit';

/**
 * A source not listed here is shown under its raw name, so a new one needs no change to work.
 */
const SOURCES: Record<string, string> = {
  manual: 'Manual',
  milestone: 'Client',
  salary: 'Staff',
  supplier: 'Supplier',
  subcontractor: 'Sub',
};

export default function LedgerScreen() {
  const { id, has } = useProject();
  const builder = has('builder');
  // For others both are false, so nothing is asked for, and the list below falls back to no rows.
  const data = useData({ summary: builder && plSummaryOf(id), entries: builder && ledgerOf(id) });
  const [adding, setAdding] = useState(false);
  return (
    <Only when={builder} text="The project ledger is visible to the builder only.">
      <ListScreen
        data={data}
        header={({ summary }) => (
          <>
            {summary && <Summary summary={summary} />}
            <PrimaryButton icon="add" label="Add manual entry" onPress={() => setAdding(true)} />
            <SectionTitle title="Ledger" />
          </>
        )}
        rows={({ entries }) => entries?.rows ?? []}
        footer={({ entries }) => <ShowMore of={entries} />}
        row={(entry) => <Entry entry={entry} />}
        divided
        empty="No entries yet. Paid client milestones, supplier payments and sub-contractor bills appear here automatically."
      >
        {adding && <AddModal projectId={id} onClose={() => setAdding(false)} />}
      </ListScreen>
    </Only>
  );
}

function Summary({ summary }: { summary: PlSummary }) {
  const { money } = useProject();
  // One pair for each head of expense. With no heads the whole card is left out.
  const heads = Object.entries(summary.by_head);
  // Each bar is measured against the total expense: a head of 200 in an expense of 800 is passed
  // as 200 of 800.
  return (
    <>
      <Card>
        <ProfitAndLoss summary={summary} money={money} />
      </Card>
      {heads.length > 0 && (
        <Card>
          <CardTitle>Where the money went</CardTitle>
          {heads.map(([head, amount]) => (
            <Stack key={head} gap="xs">
              <Fact label={head} value={money(amount)} />
              <Bar label={head} value={amount} of={summary.expense} tone="error" />
            </Stack>
          ))}
        </Card>
      )}
    </>
  );
}

function Entry({ entry }: { entry: LedgerEntry }) {
  const { money } = useProject();
  const { label, head, source, editable } = entry;
  const amount = money(entry.amount);
  // Anything other than revenue is treated as an expense, which sets the icon, the tone, the sign
  // and the fallback title.
  const revenue = entry.direction === 'revenue';
  const tone = revenue ? 'success' : 'error';
  // The question names the entry by its label, or else its head, with the amount, since a long
  // press can easily hit the wrong row.
  const remove = useAction(() => deleteLedgerEntry(entry.id), {
    confirm: {
      title: 'Delete entry?',
      message: joined(label || head, amount),
      label: 'Delete',
      danger: true,
    },
    failed: 'Failed',
  });
  // The head is the title when there is no label, and then it is not repeated below. With the
  // label "Cement" and the head "Material" both are shown, and with two equal texts only one.
  return (
    <Row
      icon={revenue ? 'arrow_downward' : 'arrow_upward'}
      tone={tone}
      title={label || head || (revenue ? 'Revenue' : 'Expense')}
      oneLine
      meta={[
        prettyDate(entry.entry_date),
        label && head !== label && head,
        SOURCES[source] ?? source,
        editable && 'long-press to delete',
      ]}
      end={<Txt kind="strong" tone={tone}>{`${revenue ? '+' : '−'}${amount}`}</Txt>}
      onLongPress={editable ? () => remove.run() : undefined}
    />
  );
}
