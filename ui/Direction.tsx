import { createContext, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { I18nManager, Platform, View } from 'react-native';

export const RightToLeft = createContext(I18nManager.isRTL);

/** Lays a browser's page out in the direction of its language, as a phone does by itself. */
export function Direction({ children }: { children: ReactNode }) {
  const { i18n } = useTranslation();
  if (Platform.OS !== 'web') return children;
  const dir = i18n.dir();
  return (
    <RightToLeft value={dir === 'rtl'}>
      <View {...{ dir }} style={{ flex: 1 }}>
        {children}
      </View>
    </RightToLeft>
  );
}
