/*
 * Draws the editable form of a project's cost. The chosen method decides whether a lump sum, a
 * list of floors or a list of works is shown, while currency, timeline and scope belong to each
 * method. The total at the bottom is worked out from the form by `agreementOfForm` on each render,
 * so it follows the typing before anything is saved.
 */
import { METHOD_LABEL } from '#/construction/agreement/terms';
import { formatCurrency } from '#/i18n/numbers';
import {
  type Bound,
  Card,
  Choice,
  Columns,
  DatePickerField,
  Dropdown,
  Fact,
  NumberField,
  optionsOf,
  Panel,
  TextField,
} from '#/ui/kit';
import { Floors, Works } from './CostLines';
import { agreementOfForm, type Cost, type CostForm, CURRENCIES } from './costForm';

const METHODS = optionsOf(METHOD_LABEL, (method) => METHOD_LABEL[method]);

export function CostFields({ cost }: { cost: Cost }) {
  const form = cost.value;
  const money = (amount: number) => formatCurrency(amount, form.currency);
  // Binds one key of the form to a control. The change is given as a function of the current form,
  // because adding a line changes two keys in one press: `floors` and then `nextFloor`. If the
  // second change spread the `form` of this render instead, it would bring back the old `floors`
  // and lose the new line.
  const field = <Name extends keyof CostForm>(name: Name): Bound<CostForm[Name]> => ({
    value: form[name],
    onChange: (value) => cost.change((now) => ({ ...now, [name]: value })),
  });
  return (
    <>
      <Card>
        <Choice options={METHODS} {...field('method')} />
        <Dropdown label="Currency" options={CURRENCIES} {...field('currency')} />
        {form.method === 'lumpsum' && (
          <NumberField label="Total project cost" placeholder="0" {...field('lumpsum')} />
        )}
      </Card>
      {form.method === 'slab' && (
        <Floors money={money} next={field('nextFloor')} {...field('floors')} />
      )}
      {form.method === 'item' && (
        <Works money={money} next={field('nextWork')} {...field('works')} />
      )}
      <Card>
        <Columns min={150}>
          <DatePickerField label="Start date" {...field('timelineStart')} />
          <NumberField
            label="Timeline (months)"
            placeholder="e.g. 12"
            {...field('timelineMonths')}
          />
        </Columns>
        <TextField
          multiline
          label="Scope / terms (optional)"
          placeholder="Scope, exclusions, escalation clause…"
          {...field('scope')}
        />
        <Panel tone="primary">
          <Fact strong label="Project cost" value={money(agreementOfForm(form).total_cost)} />
        </Panel>
      </Card>
    </>
  );
}
