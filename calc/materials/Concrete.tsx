/*
 * Estimates the materials and cost of concrete in two views. The first takes a building element,
 * its shape and its sizes; the second takes a volume directly, with a preset or custom mix and a
 * water-cement ratio. Both pass a volume and a mix to calcConcrete and let useResults build the
 * rows and rate inputs. Concrete owns the choice of view and hands the view picker to the mix
 * design as children, so it stays on screen in both.
 */
import { type ReactNode, useState } from 'react';
import { calcConcrete, type Grade, MIX_PRESETS } from '#/calc/formulas/concrete';
import { M3_TO_FT3 } from '#/calc/formulas/earthwork';
import { CalculatorScreen, Fields, NumberInput, OptionPicker, optionsOf } from '#/calc/kit/kit';
import { ShapeFields, volumeOf } from '#/calc/kit/shape';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';
import { CONCRETE_ELEMENTS, type ElementKey } from './concreteElements';

/**
 * Makes a key readable as a grade: 'M7_5' would become 'M7.5'. Just the first underscore is
 * replaced.
 */
const gradeName = (grade: string) => grade.replace('_', '.');
const grades = optionsOf(MIX_PRESETS, gradeName);

export function Concrete() {
  const { t } = useTranslation();
  const [view, setView] = useState<'element' | 'mixdesign'>('element');
  const [elementKey, setElementKey] = useState<ElementKey>('volume');
  // Remembers the chosen shape separately for each element, so going back to an element brings
  // back its shape.
  const [shapeKeys, setShapeKeys] = useState<Partial<Record<ElementKey, string>>>({});
  const [grade, setGrade] = useState<Grade>('M20');
  const numbers = useNumbers<string>({ n: 1, steps: 10, flights: 1 });

  const { shapes } = CONCRETE_ELEMENTS[elementKey];
  // An element whose shape has not been picked yet uses its first one, so the list of shapes must
  // not be empty.
  const shape = shapes.find(({ key }) => key === shapeKeys[elementKey]) ?? shapes[0];
  const materials = calcConcrete(volumeOf(shape, numbers.n), MIX_PRESETS[grade]);
  const { rows, rateInput } = useResults(materials);

  const views = (
    <OptionPicker
      options={[
        { key: 'element', label: t('concrete.viewElement') },
        { key: 'mixdesign', label: t('concrete.viewMix') },
      ]}
      selected={view}
      onSelect={setView}
    />
  );
  // This return has to stay below the hooks above, since React needs the same hooks to run in the
  // same order on every render. Leaving the mix design unmounts it, so its grade starts at M20
  // again next time.
  if (view === 'mixdesign') return <MixDesignView>{views}</MixDesignView>;

  // The key on ShapeFields changes with the element and the shape, so React builds fresh fields
  // instead of reusing those of the previous shape. The shape picker is left out when there is
  // nothing to choose between.
  return (
    <CalculatorScreen
      description={t('concrete.desc')}
      result={{ title: t('concrete.materialsRequired'), rows }}
      section="concrete"
    >
      {views}
      <OptionPicker
        label={t('concrete.element')}
        options={optionsOf(CONCRETE_ELEMENTS, (key) => t(CONCRETE_ELEMENTS[key].label))}
        selected={elementKey}
        onSelect={setElementKey}
      />
      {shapes.length > 1 && (
        <OptionPicker
          label={t('concrete.shape')}
          options={shapes.map(({ key, label }) => ({ key, label: t(label) }))}
          selected={shape.key}
          onSelect={(key) => setShapeKeys({ ...shapeKeys, [elementKey]: key })}
        />
      )}
      <ShapeFields key={`${elementKey}.${shape.key}`} shape={shape} numbers={numbers} />
      <OptionPicker
        label={t('concrete.mixGrade')}
        options={grades}
        selected={grade}
        onSelect={setGrade}
      />
      {rateInput}
    </CalculatorScreen>
  );
}

