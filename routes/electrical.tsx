import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { CountFields, type Counts } from '#/calc/CountFields';
import { calcElectrical, GAUGE_LABELS, POINT_KEYS, type PointKey } from '#/calc/electrical';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit';
import { fmt, inr, num } from '#/calc/numbers';

export default function Electrical() {
  const { t } = useTranslation();
  const [points, setPoints] = useState<Counts<PointKey>>({});
  const [wireRate, setWireRate] = useState('');
  const [pointRate, setPointRate] = useState('');

  const plan = calcElectrical(points);
  const circuits = [plan.circuitsLight, plan.circuitsPower, plan.circuitsDedicated];
  const cost = plan.totalWire * num(wireRate) + plan.totalPoints * num(pointRate);

  const rows = [
    {
      label: t('electrical.rPoints'),
      value: `${fmt(plan.totalPoints, 0)} nos`,
      highlight: true,
    },
    ...plan.wireByGauge.map(({ gauge, length }) => ({
      label: t('electrical.rWireGauge', { gauge: GAUGE_LABELS[gauge] }),
      value: `${fmt(length, 1)} m`,
    })),
    { label: t('electrical.rTotalWire'), value: `${fmt(plan.totalWire, 1)} m`, highlight: true },
    {
      label: t('electrical.rCircuits'),
      value: `${circuits.map((n) => fmt(n)).join(' + ')} = ${fmt(plan.totalCircuits)}`,
    },
    { label: t('electrical.rMcbs'), value: `${fmt(plan.mcbs, 0)} nos`, pinned: true },
    { label: t('electrical.rConnected'), value: `${fmt(plan.connectedW / 1000)} kW` },
    { label: t('electrical.rDemand'), value: `${fmt(plan.demandW / 1000)} kW` },
    num(wireRate) + num(pointRate) > 0 && {
      label: t('electrical.rCost'),
      value: inr(cost),
      highlight: true,
    },
  ];

  return (
    <CalculatorScreen
      description={t('electrical.description')}
      result={{ title: t('electrical.resultTitle'), rows, hidden: plan.totalPoints === 0 }}
      section="electrical"
    >
      <CountFields
        options={POINT_KEYS.map((key) => ({ key, label: t(`electrical.pt_${key}`) }))}
        unit={t('electrical.nos')}
        counts={points}
        onChange={setPoints}
      />
      <Fields>
        <NumberInput
          label={t('electrical.rateWire')}
          unit="₹/m"
          placeholder={t('electrical.optional')}
          value={wireRate}
          onChangeText={setWireRate}
        />
        <NumberInput
          label={t('electrical.ratePoint')}
          unit="₹/pt"
          placeholder={t('electrical.optional')}
          value={pointRate}
          onChangeText={setPointRate}
        />
      </Fields>
    </CalculatorScreen>
  );
}
