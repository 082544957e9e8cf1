/*
 * Estimates a railing in mild steel, stainless steel or glass from its length and height. The type
 * decides what is reported and charged: steel shows a weight and is paid by the metre, glass shows
 * an area and is paid by the square metre. The rate keeps one key for all types, so a typed price
 * stays when the type changes and is simply applied to another quantity.
 */
import { useState } from 'react';
import { M2_TO_FT2 } from '#/calc/formulas/earthwork';
import { calcRailing, DEFAULT_UNIT_WEIGHT, type RailingType } from '#/calc/formulas/railing';
import { Fields, LengthInput, NumberInput, OptionPicker } from '#/calc/kit/kit';
import { FT_PER_M } from '#/calc/kit/units';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';
import { Estimate } from './Estimate';

export function Railing() {
  const { t } = useTranslation();
  const [type, setType] = useState<RailingType>('ms');
  // The unit weight starts from the 'ms' figure, so it has to agree with the type selected at the
  // start.
  const { n, input, meters, fill } = useNumbers({
    length: 0,
    height: 0,
    unitWeight: DEFAULT_UNIT_WEIGHT.ms,
  });

  // A new steel type brings its own default weight. Glass leaves the weight untouched, as the
  // field is not shown for it, but going from glass back to steel fills in the default again and
  // replaces a weight typed before.
  function chooseType(next: RailingType) {
    if (next !== type && next !== 'glass') fill({ unitWeight: DEFAULT_UNIT_WEIGHT[next] });
    setType(next);
  }

  const { length, area, weight } = calcRailing(n('length'), n('height'), type, n('unitWeight'));
  const glass = type === 'glass';
  // For 10 m × 2 m at a rate of 1,500, steel costs 10 × 1,500 = 15,000 and glass costs 20 × 1,500
  // = 30,000.
  const priced = glass ? { per: 'm²', quantity: area } : { per: 'm', quantity: length };
  const rates = useRates('railing', { railing: { label: t('railing.rate'), ...priced } });

  // The highlight follows the quantity that is paid for: the length for steel, the area for glass.
  const rows = [
    {
      label: t('railing.rLength'),
      value: `${fmt(length)} m (${fmt(length * FT_PER_M, 1)} ft)`,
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
    rates.total(t('railing.rCost')),
  ];

  return (
    <Estimate section="railing" rows={rows}>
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
        {rates.inputs}
      </Fields>
    </Estimate>
  );
}
