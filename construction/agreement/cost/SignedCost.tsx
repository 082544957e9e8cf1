/*
 * Lays out a cost form as plain text: the lines of its method, if it has any, then the facts and
 * the total. `Floors` and `Works` get no `onChange` and no `next` here, which leaves out their
 * buttons and fields. The total comes from `agreementOfForm`, as in the editor, so both show the
 * same figure for the same form.
 */
import { METHOD_LABEL } from '#/construction/agreement/terms';
import { prettyDate } from '#/i18n/days';
import { formatCurrency, num } from '#/i18n/numbers';
import { counted } from '#/i18n/words';
import { Card, Fact, Field, Panel, Txt } from '#/ui/kit';
import { Floors, Works } from './CostLines';
import { agreementOfForm, type CostForm } from './costForm';

/** What both sides agreed to, for reading: the form's words without its fields. */
export function SignedCost({ form }: { form: CostForm }) {
  // The months are text: an empty entry is passed on as it is, and "12" becomes a number before it
  // is worded. An empty scope drops its field altogether.
  const { method, currency, floors, works, scope, timelineStart, timelineMonths } = form;
  const money = (amount: number) => formatCurrency(amount, currency);
  return (
    <>
      {method === 'slab' && <Floors money={money} value={floors} />}
      {method === 'item' && <Works money={money} value={works} />}
      <Card>
        <Fact label="Method" value={METHOD_LABEL[method]} />
        <Fact label="Currency" value={currency} />
        <Fact label="Start date" value={prettyDate(timelineStart)} />
        <Fact label="Timeline" value={timelineMonths && counted(num(timelineMonths), 'month')} />
        {scope ? (
          <Field label="Scope / terms">
            <Txt>{scope}</Txt>
          </Field>
        ) : null}
        <Panel tone="primary">
          <Fact strong label="Project cost" value={money(agreementOfForm(form).total_cost)} />
        </Panel>
      </Card>
    </>
  );
}
