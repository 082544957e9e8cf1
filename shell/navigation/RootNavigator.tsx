/*
 * Builds the root stack and starts what has to run beside it. Redirects, push handling and the
 * streak are hooks of this component, so they work as long as it is mounted. The screens in
 * `NAVIGATORS` hide the root header and skip the page frame, while the others get both. The
 * overlays come after the stack as its siblings, so that they lie above whichever screen is open.
 */
import { Stack } from 'expo-router';
import { LocaleDirContext } from 'expo-router/react-navigation';
import { type ReactNode, useContext } from 'react';
import { Text } from 'react-native';
import { useTranslation } from '#/i18n';
import { ToastHost } from '#/shell/errors/toast';
import { usePushRegistration, usePushTaps } from '#/shell/notices/push';
import { ProfileAvatarButton, useAuth } from '#/shell/session/session';
import { useStreakTracker } from '#/shell/streak';
import { AlertHost } from '#/ui/AlertHost';
import { RightToLeft } from '#/ui/Direction';
import { framed } from '#/ui/PageFrame';
import { colors, fonts } from '#/ui/theme';
import { HeaderRight, headerOptions } from './header';
import { isRejected, useAccountRedirects } from './redirects';
import { SCREENS } from './screens';

/** These bring their own headers and frames. */
const NAVIGATORS = ['(tabs)', 'auth', 'admin'];
// Screen readers name the way back after the title.
const ownHeader = { headerShown: false, title: 'Kol Vane' };
/**
 * Set for a single screen, this wins over the `headerLeft` of `headerOptions`, so home and
 * `console/index` show the avatar where others have the way back.
 */
const avatarLeft = { headerLeft: () => <ProfileAvatarButton /> };

/** The stack of all screens under one header, with `children`, the toasts and the alerts over it. */
export function RootNavigator({ children }: { children?: ReactNode }) {
  const { t } = useTranslation();
  const direction = useContext(RightToLeft) ? 'rtl' : 'ltr';
  const { profile } = useAuth();
  // A rejected account gives null, just like a profile that is not there yet, so neither
  // registration nor streak gets its id. Administrators keep theirs even with the status
  // 'rejected', because `isRejected` excepts them.
  const activeUser = profile && !isRejected(profile) ? profile.id : null;
  // The inner hook does the redirecting. Its answer, true only when the session is ready and no
  // redirect is due, goes to the handling of taps.
  usePushTaps(useAccountRedirects());
  usePushRegistration(activeUser);
  useStreakTracker(activeUser);
  return (
    <LocaleDirContext value={direction}>
      <Stack
        screenLayout={(screen) =>
          NAVIGATORS.includes(screen.route.name) ? screen.children : framed(screen)
        }
        screenOptions={{
          ...headerOptions,
          headerRight: () => <HeaderRight />,
          contentStyle: { backgroundColor: colors.background },
        }}
      >
        {NAVIGATORS.map((name) => (
          <Stack.Screen key={name} name={name} options={ownHeader} />
        ))}
        <Stack.Screen
          name="home/index"
          options={{ title: 'Kol Vane', headerTitle: ProductName, ...avatarLeft }}
        />
        {Object.entries(SCREENS).map(([name, title]) => (
          <Stack.Screen
            key={name}
            name={name}
            options={{
              title: 'key' in title ? t(title.key) : title.text,
              ...(name === 'console/index' && avatarLeft),
            }}
          />
        ))}
      </Stack>
      {children}
      <ToastHost />
      <AlertHost />
    </LocaleDirContext>
  );
}

/**
 * The inner text sets only its colour and inherits font and size from the outer one.
 */
function ProductName() {
  return (
    <Text style={{ color: colors.textMax, fontFamily: fonts.bold, fontSize: 20 }}>
      Kol <Text style={{ color: colors.primary }}>Vane</Text>
    </Text>
  );
}
