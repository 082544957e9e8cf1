import { MaterialSymbols_400Regular } from '@expo-google-fonts/material-symbols/400Regular';
import { Poppins_300Light } from '@expo-google-fonts/poppins/300Light';
import { Poppins_400Regular } from '@expo-google-fonts/poppins/400Regular';
import { Poppins_500Medium } from '@expo-google-fonts/poppins/500Medium';
import { Poppins_600SemiBold } from '@expo-google-fonts/poppins/600SemiBold';
import { Poppins_700Bold } from '@expo-google-fonts/poppins/700Bold';
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useFonts } from 'expo-font';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { loadSavedLanguage } from '#/i18n';
import { ErrorBoundary } from '#/shell/ErrorBoundary';
import { MembershipProvider } from '#/shell/membership';
import { RootNavigator } from '#/shell/RootNavigator';
import { installGlobalErrorHandler, reportError } from '#/shell/reportError';
import { AuthProvider } from '#/shell/session';
import { colors } from '#/ui/theme';

// A link or a tapped notification that starts the app finds the tabs below its screen.
export const unstable_settings = { anchor: '(tabs)' };

const queries = new QueryClient();

installGlobalErrorHandler();

export default function RootLayout() {
  const [fontsLoaded, fontError] = useFonts({
    MaterialSymbols_400Regular,
    Poppins_300Light,
    Poppins_400Regular,
    Poppins_500Medium,
    Poppins_600SemiBold,
    Poppins_700Bold,
  });
  const [languageSettled, setLanguageSettled] = useState(false);

  useEffect(() => {
    const settle = () => setLanguageSettled(true);
    loadSavedLanguage().then(settle, settle);
  }, []);

  // Without its fonts the app opens in the system's.
  useEffect(() => {
    if (fontError) reportError('fonts', fontError);
  }, [fontError]);

  if (!languageSettled || !(fontsLoaded || fontError)) {
    return <View style={{ flex: 1, backgroundColor: colors.background }} />;
  }
  return (
    <SafeAreaProvider>
      <StatusBar style="dark" />
      <ErrorBoundary scope="root">
        <QueryClientProvider client={queries}>
          <AuthProvider>
            <MembershipProvider>
              <RootNavigator />
            </MembershipProvider>
          </AuthProvider>
        </QueryClientProvider>
      </ErrorBoundary>
    </SafeAreaProvider>
  );
}
