// The native side of React Native itself, and of the packages that are written in its way.
import { dependencies } from '#/package.json';
import { silent } from './native';
import { SIZE } from './screen';

/** Native modules that the app only tells something and never asks. */
const MUTE = `AccessibilityInfo Appearance DevLoadingView DevMenu DevSettings DeviceEventManager
  ExceptionsManager ImageLoader LogBox NativeAnimatedModule
  NativeReactNativeFeatureFlagsCxx RNCWebViewModule RNSModule RNSVGRenderableModule
  RNSVGSvgViewModule SoundManager StatusBarManager Vibration`.split(/\s+/);

const constants = (values: object) => ({ getConstants: () => values });
const display = { ...SIZE, scale: 1, fontScale: 1, densityDpi: 160 };
const BUTTONS = { buttonPositive: -1, buttonNegative: -2, buttonNeutral: -3 };
const [major, minor, patch] = dependencies['react-native'].split('.').map(Number);

export function makeReactNativeModules(
  guarded: (work: () => void) => void,
  complain: (what: string) => void,
  /** The buttons of alerts that the test waits for; any other alert is a problem. */
  agreed: Set<string>,
) {
  const stored = new Map<string, string>();
  return {
    ...Object.fromEntries(MUTE.map((name) => [name, {}])),
    AppState: constants({ initialAppState: 'active' }),
    DeviceInfo: constants({ Dimensions: { window: display, screen: display }, isEdgeToEdge: true }),
    DialogManagerAndroid: {
      ...constants({ buttonClicked: 'buttonClicked', ...BUTTONS }),
      showAlert(alert: Record<string, string>, _: unknown, answer: (...press: unknown[]) => void) {
        const pressed = Object.entries(BUTTONS).find(([name]) => agreed.delete(alert[name] ?? ''));
        if (pressed) answer('buttonClicked', pressed[1]);
        else complain(`Alert: ${alert.title}: ${alert.message}`);
      },
    },
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true }),
    IntentAndroid: {
      getInitialURL: async () => null,
      canOpenURL: async () => true,
      ...silent('openURL openSettings'),
    },
    ShareModule: { share: async () => ({ action: 'sharedAction' }) },
    NativeDOMCxx: {
      // Whatever is measured lies at the bottom of the window.
      measureInWindow: (_: unknown, answer: (...frame: number[]) => void) =>
        answer(0, SIZE.height - 48, SIZE.width, 48),
    },
    NativeMicrotasksCxx: {
      queueMicrotask: (work: () => void) => queueMicrotask(() => guarded(work)),
    },
    PlatformConstants: constants({
      Version: 36,
      reactNativeVersion: { major, minor, patch },
    }),
    RNCAsyncStorage: {
      multiGet: (keys: string[], done: (error: null, pairs: unknown) => void) =>
        done(
          null,
          keys.map((key) => [key, stored.get(key) ?? null]),
        ),
      multiSet(pairs: [string, string][], done: () => void) {
        // A text reaches this side up to its first NUL, and without the half of an emoji.
        for (const [key, value] of pairs)
          stored.set(key, value.replace(/\0.*/s, '').toWellFormed());
        done();
      },
      multiRemove(keys: string[], done: () => void) {
        for (const key of keys) stored.delete(key);
        done();
      },
      getAllKeys: (done: (error: null, keys: string[]) => void) => done(null, [...stored.keys()]),
    },
    // A development bundle refuses to start without the address of a server, though it needs none.
    SourceCode: constants({ scriptURL: 'http://metro.invalid/index.bundle' }),
  };
}
