/** A browser's own store. It fails where the browser forbids it, or when it is full. */
export const store = {
  get: async (key: string): Promise<string | null> => localStorage.getItem(key),
  set: async (key: string, value: string): Promise<void> => localStorage.setItem(key, value),
  remove: async (key: string): Promise<void> => localStorage.removeItem(key),
  keys: async (): Promise<readonly string[]> => Object.keys(localStorage),
};
