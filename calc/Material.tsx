import { type Href, router } from 'expo-router';
import { Text } from 'react-native';
import { CustomSection } from '#/calc/custom/CustomSection';
import { MenuRow } from '#/calc/kit/MenuRow';
import { useTranslation } from '#/i18n';
import { Card, Screen, ui } from '#/ui/kit';
import { MATERIAL_ITEMS } from '#/ui/menu';

/** The menu of the material calculators. `onOpen` takes a choice that isn't for the navigator. */
export function Material({ onOpen }: { onOpen?: (href: Href) => void }) {
  const { t } = useTranslation();
  const open = onOpen ?? router.push;
  return (
    <Screen>
      <Card>
        {MATERIAL_ITEMS.map(({ key, icon, color, route }, i) => (
          <MenuRow
            key={key}
            icon={icon}
            color={color}
            title={t(`material.${key}`)}
            divided={i > 0}
            onPress={route && (() => open(route))}
          />
        ))}
      </Card>
      <Card style={{ paddingTop: 0 }}>
        <CustomSection
          sectionKey={null}
          title="My Calculators"
          addLabel="＋ Create calculator"
          onOpen={open}
        />
        <Text style={[ui.hint, { textAlign: 'center' }]}>
          Apna formula banaiye — naya calculator add ho jayega (aapke account me synced).
        </Text>
      </Card>
    </Screen>
  );
}
