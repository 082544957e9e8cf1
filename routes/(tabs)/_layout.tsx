/*
 * Lays out the three main tabs with their shared header, page frame and bottom bar. The tabs come
 * from one table, and Calculators is where the app starts and where the back button leads from the
 * other two.
 */
import { Tabs } from 'expo-router';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { HeaderRight, headerOptions } from '#/shell/navigation/header';
import { ProfileAvatarButton } from '#/shell/session/session';
import { Icon } from '#/ui/Icon';
import { PageFrame } from '#/ui/PageFrame';
import { colors, fonts } from '#/ui/theme';

/**
 * Each name must be that of a route file in this folder. The order here is that of the bar.
 */
const TABS = [
  { name: 'community', title: 'Community', icon: 'forum' },
  { name: 'index', title: 'Calculators', icon: 'calculate' },
  { name: 'myprojects', title: 'Projects', icon: 'folder_open' },
];

/**
 * Names the same tab as initialRouteName below; change them together.
 */
export const unstable_settings = { initialRouteName: 'index' };

export default function TabsLayout() {
  const { bottom } = useSafeAreaInsets();
  // The bar grows with the user's font size, or large labels would be cut off. At scale 1 without
  // an inset it is 58 high; at 1.5 with an inset of 24 it is 42 + 24 + 24 = 90.
  const { fontScale } = useWindowDimensions();
  return (
    <Tabs
      backBehavior="initialRoute"
      initialRouteName="index"
      screenLayout={({ children }) => <PageFrame overBar>{children}</PageFrame>}
      screenOptions={{
        ...headerOptions,
        headerLeft: () => <ProfileAvatarButton />,
        headerRight: () => <HeaderRight />,
        tabBarActiveTintColor: colors.primary,
        tabBarInactiveTintColor: colors.textMuted,
        tabBarLabelStyle: { fontFamily: fonts.medium, fontSize: 11 },
        tabBarStyle: {
          backgroundColor: colors.surface,
          borderTopColor: colors.border,
          height: 42 + 16 * fontScale + bottom,
        },
      }}
    >
      {TABS.map(({ name, title, icon }) => (
        <Tabs.Screen
          key={name}
          name={name}
          options={{
            title,
            tabBarIcon: ({ color }) => <Icon color={color} name={icon} size={22} />,
          }}
        />
      ))}
    </Tabs>
  );
}
