import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { M2_TO_FT2 } from '#/calc/earthwork';
import { CalculatorScreen, Fields, LengthInput, NumberInput, OptionPicker } from '#/calc/kit';
import { fmt, inr, num } from '#/calc/numbers';
import { calcRailing, DEFAULT_UNIT_WEIGHT, type RailingType } from '#/calc/railing';

const M_TO_FT = 3.28084;

export default function Railing() {
  const { t } = useTranslation();
  const [type, setType] = useState<RailingType>('ms');
  const [length, setLength] = useState(0);
  const [height, setHeight] = useState(0);
  const [unitWeight, setUnitWeight] = useState(String(DEFAULT_UNIT_WEIGHT.ms));
  const [rate, setRate] = useState('');

  function chooseType(next: RailingType) {
    if (next !== type && next !== 'glass') setUnitWeight(String(DEFAULT_UNIT_WEIGHT[next]));
    setType(next);
  }

  const glass = type === 'glass';
  const railing = calcRailing(length, height, type, num(unitWeight));
  const cost = (glass ? railing.area : railing.length) * num(rate);

  const rows = [
    {
      label: t('railing.rLength'),
      value: `${fmt(railing.length)} m (${fmt(railing.length * M_TO_FT, 1)} ft)`,
      highlight: !glass,
    },
    glass
      ? {
          label: t('railing.rArea'),
          value: `${fmt(railing.area, 3)} m² (${fmt(railing.area * M2_TO_FT2, 1)} ft²)`,
          highlight: true,
        }
      : { label: t('railing.rWeight'), value: `${fmt(railing.weight)} kg`, pinned: true },
    num(rate) > 0 && { label: t('railing.rCost'), value: inr(cost), highlight: true },
  ];

  return (
    <CalculatorScreen
      description={t('railing.description')}
      result={{ title: t('railing.resultTitle'), rows }}
      section="railing"
    >
      <OptionPicker
        label={t('railing.type')}
        options={[
          { key: 'ms', label: t('railing.tMs') },
          { key: 'ss', label: t('railing.tSs') },
          { key: 'glass', label: t('railing.tGlass') },
        ]}
        selected={type}
        onSelect={chooseType}
      />
      <Fields>
        <LengthInput label={t('railing.length')} onChangeMeters={setLength} />
        <LengthInput label={t('railing.height')} onChangeMeters={setHeight} />
        {!glass && (
          <NumberInput
            label={t('railing.unitWeight')}
            info={t('railing.unitWeightInfo')}
            unit="kg/m"
            value={unitWeight}
            onChangeText={setUnitWeight}
          />
        )}
        <NumberInput
          label={t('railing.rate')}
          unit={glass ? '₹/m²' : '₹/m'}
          placeholder={t('railing.optional')}
          value={rate}
          onChangeText={setRate}
        />
      </Fields>
    </CalculatorScreen>
  );
}
