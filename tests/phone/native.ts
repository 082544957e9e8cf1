// The stuff that the stand-ins for native modules are made of.
import { EventEmitter } from 'node:events';

/** Whose listeners are removed through what `addListener` returns, as with all of Expo's. */
export class Emitter {
  readonly #events = new EventEmitter().setMaxListeners(0);
  addListener(event: string, listener: (...values: unknown[]) => void) {
    this.#events.on(event, listener);
    return { remove: () => this.removeListener(event, listener) };
  }
  removeListener(event: string, listener: (...values: unknown[]) => void) {
    this.#events.off(event, listener);
  }
  removeAllListeners(event: string) {
    this.#events.removeAllListeners(event);
  }
  emit(event: string, ...values: unknown[]) {
    this.#events.emit(event, ...values);
  }
}

export class SharedObject extends Emitter {
  release() {}
}

/** Asynchronous functions that answer nothing, by their names. */
export const silent = (names: string) =>
  Object.fromEntries(names.split(/\s+/).map((name) => [name, async () => {}]));

/** A module of React Native: what it doesn't spell out does nothing. */
export const lenient = (known: object = {}) =>
  new Proxy(
    { getConstants: () => ({}), ...known },
    { get: (all, name) => (name in all || name === 'then' ? Reflect.get(all, name) : () => {}) },
  );
