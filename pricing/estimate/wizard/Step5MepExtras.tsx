/*
 * Asks for the fittings, the kitchen, the boundary wall, the balcony railing, the doors, the gate
 * and the windows. Single text fields go through `InputPicker`; the nested ones are rebuilt here
 * and written back whole with `set`. The three kinds of doors and the windows share `Openings`,
 * which hands back a complete material and count for its caller to store.
 */
import type { DoorSet } from '#/pricing/estimate/input';
import { Checkbox, type Option } from '#/ui/kit';
import { CheckboxGroup, Chips, NumField, SectionTitle } from './fields';
import { HELP } from './help';
import { InputPicker } from './InputPicker';
import { LenField, UnitBar, UnitProvider } from './lengths';
import {
  BATHROOM_DOOR_MATERIALS,
  BOUNDARY_SIDES,
  FITTING_GRADES,
  GATE_MATERIALS,
  INNER_DOOR_MATERIALS,
  MAIN_DOOR_MATERIALS,
  RAILING_TYPES,
  WINDOW_MATERIALS,
} from './options';
import { useEstimationWizard } from './state';

/**
 * Each entry holds the key in `doors`, the label of the material, the label of the count and the
 * materials on offer. The key also decides which door an edit replaces.
 */
const DOORS = [
  ['bathroom', 'Bathroom door', 'Bathroom doors / unit', BATHROOM_DOOR_MATERIALS],
  ['inner', 'Inner home door', 'Inner doors / unit', INNER_DOOR_MATERIALS],
  ['mainEntry', 'Main entry door', 'Main entry doors / unit', MAIN_DOOR_MATERIALS],
] as const;

export function Step5MepExtras() {
  const { input, set } = useEstimationWizard();
  // These objects are copied before one part changes, so the rest survives. Switching the boundary
  // wall off hides its sides but keeps them, and switching it on again shows the same ones ticked.
  // In the same way, a new inner door leaves the bathroom and main entry doors as they were.
  const { modularKitchen, boundaryWall, doors } = input;
  return (
    <UnitProvider>
      <SectionTitle title="Plumbing & Electrical" />
      <InputPicker field="plumbing" label="Plumbing fittings" options={FITTING_GRADES} />
      <InputPicker field="electrical" label="Electrical fittings" options={FITTING_GRADES} />

      <SectionTitle title="Kitchen" />
      <Checkbox
        label="Modular kitchen"
        value={modularKitchen}
        onChange={(modularKitchen) => set({ modularKitchen })}
      />

      <SectionTitle title="Boundary Wall" />
      <Checkbox
        label="Boundary wall in project"
        value={boundaryWall.enabled}
        onChange={(enabled) => set({ boundaryWall: { ...boundaryWall, enabled } })}
      />
      {boundaryWall.enabled && (
        <CheckboxGroup
          label="Which sides?"
          options={BOUNDARY_SIDES}
          selected={boundaryWall.sides}
          onChange={(sides) => set({ boundaryWall: { ...boundaryWall, sides } })}
        />
      )}

      <SectionTitle title="Balcony Railing" />
      <InputPicker field="railing" label="Railing type" options={RAILING_TYPES} />
      <UnitBar />
      <LenField
        label="Total balcony railing length (0 if none)"
        info={HELP.balconyLength}
        meters={input.balconyRunningLengthM}
        onChange={(balconyRunningLengthM) => set({ balconyRunningLengthM })}
      />

      <SectionTitle title="Doors" info={HELP.doors} />
      {DOORS.map(([kind, label, countLabel, options]) => (
        <Openings
          key={kind}
          label={label}
          countLabel={countLabel}
          options={options}
          value={doors[kind]}
          onChange={(door) => set({ doors: { ...doors, [kind]: door } })}
        />
      ))}

      <SectionTitle title="Main Gate (boundary)" info={HELP.mainGate} />
      <Chips
        label="Gate material"
        options={GATE_MATERIALS}
        selected={input.mainGate.material}
        onSelect={(material) => set({ mainGate: { material } })}
      />

      <SectionTitle title="Windows" info={HELP.windows} />
      <Openings
        label="Window material"
        info={HELP.windows}
        countLabel="Windows per unit"
        options={WINDOW_MATERIALS}
        value={input.windows}
        onChange={(windows) => set({ windows })}
      />
    </UnitProvider>
  );
}

/** Doors or windows of one kind: what they are made of, and how many a unit has. */
function Openings(props: {
  label: string;
  /**
   * Only the windows pass this; the doors have one help text at their section's title.
   */
  info?: string;
  countLabel: string;
  options: Option[];
  /**
   * Windows are stored in the same shape as a door, a material with a count per unit, which is why
   * the type of one door serves for both.
   */
  value: DoorSet['inner'];
  onChange: (value: DoorSet['inner']) => void;
}) {
  // What remains in `picker` is the label, the help and the options, passed on to `Chips` as they
  // are. `onChange` is taken out because it expects the whole value, whereas the chips report only
  // a material.
  const { countLabel, value, onChange, ...picker } = props;
  // Both callbacks start from the current value, so a new material keeps the count and a new count
  // keeps the material. From 2 windows of one material, choosing another still leaves 2.
  return (
    <>
      <Chips
        {...picker}
        selected={value.material}
        onSelect={(material) => onChange({ ...value, material })}
      />
      <NumField
        label={countLabel}
        unit="nos"
        integer
        value={value.countPerUnit}
        onChange={(countPerUnit) => onChange({ ...value, countPerUnit })}
      />
    </>
  );
}
