const last = new Map<string, Promise<unknown>>();

/** Runs the works of one key one after the other, so that a read waits for a running write. */
export function inTurn<T>(key: string, work: () => Promise<T>): Promise<T> {
  const turn = (last.get(key) ?? Promise.resolve()).then(work, work);
  last.set(key, turn);
  const tidy = () => {
    if (last.get(key) === turn) last.delete(key);
  };
  turn.then(tidy, tidy);
  return turn;
}
