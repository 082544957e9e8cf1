/*
 * Draws the contractor rates, one row for each entry of RATE_WORKS. contractorRate turns a work
 * and its stored input into the figures shown, and its typed… functions turn a typed number back
 * into the fields to store. Those fields go through useDraftEdits into the draft, and the new
 * figures come back down through the works prop.
 */
import { View } from 'react-native';
import { inrRate } from '#/i18n/numbers';
import type { RateAreaSnapshot, WorkInput } from '#/pricing/rates/area';
import { contractorRate } from '#/pricing/rates/contractor';
import { CONTRACTOR_UNIT_OPTIONS, unitLabel } from '#/pricing/rates/units';
import { useDraftEdits } from '#/pricing/rates/useRateDraft';
import { RATE_WORKS, type RateWork } from '#/pricing/rates/works';
import { Card, Chip, Choice, Inline, NumberField, Txt } from '#/ui/kit';
import { useStoredNumber } from './StoredNumber';

export function ContractorTab({ works }: Pick<RateAreaSnapshot, 'works'>) {
  return (
    <>
      <Txt kind="muted">
        Har work ka contractor (labour) rate. Item rate = ₹ per unit (unit badal sakte ho). Slab
        rate = ₹ per sqft of slab area (auto-convert).
      </Txt>
      {RATE_WORKS.map((work) => (
        <ContractorRow key={work.key} work={work} input={works[work.key]} />
      ))}
    </>
  );
}

/**
 * A missing input is passed on to contractorRate as it is, so a work nobody has touched still gets
 * a row.
 */
function ContractorRow({ work, input }: { work: RateWork; input?: WorkInput }) {
  const { setWorkInput } = useDraftEdits();
  // setWorkInput merges, so changing only the mode or the unit leaves the work's other stored
  // fields in place.
  const set = (fields: WorkInput) => setWorkInput(work.key, fields);
  const rate = contractorRate(work, input);
  // Both fields keep their hook on every render, although only one of them shows, because hooks
  // can't be called by mode. A rate of 0 becomes undefined here, so the field is empty and its
  // placeholder shows; a typed 0 still stands as typed.
  const perUnit = useStoredNumber({
    value: rate.perUnit || undefined,
    decimals: 2,
    onChange: (typed) => set(rate.typedPerUnit(typed)),
  });
  const perSlab = useStoredNumber({
    value: rate.perSlab,
    decimals: 2,
    onChange: (typed) => set(rate.typedPerSlab(typed)),
  });
  const own = unitLabel(work.unit);
  // The slab hint always shows this. The item field shows it only when the typed unit isn't the
  // work's own.
  const converted = `= ${inrRate(rate.perWorkUnit)} / ${own}`;
  // A work in cft offers cft and m3; one in nos has a single unit, so no choice is drawn.
  const units = CONTRACTOR_UNIT_OPTIONS[work.unit];

  // Field labels repeat from row to row, so the group's name is what tells a screen reader which
  // work a field belongs to.
  return (
    <View role="group" aria-label={work.label}>
      <Card>
        <Inline>
          <Txt kind="strong" grow>
            {work.label}
          </Txt>
          {!rate.direct && (
            <>
              <Chip
                label="Item"
                active={rate.mode === 'item'}
                onPress={() => set({ contractorMode: 'item' })}
              />
              <Chip
                label="Slab"
                active={rate.mode === 'slab'}
                disabled={rate.slabFactor <= 0}
                onPress={() => set({ contractorMode: 'slab' })}
              />
            </>
          )}
        </Inline>
        {rate.mode === 'slab' ? (
          <NumberField
            label="Contractor rate / sqft of slab"
            unit="₹/sqft"
            placeholder="0"
            hint={`${converted}  (factor ${rate.slabFactor} ${own}/sqft)`}
            {...perSlab}
          />
        ) : (
          <>
            <Inline style={{ alignItems: 'flex-end' }}>
              <NumberField
                grow
                label={`${rate.direct ? 'Rate' : 'Contractor rate'} / ${unitLabel(rate.unit)}`}
                unit="₹"
                placeholder="0"
                {...perUnit}
              />
              {units.length > 1 && (
                <Choice
                  options={units.map((key) => ({ key, label: `₹/${unitLabel(key)}` }))}
                  value={rate.unit}
                  onChange={(contractorUnit: string) => set({ contractorUnit })}
                />
              )}
            </Inline>
            {rate.unit !== work.unit && <Txt kind="muted">{converted}</Txt>}
          </>
        )}
      </Card>
    </View>
  );
}
