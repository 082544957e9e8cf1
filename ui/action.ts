/** Work that a button starts and shows the spinner of. `useAction` makes one. */
export type Action = { run: () => unknown; busy: boolean };
