import type { AlertButton } from 'react-native';
import { watchers } from './watchers';

export type QueuedAlert = {
  id: number;
  title: string;
  message?: string;
  buttons: readonly AlertButton[];
  open: boolean;
};

let count = 0;
let queue: readonly QueuedAlert[] = [];
const { subscribe, tell } = watchers();

function change(next: readonly QueuedAlert[]) {
  queue = next;
  tell();
}

/** The alerts that wait for the app's own dialog (`ui/AlertHost`). */
export const alertQueue = {
  read: () => queue,
  subscribe,
  add(title: string, message?: string, buttons?: readonly AlertButton[]) {
    const answers = buttons?.length ? buttons : [{ text: 'OK' }];
    const alert = { id: ++count, title, message, buttons: answers, open: true };
    change([...queue.filter((a) => a.open), alert]);
  },
  /** A closed alert stays until the next one comes, so that it can fade out. */
  close: (id: number) => change(queue.map((a) => (a.id === id ? { ...a, open: false } : a))),
};
