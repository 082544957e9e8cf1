import {
  calcElectrical,
  GAUGE_LABELS,
  POINT_KEYS,
  type PointKey,
} from '#/calc/formulas/electrical';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useTranslation } from '#/i18n';
import { fmt, inr } from '#/i18n/numbers';

export function Electrical() {
  const { t } = useTranslation();
  const { typed, n, input } = useNumbers<PointKey | 'wireRate' | 'pointRate'>({});

  const plan = calcElectrical(typed);
  const circuits = [plan.circuitsLight, plan.circuitsPower, plan.circuitsDedicated];
  const cost = plan.totalWire * n('wireRate') + plan.totalPoints * n('pointRate');
  const anyRate = n('wireRate') + n('pointRate') > 0;

  const rows = [
    {
      label: t('electrical.rPoints'),
      value: `${fmt(plan.totalPoints, 0)} nos`,
      highlight: true,
      pinned: false, // only the sum of what is typed
    },
    ...plan.wireByGauge.map(({ gauge, length }) => ({
      label: t('electrical.rWireGauge', { gauge: GAUGE_LABELS[gauge] }),
      value: `${fmt(length, 1)} m`,
    })),
    { label: t('electrical.rTotalWire'), value: `${fmt(plan.totalWire, 1)} m`, highlight: true },
    {
      label: t('electrical.rCircuits'),
      value: `${circuits.map((count) => fmt(count)).join(' + ')} = ${fmt(plan.totalCircuits)}`,
    },
    { label: t('electrical.rMcbs'), value: `${fmt(plan.mcbs, 0)} nos`, pinned: true },
    { label: t('electrical.rConnected'), value: `${fmt(plan.connectedW / 1000)} kW` },
    { label: t('electrical.rDemand'), value: `${fmt(plan.demandW / 1000)} kW` },
    anyRate && { label: t('electrical.rCost'), value: inr(cost), highlight: true },
  ];

  const [nos, optional] = [t('electrical.nos'), t('electrical.optional')];
  return (
    <CalculatorScreen
      description={t('electrical.description')}
      result={{ title: t('electrical.resultTitle'), rows, hidden: plan.totalPoints === 0 }}
      section="electrical"
    >
      <Fields>
        {POINT_KEYS.map((key) => (
          <NumberInput key={key} label={t(`electrical.pt_${key}`)} unit={nos} {...input(key)} />
        ))}
      </Fields>
      <Fields>
        <NumberInput
          label={t('electrical.rateWire')}
          unit="₹/m"
          placeholder={optional}
          {...input('wireRate')}
        />
        <NumberInput
          label={t('electrical.ratePoint')}
          unit="₹/pt"
          placeholder={optional}
          {...input('pointRate')}
        />
      </Fields>
    </CalculatorScreen>
  );
}
