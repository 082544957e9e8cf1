// Small pieces that the labour screens share.
import { typedAmount } from '#/i18n/numbers';
import { type Bound, Columns, NumberField } from '#/ui/kit';
import type { Trade } from './crew';

export function HeadFields({ field }: { field: (trade: Trade) => Bound<string> }) {
  return (
    <>
      <Columns>
        <NumberField label="Skilled" placeholder="0" whole {...field('skilled')} />
        <NumberField label="Unskilled" placeholder="0" whole {...field('unskilled')} />
      </Columns>
      <Columns>
        <NumberField label="Mason" placeholder="0" whole {...field('mason')} />
        <NumberField label="Others" placeholder="0" whole {...field('others')} />
      </Columns>
    </>
  );
}

/** The `check` of a form with a rate: one that can't be read would be saved as none. */
export const unreadableRate = (typed: string): [string, string] | false =>
  typed.trim() !== '' &&
  typedAmount(typed) === null && ['Rate', 'Rate sirf number me likhiye, jaise 45 ya 25,000.'];
