/*
 * Draws the menu of material calculators from `MATERIAL_ITEMS`, and a second card for the user's
 * own. Both cards are handed the same `open`. An item without a `route` gets a "coming soon" badge
 * and no press handler.
 */
import { type Href, router } from 'expo-router';
import { CustomSection } from '#/calc/custom/CustomSection';
import { useTranslation } from '#/i18n';
import { Badge, Card, IconSquare, Row, Rows, Screen, Txt } from '#/ui/kit';
import { MATERIAL_ITEMS } from '#/ui/menu';

/** The menu of the material calculators. `onOpen` takes a choice that isn't for the navigator. */
export function Material({ onOpen }: { onOpen?: (href: Href) => void }) {
  const { t } = useTranslation();
  // A caller that shows the menu inside something else can take the choice itself; without
  // `onOpen` the route is pushed, so going back leads to this menu.
  const open = onOpen ?? router.push;
  return (
    <Screen>
      <Card>
        <Rows>
          {MATERIAL_ITEMS.map(({ key, icon, color, route }) => (
            <Row
              key={key}
              icon={<IconSquare icon={icon} color={color} />}
              title={t(`material.${key}`)}
              end={!route && <Badge label={t('menu.comingSoon')} />}
              onPress={route && (() => open(route))}
            />
          ))}
        </Rows>
      </Card>
      <Card>
        <CustomSection
          sectionKey={null}
          title="My Calculators"
          addLabel="＋ Create calculator"
          onOpen={open}
        />
        <Txt kind="muted" center>
          Apna formula banaiye — naya calculator add ho jayega (aapke account me synced).
        </Txt>
      </Card>
    </Screen>
  );
}
