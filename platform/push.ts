import { isRunningInExpoGo } from 'expo';
import type { NotificationResponse } from 'expo-notifications';
import { Platform } from 'react-native';

// Expo Go has no push service, and fails as soon as the module is loaded.
const service: typeof import('expo-notifications') | null = isRunningInExpoGo()
  ? null
  : require('expo-notifications');

// What arrives while the app is open shows as it does otherwise.
service?.setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    shouldPlaySound: true,
    shouldSetBadge: false,
  }),
});

const isEmulator = () =>
  Platform.OS === 'android' && /generic|emulator|sdk_gphone/.test(Platform.constants.Fingerprint);

/** Whether pushes can reach this device at all. */
export const receivesPush = (): boolean => service !== null && !isEmulator();

/** Makes or renews a channel of high importance; without `sound` it has the system's. */
export async function setPushChannel(id: string, name: string, sound?: string): Promise<void> {
  if (!service) return;
  const importance = service.AndroidImportance.HIGH;
  await service.setNotificationChannelAsync(id, { name, importance, ...(sound && { sound }) });
}

/** Asks the user, unless they have allowed notifications already. */
export async function allowPush(): Promise<boolean> {
  if (!service) return false;
  const { granted } = await service.getPermissionsAsync();
  return granted || (await service.requestPermissionsAsync()).granted;
}

/** The device's own address at the push service; empty when it has none. */
export async function devicePushToken(): Promise<string> {
  const token: unknown = (await service?.getDevicePushTokenAsync())?.data;
  return typeof token === 'string' ? token : '';
}

let lastTap: string | undefined;

/** Tells the `url` of every tapped notification, first of the one that started the app. */
export function onPushTap(listener: (url: unknown) => void): () => void {
  if (!service) return () => {};
  const tapped = (response: NotificationResponse | null) => {
    const request = response?.notification.request;
    // The tap that starts the app may come both ways.
    if (!request || request.identifier === lastTap) return;
    lastTap = request.identifier;
    service.clearLastNotificationResponse();
    listener(request.content.data?.url);
  };
  const subscription = service.addNotificationResponseReceivedListener(tapped);
  tapped(service.getLastNotificationResponse());
  return () => subscription.remove();
}
