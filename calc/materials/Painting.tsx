/*
 * Estimates how much paint or primer a rectangular surface needs and what it costs. The chosen
 * type supplies the unit, the coverage and the usual number of coats, and these feed the quantity,
 * which in turn feeds the rate and the rows. The rate is stored under one key for all types, so a
 * price typed for one paint still applies after switching to another.
 */
import { useState } from 'react';
import {
  calcPaintQty,
  PAINT_TYPES,
  type PaintType,
  PRIMER_SURFACES,
  type PrimerSurface,
} from '#/calc/formulas/painting';
import { Fields, LengthInput, NumberInput, OptionPicker, optionsOf } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';
import { Estimate } from './Estimate';

export function Painting() {
  const { t } = useTranslation();
  const [type, setType] = useState<PaintType>('emulsion');
  const [surface, setSurface] = useState<PrimerSurface>('wall');
  const { unit, coveragePerCoat, defaultCoats } = PAINT_TYPES[type];
  const { n, input, meters, fill } = useNumbers({ length: 0, height: 0, coats: defaultCoats });

  // Coats return to the usual number of the new type, and a second tap on the current type leaves
  // a typed number alone. The value is looked up through next because defaultCoats still belongs
  // to the old type here.
  function chooseType(next: PaintType) {
    if (next === type) return;
    setType(next);
    fill({ coats: PAINT_TYPES[next].defaultCoats });
  }

  // Primer coverage depends on the surface, while the other types have one figure each. Steel
  // primer covers 11 m² per litre, so 4 m × 3 m = 12 m² in one coat needs 12 / 11 = 1.09 L.
  const coverage = type === 'primer' ? PRIMER_SURFACES[surface] : coveragePerCoat;
  const area = n('length') * n('height');
  // Zero coats would mean no paint at all, so it falls back to the usual number for the type.
  const quantity = calcPaintQty(area, coverage, n('coats') || defaultCoats);
  const rates = useRates('painting', {
    paint: { label: t('painting.rate', { unit }), per: unit, quantity },
  });

  const rows = [
    { label: t('painting.rArea'), value: `${fmt(area, 3)} m²`, pinned: true },
    { label: t('painting.rCoverage'), value: `${fmt(coverage)} m²/${unit}` },
    { label: t('painting.rQty'), value: `${fmt(quantity)} ${unit}`, highlight: true },
    rates.total(t('painting.rCost')),
  ];

  return (
    <Estimate section="painting" rows={rows}>
      <OptionPicker
        label={t('painting.type')}
        options={optionsOf(PAINT_TYPES, (key) => t(`painting.t_${key}`))}
        selected={type}
        onSelect={chooseType}
      />
      {type === 'primer' && (
        <OptionPicker
          label={t('painting.surface')}
          options={optionsOf(PRIMER_SURFACES, (key) => t(`painting.s_${key}`))}
          selected={surface}
          onSelect={setSurface}
        />
      )}
      <Fields>
        <LengthInput label={t('painting.length')} {...meters('length')} />
        <LengthInput label={t('painting.height')} {...meters('height')} />
        <NumberInput label={t('painting.coats')} unit="nos" {...input('coats')} />
        {rates.inputs}
      </Fields>
    </Estimate>
  );
}
