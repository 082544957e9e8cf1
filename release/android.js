// What the Android project that `expo prebuild` makes needs beyond the template.
import {
  withAndroidManifest,
  withAndroidStyles,
  withAppBuildGradle,
  withGradleProperties,
} from 'expo/config-plugins.js';

/** @typedef {import('expo/config-plugins.js').ConfigPlugin} Plugin */

/**
 * Android's key-value store ends at 6 MB if it isn't told otherwise: less than a site's checklists.
 * @type {Plugin}
 */
export const withRoomToStore = (app) =>
  withGradleProperties(app, (gradle) => {
    const key = 'AsyncStorage_db_size_in_MB';
    const others = gradle.modResults.filter((line) => line.type !== 'property' || line.key !== key);
    return { ...gradle, modResults: [...others, { type: 'property', key, value: '500' }] };
  });

/**
 * Up to Android 9 the image picker opens the camera only with the right to write to shared storage.
 * Later phones are not asked for it.
 * @type {Plugin}
 */
export const withStorageForOldCameras = (app) =>
  withAndroidManifest(app, (file) => {
    for (const { $ } of file.modResults.manifest['uses-permission'] ?? []) {
      if ($['android:name'] !== 'android.permission.WRITE_EXTERNAL_STORAGE') continue;
      Object.assign($, { 'android:maxSdkVersion': '28', 'tools:replace': 'android:maxSdkVersion' });
    }
    return file;
  });

/**
 * Android 15 breaks a line by its letters' ink, React Native measures it without: a short label lost
 * its last word.
 * @type {Plugin}
 */
export const withWholeWords = (app) =>
  withAndroidStyles(app, (file) => {
    const { style = [] } = file.modResults.resources;
    const named = (name) => style.find(({ $ }) => $.name === name);
    if (named('WholeWords')) return file;
    style.push({
      $: { name: 'WholeWords', parent: 'android:Widget.TextView' },
      item: [{ $: { name: 'android:useBoundsForWidth', 'tools:targetApi': '35' }, _: 'false' }],
    });
    named('AppTheme')?.item.push({ $: { name: 'android:textViewStyle' }, _: '@style/WholeWords' });
    return file;
  });

/**
 * The template signs a release with a key that everybody has.
 * @type {Plugin}
 */
export const withOwnKey = (app) =>
  withAppBuildGradle(app, (gradle) => {
    const line = "\napply from: '../../release/release.gradle'\n";
    if (!gradle.modResults.contents.includes(line)) gradle.modResults.contents += line;
    return gradle;
  });
