import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CountFields, type Counts } from '#/calc/CountFields';
import { CalculatorScreen, Fields, NumberInput, OptionPicker } from '#/calc/kit';
import { fmt, inr, num } from '#/calc/numbers';
import {
  calcPlumbing,
  calcWaterTank,
  DEFAULT_LPCD,
  PIPE_LABELS,
  ROOM_KEYS,
  type RoomKey,
} from '#/calc/plumbing';

export default function Plumbing() {
  const { t } = useTranslation();
  const [mode, setMode] = useState<'pipes' | 'tank'>('pipes');
  const forms = { pipes: usePipes(), tank: useTank() };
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

// Each form keeps what was typed while the other one is shown.

function usePipes() {
  const { t } = useTranslation();
  const [rooms, setRooms] = useState<Counts<RoomKey>>({});
  const [pipeRate, setPipeRate] = useState('');
  const [fittingRate, setFittingRate] = useState('');

  const { lines, totalLength, fittings } = calcPlumbing(rooms);
  const cost = totalLength * num(pipeRate) + fittings * num(fittingRate);

  const rows = [
    ...lines.map(({ size, length }) => ({
      label: PIPE_LABELS[size],
      value: `${fmt(length, 1)} m`,
    })),
    { label: t('plumbing.rTotalPipe'), value: `${fmt(totalLength, 1)} m`, highlight: true },
    { label: t('plumbing.rFittings'), value: `${fmt(fittings, 0)} nos`, pinned: true },
    num(pipeRate) + num(fittingRate) > 0 && {
      label: t('plumbing.rCost'),
      value: inr(cost),
      highlight: true,
    },
  ];

  const fields = (
    <>
      <CountFields
        options={ROOM_KEYS.map((key) => ({ key, label: t(`plumbing.room_${key}`) }))}
        unit={t('plumbing.nos')}
        counts={rooms}
        onChange={setRooms}
      />
      <Fields>
        <NumberInput
          label={t('plumbing.ratePipe')}
          unit="₹/m"
          placeholder={t('plumbing.optional')}
          value={pipeRate}
          onChangeText={setPipeRate}
        />
        <NumberInput
          label={t('plumbing.rateFitting')}
          unit="₹/no"
          placeholder={t('plumbing.optional')}
          value={fittingRate}
          onChangeText={setFittingRate}
        />
      </Fields>
    </>
  );
  const result = { title: t('plumbing.pipeResultTitle'), rows, hidden: totalLength === 0 };
  return { result, fields };
}

function useTank() {
  const { t } = useTranslation();
  const [persons, setPersons] = useState('');
  const [demand, setDemand] = useState(String(DEFAULT_LPCD));
  const [days, setDays] = useState('1');

  const tank = calcWaterTank(num(persons), num(demand) || DEFAULT_LPCD, num(days) || 1);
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
        value={persons}
        onChangeText={setPersons}
      />
      <NumberInput
        label={t('plumbing.lpcd')}
        info={t('plumbing.lpcdInfo')}
        unit="L"
        value={demand}
        onChangeText={setDemand}
      />
      <NumberInput
        label={t('plumbing.days')}
        unit={t('plumbing.daysUnit')}
        value={days}
        onChangeText={setDays}
      />
    </Fields>
  );
  return { result: { title: t('plumbing.tankResultTitle'), rows }, fields };
}
