import { withGradleProperties } from 'expo/config-plugins.js';

// Settings of one installation. A value that is missing or begins with "REPLACE_" counts as not
// configured; `npm start` and `npm test` fill in the embedded backend's own.
const { env } = process;

/** Android's key-value store ends at 6 MB if it isn't told otherwise: less than a site's checklists. */
const withRoomToStore = (/** @type {import('expo/config').ExpoConfig} */ app) =>
  withGradleProperties(app, (gradle) => {
    const key = 'AsyncStorage_db_size_in_MB';
    const others = gradle.modResults.filter((line) => line.type !== 'property' || line.key !== key);
    return { ...gradle, modResults: [...others, { type: 'property', key, value: '500' }] };
  });

/** @type {import('expo/config').ExpoConfig} */
const config = {
  name: 'Kol Vane',
  slug: 'kol-vane',
  version: '1.0.0',
  scheme: 'tarnwick',
  orientation: 'default',
  userInterfaceStyle: 'light',
  icon: './assets/icon.png',
  android: { package: env.ANDROID_PACKAGE ?? 'app.kolvane', softwareKeyboardLayoutMode: 'resize' },
  web: { bundler: 'metro', output: 'single', favicon: './assets/tavrel-mark-512.png' },
  plugins: [
    ['expo-router', { root: './routes', sitemap: false }],
    'expo-splash-screen',
    'expo-localization',
    'expo-secure-store',
    withRoomToStore,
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
