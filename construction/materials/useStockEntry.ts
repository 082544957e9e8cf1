/*
 * Holds the typed form for one movement of material and saves it as a receipt or a use, depending
 * on `way`. The fields stay text until `save` trims them and reads the quantity as a number, then
 * hands the entry to the matching call in stock. The returned object is the form itself with the
 * day and the save action added.
 */
import { useProject } from '#/construction/useProject';
import { num } from '#/i18n/numbers';
import { newId } from '#/platform/random';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { type Day, useDay, useForm } from '#/ui/kit';
import { addMaterialConsumption, addMaterialInward } from './stock';

export const KINDS = [
  { key: 'used', label: 'Kaam me laga' },
  { key: 'wastage', label: 'Wastage' },
] as const;

type Typed = Record<'material' | 'unit' | 'qty' | 'source', string> & {
  kind: 'used' | 'wastage';
};

/** The form of material that came in or went out, and its `save`. */
export function useStockEntry(
  way: 'in' | 'out',
  options: {
    /** The screen's, in place of a day of the form's own. */
    day?: Day;
    allowsZero?: boolean;
    /** The alert for a missing material or quantity. */
    incomplete: [string, string];
    failed: string;
    done?: string;
    onSaved?: () => void;
  },
) {
  const { id: projectId } = useProject();
  const ownDay = useDay();
  const day = options.day ?? ownDay;
  const form = useForm<Typed>({
    material: '',
    unit: '',
    qty: '',
    source: '',
    kind: 'used',
  });
  // The id is made here, not left to the stock calls, which would draw a new one on each attempt
  // and so book a retry twice.
  const once = useRetryId(() => newId(way === 'in' ? 'mi' : 'mc'));
  const { material, unit, qty, source, kind } = form.values;

  const save = useAction(
    () => {
      const entry = {
        projectId,
        material: material.trim(),
        unit: unit.trim() || null,
        qty: num(qty),
        date: day.value,
      };
      return day.keep(() =>
        once([day.value, form.values], (id) =>
          way === 'in'
            ? addMaterialInward({ ...entry, id, source: source.trim() || null })
            : addMaterialConsumption({ ...entry, id, kind }),
        ),
      );
    },
    {
      check: () => !(material.trim() && (num(qty) || options.allowsZero)) && options.incomplete,
      failed: options.failed,
      done: options.done,
      // Clears the form's own day; a day passed in by the screen stays as chosen.
      after: () => {
        form.reset();
        ownDay.onChange('');
        options.onSaved?.();
      },
    },
  );
  return { ...form, day, save };
}
