// The native side of Expo's packages, on a phone whose owner allows and picks whatever is asked.
// A function that is not written here is missing: add it, asynchronous where its Kotlin is.
import { createHash, randomFillSync, randomUUID } from 'node:crypto';
import app from '#/app.config.js';
import type { makeFiles } from './files';
import { SharedObject, silent } from './native';

const granted = async () => ({
  status: 'granted',
  granted: true,
  canAskAgain: true,
  expires: 'never',
});
const nothing = async () => null;
const none = async () => [];

/** What a phone holds when the app starts, and what the app sets up on it. */
export type Held = {
  secrets: Map<string, string>;
  /** What its owner answers when the app asks for the location. */
  location: 'fine' | 'coarse';
  /** The data of the notification whose tap starts the app. */
  tapped?: object;
  channels: Map<string, object>;
};

/**
 * `tapped` is read once, when the modules are built, so setting it on the held object afterwards
 * changes nothing. `channels` stays the caller's own Map, so channels the app sets up can be
 * looked at from outside.
 */
const notifications = ({ tapped, channels }: Held) => ({
  ExpoBackgroundNotificationTasksModule: silent('registerTaskAsync unregisterTaskAsync'),
  ExpoBadgeModule: { getBadgeCountAsync: async () => 0, setBadgeCountAsync: async () => true },
  ExpoNotificationCategoriesModule: silent('setNotificationCategoryAsync'),
  ExpoNotificationChannelGroupManager: silent('setNotificationChannelGroupAsync'),
  ExpoNotificationChannelManager: {
    getNotificationChannelAsync: nothing,
    getNotificationChannelsAsync: none,
    // `Map.set` returns the Map, and `void` keeps it out of the answer, so the promise resolves to
    // undefined. A second call with the same id replaces the channel.
    setNotificationChannelAsync: async (id: string, channel: object) =>
      void channels.set(id, channel),
    ...silent('deleteNotificationChannelAsync'),
  },
  ExpoNotificationPermissionsModule: {
    getPermissionsAsync: granted,
    requestPermissionsAsync: granted,
  },
  ExpoNotificationPresenter: {
    getPresentedNotificationsAsync: none,
    ...silent('dismissNotificationAsync dismissAllNotificationsAsync'),
  },
  ExpoNotificationScheduler: {
    getAllScheduledNotificationsAsync: none,
    scheduleNotificationAsync: async (id: string) => id,
    ...silent('cancelScheduledNotificationAsync cancelAllScheduledNotificationsAsync'),
  },
  ExpoNotificationsEmitter: {
    // Answers directly, not through a promise. Any object counts as a tap, even an empty one; null
    // means that the app was started without one.
    getLastNotificationResponse: () =>
      tapped
        ? { notification: { request: { identifier: 'tapped', content: { data: tapped } } } }
        : null,
    clearLastNotificationResponse() {},
  },
  ExpoNotificationsHandlerModule: silent('handleNotificationAsync'),
  ExpoPushTokenManager: {
    getDevicePushTokenAsync: async () => 'push-token-of-the-test-phone',
    ...silent('unregisterForNotificationsAsync'),
  },
  ExpoTopicSubscriptionModule: {},
  NotificationsServerRegistrationModule: {
    getRegistrationInfoAsync: nothing,
    ...silent('setRegistrationInfoAsync'),
  },
});

class AudioPlayer extends SharedObject {
  currentStatus = { isLoaded: true, playing: false };
  play() {}
  pause() {}
  replace() {}
  remove() {}
  async seekTo() {}
}

const position = async () => ({
  coords: { latitude: 17.385, longitude: 78.4867, accuracy: 10 },
  timestamp: Date.now(),
});

/**
 * `asked` belongs to one phone, as each call of this function makes its own. `held.location` is
 * read at each permission question, so a change between two questions shows in the next answer.
 */
function location(held: Held) {
  let asked = false;
  const permission = async () => ({ ...(await granted()), android: { accuracy: held.location } });
  return {
    ...silent('enableNetworkProviderAsync watchPositionImplAsync removeWatchAsync'),
    getForegroundPermissionsAsync: permission,
    // Only asking sets `asked`. Reading the permission with `getForegroundPermissionsAsync` gives
    // the same granted answer but leaves the flag alone, and `reverseGeocodeAsync` depends on that
    // difference.
    requestForegroundPermissionsAsync() {
      asked = true;
      return permission();
    },
    hasServicesEnabledAsync: async () => true,
    getCurrentPositionAsync: position,
    getLastKnownPositionAsync: position,
    geocodeAsync: none,
    // Needs an earlier `requestForegroundPermissionsAsync` on the same phone. As the function is
    // async, the error reaches the caller as a rejected promise.
    async reverseGeocodeAsync() {
      if (!asked) throw new Error('Not authorized to use location services');
      return [{ city: 'Hyderabad' }];
    },
  };
}

/**
 * Turns a name such as SHA-256 into SHA256 for Node. It gives a new hash object each time, which
 * matters because one can be digested only once.
 */
const hash = (algorithm: string) => createHash(algorithm.replace('-', ''));

