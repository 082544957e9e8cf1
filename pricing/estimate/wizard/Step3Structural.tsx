/*
 * Offers the concrete, steel, cement and brick choices, each as an `InputPicker` tied to one text
 * field of the input. The pickers read and write the wizard's state themselves, so this step needs
 * neither state nor props. None of them passes `also`, so a choice here changes its own field and
 * no other.
 */
import { Hint, SectionTitle } from './fields';
import { InputPicker } from './InputPicker';
import { BRICK_TYPES, CEMENT_GRADES, CONCRETE_GRADES, STEEL_GRADES, STEEL_TYPES } from './options';

export function Step3Structural() {
  return (
    <>
      <SectionTitle title="Structural Quality" />
      <Hint text="Concrete grade decides the cement/sand/aggregate mix used to compute RCC quantities; the grades tune the seeded rates (editable in the Rates step)." />
      <InputPicker
        field="concreteGrade"
        label="Concrete mix grade (RCC)"
        options={CONCRETE_GRADES}
      />
      <InputPicker field="steelType" label="Steel type" options={STEEL_TYPES} />
      <InputPicker field="steelGrade" label="Steel grade" options={STEEL_GRADES} />
      <InputPicker field="cementGrade" label="Cement grade" options={CEMENT_GRADES} />
      <InputPicker field="brickType" label="Brick / block type" options={BRICK_TYPES} />
    </>
  );
}
