import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import {
  CalculatorScreen,
  Fields,
  LengthInput,
  NumberInput,
  OptionPicker,
  optionsOf,
} from '#/calc/kit';
import { fmt, inr, num } from '#/calc/numbers';
import {
  calcPaintQty,
  PAINT_TYPES,
  type PaintType,
  PRIMER_SURFACES,
  type PrimerSurface,
} from '#/calc/painting';

export default function Painting() {
  const { t } = useTranslation();
  const [type, setType] = useState<PaintType>('emulsion');
  const [surface, setSurface] = useState<PrimerSurface>('wall');
  const [length, setLength] = useState(0);
  const [height, setHeight] = useState(0);
  const [coats, setCoats] = useState(String(PAINT_TYPES[type].defaultCoats));
  const [rate, setRate] = useState('');

  function chooseType(next: PaintType) {
    if (next === type) return;
    setType(next);
    setCoats(String(PAINT_TYPES[next].defaultCoats));
  }

  const { unit, coveragePerCoat, defaultCoats } = PAINT_TYPES[type];
  const coverage = type === 'primer' ? PRIMER_SURFACES[surface] : coveragePerCoat;
  const area = length * height;
  const quantity = calcPaintQty(area, coverage, num(coats) || defaultCoats);

  const rows = [
    { label: t('painting.rArea'), value: `${fmt(area, 3)} m²`, pinned: true },
    { label: t('painting.rCoverage'), value: `${fmt(coverage)} m²/${unit}` },
    { label: t('painting.rQty'), value: `${fmt(quantity)} ${unit}`, highlight: true },
    num(rate) > 0 && {
      label: t('painting.rCost'),
      value: inr(quantity * num(rate)),
      highlight: true,
    },
  ];

  return (
    <CalculatorScreen
      description={t('painting.description')}
      result={{ title: t('painting.resultTitle'), rows }}
      section="painting"
    >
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
        <LengthInput label={t('painting.length')} onChangeMeters={setLength} />
        <LengthInput label={t('painting.height')} onChangeMeters={setHeight} />
        <NumberInput label={t('painting.coats')} unit="nos" value={coats} onChangeText={setCoats} />
        <NumberInput
          label={t('painting.rate', { unit })}
          unit={`₹/${unit}`}
          placeholder={t('painting.optional')}
          value={rate}
          onChangeText={setRate}
        />
      </Fields>
    </CalculatorScreen>
  );
}
