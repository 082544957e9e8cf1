/*
 * Lists escalation events with their change of rate, quantity and extra cost, and adds up the ones
 * that are no longer pending. It holds no state: events and currency come from the caller, and the
 * button appears only if `onAdd` is given. With no events a placeholder stands in for both the
 * rows and the total.
 */
import type { EscalationEvent } from '#/construction/agreement/rates';
import { formatExtra, formatQty, formatRate } from '#/i18n/numbers';
import {
  Card,
  CardTitle,
  EmptyState,
  Fact,
  GhostButton,
  IconLine,
  Panel,
  Row,
  Rows,
  Stack,
  Txt,
} from '#/ui/kit';

/** What has been claimed beyond the agreement. `onAdd` is the builder's. */
export function Escalations(props: {
  events: EscalationEvent[];
  /**
   * Applies to the whole list, rows and total alike; no currency is read from the events.
   */
  currency: string;
  onAdd?: () => void;
}) {
  const { events, currency, onAdd } = props;
  const price = (rate: number) => formatRate(rate, currency);
  const extra = (amount: number) => formatExtra(amount, currency);
  // Billed events go on counting after their approval. With 4000 approved, 1500 billed and 900
  // pending the sum is 5500. A negative cost lowers it.
  const approved = events
    .filter(({ status }) => status !== 'pending')
    .reduce((sum, { delta_cost }) => sum + delta_cost, 0);
  return (
    <>
      <Card>
        <CardTitle>Escalation & deviation</CardTitle>
        <Txt kind="muted">
          Rate changes or new work beyond the agreement. Each is sent to the client to accept or
          reject, and counts only once approved.
        </Txt>
        {onAdd && <GhostButton label="+ Add escalation / new work" onPress={onAdd} />}
      </Card>
      {events.length === 0 ? (
        <EmptyState icon="trending_up" text="No escalations yet." />
      ) : (
        <Card>
          <Rows>
            {events.map((event) => (
              <Row
                key={event.id}
                title={event.label || event.material_key}
                meta={`${price(event.old_rate)} → ${price(event.new_rate)} × ${formatQty(event.qty)}`}
                end={
                  <Stack style={{ alignItems: 'flex-end', gap: 0 }}>
                    <Txt kind="strong" tone="warning">
                      {extra(event.delta_cost)}
                    </Txt>
                    <Standing status={event.status} />
                  </Stack>
                }
              />
            ))}
          </Rows>
          <Panel tone="warning">
            <Fact
              strong
              tone="warning"
              label="Approved escalation (client pays extra)"
              value={extra(approved)}
            />
          </Panel>
        </Card>
      )}
    </>
  );
}

function Standing({ status }: { status: string }) {
  // This is the same test as in the sum above, so a row with a green standing is one that is in
  // the total. Keep the two in step. Of the rest, whatever isn't 'approved' reads as billed.
  if (status !== 'pending')
    return (
      <Txt kind="small" tone="success">
        {status === 'approved' ? '✓ Approved' : 'Billed'}
      </Txt>
    );
  return <IconLine icon="hourglass_top" text="Pending client" />;
}
