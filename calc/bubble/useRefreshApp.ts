import { useGlobalSearchParams, useNavigationContainerRef, usePathname } from 'expo-router';
import { Alert } from '#/platform/alert';
import { refreshApp } from '#/platform/restart';
import { buildHref, hrefsFromNavState, saveRestoreStack } from '#/shell/navigation/restore';

/** Asks, then starts the app afresh on the screens that are open now. */
export function useRefreshApp(): () => void {
  const navigator = useNavigationContainerRef();
  const here = buildHref(usePathname(), useGlobalSearchParams());

  async function refresh() {
    // The router keeps the app's stack inside one route of its own.
    const stack = hrefsFromNavState(navigator.getRootState()?.routes[0]?.state);
    const alone = here === '/' || here.startsWith('/auth') ? [] : [here];
    await saveRestoreStack(stack.length > 0 ? stack : alone);
    await refreshApp();
  }

  return () =>
    Alert.alert(
      'Refresh app?',
      'This restarts the app — like closing and reopening it. Unsaved changes on the current screen may be lost.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Refresh', style: 'destructive', onPress: refresh },
      ],
    );
}
