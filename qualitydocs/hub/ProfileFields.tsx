/*
 * Lays out the profile fields over a form owned by the caller; nothing is saved here. Project type
 * and currency are picked from lists that unfold below their fields, and both share the same two
 * helpers for opening and choosing. The only local state is which list is open.
 */
import { useState } from 'react';
import { CURRENCIES, currencySymbol, PROJECT_TYPES } from '#/qualitydocs/model/profile';
import {
  Choice,
  Columns,
  DatePickerField,
  Field,
  type Form,
  Inline,
  NumberField,
  Panel,
  PickerField,
  TextField,
} from '#/ui/kit';
import { LocationField } from './LocationField';
import type { Profile } from './profileForm';

// The mark keeps a symbol in Arabic letters before its code.
const currencyLabel = (code: string) => `\u200E${currencySymbol(code)} ${code}`;
/**
 * The key is the bare code, which is what the form stores; the symbol is for display only.
 */
const CURRENCY_OPTIONS = CURRENCIES.map(({ code }) => ({ key: code, label: currencyLabel(code) }));

/**
 * These must be names of `Profile` fields: `picks` uses them to read and write the form as well as
 * to tell the lists apart.
 */
type List = 'projectType' | 'currency';

/** The fields of a project's profile. In a new one, name and type go by their placeholders. */
export function ProfileFields({ form, isNew }: { form: Form<Profile>; isNew?: boolean }) {
  const { values, field } = form;
  // One value for both lists, so at most one is open.
  const [open, setOpen] = useState<List | null>(null);
  const opens = (list: List) => ({
    open: open === list,
    mark: open === list ? '▲' : '▼',
    // Pressing the open list closes it, and pressing the other switches over. With `projectType`
    // open, a press on the currency field sets `currency`, and the type's mark turns back to ▼.
    onPress: () => setOpen(open === list ? null : list),
  });
  const picks = (list: List) => ({
    value: values[list],
    // Writes the choice to the form first, then folds the list away, so no separate confirm is
    // needed.
    onChange: (choice: string) => {
      field(list).onChange(choice);
      setOpen(null);
    },
  });

  return (
    <>
      <TextField
        label={isNew ? undefined : 'PROJECT NAME'}
        placeholder={isNew ? 'Project name *' : 'Project name'}
        maxLength={200}
        {...field('name')}
      />
      <Field label={isNew ? undefined : 'PROJECT TYPE'}>
        <PickerField
          value={values.projectType}
          placeholder="Project type"
          {...opens('projectType')}
        />
      </Field>
      {open === 'projectType' && (
        <Panel>
          <Choice options={PROJECT_TYPES} {...picks('projectType')} />
        </Panel>
      )}
      <Field label="LOCATION">
        <LocationField {...field('geo')} />
      </Field>
      <Columns min={160}>
        <DatePickerField label="START DATE" placeholder="Date chunein" {...field('date')} />
        <DatePickerField
          label="COMPLETION"
          placeholder="Date chunein"
          {...field('completionDate')}
        />
      </Columns>
      <TextField label="CLIENT NAME" placeholder="Client / owner" {...field('client')} />
      <Field label="PROJECT COST">
        <Inline>
          <NumberField grow placeholder="Amount" {...field('amount')} />
          <PickerField
            label="Currency"
            value={currencyLabel(values.currency)}
            placeholder="Currency"
            style={{ width: '36%' }}
            {...opens('currency')}
          />
        </Inline>
      </Field>
      {open === 'currency' && (
        <Panel>
          <Choice options={CURRENCY_OPTIONS} {...picks('currency')} />
        </Panel>
      )}
    </>
  );
}
