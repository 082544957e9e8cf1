import { useState } from 'react';
import { M2_TO_FT2 } from '#/calc/formulas/earthwork';
import { calcRailing, DEFAULT_UNIT_WEIGHT, type RailingType } from '#/calc/formulas/railing';
import { CalculatorScreen, Fields, LengthInput, NumberInput, OptionPicker } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useTranslation } from '#/i18n';
import { fmt, inr } from '#/i18n/numbers';

const M_TO_FT = 3.28084;

export function Railing() {
  const { t } = useTranslation();
  const [type, setType] = useState<RailingType>('ms');
  const { n, input, meters, fill } = useNumbers({
    length: 0,
    height: 0,
    unitWeight: DEFAULT_UNIT_WEIGHT.ms,
    rate: '',
  });

  function chooseType(next: RailingType) {
    if (next !== type && next !== 'glass') fill({ unitWeight: DEFAULT_UNIT_WEIGHT[next] });
    setType(next);
  }

  const { length, area, weight } = calcRailing(n('length'), n('height'), type, n('unitWeight'));
  const glass = type === 'glass';
  const cost = (glass ? area : length) * n('rate');

  const rows = [
    {
      label: t('railing.rLength'),
      value: `${fmt(length)} m (${fmt(length * M_TO_FT, 1)} ft)`,
      highlight: !glass,
      pinned: false, // the user has just typed it
    },
    glass
      ? {
          label: t('railing.rArea'),
          value: `${fmt(area, 3)} m² (${fmt(area * M2_TO_FT2, 1)} ft²)`,
          highlight: true,
        }
      : { label: t('railing.rWeight'), value: `${fmt(weight)} kg`, pinned: true },
    n('rate') > 0 && { label: t('railing.rCost'), value: inr(cost), highlight: true },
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
        <LengthInput label={t('railing.length')} {...meters('length')} />
        <LengthInput label={t('railing.height')} {...meters('height')} />
        {!glass && (
          <NumberInput
            label={t('railing.unitWeight')}
            info={t('railing.unitWeightInfo')}
            unit="kg/m"
            {...input('unitWeight')}
          />
        )}
        <NumberInput
          label={t('railing.rate')}
          unit={glass ? '₹/m²' : '₹/m'}
          placeholder={t('railing.optional')}
          {...input('rate')}
        />
      </Fields>
    </CalculatorScreen>
  );
}