/** Camera, gallery and the choice of a document, and what shrinks and shows a picture. */
function pictures({ cached }: Files, complain: Complain) {
  /** Its address names its width, at first that of today's cameras. */
  const photo = (width = 12_000) => ({
    uri: cached(`${width}.jpg`, 'a photo'),
    base64: btoa('a photo'),
    mimeType: 'image/jpeg',
    width,
    height: width * 0.75,
  });
  // Each pick calls `photo()` anew and so puts another file into the cache, with its own address.
  const pickPhoto = async () => ({ canceled: false, assets: [photo()] });
  // Asking at all is reported through `complain`, which makes the phone's next `settle` throw,
  // even if the app copes well with the refusal.
  const refused = async () => {
    complain('Up to Android 12 this permission is always refused, and the picker needs none');
    return { status: 'denied', granted: false };
  };
  class Image extends SharedObject {
    constructor(readonly width: number) {
      super();
    }
    /**
     * Saving writes a new cache file named after the width. An image of width 1600 gives an
     * address ending in `.1600.jpg` and a height of 1600 * 0.75 = 1200.
     */
    saveAsync = async () => photo(this.width);
  }
  class Context extends SharedObject {
    constructor(readonly image: Image) {
      super();
    }
    renderAsync = async () => this.image;
  }
  return {
    ExponentImagePicker: {
      getCameraPermissionsAsync: granted,
      requestCameraPermissionsAsync: granted,
      getMediaLibraryPermissionsAsync: refused,
      requestMediaLibraryPermissionsAsync: refused,
      launchCameraAsync: pickPhoto,
      launchImageLibraryAsync: pickPhoto,
      getPendingResultAsync: nothing,
    },
    ExpoDocumentPicker: {
      // The size of 6 is the length of the text 'a plan' in bytes, so the two must change
      // together.
      async getDocumentAsync() {
        const uri = cached('pdf', 'a plan');
        const assets = [{ uri, name: 'plan.pdf', mimeType: 'application/pdf', size: 6 }];
        return { canceled: false, assets };
      },
    },
    ExpoImage: {
      Image,
      // The source is ignored and the requested `maxWidth` becomes the image's width. A limit of
      // 1600 can therefore be recognised later in the address of the saved file.
      loadAsync: async (_: object, { maxWidth }: { maxWidth: number }) => new Image(maxWidth),
      prefetch: async () => true,
    },
    ExpoImageManipulator: { Context, Image, manipulate: (image: Image) => new Context(image) },
  };
}

type Files = ReturnType<typeof makeFiles>;
type Complain = (what: string) => void;

export function makeExpoModules(extra: object, files: Files, complain: Complain, held: Held) {
  const { secrets } = held;
  // One list per phone: `loadAsync` adds to it and `getLoadedFonts` hands out the same array, so
  // fonts loaded later appear in it too.
  const fonts: string[] = [];

  const modules = {
    ...files.modules,
    ...notifications(held),
    ...pictures(files, complain),
    ExponentConstants: {
      manifest: { scheme: app.scheme, version: app.version, extra },
      executionEnvironment: 'bare',
    },
    ExpoApplication: {
      applicationId: app.android?.package,
      nativeApplicationVersion: app.version,
      nativeBuildVersion: '1',
    },
    ExpoAsset: { downloadAsync: async (url: string) => url },
    ExpoAudio: {
      AudioPlayer,
      AudioRecorder: class extends SharedObject {},
      ...silent('setAudioModeAsync setIsAudioActiveAsync preload'),
    },
    ExpoCrypto: {
      randomUUID,
      // Fills the caller's array in place and returns that same array.
      getRandomValues: (bytes: Uint8Array) => randomFillSync(bytes),
      // Writes the result into `output` from its start instead of returning it. The array must
      // have room for the whole digest, 32 bytes for SHA-256, or `set` throws a RangeError.
      digest: (algorithm: string, output: Uint8Array, data: Uint8Array) =>
        output.set(hash(algorithm).update(data).digest()),
      digestStringAsync: async (algorithm: string, text: string, as: { encoding: 'hex' }) =>
        hash(algorithm).update(text).digest(as.encoding),
    },
    ExpoCryptoAES: { EncryptionKey: class {}, SealedData: class {} },
    ExpoFontLoader: {
      getLoadedFonts: () => fonts,
      loadAsync: async (name: string) => fonts.push(name),
    },
    ExpoKeepAwake: silent('activate deactivate'),
    ExpoLinking: { getLinkingURL: () => null },
    ExpoLocalization: { getLocales: () => [{ languageCode: 'en' }] },
    ExpoLocation: location(held),
    ExpoRouter: {},
    ExpoSecureStore: {
      // A missing key gives null instead of the Map's undefined. A stored empty string comes back
      // as it is, since `??` replaces only null and undefined.
      getValueWithKeyAsync: async (key: string) => secrets.get(key) ?? null,
      // The value comes before the key here, the reverse of `Map.set`.
      setValueWithKeyAsync: async (value: string, key: string) => secrets.set(key, value),
      deleteValueWithKeyAsync: async (key: string) => secrets.delete(key),
    },
    ExpoUI: {},
    ExpoUpdates: { isEnabled: false, ...silent('reload') },
    ExpoWebBrowser: { openBrowserAsync: async () => ({ type: 'opened' }) },
  };
  // Every module can be listened to.
  for (const [name, module] of Object.entries(modules)) {
    // Each module gets its own emitter, so equal event names in two modules don't mix. The methods
    // must be bound to it: they use the private field `#events`, which the plain module objects
    // lack, and would throw a TypeError with the module as `this`.
    const events = new SharedObject();
    Object.assign(module, {
      __expo_module_name__: name,
      emit: events.emit.bind(events),
      addListener: events.addListener.bind(events),
      removeListener: events.removeListener.bind(events),
      removeAllListeners: events.removeAllListeners.bind(events),
    });
  }
  return modules;
}
