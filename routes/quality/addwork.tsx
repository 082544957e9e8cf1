/*
 * Adds a work to one floor of a project from a name, quantities, a unit and a chosen checklist
 * template. The project and floor ids come from the open project; the form and the template are
 * turned into a work, appended to that floor's works, and the screen then gives way to the new
 * work's page.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { num } from '#/i18n/numbers';
import { patchWorks } from '#/qualitydocs/older/edits';
import { newWork } from '#/qualitydocs/older/model';
import {
  changeProject,
  NOT_FOUND,
  NOT_SAVED,
  useOpenProject,
} from '#/qualitydocs/older/openProject';
import { PickRow } from '#/qualitydocs/templates/PickRow';
import type { ChecklistTemplate } from '#/qualitydocs/templates/template';
import { useTemplates } from '#/qualitydocs/templates/useTemplates';
import { useAction } from '#/shell/data/useAction';
import {
  Card,
  Columns,
  Field,
  NumberField,
  PrimaryButton,
  Screen,
  TextButton,
  TextField,
  useForm,
} from '#/ui/kit';

export default function QualityAddWork() {
  const { place, floor } = useOpenProject();
  const templates = useTemplates();
  const [template, setTemplate] = useState<ChecklistTemplate>();
  const { values, field, set } = useForm({ name: '', total: '', executed: '', unit: 'nos' });
  const name = values.name.trim();

  // A picked template lends its title to a blank name. A name already there stays, even one filled
  // in by an earlier pick: choosing "Footing" and then "Slab" keeps the name "Footing" with the
  // Slab checklist.
  const choose = (chosen: ChecklistTemplate) => {
    setTemplate(chosen);
    if (!name) set({ name: chosen.title });
  };
  const add = useAction(
    async () => {
      // Narrows the type for the lines below; the message for a missing template comes from
      // `check`.
      if (!template) return;
      // The template's title, icon and sections go into the work, not a reference to the template.
      // A blank unit falls back to 'nos'.
      const work = newWork({
        name,
        checklistTitle: template.title,
        icon: template.icon,
        sections: template.sections,
        unit: values.unit.trim() || 'nos',
        totalQty: num(values.total),
        executedQty: num(values.executed),
      });
      // Appends to the works handed in by the edit, so the list is not rebuilt from what this
      // screen last rendered.
      await changeProject(place.pid, (old) =>
        patchWorks(old, place.fid, (works) => [...works, work]),
      );
      // Runs after the save because the next page looks the work up by id. Replacing instead of
      // pushing keeps Back from returning to the filled-in form.
      router.replace({ pathname: '/quality/work', params: { ...place, wid: work.id } });
    },
    {
      // Gives the first problem as a title and a message, or a falsy value when there is none.
      check: () => {
        if (!template) return ['Checklist chunein', 'Ek checklist template select kijiye.'];
        if (!name) return ['Work name', 'Work ka naam daalein.'];
        return !floor && ['Floor', NOT_FOUND];
      },
      failed: NOT_SAVED,
      reloads: false,
    },
  );

  return (
    <Screen>
      <Card>
        <TextField label="Work name" placeholder="e.g. Column footings" {...field('name')} />
        <Columns>
          <NumberField label="Total qty" placeholder="20" {...field('total')} />
          <NumberField label="Executed qty" placeholder="0" {...field('executed')} />
          <TextField label="Unit" placeholder="nos" autoCapitalize="none" {...field('unit')} />
        </Columns>
      </Card>
      <Card>
        <Field label="Assign checklist">
          <View>
            {templates.map((one) => (
              <PickRow
                key={one.id}
                icon={one.icon}
                title={one.title}
                chosen={one.id === template?.id}
                onPress={() => choose(one)}
              />
            ))}
          </View>
        </Field>
        <TextButton
          label="＋ Create a custom checklist template"
          onPress={() => router.push('/quality/new')}
        />
      </Card>
      <PrimaryButton label="✚ Add work" action={add} />
    </Screen>
  );
}
