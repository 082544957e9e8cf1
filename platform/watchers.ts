/** Those who follow a value that lives outside React: `subscribe` is for `useSyncExternalStore`. */
export function watchers() {
  const listeners = new Set<() => void>();
  return {
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    tell() {
      for (const listener of listeners) listener();
    },
  };
}
