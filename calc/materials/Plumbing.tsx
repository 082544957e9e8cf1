/*
 * Estimates either the pipes and fittings for a building or the size of its water tank. Both forms
 * are hooks that keep their own inputs and return a result and fields, and the screen shows the
 * pair for the current mode. The pipe form goes from room counts to lengths and fittings and then
 * to a cost, while the tank form stops at litres and cubic metres.
 */
import { useState } from 'react';
import {
  calcPlumbing,
  calcWaterTank,
  DEFAULT_LPCD,
  PIPE_LABELS,
  ROOM_KEYS,
  type RoomKey,
} from '#/calc/formulas/plumbing';
import { CalculatorScreen, Fields, NumberInput, OptionPicker } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';

export function Plumbing() {
  const { t } = useTranslation();
  const [mode, setMode] = useState<'pipes' | 'tank'>('pipes');
  // Each form keeps what was typed while the other one is shown.
  const forms = { pipes: usePipes(), tank: useTank() };
  // Both hooks have already run at this point, and mode merely picks between their results.
  // Calling one of them conditionally would change the order of hooks between renders.
  const { result, fields } = forms[mode];
  return (
    <CalculatorScreen description={t('plumbing.description')} result={result} section="plumbing">
      <OptionPicker
        options={[
          { key: 'pipes', label: t('plumbing.modePipes') },
          { key: 'tank', label: t('plumbing.modeTank') },
        ]}
        selected={mode}
        onSelect={setMode}
      />
      {fields}
    </CalculatorScreen>
  );
}

function usePipes() {
  const { t } = useTranslation();
  const { typed, input } = useNumbers<RoomKey>({});

  // The typed counts are passed on as a whole instead of being read one by one with n. One kitchen
  // gives 3 m of supply pipe and 3 m of waste pipe, so the total is 6 m.
  const { lines, totalLength, fittings } = calcPlumbing(typed);
  // Pipe is charged on the total length at one average rate, not per size. A kitchen with 6 m at
  // 100 and 6 fittings at 30 costs 600 + 180 = 780.
  const rates = useRates('plumbing', {
    pipe: { label: t('plumbing.ratePipe'), per: 'm', quantity: totalLength },
    fittings: { label: t('plumbing.rateFitting'), per: 'no', quantity: fittings },
  });

  const rows = [
    ...lines.map(({ size, length }) => ({
      label: PIPE_LABELS[size],
      value: `${fmt(length, 1)} m`,
    })),
    { label: t('plumbing.rTotalPipe'), value: `${fmt(totalLength, 1)} m`, highlight: true },
    { label: t('plumbing.rFittings'), value: `${fmt(fittings, 0)} nos`, pinned: true },
    rates.total(t('plumbing.rCost')),
  ];

  const nos = t('plumbing.nos');
  const fields = (
    <>
      <Fields>
        {ROOM_KEYS.map((key) => (
          <NumberInput key={key} label={t(`plumbing.room_${key}`)} unit={nos} {...input(key)} />
        ))}
      </Fields>
      <Fields>{rates.inputs}</Fields>
    </>
  );
  // With no pipe to list, the result is marked hidden, so an untouched form does not present a
  // schedule of zeros.
  const result = { title: t('plumbing.pipeResultTitle'), rows, hidden: totalLength === 0 };
  return { result, fields };
}

function useTank() {
  const { t } = useTranslation();
  const { n, input } = useNumbers({ persons: '', demand: DEFAULT_LPCD, days: 1 });

  // Demand and days fall back to their starting values when they are zero. The number of persons
  // has no such fallback and is passed on as zero.
  const tank = calcWaterTank(n('persons'), n('demand') || DEFAULT_LPCD, n('days') || 1);
  const rows = [
    { label: t('plumbing.rDaily'), value: `${fmt(tank.daily, 0)} L`, pinned: true },
    { label: t('plumbing.rCapacity'), value: `${fmt(tank.capacity, 0)} L`, highlight: true },
    { label: t('plumbing.rCapacityM3'), value: `${fmt(tank.capacityM3, 3)} m³` },
  ];

  const fields = (
    <Fields>
      <NumberInput
        label={t('plumbing.persons')}
        info={t('plumbing.personsInfo')}
        unit={t('plumbing.nos')}
        {...input('persons')}
      />
      <NumberInput
        label={t('plumbing.lpcd')}
        info={t('plumbing.lpcdInfo')}
        unit="L"
        {...input('demand')}
      />
      <NumberInput label={t('plumbing.days')} unit={t('plumbing.daysUnit')} {...input('days')} />
    </Fields>
  );
  return { result: { title: t('plumbing.tankResultTitle'), rows }, fields };
}
