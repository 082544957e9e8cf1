/*
 * Calculates the weight of straight bars from their diameter, length and number. The inputs are
 * read on each render and go through `calcSteel`, so the result follows the typing without a
 * button.
 */
import { CalculatorScreen, Fields, LengthInput, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { DiameterPicker } from '#/calc/steel/DiameterPicker';
import { calcSteel } from '#/calc/steel/weight';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';

export default function ReinforcementWeight() {
  const { t } = useTranslation();
  // `n` reads a field under the same key that `input` or `meters` gives to its control, so a key
  // must be renamed in all these places together. The form starts with 12 mm bars.
  const { n, input, meters } = useNumbers({ dia: '12', length: 0, bars: '' });

  const steel = calcSteel(n('dia'), n('length'), n('bars'));
  const rows = [
    { label: t('steel.unitWeight'), value: `${fmt(steel.unitWeight, 3)} kg/m` },
    { label: t('steel.totalLength'), value: `${fmt(steel.totalLength)} m` },
    { label: t('steel.totalWeight'), value: `${fmt(steel.totalWeight)} kg`, highlight: true },
  ];
  return (
    <CalculatorScreen
      description={t('steel.description')}
      result={{ title: t('steel.resultTitle'), rows }}
    >
      <DiameterPicker label={t('steel.barDiameter')} {...input('dia')} />
      <Fields>
        <LengthInput label={t('steel.lengthOfEachBar')} {...meters('length')} />
        <NumberInput label={t('steel.numberOfBars')} unit="nos" {...input('bars')} />
      </Fields>
    </CalculatorScreen>
  );
}