/** The materials of a given volume, with water and with a mix of the user's own. */
function MixDesignView({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  // 'custom' is not a key of MIX_PRESETS, so it has to be tested for before any lookup by grade.
  const [grade, setGrade] = useState<Grade | 'custom'>('M20');
  const { n, input } = useNumbers({
    cement: 1,
    sand: 1.5,
    aggregate: 3,
    waterCement: 0.5,
    volume: 1,
  });

  // A cement part that is empty or 0 counts as 1, while sand and aggregate may be 0. The order of
  // the keys matters, because the title joins the values in this order, as in 1:1.5:3.
  const custom = { cement: n('cement') || 1, sand: n('sand'), aggregate: n('aggregate') };
  const mix = grade === 'custom' ? custom : MIX_PRESETS[grade];
  // An empty or zero volume counts as 1 m³, so the results then read as amounts per cubic metre.
  const materials = calcConcrete(n('volume') || 1, mix);
  // Water is the cement weight times the ratio: 400 kg at 0.5 gives 200 kg, which is shown as 200
  // litres because a litre of water weighs about a kilogram.
  const { rows, rateInput } = useResults(materials, materials.cementWeight * n('waterCement'));
  const name = grade === 'custom' ? Object.values(custom).join(':') : gradeName(grade);

  return (
    <CalculatorScreen
      description={t('concrete.desc')}
      result={{ title: `${t('concrete.mixTitle')} — ${name}`, rows }}
      section="concrete"
    >
      {children}
      <OptionPicker
        label={t('concrete.mixGrade')}
        options={[...grades, { key: 'custom', label: t('concrete.customRatio') }]}
        selected={grade}
        onSelect={setGrade}
      />
      <Fields>
        {grade === 'custom' && (
          <>
            <NumberInput label={t('concrete.cPart')} unit=":" {...input('cement')} />
            <NumberInput label={t('concrete.sPart')} unit=":" {...input('sand')} />
            <NumberInput label={t('concrete.aPart')} unit="parts" {...input('aggregate')} />
          </>
        )}
        <NumberInput
          label={t('concrete.wcRatio')}
          info={t('concrete.wcInfo')}
          unit="w/c"
          {...input('waterCement')}
        />
        <NumberInput label={t('concrete.volume')} unit="m³" {...input('volume')} />
        {rateInput}
      </Fields>
    </CalculatorScreen>
  );
}

/** The mix design, which has `water`, tells sand and aggregate in cubic feet too. */
function useResults(materials: ReturnType<typeof calcConcrete>, water?: number) {
  const { t } = useTranslation();
  const rates = useRates('concrete', {
    concrete: { label: t('concrete.rate'), per: 'm³', quantity: materials.wetVolume },
  });
  // Compares with undefined and not for truthiness, so a ratio of 0 still counts as a mix design
  // and shows its water row.
  const withWater = water !== undefined;
  const loose = (m3: number) =>
    `${fmt(m3, 3)} m³${withWater ? ` (${fmt(m3 * M3_TO_FT3)} cft)` : ''}`;
  // The cost is charged on the wet volume, the concrete in place, not on the larger or smaller
  // amounts of its ingredients. Without water the row for it becomes false instead of an object.
  const rows = [
    {
      label: t('concrete.rConcreteVolume'),
      value: `${fmt(materials.wetVolume, 3)} m³`,
      highlight: true,
      pinned: !withWater, // in the mix design the user types it
    },
    { label: t('concrete.rDryVolume'), value: `${fmt(materials.dryVolume, 3)} m³` },
    { label: t('concrete.rCement'), value: `${fmt(materials.cementBags)} bags`, pinned: true },
    { label: t('concrete.rCementWeight'), value: `${fmt(materials.cementWeight)} kg` },
    { label: t('concrete.rSand'), value: loose(materials.sandVolume) },
    { label: t('concrete.rAggregate'), value: loose(materials.aggregateVolume) },
    withWater && { label: t('concrete.rWater'), value: `${fmt(water)} litre`, highlight: true },
    rates.total(t('concrete.rCost')),
  ];
  return { rows, rateInput: rates.inputs };
}
