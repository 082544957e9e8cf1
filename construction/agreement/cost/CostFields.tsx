import { View } from 'react-native';
import { METHOD_LABEL } from '#/construction/agreement/terms';
import type { Unsaved } from '#/construction/agreement/useUnsaved';
import { formatCurrency } from '#/i18n/numbers';
import {
  type Bound,
  Card,
  Choice,
  Columns,
  DatePickerField,
  Dropdown,
  Fact,
  Field,
  NumberField,
  optionsOf,
  Panel,
  Stack,
  TextField,
  Txt,
} from '#/ui/kit';
import { Floors, Works } from './CostLines';
import { agreementOfForm, type CostForm, CURRENCIES } from './costForm';

const SCOPE = 'Scope / terms (optional)';
const METHODS = optionsOf(METHOD_LABEL, (method) => METHOD_LABEL[method]);

export function CostFields({ cost, locked }: { cost: Unsaved<CostForm>; locked: boolean }) {
  const form = cost.value;
  const money = (amount: number) => formatCurrency(amount, form.currency);
  const field = <Name extends keyof CostForm>(name: Name): Bound<CostForm[Name]> => ({
    value: form[name],
    // A keyboard still reaches what takes no touches.
    onChange: (value) => locked || cost.change((now) => ({ ...now, [name]: value })),
  });
  return (
    <View aria-disabled={locked} style={locked && { opacity: 0.55, pointerEvents: 'none' }}>
      <Stack gap="sm">
        <Card>
          <Choice options={METHODS} {...field('method')} />
          <Dropdown label="Currency" options={CURRENCIES} {...field('currency')} />
          {form.method === 'lumpsum' && (
            <NumberField label="Total project cost" placeholder="0" {...field('lumpsum')} />
          )}
        </Card>
        {form.method === 'slab' && <Floors money={money} {...field('floors')} />}
        {form.method === 'item' && <Works money={money} {...field('works')} />}
        <Card>
          <Columns min={150}>
            <DatePickerField
              label="Start date"
              placeholder="YYYY-MM-DD"
              {...field('timelineStart')}
            />
            <NumberField
              label="Timeline (months)"
              placeholder="e.g. 12"
              {...field('timelineMonths')}
            />
          </Columns>
          {/* A box that takes no touches could not be scrolled to the end of a long scope. */}
          {locked && form.scope ? (
            <Field label={SCOPE}>
              <Txt>{form.scope}</Txt>
            </Field>
          ) : (
            <TextField
              multiline
              label={SCOPE}
              placeholder="Scope, exclusions, escalation clause…"
              {...field('scope')}
            />
          )}
          <Panel tone="primary">
            <Fact strong label="Project cost" value={money(agreementOfForm(form).total_cost)} />
          </Panel>
        </Card>
      </Stack>
    </View>
  );
}
