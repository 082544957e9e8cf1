/*
 * Shows the calculators and other tools as tiles, each opening its route, and a notice below them
 * while the backend has a problem. The tiles stay usable then.
 */
import { router } from 'expo-router';
import { useTranslation } from '#/i18n';
import { useBackendProblem } from '#/shell/data/backendReach';
import { Hero, Notice, Screen, Tile, Tiles } from '#/ui/kit';
import { MENU_CATEGORIES } from '#/ui/menu';

/** The landing tab: one tile for each tool. */
export default function Calculators() {
  const { t } = useTranslation();
  const problem = useBackendProblem();
  // Projects have a tab of their own, so they get no tile. Lectures are not in this menu and are
  // added by hand after the loop.
  const tools = MENU_CATEGORIES.filter(({ key }) => key !== 'projects');
  return (
    <Screen>
      <Hero title="Tools">
        <Tiles columns={4}>
          {tools.map(({ key, route, symbol = 'calculate' }) => (
            <Tile
              key={key}
              icon={symbol}
              tone="secondary"
              label={t(`menu.${key}`)}
              onPress={route && (() => router.push(route))}
            />
          ))}
          <Tile
            icon="play_circle"
            tone="secondary"
            label="Lectures"
            onPress={() => router.push('/lectures')}
          />
        </Tiles>
      </Hero>
      {problem ? <Notice tone="warning" icon="cloud_off" text={problem} /> : null}
    </Screen>
  );
}
