// Runs the Android bundle, with React Native's own scripts, in a world that has only what a phone's
// script engine has. This file plays the part that is written in Kotlin and C++.
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { format } from 'node:util';
import { createContext, runInContext, type Script } from 'node:vm';
import app from '#/app.config.js';
import { type Held, makeExpoModules } from './expoModules';
import { makeFiles } from './files';
import { Emitter, lenient, SharedObject } from './native';
import { makeNetwork } from './network';
import { makeReactNativeModules } from './reactNativeModules';
import { makeScheduler } from './scheduler';
import { makeScreen, SIZE, textOf } from './screen';

/** What Node's engine has and Hermes, as React Native brings it to Android, has not. */
const LACKING = `Array.prototype.toSorted Array.fromAsync Object.groupBy Map.groupBy Iterator
  Promise.withResolvers Promise.try RegExp.escape FinalizationRegistry Atomics SharedArrayBuffer
  WebAssembly Intl.PluralRules Intl.RelativeTimeFormat Intl.ListFormat Intl.DisplayNames
  Intl.Segmenter Intl.Locale Intl.supportedValuesOf`.split(/\s+/);
const WITHOUT_THEM = `{
  ${['console', ...LACKING].map((name) => `delete ${name};`).join('')}
  const iterator = Object.getPrototypeOf(Object.getPrototypeOf([].keys()));
  for (const helper of Object.getOwnPropertyNames(iterator)) delete iterator[helper];
}`;

type Settings = { supabaseUrl: string; supabaseAnonKey: string; pinPrefix: string };

export function startPhone(bundle: Script, extra: Settings, holding: Partial<Held> = {}) {
  const held: Held = { secrets: new Map(), channels: new Map(), location: 'fine', ...holding };
  /** Every error and warning that was thrown, logged, answered or drawn. */
  const problems: string[] = [];
  const complain = (what: string) => problems.push(what);
  const timers = new Map<number, NodeJS.Timeout>();
  let lastTimer = 0;
  let lastDrawn = 0;
  let on = true;

  const guarded = (work: () => void) => {
    try {
      if (on) work();
    } catch (error) {
      problems.push(format(error));
    }
  };
  const timer =
    (start: (work: () => void, wait: number) => NodeJS.Timeout) =>
    (work: (...values: unknown[]) => void, wait = 0, ...values: unknown[]) => {
      timers.set(
        ++lastTimer,
        start(() => guarded(() => work(...values)), wait),
      );
      return lastTimer;
    };
  const later = timer(setTimeout);
  const cancel = (id: number) => clearTimeout(timers.get(id));
  const callable: Record<string, () => { emit(event: string, payload: unknown): void }> = {};
  const emit = (event: string, payload: unknown) =>
    guarded(() => callable.RCTDeviceEventEmitter?.().emit(event, payload));

  const network = makeNetwork(extra.supabaseUrl, emit, complain);
  const screen = makeScreen(later, complain);
  const files = makeFiles();
  const agreed = new Set<string>();
  const reactNative = { ...makeReactNativeModules(guarded, complain, agreed), ...network.modules };

  const world = createContext({
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, get: never) =>
      Object.assign(callable, { [name]: get }),
    HermesInternal: { hasPromise: () => true },
    nativeModuleProxy: Object.fromEntries(
      Object.entries(reactNative).map(([name, known]) => [name, lenient(known)]),
    ),
    nativeRuntimeScheduler: makeScheduler((work) => setImmediate(guarded, work)),
    nativeFabricUIManager: lenient({
      ...screen.manager,
      completeRoot(...tree: Parameters<typeof screen.manager.completeRoot>) {
        lastDrawn = performance.now();
        screen.manager.completeRoot(...tree);
      },
    }),
    __nativeComponentRegistry__hasComponent: () => true,
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    nativeLoggingHook(text: string, level: number) {
      // Levels 2 and 3 are console.warn and console.error.
      if (level >= 2) problems.push(text);
    },
    expo: {
      EventEmitter: Emitter,
      NativeModule: Emitter,
      SharedObject,
      SharedRef: SharedObject,
      modules: makeExpoModules(extra, files, complain, held),
      uuidv4: randomUUID,
      getViewConfig: () => ({
        validAttributes: { allowDownscaling: true, source: true },
        directEventTypes: {},
      }),
    },
    setTimeout: later,
    setInterval: timer(setInterval),
    requestAnimationFrame: (work: (time: number) => void) =>
      later(() => work(performance.now()), 16),
    clearTimeout: cancel,
    clearInterval: cancel,
    cancelAnimationFrame: cancel,
    atob,
    btoa,
    TextEncoder,
  });
  runInContext(WITHOUT_THEM, world);
  guarded(() => {
    bundle.runInContext(world);
    world.RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true });
  });

  /** Waits until nothing is on its way and nothing has been drawn for a moment; throws any problem. */
  async function settle() {
    const deadline = performance.now() + 20_000;
    for (let quiet = 0; quiet < 5 && problems.length === 0; ) {
      if (performance.now() > deadline) complain('The screen never comes to rest');
      const before = lastDrawn;
      await pause(10);
      quiet = network.busy() || lastDrawn !== before ? 0 : quiet + 1;
    }
    if (problems.length > 0) throw new Error([...new Set(problems)].join('\n'));
  }

  /** The topmost view that a screen reader calls so. */
  function labelled(label: string) {
    const view = screen.views().findLast(({ props }) => props.accessibilityLabel === label);
    if (!view) throw new Error(`Nothing is labelled "${label}"`);
    return view;
  }
  const act = (action: () => void) => {
    guarded(action);
    return settle();
  };

  return {
    held,
    shared: files.shared,
    /** What the app told a view to do, such as to scroll. */
    commands: screen.commands,
    settle,
    texts: () =>
      screen
        .views()
        .filter(({ name }) => name === 'RCTText')
        .map(textOf),
    open: (path: string) => act(() => emit('url', { url: `${app.scheme}:/${path}` })),
    /** The next alert with this main button is answered with it. */
    agreeTo: (button: string) => agreed.add(button),
    /** The user puts the phone away, or comes back. */
    become: (app_state: 'background' | 'active') =>
      act(() => emit('appStateDidChange', { app_state })),
    /** A dialog in view gets the key, and the app decides whether it closes. */
    back: () =>
      act(() => {
        const dialog = screen.views().findLast(({ name }) => name === 'RCTModalHostView');
        if (dialog) screen.send(dialog, 'topRequestClose');
        else emit('hardwareBackPress', {});
      }),
    holdBack: network.holdBack,
    tap: (label: string) => act(() => screen.send(labelled(label), 'topClick')),
    type: (label: string, text: string) =>
      act(() => {
        screen.send(labelled(label), 'topFocus');
        screen.send(labelled(label), 'topChange', { text, eventCount: 1 });
      }),
    /** The keyboard opens so high, or closes. */
    keyboard: (height: number) =>
      act(() => {
        const endCoordinates = { ...SIZE, height, screenX: 0, screenY: SIZE.height - height };
        emit(height ? 'keyboardDidShow' : 'keyboardDidHide', { endCoordinates });
      }),
    /** What Android is told of a field. */
    field: (label: string) => labelled(label).props,
    stop() {
      on = false;
      for (const id of timers.keys()) cancel(id);
      network.stop();
    },
  };
}
