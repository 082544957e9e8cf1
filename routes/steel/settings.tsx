/*
 * Edits the assumptions behind the cutting lengths: cover, hooks, bend deductions, lap and crank.
 * The stored settings are nested, while the form keeps one flat set of numbers, so they are
 * flattened on the way in and rebuilt on the way out. Saving and resetting both go to the store,
 * and a reset also refills the form.
 */
import type { ReactNode } from 'react';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import {
  type BbsSettings,
  DEFAULT_SETTINGS,
  resetSettings,
  saveSettings,
  storedSettings,
} from '#/calc/steel/settings';
import { CATEGORY_LABEL, CATEGORY_ORDER } from '#/calc/steel/templates/registry';
import { Alert } from '#/platform/alert';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { Buttons, GhostButton, PrimaryButton, SectionTitle } from '#/ui/kit';
import { spacing } from '#/ui/theme';

/**
 * The form takes its first numbers from the stored settings, so it isn't mounted until they are
 * loaded.
 */
export default function BbsSettingsScreen() {
  const { data } = useData({ stored: storedSettings() });
  return data ? <SettingsForm stored={data.stored} /> : null;
}

/**
 * Lifts the nested groups to the top: `{ cover: { beam: 25 }, hookMin: 75 }` becomes `{ beam: 25,
 * hookMin: 75 }`. Names must differ between the groups, since a later spread would overwrite an
 * earlier one.
 */
const flat = ({ cover, bendDeduction, ...others }: BbsSettings) => ({
  ...cover,
  ...bendDeduction,
  ...others,
});

/**
 * Strings, because the form's fields are named by strings; `as const` keeps them exact enough to
 * be accepted as field names.
 */
const ANGLES = ['45', '90', '135'] as const;

function SettingsForm({ stored }: { stored: BbsSettings }) {
  // The template type turns numeric keys such as 45 into the string '45', so that the bend angles
  // can be named like the other fields.
  const { n, input, fill } = useNumbers<`${keyof ReturnType<typeof flat>}`>(flat(stored));
  // The reverse of `flat`, built anew on each render from what is typed. A setting added to
  // `BbsSettings` needs a line here and an input below.
  const typed: BbsSettings = {
    cover: { footing: n('footing'), column: n('column'), beam: n('beam'), slab: n('slab') },
    hookFactor: n('hookFactor'),
    hookMin: n('hookMin'),
    bendDeduction: { 45: n('45'), 90: n('90'), 135: n('135') },
    lapFactor: n('lapFactor'),
    crankFactor: n('crankFactor'),
  };

  const save = useAction(() => saveSettings(typed), {
    failed: 'Could not save',
    after: () =>
      Alert.alert('Saved', 'Design settings updated. Calculators ab in values ka use karenge.'),
  });
  // Resetting the store doesn't touch what the form holds. Without `fill` the old numbers would
  // stay in view, and the next save would write them back.
  const reset = useAction(resetSettings, {
    failed: 'Could not save',
    after: () => {
      fill(flat(DEFAULT_SETTINGS));
      Alert.alert('Reset', 'IS 456 / SP 34 defaults restore ho gaye.');
    },
  });

  return (
    <CalculatorScreen
      description="Cutting length ke assumptions. Ye device par save hote hain aur sabhi BBS calculators me apply hote hain."
      footer={
        <Buttons>
          <PrimaryButton label="Save settings" action={save} />
          <GhostButton label="Reset defaults" action={reset} />
        </Buttons>
      }
    >
      <Group title="Clear cover (mm)">
        {CATEGORY_ORDER.map((member) => (
          <NumberInput key={member} label={CATEGORY_LABEL[member]} unit="mm" {...input(member)} />
        ))}
      </Group>
      <Group title="Hooks">
        <NumberInput label="Hook length factor (× dia)" unit="× d" {...input('hookFactor')} />
        <NumberInput label="Minimum hook length" unit="mm" {...input('hookMin')} />
      </Group>
      <Group title="Bend deduction (× dia)">
        {ANGLES.map((angle) => (
          <NumberInput key={angle} label={`${angle}° bend`} unit="× d" {...input(angle)} />
        ))}
      </Group>
      <Group title="Lap / crank">
        <NumberInput label="Lap / development length (× dia)" unit="× d" {...input('lapFactor')} />
        <NumberInput label="Crank slope factor" unit="× rise" {...input('crankFactor')} />
      </Group>
    </CalculatorScreen>
  );
}

/**
 * The heading stays outside `Fields`, so only the inputs take part in that layout.
 */
function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <>
      <SectionTitle title={title} style={{ marginTop: spacing.xl }} />
      <Fields>{children}</Fields>
    </>
  );
}
