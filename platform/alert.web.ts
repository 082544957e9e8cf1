import { alertQueue } from './alertQueue';

/** React Native's own alert does nothing in a browser. */
export const Alert = { alert: alertQueue.add };
