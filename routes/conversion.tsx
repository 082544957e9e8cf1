/*
 * Converts a typed area from one unit to another as the user types. The text and the two chosen
 * units are the only state; both result rows and the sentence in the footer are worked out from
 * them on each render.
 */
import { useState } from 'react';
import { AREA_UNITS, type AreaUnit, convertArea, findUnit } from '#/calc/formulas/area';
import { CalculatorScreen, NumberInput, OptionPicker } from '#/calc/kit/kit';
import { useTranslation } from '#/i18n';
import { fmt, num } from '#/i18n/numbers';
import { Txt } from '#/ui/kit';

/** Without what stands in brackets, unless that is the state of a bigha. */
const shortName = (label: string) =>
  label.startsWith('Bigha') ? label : label.replace(/ \(.*/, '');
/**
 * Built once, as the list is fixed. The pickers and the footer use the short names, the result
 * rows the full labels.
 */
const UNITS = AREA_UNITS.map(({ key, label }) => ({ key, label: shortName(label) }));

export default function Conversion() {
  const { t } = useTranslation();
  const [typed, setTyped] = useState('');
  const [from, setFrom] = useState<AreaUnit>('sqft');
  const [to, setTo] = useState<AreaUnit>('sqm');

  // Formatted for display only. The conversion below starts again from the typed number, so this
  // rounding never enters its result.
  const value = fmt(num(typed), 4);
  const converted = fmt(convertArea(num(typed), from, to), 4);
  const fromLabel = findUnit(from)?.label ?? '';
  const toLabel = findUnit(to)?.label ?? '';

  return (
    <CalculatorScreen
      description={t('conversion.description')}
      result={{
        rows: [
          { label: fromLabel, value },
          { label: toLabel, value: converted, highlight: true },
        ],
      }}
      footer={
        <Txt kind="muted" center>
          {`${value} ${shortName(fromLabel)} = ${converted} ${shortName(toLabel)}`}
        </Txt>
      }
    >
      <NumberInput label={t('conversion.valueToConvert')} value={typed} onChangeText={setTyped} />
      <OptionPicker
        label={t('conversion.from')}
        options={UNITS}
        selected={from}
        onSelect={setFrom}
      />
      <OptionPicker label={t('conversion.to')} options={UNITS} selected={to} onSelect={setTo} />
    </CalculatorScreen>
  );
}
