/*
 * Holds the take-off that is being worked on, prices it, and saves, opens, deletes or clears it.
 * Input, rates, unit and id belong together: `open` sets all four, and `save` writes all four
 * along with the name and total derived from them. The id ties the screen to its saved record, so
 * it is renewed where that tie must end.
 */
import { useState } from 'react';
import { Alert } from '#/platform/alert';
import { timestamp } from '#/platform/clock';
import { computeAccurate } from '#/pricing/takeoff/engine';
import { blankAccurateInput } from '#/pricing/takeoff/input';
import { DEFAULT_ACCURATE_RATES, priceBoq } from '#/pricing/takeoff/rates';
import {
  type AccEstimate,
  type AccEstimateEntry,
  deleteAccEstimate,
  getAccEstimate,
  newAccId,
  saveAccEstimate,
} from '#/pricing/takeoff/saved';
import { useAction } from '#/shell/data/useAction';

const STORE_TROUBLE =
  'Phone ki storage full hai ya khul nahi rahi. Thodi jagah khaali karke dobara try karein.';
/**
 * Whatever the error was, the user reads the same words.
 */
const explain = () => STORE_TROUBLE;

/**
 * Turns a `false` result into a rejection, so that a save or delete which was not done can't pass
 * for one that was.
 */
function orFail(done: boolean) {
  if (!done) throw new Error(STORE_TROUBLE);
}

/** The take-off on the screen, and its ways to and from those saved in `scope`. */
export function useTakeOff(scope: string) {
  // The function is passed, not called, so that React runs it for the first render and not again
  // at each keystroke.
  const [input, editInput] = useState(blankAccurateInput);
  const [rates, editRates] = useState(DEFAULT_ACCURATE_RATES);
  const [unit, setUnit] = useState<AccEstimate['unit']>('m');
  // Made before the first save, so that one which is tried again adds no second record.
  const [id, setId] = useState(newAccId);

  // Derived at each render instead of kept in state, so the bill can't lag behind the input or the
  // rates.
  const { lines, flags } = computeAccurate(input);
  const bill = priceBoq(lines, rates);
  const name = input.projectName.trim();

  const save = useAction(
    () => {
      const updatedAt = timestamp();
      const estimate = { id, name, total: bill.total, updatedAt, input, rates, unit };
      return saveAccEstimate(scope, estimate).then(orFail);
    },
    {
      // `name` is already trimmed, so a name of spaces alone is stopped here too.
      check: () => !name && ['Naam chahiye', 'Pehle "Project name" bhariye, fir Save dabaiye.'],
      failed: 'Could not save',
      explain,
      after: () => Alert.alert('Saved ✓', `"${name}" is device par save ho gaya.`),
    },
  );

  const open = useAction(
    async (entry: AccEstimateEntry) => {
      const found = await getAccEstimate(scope, entry.id);
      // Thrown before the first setter, so a missing record leaves the take-off on the screen
      // whole.
      if (!found) throw new NotFound();
      editInput(found.input);
      editRates(found.rates);
      setUnit(found.unit);
      setId(found.id);
    },
    {
      reloads: false,
      failed: (error) =>
        error instanceof NotFound
          ? Alert.alert('Not found', 'Yeh estimate mil nahi raha.')
          : Alert.alert('Could not open', STORE_TROUBLE),
    },
  );

  const remove = useAction(
    (entry: AccEstimateEntry) => deleteAccEstimate(scope, entry.id).then(orFail),
    {
      confirm: ({ name }) => ({
        title: 'Delete?',
        message: `"${name}" delete kar dein?`,
        label: 'Delete',
        danger: true,
      }),
      failed: 'Could not delete',
      explain,
      // Deleting the record that is on the screen leaves its figures there under a new id; a later
      // save then doesn't reuse the deleted one.
      after: (_, entry) => entry.id === id && setId(newAccId()),
    },
  );

  // The unit stays as the user chose it; the input, rates and id start over.
  function clearAll() {
    editInput(blankAccurateInput());
    editRates(DEFAULT_ACCURATE_RATES);
    setId(newAccId());
  }

  return {
    id,
    input,
    unit,
    bill,
    flags,
    editInput,
    editRates,
    setUnit,
    save,
    open,
    remove,
    clearAll,
  };
}

export type TakeOff = ReturnType<typeof useTakeOff>;

/**
 * A class of its own, so that `instanceof` can tell a missing record from a failed read.
 */
class NotFound extends Error {}
