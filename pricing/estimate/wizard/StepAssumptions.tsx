/*
 * Lets the user tune the coefficients behind the quantities. Groups and rows come from a table,
 * and each edit writes a new assumptions object into the wizard's shared input, leaving the other
 * coefficients as they were.
 */
import { Fragment } from 'react';
import {
  ASSUMPTION_GROUPS,
  type AssumptionRow,
  DEFAULT_ASSUMPTIONS,
} from '#/pricing/estimate/assumptions';
import { GhostButton } from '#/ui/kit';
import { Fields, Hint, NumField, SectionTitle } from './fields';
import { HELP } from './help';
import { useEstimationWizard } from './state';

export function StepAssumptions() {
  const { input, set } = useEstimationWizard();
  const { assumptions, foundation } = input;
  // A row with a cond shows only while that foundation type is ticked. Hiding it leaves its stored
  // value alone.
  const applies = ({ cond }: AssumptionRow) =>
    !cond || foundation.types.some(({ type }) => type === cond);
  // Rows marked pct are stored as fractions but edited as percentages with one decimal: 0.05
  // becomes 50, then 5 in the box, and a typed 5 is stored as 0.05.
  return (
    <>
      <SectionTitle title="Engineering Assumptions" info={HELP.assumptions} />
      <Hint text="These coefficients drive the quantities (detailed mode). Beam/column concrete, PCC and foundation steel are now auto-assumed. Tune the rest to your practice — or leave the standard values." />
      <GhostButton
        small
        label="↺ Reset to standard values"
        onPress={() => set({ assumptions: DEFAULT_ASSUMPTIONS })}
      />
      {ASSUMPTION_GROUPS.map(({ title, info, rows }) => (
        <Fragment key={title}>
          <SectionTitle title={title} info={info} />
          <Fields>
            {rows.filter(applies).map(({ key, label, unit, pct }) => (
              <NumField
                key={key}
                label={label}
                unit={unit}
                value={pct ? Math.round(assumptions[key] * 1000) / 10 : assumptions[key]}
                onChange={(value) =>
                  set({ assumptions: { ...assumptions, [key]: pct ? value / 100 : value } })
                }
              />
            ))}
          </Fields>
        </Fragment>
      ))}
    </>
  );
}
