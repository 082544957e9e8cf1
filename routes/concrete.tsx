import type { TFunction } from 'i18next';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { calcConcrete, type Grade, MIX_PRESETS } from '#/calc/concrete';
import { CONCRETE_ELEMENTS, type ElementKey } from '#/calc/concreteElements';
import { M3_TO_FT3 } from '#/calc/earthwork';
import { CalculatorScreen, Fields, NumberInput, OptionPicker, optionsOf } from '#/calc/kit';
import { fmt, inr, num } from '#/calc/numbers';
import { ShapeFields, type Typed, volumeOf } from '#/calc/shape';

const grades = optionsOf(MIX_PRESETS, (grade) => grade.replace('_', '.'));

export default function Concrete() {
  const { t } = useTranslation();
  const [view, setView] = useState<'element' | 'mixdesign'>('element');
  const [elementKey, setElementKey] = useState<ElementKey>('volume');
  const [shapeKeys, setShapeKeys] = useState<Partial<Record<ElementKey, string>>>({});
  const [typed, setTyped] = useState<Typed>({});
  const [grade, setGrade] = useState<Grade>('M20');
  const [rate, setRate] = useState('');

  const viewPicker = (
    <OptionPicker
      options={[
        { key: 'element', label: t('concrete.viewElement') },
        { key: 'mixdesign', label: t('concrete.viewMix') },
      ]}
      selected={view}
      onSelect={setView}
    />
  );
  if (view === 'mixdesign') return <MixDesignView>{viewPicker}</MixDesignView>;

  const { shapes } = CONCRETE_ELEMENTS[elementKey];
  const shape = shapes.find(({ key }) => key === shapeKeys[elementKey]) ?? shapes[0];
  const materials = calcConcrete(volumeOf(shape, typed), MIX_PRESETS[grade]);

  return (
    <CalculatorScreen
      description={t('concrete.desc')}
      result={{ title: t('concrete.materialsRequired'), rows: resultRows(t, materials, rate) }}
      section="concrete"
    >
      {viewPicker}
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
      <ShapeFields
        key={`${elementKey}.${shape.key}`}
        shape={shape}
        typed={typed}
        onType={setTyped}
      />
      <OptionPicker
        label={t('concrete.mixGrade')}
        options={grades}
        selected={grade}
        onSelect={setGrade}
      />
      <RateInput rate={rate} onChange={setRate} />
    </CalculatorScreen>
  );
}

/** The materials of a given volume, with water and with a mix of the user's own. */
function MixDesignView({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [grade, setGrade] = useState<Grade | 'custom'>('M20');
  const [cement, setCement] = useState('1');
  const [sand, setSand] = useState('1.5');
  const [aggregate, setAggregate] = useState('3');
  const [waterCement, setWaterCement] = useState('0.5');
  const [volume, setVolume] = useState('1');
  const [rate, setRate] = useState('');

  const custom = { cement: num(cement) || 1, sand: num(sand), aggregate: num(aggregate) };
  const mix = grade === 'custom' ? custom : MIX_PRESETS[grade];
  const materials = calcConcrete(num(volume) || 1, mix);
  const water = materials.cementWeight * num(waterCement);
  const name = grade === 'custom' ? Object.values(custom).join(':') : grade.replace('_', '.');

  return (
    <CalculatorScreen
      description={t('concrete.desc')}
      result={{
        title: `${t('concrete.mixTitle')} — ${name}`,
        rows: resultRows(t, materials, rate, water),
      }}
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
            <NumberInput
              label={t('concrete.cPart')}
              unit=":"
              value={cement}
              onChangeText={setCement}
            />
            <NumberInput label={t('concrete.sPart')} unit=":" value={sand} onChangeText={setSand} />
            <NumberInput
              label={t('concrete.aPart')}
              unit="parts"
              value={aggregate}
              onChangeText={setAggregate}
            />
          </>
        )}
        <NumberInput
          label={t('concrete.wcRatio')}
          info={t('concrete.wcInfo')}
          unit="w/c"
          value={waterCement}
          onChangeText={setWaterCement}
        />
        <NumberInput
          label={t('concrete.volume')}
          unit="m³"
          value={volume}
          onChangeText={setVolume}
        />
        <RateInput rate={rate} onChange={setRate} />
      </Fields>
    </CalculatorScreen>
  );
}

function RateInput({ rate, onChange }: { rate: string; onChange: (text: string) => void }) {
  const { t } = useTranslation();
  return (
    <NumberInput
      label={t('concrete.rate')}
      unit="₹/m³"
      placeholder={t('concrete.optional')}
      value={rate}
      onChangeText={onChange}
    />
  );
}

/** The mix design, which has `water`, tells sand and aggregate in cubic feet too. */
function resultRows(
  t: TFunction,
  materials: ReturnType<typeof calcConcrete>,
  rate: string,
  water?: number,
) {
  const loose = (m3: number) =>
    `${fmt(m3, 3)} m³${water === undefined ? '' : ` (${fmt(m3 * M3_TO_FT3)} cft)`}`;
  return [
    {
      label: t('concrete.rConcreteVolume'),
      value: `${fmt(materials.wetVolume, 3)} m³`,
      highlight: true,
    },
    { label: t('concrete.rDryVolume'), value: `${fmt(materials.dryVolume, 3)} m³` },
    { label: t('concrete.rCement'), value: `${fmt(materials.cementBags)} bags`, pinned: true },
    { label: t('concrete.rCementWeight'), value: `${fmt(materials.cementWeight)} kg` },
    { label: t('concrete.rSand'), value: loose(materials.sandVolume) },
    { label: t('concrete.rAggregate'), value: loose(materials.aggregateVolume) },
    water !== undefined && {
      label: t('concrete.rWater'),
      value: `${fmt(water)} litre`,
      highlight: true,
    },
    num(rate) > 0 && {
      label: t('concrete.rCost'),
      value: inr(materials.wetVolume * num(rate)),
      highlight: true,
    },
  ];
}
