/*
 * Shows the menu's categories as tiles with translated labels. A category without a route is
 * marked as coming soon and gets no press handler; one without a symbol falls back to the
 * `handyman` icon.
 */
import { router } from 'expo-router';
import { useTranslation } from '#/i18n';
import { Screen, Tile, Tiles } from '#/ui/kit';
import { MENU_CATEGORIES } from '#/ui/menu';

/** All tools for the people who run a site. */
export default function ToolsHub() {
  const { t } = useTranslation();
  return (
    <Screen>
      <Tiles columns={2}>
        {MENU_CATEGORIES.map(({ key, route, symbol = 'handyman' }) => (
          <Tile
            key={key}
            icon={symbol}
            tone="secondary"
            label={t(`menu.${key}`)}
            hint={route ? undefined : t('menu.comingSoon')}
            onPress={route && (() => router.push(route))}
          />
        ))}
      </Tiles>
    </Screen>
  );
}
