import { getDefaultConfig } from 'expo/metro-config.js';
import app from './app.config.js';

const config = getDefaultConfig(import.meta.dirname);
// A web build holds the settings in its code: code made for others must not come from the cache.
config.cacheVersion = JSON.stringify(app.extra);
export default config;
