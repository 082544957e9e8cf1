/*
 * Estimates wiring, circuits, breakers, load and cost from the number of electrical points of each
 * kind. The typed counts go whole to calcElectrical, and its plan supplies the rows and the rate
 * quantities. The form is drawn from POINT_KEYS, so the fields and the formula's input share the
 * same keys.
 */
import {
  calcElectrical,
  GAUGE_LABELS,
  POINT_KEYS,
  type PointKey,
} from '#/calc/formulas/electrical';
import { Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';
import { Estimate } from './Estimate';

export function Electrical() {
  const { t } = useTranslation();
  // No starting values are given, so calcElectrical has to cope with kinds of points that have no
  // count yet.
  const { typed, input } = useNumbers<PointKey>({});

  const plan = calcElectrical(typed);
  const circuits = [plan.circuitsLight, plan.circuitsPower, plan.circuitsDedicated];
  const rates = useRates('electrical', {
    wire: { label: t('electrical.rateWire'), per: 'm', quantity: plan.totalWire },
    points: { label: t('electrical.ratePoint'), per: 'pt', quantity: plan.totalPoints },
  });

  // The circuits row shows its working: 2, 3 and 1 circuits read as "2 + 3 + 1 = 6", in the order
  // light, power, dedicated. Loads come in watts and are divided by 1000, so 1500 W shows as 1.5
  // kW.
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
    rates.total(t('electrical.rCost')),
  ];

  const nos = t('electrical.nos');
  // With no points at all the result card is hidden, while the fields stay for the user to fill
  // in.
  return (
    <Estimate section="electrical" rows={rows} hidden={plan.totalPoints === 0}>
      <Fields>
        {POINT_KEYS.map((key) => (
          <NumberInput key={key} label={t(`electrical.pt_${key}`)} unit={nos} {...input(key)} />
        ))}
      </Fields>
      <Fields>{rates.inputs}</Fields>
    </Estimate>
  );
}
