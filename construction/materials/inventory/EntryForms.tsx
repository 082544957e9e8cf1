/*
 * Two forms for stock entries on a chosen date: material that arrived, and material used or
 * wasted. Each takes its fields, date and save action from `useStockEntry`, and turns a picked
 * label back into a material and unit. They differ in what they accept: the inward form takes new
 * names, while the consumption form is limited to known stocks.
 */
import { type Stocked, stockLabel } from '#/construction/materials/stockKey';
import { KINDS, useStockEntry } from '#/construction/materials/useStockEntry';
import {
  Card,
  CardTitle,
  Choice,
  Columns,
  DatePickerField,
  Field,
  NumberField,
  PrimaryButton,
  SearchableSelect,
  TextField,
  Txt,
} from '#/ui/kit';

// Closed, these forms keep what was typed.
type Props = { open: boolean; known: Stocked[]; onSaved: () => void };

/**
 * The select deals in label strings, and this map leads from a label back to its stock. If two
 * stocks had the same label, the later one would be found.
 */
const byLabel = (known: Stocked[]) => new Map(known.map((one) => [stockLabel(one), one]));

export function InwardForm({ open, known, onSaved }: Props) {
  const { values, field, set, day, save } = useStockEntry('in', {
    incomplete: ['Adhoora', 'Material ka naam aur aayi hui qty dono bharein.'],
    failed: 'Save nahi hua',
    done: 'Inward entry save ho gayi.',
    onSaved,
  });
  // Has to come after the hook. React needs the same hooks on every render, and the entry's state
  // stays with the mounted component while nothing is drawn.
  if (!open) return null;
  const materials = byLabel(known);
  const pick = (label: string) => {
    // Nothing is found for a name that was typed freely; the text itself then becomes the
    // material.
    const picked = materials.get(label);
    // `||` keeps the unit already typed when the stock has none. With “bag” in the field, picking
    // a stock in kg changes it to kg, while picking one without a unit, or a new name, leaves
    // “bag”.
    set({ material: picked?.material ?? label, unit: picked?.unit || values.unit });
  };
  return (
    <Card>
      <CardTitle>Material inward (site par aaya)</CardTitle>
      <Field label="Material">
        <SearchableSelect
          allowFreeEntry
          label="Material"
          placeholder="Cement OPC 53, Saria 12mm…"
          options={[...materials.keys()].sort()}
          value={values.material}
          onChange={pick}
        />
      </Field>
      <Columns>
        <NumberField label="Qty" placeholder="0" {...field('qty')} />
        <TextField
          label="Unit"
          placeholder="bag, cum, kg…"
          autoCapitalize="none"
          {...field('unit')}
        />
      </Columns>
      <TextField
        label="Source / invoice no (optional)"
        placeholder="Supplier ya bill number"
        {...field('source')}
      />
      <DatePickerField inline label="Date" {...day} />
      <PrimaryButton label="Inward save karein" action={save} />
    </Card>
  );
}

export function ConsumptionForm({ open, known, onSaved }: Props) {
  const { values, field, set, day, save } = useStockEntry('out', {
    incomplete: ['Adhoora', 'Material chunein aur lagi hui qty bharein.'],
    failed: 'Save nahi hua',
    done: 'Consumption save ho gayi.',
    onSaved,
  });
  // Below the hook for the same reason as in `InwardForm`.
  if (!open) return null;
  const materials = byLabel(known);
  const pick = (label: string) => {
    const picked = materials.get(label);
    // The unit is replaced even by an empty one. This form has no unit field, so a unit left from
    // the previous pick would be saved with the wrong material and couldn't be corrected. A label
    // that isn't known changes nothing.
    if (picked) set({ material: picked.material, unit: picked.unit ?? '' });
  };
  // With no known stock, a sentence stands in for the fields and the save button. Otherwise the
  // select's value is rebuilt with `stockLabel` from the chosen material and unit, because the
  // options are such labels and not bare names.
  return (
    <Card>
      <CardTitle>Consumption (kaam me laga / wastage)</CardTitle>
      {known.length === 0 ? (
        <Txt kind="muted">Pehle material inward kijiye — tabhi consumption log hogi.</Txt>
      ) : (
        <>
          <Field label="Material (inward list se)">
            <SearchableSelect
              label="Material"
              placeholder="Material chunein"
              options={[...materials.keys()].sort()}
              value={stockLabel(values)}
              onChange={pick}
            />
          </Field>
          <NumberField
            label={values.unit ? `Qty (${values.unit})` : 'Qty'}
            placeholder="0"
            {...field('qty')}
          />
          <Choice label="Kis tarah" options={KINDS} {...field('kind')} />
          <DatePickerField inline label="Date" {...day} />
          <PrimaryButton label="Consumption save karein" action={save} />
        </>
      )}
    </Card>
  );
}
