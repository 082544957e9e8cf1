import { getDefaultConfig } from 'expo/metro-config.js';
import app from './app.config.js';

// On a phone Expo's own fetch reports an answer that breaks off as a whole one; React Native's fails.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';

const config = getDefaultConfig(import.meta.dirname);
// A web build holds the settings in its code: code made for others must not come from the cache.
config.cacheVersion = JSON.stringify(app.extra);

export default config;
