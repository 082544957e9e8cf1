/*
 * Shows one item of the rate analysis, chosen by the route's key: a work with its breakdown, or a
 * basic material with its rate. Both kinds share this route and take their numbers from the
 * current draft's area.
 */
import { Stack, useLocalSearchParams } from 'expo-router';
import { CalculatorScreen } from '#/calc/kit/kit';
import { BASIC_MATERIALS } from '#/pricing/rates/materials';
import { Breakdown } from '#/pricing/rates/screens/Breakdown';
import { MaterialRate } from '#/pricing/rates/screens/MaterialsTab';
import { useRateDraft } from '#/pricing/rates/useRateDraft';
import { RATE_WORKS } from '#/pricing/rates/works';

export default function RateWorkScreen() {
  const { key } = useLocalSearchParams<{ key: string }>();
  const area = useRateDraft()?.area;
  // Material keys carry the prefix `mat-` in the route, which keeps them apart from works: `mat-x`
  // finds the material `x`, and a plain `x` finds the work `x`.
  const material = BASIC_MATERIALS.find((one) => `mat-${one.key}` === key);
  const work = RATE_WORKS.find((one) => one.key === key);
  const title = (material ?? work)?.label;
  // Checked before the area, so an unknown key gets this message even without a draft. A known key
  // without a draft sets the title and leaves the body empty.
  if (!title) return <CalculatorScreen description="Unknown work.">{null}</CalculatorScreen>;
  return (
    <>
      <Stack.Screen options={{ title }} />
      {area && work && <Breakdown work={work} area={area} />}
      {area && material && (
        <CalculatorScreen description="Ye ek basic material ka rate hai. Ye seedha estimation me aur sabhi rate-analysis works me use hota hai.">
          <MaterialRate material={material} rate={area.basicRates[material.key]} />
        </CalculatorScreen>
      )}
    </>
  );
}
