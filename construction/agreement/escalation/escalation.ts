import { createProposal } from '#/construction/agreement/proposals';
import {
  addEscalation,
  type LockedMaterialRate,
  listEscalations,
} from '#/construction/agreement/rates';
import { num } from '#/i18n/numbers';

/** What is typed for a changed rate of a fixed material, or for new work. */
export const NO_ENTRIES = {
  isNew: false,
  materialKey: '',
  name: '',
  unit: 'nos',
  oldRate: '',
  newRate: '',
  qty: '',
  spec: '',
};

type Escalation = ReturnType<typeof escalationOf>;

export function escalationOf(
  entries: typeof NO_ENTRIES,
  rates: Pick<LockedMaterialRate, 'material_key' | 'label' | 'unit' | 'locked_rate'>[],
) {
  const { isNew, materialKey } = entries;
  const name = entries.name.trim();
  const fixed = rates.find((rate) => rate.material_key === materialKey);
  const subject = isNew
    ? {
        materialKey: name.toLowerCase().replace(/\s+/g, '_'),
        label: name,
        unit: entries.unit,
        oldRate: num(entries.oldRate),
      }
    : {
        materialKey,
        label: fixed ? fixed.label || materialKey : '',
        unit: fixed?.unit ?? '',
        oldRate: fixed?.locked_rate ?? 0,
      };
  const [newRate, qty] = [num(entries.newRate), num(entries.qty)];
  const delta = (newRate - subject.oldRate) * qty;
  return { ...subject, newRate, qty, delta, spec: entries.spec.trim(), isNew };
}

/**
 * Gives the function that records an escalation and sends it to the client. It remembers a try that
 * failed: if only its answer was lost, the next try must not claim the money again.
 */
export function escalationSender() {
  let unanswered: { eventId: string; sent: string } | undefined;

  return async (projectId: string, escalation: Escalation, currency: string): Promise<void> => {
    const { label, oldRate, newRate, qty, unit, delta, spec, isNew } = escalation;
    const sent = JSON.stringify(escalation);
    const events = unanswered?.sent === sent ? await listEscalations(projectId) : [];
    if (!events.some(({ id, proposal_id }) => id === unanswered?.eventId && proposal_id)) {
      const eventId = await addEscalation({ projectId, ...escalation });
      unanswered = { eventId, sent };
      await createProposal({
        projectId,
        kind: 'escalation',
        title: `${isNew ? 'New work' : 'Rate change'} · ${label}`,
        amount: delta,
        payload: {
          event_ids: [eventId],
          label,
          old_rate: oldRate,
          new_rate: newRate,
          qty,
          unit,
          delta,
          spec,
          is_new_work: isNew,
          rate: newRate,
          amount: delta,
          currency,
        },
      });
    }
    unanswered = undefined;
  };
}
