import { getDefaultConfig } from 'expo/metro-config.js';
import app from './app.config.js';

// On a phone Expo's own fetch reports an answer that breaks off as a whole one; React Native's fails.
process.env.EXPO_PUBLIC_USE_RN_FETCH = '1';

const config = getDefaultConfig(import.meta.dirname);
// A web build holds the settings in its code: code made for others must not come from the cache.
config.cacheVersion = JSON.stringify(app.extra);

// In a web build each screen is a file, and what several screens share is one more. That one would
// come with the first page; here it comes with the first screen that needs it.
const { customSerializer } = config.serializer;
config.serializer.customSerializer = Object.assign(async (...build) => {
  const result = await customSerializer(...build);
  const files = result.artifacts ?? [];
  const shared = files.find(({ filename }) => filename.includes('/__common-'));
  const start = files.find(({ metadata }) => metadata.requires?.includes(shared?.filename));
  if (!start) return result;

  const [, , { dependencies: modules }] = build;
  const sharedPaths = new Set(shared.metadata.modulePaths);
  const needsShared = (path) =>
    [...modules.get(path).dependencies.values()].some((one) => sharedPaths.has(one.absolutePath));
  const alone = files.filter(
    ({ metadata }) => metadata.isAsync && !metadata.modulePaths.some(needsShared),
  );
  const names = (list) => JSON.stringify(list.map(({ filename }) => `/${filename}`));

  shared.metadata.isAsync = true;
  start.metadata.requires = start.metadata.requires.filter((name) => name !== shared.filename);
  start.source = `${loadWith(names([shared]), names(alone))}${start.source}`;
  // The name tells a browser's cache whether it has this content.
  start.filename = start.filename.replace('.js', `-${shared.filename.slice(-11, -3)}.js`);
  return result;
}, customSerializer);

/** Code that makes the loader of screens, once it is there, fetch `[file]` with all but those `alone`. */
const loadWith = (file, alone) =>
  `{let load;const alone=new Set(${alone});Object.defineProperty(globalThis,"__loadBundleAsync",{get:()=>load,set(one){load=(path)=>Promise.all((alone.has(path)?[]:${file}).concat(path).map(one))}})}`;

export default config;
