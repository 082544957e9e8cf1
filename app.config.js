import {
  withOwnKey,
  withRoomToStore,
  withStorageForOldCameras,
  withWholeWords,
} from './release/android.js';

// Settings of one installation. A value that is missing or begins with "REPLACE_" counts as not
// configured; `npm start` and `npm test` fill in the embedded backend's own.
const { env } = process;

const version = '1.0.0';
// A store takes an update only under a higher number: 1.2.3 is 1002003.
const [major, minor, patch] = version.split('.').map(Number);

const primary = '#A3155C';
const mark = './assets/tavrel-mark-512.png';
const chimes = [1, 2, 3, 4].map((n) => `./assets/sounds/chime${n}.wav`);

// Google's sign-in for the Drive returns through the client id, reversed.
const driveClient = env.GOOGLE_DRIVE_CLIENT_ID || env.GOOGLE_WEB_CLIENT_ID;
const driveReturn = driveClient && {
  action: 'VIEW',
  category: ['BROWSABLE', 'DEFAULT'],
  data: {
    scheme: `com.googleusercontent.apps.${driveClient.replace(/\.apps\.googleusercontent\.com$/, '')}`,
  },
};

/** @type {import('expo/config').ExpoConfig} */
const config = {
  name: 'Kol Vane',
  slug: 'kol-vane',
  version,
  scheme: 'tarnwick',
  orientation: 'default',
  userInterfaceStyle: 'light',
  icon: './assets/icon.png',
  android: {
    package: env.ANDROID_PACKAGE ?? 'app.kolvane',
    versionCode: major * 1_000_000 + minor * 1000 + patch,
    adaptiveIcon: { foregroundImage: './assets/icon.png', backgroundColor: primary },
    softwareKeyboardLayoutMode: 'resize',
    googleServicesFile: env.GOOGLE_SERVICES_FILE,
    intentFilters: driveReturn ? [driveReturn] : [],
    // The modules bring their own (camera, location, notifications). Photos and documents come
    // through the system's pickers, which need none.
    blockedPermissions: [
      'android.permission.SYSTEM_ALERT_WINDOW',
      'android.permission.READ_EXTERNAL_STORAGE',
    ],
  },
  ...(env.UPDATES_URL && {
    updates: { url: env.UPDATES_URL },
    runtimeVersion: { policy: 'appVersion' },
  }),
  web: { bundler: 'metro', output: 'single', favicon: mark },
  plugins: [
    ['expo-router', { root: env.ROUTES_FOLDER ?? './routes', sitemap: false }],
    ['expo-splash-screen', { image: mark, imageWidth: 128, backgroundColor: '#F3EFF0' }],
    'expo-localization',
    'expo-secure-store',
    ['expo-image-picker', { microphonePermission: false }],
    'expo-location',
    [
      'expo-notifications',
      { icon: './assets/notification-icon.png', color: primary, sounds: chimes },
    ],
    ['expo-audio', { recordAudioAndroid: false, enableBackgroundPlayback: false }],
    withRoomToStore,
    withStorageForOldCameras,
    withWholeWords,
    withOwnKey,
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
  extra: {
    supabaseUrl: env.SUPABASE_URL,
    supabaseAnonKey: env.SUPABASE_ANON_KEY,
    googleWebClientId: env.GOOGLE_WEB_CLIENT_ID,
    googleDriveClientId: env.GOOGLE_DRIVE_CLIENT_ID,
    pinPrefix: env.PIN_PREFIX,
  },
};

export default config;
