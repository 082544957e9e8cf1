import { nativeApplicationVersion } from 'expo-application';

/** The installed app's version name, or null when the platform can't tell. */
export const appVersion: string | null = nativeApplicationVersion;
