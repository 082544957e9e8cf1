/*
 * Edits the agreement on a work order: its scope, rate and basis, and the planned item, crew and
 * days. The form starts from the order and remembers which fields were changed, and the save sends
 * those alone, split into a plan request and a terms request. Before that it works out from the
 * accounts which gangs would lose verified work that is not billed yet, and asks the user to
 * confirm. The order of the two requests depends on whether the kind of wage changes.
 */
import { toldApart } from '#/construction/plan/stages';
import { type WbsNode, wbsOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { num, typedAmount } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Choice,
  Columns,
  Dropdown,
  Field,
  FormSheet,
  Loaded,
  Notice,
  NumberField,
  Spinner,
  TextField,
  useForm,
} from '#/ui/kit';
import { subAccountsOf } from './account';
import { gangLabel } from './gangs';
import { unreadableRate } from './pieces';
import { labourErr } from './wording';
import {
  basisLabel,
  RATE_BASES,
  setSubcontractorPlan,
  updateWorkOrder,
  type WorkOrder,
  workOrdersOf,
} from './workOrders';

const BASES = RATE_BASES.map((key) => ({ key, label: basisLabel(key) }));

// A house has dozens of work items: as chips they would bury the crew and the days.
const MOST_CHIPS = 8;

/** Sends only what the user changes: a colleague may have changed the rest since it opened. */
export function PlanModal({ order, onClose }: { order: WorkOrder; onClose: () => void }) {
  const { id, money, sign } = useProject();
  // No work item can be chosen before the accounts tell what that takes away.
  const data = useData({
    nodes: wbsOf(id),
    orders: workOrdersOf(id),
    accounts: subAccountsOf(id),
  });
  // Empty until the query has answered, so the sums below can be worked out on the first render
  // too.
  const { orders = [], accounts = {} } = data.data ?? {};
  // A missing or zero crew number or number of days starts as an empty field. A rate of 0 shows as
  // "0", since ?? replaces just null and undefined.
  const { values, changed, field } = useForm({
    scope: order.scope_of_work ?? '',
    rate: String(order.rate ?? ''),
    basis: order.rate_basis,
    node: order.wbs_node_id,
    mason: String(order.planned_crew?.mason || ''),
    maleHelper: String(order.planned_crew?.maleHelper || ''),
    femaleHelper: String(order.planned_crew?.femaleHelper || ''),
    days: String(order.planned_days || ''),
  });
  // Goes by the field's name being in `changed`, not by its value. A field emptied on purpose is
  // therefore sent, while an untouched one is undefined and left out.
  const ifChanged = <T,>(name: keyof typeof values, value: T) =>
    name in changed ? value : undefined;

  // True when the order moves between daily wage and measured work, in either direction. A change
  // from one measured basis to another is not such a move, nor is the first basis given to an
  // order that had none.
  const otherWages =
    order.rate_basis !== null && isDaily(order.rate_basis) !== isDaily(values.basis);
  // Unbilled work stays with its item, and man-days with their wage: a gang that leaves them loses
  // them, and one that is alone on its item no more loses its work there.
  const leftBehind = orders
    .filter(({ id: gang, rate_basis, wbs_node_id }) => {
      // Two kinds of gang are listed: this one when its wage kind changes, and those paid by
      // measure that the item change touches. If this gang joins an item where another has 5000
      // unbilled, that gang is named with 5000. A daily-wage gang is not listed for a change of
      // item, as its man-days do not hang on one. Sums under 1 are dropped.
      const own = gang === order.id;
      const atItem = 'node' in changed && (own || wbs_node_id === values.node);
      return (own && otherWages) || (atItem && !isDaily(rate_basis));
    })
    .map((one) => ({ name: gangLabel(one, orders), sum: accounts[one.id]?.suggested_bill ?? 0 }))
    .filter(({ sum }) => sum >= 1)
    .map(({ name, sum }) => `${name} ka ${money(sum)}`);

  const save = useAction(
    async () => {
      // An emptied rate is sent as 0, because undefined would mean that it was not touched.
      const terms = {
        scope: ifChanged('scope', values.scope.trim()),
        rate: ifChanged('rate', typedAmount(values.rate) ?? 0),
        basis: ifChanged('basis', values.basis),
      };
      const crew = {
        mason: ifChanged('mason', num(values.mason)),
        maleHelper: ifChanged('maleHelper', num(values.maleHelper)),
        femaleHelper: ifChanged('femaleHelper', num(values.femaleHelper)),
      };
      // The crew is sent as undefined when none of its three numbers changed. An object of
      // undefined numbers would itself count as a value, and a plan request would go out for
      // nothing.
      const plan = {
        wbsNodeId: ifChanged('node', values.node),
        plannedCrew: isGiven(crew) ? crew : undefined,
        plannedDays: ifChanged('days', num(values.days)),
      };
      // Functions, not started requests, so the loop can choose the order and wait for each. If
      // the first throws, the second is not sent. A group without changes gives false and sends
      // nothing. By default the plan goes first; when the wage kind changes, the terms do.
      const saves = [
        () => isGiven(plan) && setSubcontractorPlan({ assignmentId: order.id, ...plan }),
        () => isGiven(terms) && updateWorkOrder({ assignmentId: order.id, ...terms }),
      ];
      // First what may be refused: then nothing is saved.
      for (const send of otherWages ? saves.reverse() : saves) await send();
    },
    {
      check: () => unreadableRate(values.rate),
      // Asks only if some gang would leave unbilled work behind. The message lists each with its
      // sum, so the user can go back and bill it first.
      confirm: () =>
        leftBehind.length > 0 && {
          title: 'Pehle bill banaiye?',
          message: `${leftBehind.join(', ')} ka verified kaam abhi bill nahi hua. Ye badalne par wo hisaab se hat jayega.`,
          label: 'Phir bhi badlein',
        },
      failed: 'Could not save',
      explain: labourErr,
      after: onClose,
    },
  );

  return (
    <FormSheet title="Terms & plan (digital agreement)" action={save} onClose={onClose}>
      <TextField
        label="Scope of work"
        placeholder="e.g. GF+1 full brickwork + plaster"
        {...field('scope')}
      />
      <NumberField label={`Agreed rate (${sign})`} placeholder="0" {...field('rate')} />
      <Choice label="Rate basis" options={BASES} {...field('basis')} />
      <Loaded query={data} loading={<Spinner />}>
        {({ nodes }) => {
          // Takes the item saved on the order, not the one now chosen, so the saved item stays on
          // offer after another is picked.
          const options = workItems(nodes, order.wbs_node_id);
          const choice = {
            label: 'Work item (WBS) — isi ki verified qty se bill banega',
            options,
            ...field('node'),
          };
          // Up to 8 items appear as chips; from 9 on they go into a dropdown. Both take the same
          // props, so the choice itself works alike.
          return options.length > MOST_CHIPS ? (
            <Dropdown {...choice} placeholder="Kaam chunein" />
          ) : (
            <Choice
              {...choice}
              hint={options.length === 0 ? 'Plan me abhi qty wala koi kaam nahi hai.' : undefined}
            />
          );
        }}
      </Loaded>
      <Field label="Promised crew / day (isse kam aaya to alert)">
        <Columns>
          <NumberField label="Mason" placeholder="0" whole {...field('mason')} />
          <NumberField label="M.Helper" placeholder="0" whole {...field('maleHelper')} />
          <NumberField label="F.Helper" placeholder="0" whole {...field('femaleHelper')} />
        </Columns>
      </Field>
      <NumberField label="Planned days to finish" placeholder="Days" {...field('days')} />
      <Notice text="Terms ya plan badalne par sub ko dobara Accept karna hoga — dono ki sahmati hi agreement hai." />
    </FormSheet>
  );
}

/** Man-days and measured work are two accounts. */
const isDaily = (basis: string | null) => basis === 'per_day';

/**
 * Looks at the values and not the keys, because ifChanged leaves the keys in place with undefined.
 * Zero, an empty string and null count as given, so clearing a field is still a change.
 */
const isGiven = (changes: object) => Object.values(changes).some((value) => value !== undefined);

/** The nodes that have a quantity, and the linked one.  */
function workItems(nodes: WbsNode[], linked: string | null) {
  // An item without a quantity gives nothing to measure a bill by. The linked one stays even at 0,
  // or the current choice would be missing from the list.
  const counted = nodes.filter(({ id, total_qty }) => total_qty > 0 || id === linked);
  // Names are told apart after filtering, so just the items on offer are compared with each other.
  return toldApart(counted).map(({ id, name }) => ({ key: id, label: name }));
}
