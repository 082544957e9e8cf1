/*
 * Asks for the mode, the kind of building, the city, the quality package and the size of the plot
 * and floors. Every answer goes straight into the wizard's input through `set`, either here or
 * inside `InputPicker`, so there is nothing to confirm at the end of the step. `UnitProvider`
 * surrounds the length fields so that they share the unit chosen in `UnitBar`, while the input
 * itself stays in meters.
 */
import { QUALITY_PRESETS } from '#/pricing/estimate/presets';
import { Hint, NumField, SectionTitle } from './fields';
import { HELP } from './help';
import { InputPicker } from './InputPicker';
import { LenField, LenPair, UnitBar, UnitProvider } from './lengths';
import { BUILDING_TYPES, CITY_TIERS, MODES, QUALITY_TIERS } from './options';
import { useEstimationWizard } from './state';

export function Step1BuildingSize() {
  // Two choices change more than their own field. A bungalow sets the flats per floor to 1,
  // because the rooms step offers that field only for a highrise and an earlier 4 could not be
  // corrected there. A quality tier writes its preset over finishes chosen before, so picking a
  // tier again after adjusting them brings the preset back.
  const { input, set } = useEstimationWizard();
  return (
    <UnitProvider>
      <SectionTitle title="Building & Plot" />
      <Hint text="Enter the plot size and number of floors. Built-up area is estimated as plot × coverage × floors." />
      <InputPicker field="mode" label="Estimate mode" options={MODES} />
      <InputPicker
        field="buildingType"
        label="Building type"
        options={BUILDING_TYPES}
        also={(type) => (type === 'bungalow' ? { flatsPerFloor: 1 } : {})}
      />
      <InputPicker field="cityTier" label="City / region (sets rate band)" options={CITY_TIERS} />
      <InputPicker
        field="qualityTier"
        label="Quality package (presets finishes)"
        options={QUALITY_TIERS}
        also={(tier) => QUALITY_PRESETS[tier]}
      />
      <Hint text="Package ek baar saare finishes set kar deta hai — aage ke steps me aap har cheez change kar sakte ho." />

      <SectionTitle title="Plot & Height" />
      <UnitBar />
      <LenPair
        label="Plot size (Length × Width)"
        info={HELP.plotLength}
        length={{ meters: input.plotLengthM, onChange: (plotLengthM) => set({ plotLengthM }) }}
        width={{ meters: input.plotBreadthM, onChange: (plotBreadthM) => set({ plotBreadthM }) }}
      />
      <LenField
        label="Floor height (slab to slab)"
        info={HELP.floorHeight}
        meters={input.floorHeightM}
        onChange={(floorHeightM) => set({ floorHeightM })}
      />
      <NumField
        label="Number of floors"
        info={HELP.floors}
        unit="floors"
        integer
        value={input.floors}
        onChange={(floors) => set({ floors })}
      />
      <NumField
        label="Ground coverage (0–1)"
        info={HELP.coverage}
        unit="×"
        max={1}
        value={input.coverageFactor}
        onChange={(coverageFactor) => set({ coverageFactor })}
      />
    </UnitProvider>
  );
}
