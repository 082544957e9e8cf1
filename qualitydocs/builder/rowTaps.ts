import { now } from '#/platform/clock';

const DOUBLE_TAP = 400;
let last = 0;

/** For the button that adds a row to a list. */
export const addsRow = (act: () => void) => () => {
  last = now();
  act();
};

/**
 * For the button that deletes a row. The second tap of a double one does nothing: it falls on the
 * button of another row, which has just come under the finger.
 */
export const deletesRow = (act: () => void) => () => {
  const isSecond = now() - last < DOUBLE_TAP;
  last = now();
  if (!isSecond) act();
};
