/*
 * Asks for the flooring of each area, the kitchen platform, the wall tiles, the paints and the
 * false ceiling. Fields that hold a single text go through `InputPicker`. Flooring and false
 * ceiling have a structure of their own, so they are read and written here with helpers from the
 * input module. The quality package of the first step presets finishes, and a choice made here
 * replaces only the part it concerns.
 */
import { ceilingAreas, ceilingIn, flooringOf } from '#/pricing/estimate/input';
import { CheckboxGroup, Chips, Hint, SectionTitle } from './fields';
import { HELP } from './help';
import { InputPicker } from './InputPicker';
import {
  FALSE_CEILING_LOCATIONS,
  FLOORING_MATERIALS,
  KITCHEN_PLATFORM_MATERIALS,
  PAINT_TYPES,
  WALL_TILE_SPECS,
} from './options';
import { useEstimationWizard } from './state';

/**
 * The keys are those of `flooring` in the input, and their order is the order on screen. A new
 * entry adds a row of chips.
 */
const AREAS = {
  bedrooms: 'Bedrooms',
  halls: 'Hall',
  drawing: 'Drawing room',
  living: 'Living room',
  dining: 'Dining room',
  kitchen: 'Kitchen',
  bathrooms: 'Bathroom',
  other: 'Other areas',
};

export function Step4Finishes() {
  // Flooring is copied before one area is replaced, or the choices for the other areas would be
  // lost. `ceilingAreas` and `ceilingIn` are a pair: one turns the stored ceiling into the list of
  // ticked areas, the other turns that list back, so they have to change together.
  const { input, set } = useEstimationWizard();
  return (
    <>
      <SectionTitle title="Flooring (by area)" info={HELP.flooring} />
      {Object.entries(AREAS).map(([area, name]) => (
        <Chips
          key={area}
          label={`${name} flooring`}
          options={FLOORING_MATERIALS}
          selected={flooringOf(input, area)}
          onSelect={(material) => set({ flooring: { ...input.flooring, [area]: material } })}
        />
      ))}

      <SectionTitle title="Kitchen Platform" info={HELP.kitchenPlatform} />
      <InputPicker
        field="kitchenPlatform"
        label="Counter material"
        options={KITCHEN_PLATFORM_MATERIALS}
      />

      <SectionTitle title="Wall Tiles" info={HELP.wallTile} />
      <Hint text="Bathroom (full height) + kitchen counter dado." />
      <InputPicker field="wallTile" label="Wall tile grade" options={WALL_TILE_SPECS} />

      <SectionTitle title="Paint" info={HELP.paintInterior} />
      <InputPicker field="paintInterior" label="Interior paint" options={PAINT_TYPES} />
      <InputPicker field="paintExterior" label="Exterior paint" options={PAINT_TYPES} />

      <SectionTitle title="False Ceiling" info={HELP.falseCeiling} />
      <CheckboxGroup
        label="Where is false ceiling needed?"
        options={FALSE_CEILING_LOCATIONS}
        selected={ceilingAreas(input)}
        onChange={(areas) => set({ falseCeiling: ceilingIn(areas) })}
      />
    </>
  );
}
