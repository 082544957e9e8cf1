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
  const { orders = [], accounts = {} } = data.data ?? {};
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
  const ifChanged = <T,>(name: keyof typeof values, value: T) =>
    name in changed ? value : undefined;

  // Unbilled work stays with its item: a gang that leaves loses it, and so does one that is alone no more.
  const leftBehind = orders
    .filter(
      (one) =>
        'node' in changed &&
        one.rate_basis !== 'per_day' &&
        (one.id === order.id || (one.wbs_node_id === values.node && values.basis !== 'per_day')),
    )
    .map((one) => ({ name: gangLabel(one, orders), sum: accounts[one.id]?.suggested_bill ?? 0 }))
    .filter(({ sum }) => sum >= 1)
    .map(({ name, sum }) => `${name} ka ${money(sum)}`);

  const save = useAction(
    async () => {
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
      const plan = {
        wbsNodeId: ifChanged('node', values.node),
        plannedCrew: isGiven(crew) ? crew : undefined,
        plannedDays: ifChanged('days', num(values.days)),
      };
      // The plan first: it may be refused, and then nothing is saved.
      if (isGiven(plan)) await setSubcontractorPlan({ assignmentId: order.id, ...plan });
      if (isGiven(terms)) await updateWorkOrder({ assignmentId: order.id, ...terms });
    },
    {
      check: () => unreadableRate(values.rate),
      confirm: () =>
        leftBehind.length > 0 && {
          title: 'Pehle bill banaiye?',
          message: `${leftBehind.join(', ')} ka verified kaam abhi bill nahi hua. Work item badalne par wo hisaab se hat jayega.`,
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
          const options = workItems(nodes, order.wbs_node_id);
          const choice = {
            label: 'Work item (WBS) — isi ki verified qty se bill banega',
            options,
            ...field('node'),
          };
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

const isGiven = (changes: object) => Object.values(changes).some((value) => value !== undefined);

/** The nodes that have a quantity, and the linked one.  */
function workItems(nodes: WbsNode[], linked: string | null) {
  const counted = nodes.filter(({ id, total_qty }) => total_qty > 0 || id === linked);
  return toldApart(counted).map(({ id, name }) => ({ key: id, label: name }));
}
