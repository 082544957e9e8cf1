/*
 * Draws the fields of a draft, as an activity when it has a parent and as a stage otherwise, and
 * below them the money that the typed percent comes to. The fields read and write the one form
 * that is passed in, and the components here keep no state of their own. The links beside the
 * labels call back to the owner, which shows the lists and formulas.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { type CatalogKind, categoryLabel } from '#/construction/plan/catalog/catalog';
import { OnFloor } from '#/construction/plan/lines';
import { Alert } from '#/platform/alert';
import {
  Choice,
  Columns,
  type Form,
  Inline,
  NumberField,
  SearchableSelect,
  TextButton,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { MaterialPicker } from './MaterialPicker';
import { baseOf, type NodeDraft, typedNumber } from './nodeDraft';
import type { Plan } from './usePlan';

/**
 * Offered for activities only: a stage has no unit field here and keeps the unit that its draft
 * came with.
 */
const UNITS = ['nos', 'sqm', 'cum', 'rmt', 'sqft', 'room', 'lot'];

type Props = {
  plan: Plan;
  form: Form<NodeDraft>;
  onList: (kind: CatalogKind) => void;
  onFormulas: () => void;
};

export function NodeForm(props: Props) {
  const { plan, form } = props;
  const pct = typedNumber(form.values.pct);
  // The sum needs a base and a percent above 0. With a base of 200000 and 12.5 typed it shows
  // 25000 and then the base, while an empty percent counts as 0 and shows nothing.
  const base = baseOf(form.values, plan);
  return (
    <>
      {form.values.parentId ? <ActivityFields {...props} /> : <StageFields {...props} />}
      {base.amount > 0 && pct > 0 ? (
        <Txt kind="strong" tone="primary">
          {`= ${plan.money((base.amount * pct) / 100)}  ·  ${base.label} ${plan.money(base.amount)}`}
        </Txt>
      ) : null}
    </>
  );
}

function StageFields({ plan, form: { values, field }, onList }: Props) {
  // A floor's label serves as its key, because the draft holds the floor by its label. The cost is
  // there for reading only, and is left out when it is 0.
  const floors = plan.floors.map(({ label, cost }) => ({
    key: label,
    label: cost > 0 ? `${label} · ${plan.money(cost)}` : label,
  }));
  // Free entry allows a stage name that is not in the catalog. The floor choice appears only when
  // the plan has floors, and the label of the percent names the chosen floor, or the project
  // without one.
  return (
    <>
      <Managed label="Work Stage" onPress={() => onList('stage')}>
        <SearchableSelect
          inline
          allowFreeEntry
          label="Work Stage"
          placeholder="Select / search work stage"
          options={plan.catalog.stages.map(({ name }) => name)}
          {...field('name')}
        />
      </Managed>
      {floors.length > 0 ? (
        <Choice label="Floor" options={floors} {...field('floorLabel')} />
      ) : null}
      <NumberField
        label={`% of ${values.floorLabel || 'project'} cost`}
        unit="%"
        {...field('pct')}
      />
    </>
  );
}

function ActivityFields({ plan, form, onList, onFormulas }: Props) {
  const { values, field, set } = form;
  const { catalog } = plan;
  // The select hands back a label, but the draft holds the category's key. A label that is not
  // found clears the category. The linked work is cleared in the same step, since it was picked
  // from the former category's choices.
  const chooseCategory = (label: string) =>
    set({
      category: catalog.categories.find((one) => one.label === label)?.key ?? '',
      workKey: '',
    });
  // Formulas belong to a category, so without one the link asks for it instead of opening the
  // manager.
  const manageFormulas = () =>
    values.category
      ? onFormulas()
      : Alert.alert(
          'Select a category',
          'Pehle work category chuno, phir uske formulas manage karo.',
        );
  // The floor is shown but cannot be changed here, as it belongs to the stage. The hint under the
  // quantity stays until a number above 0 is typed, and the rate is asked for only when the terms
  // count cost by item.
  return (
    <>
      <Managed label="Work Activity" onPress={() => onList('activity')}>
        <SearchableSelect
          inline
          allowFreeEntry
          label="Work Activity"
          placeholder="Select / search work activity"
          options={catalog.activities.map(({ name }) => name)}
          {...field('name')}
        />
      </Managed>
      <Managed label="Work category" onPress={() => onList('category')}>
        <SearchableSelect
          inline
          label="Work category"
          placeholder="Select work category"
          options={catalog.categories.map(({ label }) => label)}
          value={categoryLabel(catalog, values.category)}
          onChange={chooseCategory}
        />
      </Managed>
      {plan.floors.length > 0 ? (
        <OnFloor text={`${values.floorLabel || '—'} (inherited from its work stage)`} />
      ) : null}
      <Columns>
        <NumberField label="% of stage cost" unit="%" {...field('pct')} />
        <NumberField label="Qty" unit={values.unit} {...field('qty')} />
      </Columns>
      {typedNumber(values.qty) > 0 ? null : (
        <Txt kind="muted">Qty ke bina is kaam ki entry aur kamai nahi hogi.</Txt>
      )}
      {plan.terms?.cost_method === 'item' ? (
        <NumberField
          label={`Rate (${plan.currency}/${values.unit || 'unit'}) — item-wise bill isi se banega`}
          {...field('rate')}
        />
      ) : null}
      <Choice options={UNITS} {...field('unit')} />
      <Managed label="Material auto-calc" link="Manage" icon="tune" onPress={manageFormulas}>
        {values.category ? (
          <MaterialPicker plan={plan} form={form} />
        ) : (
          <Txt kind="muted">Upar work category chuno — uske material formulas yahan dikhenge.</Txt>
        )}
      </Managed>
    </>
  );
}

/** A picker under its label, beside which stands the way to its list. */
function Managed(props: {
  label: string;
  link?: string;
  icon?: string;
  onPress: () => void;
  children: ReactNode;
}) {
  // The defaults suit the catalog lists, while the row for materials passes its own link and icon.
  const { label, link = 'Manage list', icon = 'edit', onPress, children } = props;
  return (
    <View>
      <Inline between style={{ marginEnd: -spacing.sm, marginTop: -spacing.sm }}>
        <Txt kind="label">{label}</Txt>
        <TextButton icon={icon} label={link} onPress={onPress} />
      </Inline>
      {children}
    </View>
  );
}
