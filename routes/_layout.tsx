/*
 * Starts the app: loading the module installs the error handler and the listener for saved
 * documents, then the component waits for language and fonts before it nests the providers around
 * the navigator. The nesting order carries meaning, as a provider can use only those outside it.
 * Membership, notifications and sidebar therefore sit inside the session, while the query client
 * and the update notices sit outside and are not remounted with it.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { forgetAiKeys } from '#/calc/assistant/settings';
import { FloatingTools } from '#/calc/bubble/FloatingTools';
import { loadSavedLanguage } from '#/i18n';
import { keepCatchingUp } from '#/qualitydocs/sync/catchUp';
import { pushLinkedSoon } from '#/qualitydocs/sync/push';
import { registerSavedListener } from '#/qualitydocs/sync/store';
import { queries } from '#/shell/data/queries';
import { disconnectDrive } from '#/shell/drive/connection';
import { ErrorBoundary } from '#/shell/errors/ErrorBoundary';
import { loadingFailure } from '#/shell/errors/failures';
import { installGlobalErrorHandler, reportError } from '#/shell/errors/reportError';
import { RootNavigator } from '#/shell/navigation/RootNavigator';
import { SidebarProvider } from '#/shell/navigation/sidebar';
import { NotificationsProvider } from '#/shell/notices/NotificationsProvider';
import { forgetPushToken } from '#/shell/notices/push';
import { MembershipProvider } from '#/shell/session/membership';
import { AuthProvider } from '#/shell/session/session';
import { UpdateNotices } from '#/shell/updates/UpdateNotices';
import { Direction } from '#/ui/Direction';
import { useAppFonts } from '#/ui/fonts';
import { ErrorText } from '#/ui/kit';
import { colors } from '#/ui/theme';

// A link or a tapped notification that starts the app finds the tabs below its screen.
export const unstable_settings = { anchor: '(tabs)' };

// Both calls stand at module level so that they run once, before the first render, and are not
// repeated when the layout renders again.
installGlobalErrorHandler();
registerSavedListener(pushLinkedSoon);

/** What must not stay behind for the next user of this phone. */
const SESSION_END = [forgetPushToken, disconnectDrive, forgetAiKeys];

export default function RootLayout() {
  const [fontsLoaded, fontError] = useAppFonts();
  // Settled means that the attempt is over, not that a saved language was found.
  const [languageSettled, setLanguageSettled] = useState(false);

  useEffect(() => {
    const settle = () => setLanguageSettled(true);
    // The same callback serves success and failure. Without the second argument a rejected load
    // would leave the app on its blank view for good.
    loadSavedLanguage().then(settle, settle);
  }, []);

  // The arrow hands back what keepCatchingUp returns, so React takes it as the cleanup to run when
  // the layout unmounts.
  useEffect(() => keepCatchingUp(), []);

  // Without its fonts the app opens in the system's.
  useEffect(() => {
    if (fontError) reportError('fonts', fontError);
  }, [fontError]);

  // A font error counts as an end of waiting just as loaded fonts do: with the language settled,
  // fontsLoaded false and fontError set, the app opens. Until then a plain view in the background
  // colour avoids a flash of untranslated text or changing fonts.
  if (!languageSettled || !(fontsLoaded || fontError)) {
    return <View style={{ flex: 1, backgroundColor: colors.background }} />;
  }
  // FloatingTools is handed to the navigator as a child, inside all the providers here, so it can
  // read session, membership and sidebar.
  return (
    <SafeAreaProvider>
      <StatusBar style="dark" />
      <ErrorBoundary scope="root">
        <QueryClientProvider client={queries}>
          <ErrorText value={loadingFailure}>
            <Direction>
              {/* Outside the session, whose end starts all screens afresh: a closed notice stays closed. */}
              <UpdateNotices>
                <AuthProvider onSessionEnd={SESSION_END}>
                  <MembershipProvider>
                    <NotificationsProvider>
                      <SidebarProvider>
                        <RootNavigator>
                          <FloatingTools />
                        </RootNavigator>
                      </SidebarProvider>
                    </NotificationsProvider>
                  </MembershipProvider>
                </AuthProvider>
              </UpdateNotices>
            </Direction>
          </ErrorText>
        </QueryClientProvider>
      </ErrorBoundary>
    </SafeAreaProvider>
  );
}
