/*
 * Lists the material calculators from MATERIAL_ITEMS and, in a second card, the user's own
 * calculators. Whether an item has a route decides its whole appearance: with one the row can be
 * pressed, without one it is drawn inert, gets a badge and has no press handler.
 */
import { useContext } from 'react';
import { View } from 'react-native';
import { CustomSection } from '#/calc/custom/CustomSection';
import { OpenPage } from '#/calc/custom/OpenPage';
import { useTranslation } from '#/i18n';
import { Badge, Card, IconSquare, Row, Rows, Screen, Txt, ui } from '#/ui/kit';
import { MATERIAL_ITEMS } from '#/ui/menu';

/** The menu of the material calculators. */
export function Material() {
  const { t } = useTranslation();
  // The opener comes from context, so this menu hands over a route and leaves the navigation to
  // whoever provides OpenPage.
  const open = useContext(OpenPage);
  return (
    <Screen>
      <Card>
        <Rows>
          {MATERIAL_ITEMS.map(({ key, icon, color, route }) => (
            <Row
              key={key}
              icon={
                <View style={!route && ui.inert}>
                  <IconSquare icon={icon} color={color} />
                </View>
              }
              title={t(`material.${key}`)}
              end={!route && <Badge label={t('menu.comingSoon')} />}
              onPress={route && (() => open(route))}
            />
          ))}
        </Rows>
      </Card>
      <Card>
        <CustomSection sectionKey={null} title="My Calculators" addLabel="＋ Create calculator" />
        <Txt kind="muted" center>
          Apna formula banaiye — naya calculator add ho jayega (aapke account me synced).
        </Txt>
      </Card>
    </Screen>
  );
}
