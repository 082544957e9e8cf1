/*
 * Collects which foundation types a project uses, how the footprint is split between them, and the
 * excavation depth and plinth height. All of it sits in one foundation object in the wizard's
 * shared input, and edits go through one helper that merges a part into it. The share fields and
 * their total appear only when more than one type is ticked. The two lengths share the unit picked
 * in the bar above them.
 */
import { sum } from '#/i18n/numbers';
import type { FoundationSpec } from '#/pricing/estimate/input';
import { round2 } from '#/pricing/estimate/rates';
import { Notice } from '#/ui/kit';
import { CheckboxGroup, Fields, Hint, NumField, SectionTitle } from './fields';
import { HELP } from './help';
import { LenField, UnitBar, UnitProvider } from './lengths';
import { FOUNDATION_TYPES } from './options';
import { useEstimationWizard } from './state';

export function StepFoundation() {
  const { input, set } = useEstimationWizard();
  const { types, depthM, plinthHeightM } = input.foundation;
  // Merges into the foundation as a whole, so changing a depth keeps the types and the other way
  // round.
  const change = (part: Partial<FoundationSpec>) =>
    set({ foundation: { ...input.foundation, ...part } });
  // Rounded because the notice compares it with exactly 100, where a stray fraction from adding
  // decimals would count as a miss. A different total only warns and blocks nothing here.
  const total = round2(sum(types, ({ sharePct }) => sharePct));

  /** A new type gets an even share and the others keep theirs. One always stays ticked. */
  function tick(keys: string[]) {
    // With Isolated at 100, ticking a second type gives the new one 50 and the total reads 150%
    // until the user evens it out. A third type would start at 33.
    const sharePct = Math.round(100 / keys.length);
    const ticked = keys.map((type) => types.find((old) => old.type === type) ?? { type, sharePct });
    // Unticking the last box puts Isolated back at 100, so the list is never left empty by this
    // step.
    change({ types: ticked.length ? ticked : [{ type: 'isolated', sharePct: 100 }] });
  }

  return (
    <UnitProvider>
      <SectionTitle title="Foundation & Plinth" info={HELP.foundationType} />
      <Hint text="Tick every foundation type used in the project — e.g. only Isolated, or Pile + Raft, or Pile + Isolated. For a mix, set the % of the building footprint each type covers (≈100% total)." />
      <CheckboxGroup
        label="Foundation type(s)"
        options={FOUNDATION_TYPES}
        selected={types.map(({ type }) => type)}
        onChange={tick}
      />

      {types.length > 1 && (
        <>
          <SectionTitle title="Footprint share (%)" />
          <Fields>
            {types.map(({ type, sharePct }) => (
              <NumField
                key={type}
                label={FOUNDATION_TYPES.find(({ key }) => key === type)?.label ?? type}
                unit="%"
                max={100}
                value={sharePct}
                onChange={(sharePct) =>
                  change({
                    types: types.map((old) => (old.type === type ? { type, sharePct } : old)),
                  })
                }
              />
            ))}
          </Fields>
          <Notice
            tone={total === 100 ? 'success' : 'warning'}
            text={`Total: ${total}% ${total === 100 ? '✓' : '(aim for 100%)'}`}
          />
        </>
      )}

      <SectionTitle title="Depth & Plinth" />
      <UnitBar />
      <LenField
        label="Excavation depth (below ground)"
        info={HELP.depthM}
        meters={depthM}
        onChange={(depthM) => change({ depthM })}
      />
      <LenField
        label="Plinth height (above ground)"
        info={HELP.plinthHeight}
        meters={plinthHeightM}
        onChange={(plinthHeightM) => change({ plinthHeightM })}
      />
    </UnitProvider>
  );
}
