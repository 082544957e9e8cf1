/*
 * Asks how many rooms of each kind a unit has and, for a highrise, how many flats a floor has. All
 * the room fields get their props from `count`, whose `onChange` writes the whole `rooms` object
 * back and keeps the bathtubs within the number of bathrooms. The wanted number of bathtubs is
 * local state, because the input holds only the capped one.
 */
import { useState } from 'react';
import type { EstimationInput } from '#/pricing/estimate/input';
import { Fields, Hint, NumField, SectionTitle } from './fields';
import { HELP } from './help';
import { useEstimationWizard } from './state';

/**
 * The first item of each pair is both a key of `rooms` and a key of `HELP`.
 */
const ROOMS = [
  ['bedrooms', 'Bedrooms'],
  ['halls', 'Hall'],
  ['drawing', 'Drawing room'],
  ['living', 'Living room'],
  ['dining', 'Dining room'],
] as const;

/** Each floor of a bungalow is billed as a unit of its own. */
const hintFor = ({ buildingType, floors }: EstimationInput) =>
  buildingType === 'highrise'
    ? 'Counts are per flat. Total quantities scale by flats × floors.'
    : `Counts are per ${floors > 1 ? 'floor' : 'house'}. Hall, Drawing, Living & Dining are separate — keep 0 for the ones you don’t have.`;

export function Step2RoomsFloors() {
  const { input, set } = useEstimationWizard();
  // Kept while the bathrooms' box is empty, as it is on the way from one number to another.
  const [tubs, setTubs] = useState(input.rooms.bathroomsWithBathtub);
  const count = (room: keyof EstimationInput['rooms']) => ({
    unit: 'nos',
    integer: true,
    value: input.rooms[room],
    // With 3 bathrooms and 2 bathtubs, a passing 0 bathrooms sets the bathtubs to 0 but leaves
    // `tubs` at 2, so typing 4 next brings the 2 back. Going down to 1 bathroom lowers `tubs` to 1
    // as well, and a later 3 then keeps 1.
    onChange(value: number) {
      const rooms = { ...input.rooms, [room]: value };
      const wanted = room === 'bathroomsWithBathtub' ? value : tubs;
      const bathroomsWithBathtub = Math.min(wanted, rooms.bathrooms);
      if (rooms.bathrooms > 0) setTubs(bathroomsWithBathtub);
      // The capped number comes last in order to replace the raw one in `rooms`.
      set({ rooms: { ...rooms, bathroomsWithBathtub } });
    },
  });
  return (
    <>
      <SectionTitle title="Rooms (per unit)" info={HELP.rooms} />
      <Hint text={hintFor(input)} />
      <Fields>
        {ROOMS.map(([room, label]) => (
          <NumField key={room} label={label} info={HELP[room]} {...count(room)} />
        ))}
      </Fields>

      <SectionTitle title="Bathrooms" info={HELP.bathrooms} />
      <NumField label="Bathrooms" info={HELP.bathrooms} {...count('bathrooms')} />
      <NumField
        label="…of which with bathtub"
        info={HELP.bathtub}
        max={input.rooms.bathrooms}
        {...count('bathroomsWithBathtub')}
      />

      {input.buildingType === 'highrise' && (
        <>
          <SectionTitle title="Building" />
          <NumField
            label="Flats per floor"
            info={HELP.flatsPerFloor}
            unit="flats"
            integer
            value={input.flatsPerFloor}
            onChange={(flatsPerFloor) => set({ flatsPerFloor })}
          />
        </>
      )}
    </>
  );
}
