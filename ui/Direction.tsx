import { createContext, type ReactNode, useContext } from 'react';
import { I18nManager, Platform, View } from 'react-native';
import { useTranslation } from '#/i18n';

export const RightToLeft = createContext(I18nManager.isRTL);

/** Where lines begin, whatever script they are written in. A phone mirrors "left" by itself. */
export const useTextStart = () =>
  useContext(RightToLeft) && Platform.OS === 'web' ? 'right' : 'left';

/** Lays a browser's page out in the direction of its language, as a phone does by itself. */
export function Direction({ children }: { children: ReactNode }) {
  const { dir } = useTranslation();
  if (Platform.OS !== 'web') return children;
  return (
    <RightToLeft value={dir === 'rtl'}>
      <View {...{ dir }} style={{ flex: 1 }}>
        {children}
      </View>
    </RightToLeft>
  );
}
