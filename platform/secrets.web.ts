/** A browser has no secure store: it keeps secrets as every web app does. */
export { store as secrets } from './store';
