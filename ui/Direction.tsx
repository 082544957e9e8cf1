import { createContext, type ReactNode, useContext } from 'react';
import { I18nManager, Platform, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { leftToRight } from '#/platform/direction';

export const RightToLeft = createContext(I18nManager.isRTL);

/** Where lines begin, whatever script they are written in. A phone mirrors "left" by itself. */
export const useTextStart = () =>
  useContext(RightToLeft) && Platform.OS === 'web' ? 'right' : 'left';

/** A column of figures stands on its last digits in every language. */
export const useFigureSide = () =>
  useContext(RightToLeft) && Platform.OS !== 'web' ? 'left' : 'right';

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

/** A page that is the same in every language, such as the keypad. */
export function LeftToRight({ children }: { children: ReactNode }) {
  return (
    <RightToLeft value={false}>
      <View {...{ dir: 'ltr' }} style={[leftToRight, { flex: 1 }]}>
        {children}
      </View>
    </RightToLeft>
  );
}
