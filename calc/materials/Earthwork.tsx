/*
 * Estimates excavation, filling and shoring, with the cost of each. Earthwork holds the choice of
 * work and renders one of three mode components, passing the picker in as children. Each mode
 * keeps its own inputs, sends them to its formula and builds its own result rows. Excavation and
 * filling describe their forms as Shape data, from which ShapeFields draws the inputs and volumeOf
 * takes the volume; shoring works on an area and has plain fields.
 */
import type { TFunction } from 'i18next';
import { type ReactNode, useState } from 'react';
import {
  calcExcavation,
  calcFilling,
  calcShoring,
  DEFAULT_SOIL_KEY,
  DEFAULT_TIPPER_M3,
  footingsVolume,
  pileVolume,
  rectVolume,
  type Soil,
  slopedVolume,
  trenchVolume,
} from '#/calc/formulas/earthwork';
import { CalculatorScreen, Fields, LengthInput, NumberInput, OptionPicker } from '#/calc/kit/kit';
import { count, length, number, type Shape, ShapeFields, volumeOf } from '#/calc/kit/shape';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';

/**
 * Stands apart from the list because ExcavationMode also falls back to it when no type matches the
 * key.
 */
const RECT: Shape = {
  key: 'rect',
  label: 'excavation.typeRect',
  measures: [
    length('excavation.fLength'),
    length('excavation.fWidth'),
    length('excavation.fDepth'),
  ],
  volume: rectVolume,
};

/**
 * Each entry pairs the measures to ask for with the formula that uses them, so the two must change
 * together. The keys 'runs', 'slope' and 'n' get their starting values in ExcavationMode. Footings
 * and piles both use 'n', so they share one entry among the numbers.
 */
const EXCAVATION_TYPES: Shape[] = [
  RECT,
  {
    key: 'trench',
    label: 'excavation.typeTrench',
    measures: [
      length('excavation.fLengthPerRun'),
      length('excavation.fWidth'),
      length('excavation.fDepth'),
      count('runs', 'excavation.fRuns'),
    ],
    volume: trenchVolume,
  },
  {
    key: 'sloped',
    label: 'excavation.typeSloped',
    measures: [
      length('excavation.fBottomLength'),
      length('excavation.fBottomWidth'),
      length('excavation.fDepth'),
      number('slope', 'excavation.fSideSlope', ': 1'),
    ],
    volume: slopedVolume,
  },
  {
    key: 'footings',
    label: 'excavation.typeFootings',
    measures: [
      length('excavation.fLengthEach'),
      length('excavation.fWidthEach'),
      length('excavation.fDepth'),
      count('n', 'excavation.fFootings'),
    ],
    volume: footingsVolume,
  },
  {
    key: 'pile',
    label: 'excavation.typePile',
    measures: [
      length('excavation.fPileDia', 0.45),
      length('excavation.fPileDepth'),
      count('n', 'excavation.fPiles'),
    ],
    volume: pileVolume,
  },
];

/**
 * Filling uses the trench formula: a number of equal areas takes the place of a number of equal
 * runs.
 */
const FILL: Shape = {
  key: 'fill',
  label: 'excavation.modeFilling',
  measures: [
    length('excavation.fLength'),
    length('excavation.fWidth'),
    length('excavation.fFillDepth'),
    count('areas', 'excavation.fAreas'),
  ],
  volume: trenchVolume,
};

export function Earthwork() {
  const { t } = useTranslation();
  const [work, setWork] = useState<'excavation' | 'filling' | 'shoring'>('excavation');
  // The three modes are different component types, so switching unmounts the old one and its soil
  // and pit choices start over. They are defined at module level because components created during
  // a render would be new types each time, and would lose their state whenever Earthwork rendered.
  const Mode = { excavation: ExcavationMode, filling: FillingMode, shoring: ShoringMode }[work];
  return (
    <Mode>
      <OptionPicker
        label={t('excavation.work')}
        options={[
          { key: 'excavation', label: t('excavation.modeExcavation') },
          { key: 'filling', label: t('excavation.modeFilling') },
          { key: 'shoring', label: t('excavation.modeShoring') },
        ]}
        selected={work}
        onSelect={setWork}
      />
    </Mode>
  );
}

function ExcavationMode({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [pitKey, setPitKey] = useState('rect');
  const [soil, setSoil] = useState<Soil>(DEFAULT_SOIL_KEY);
  // The whole object goes to ShapeFields, while n and input serve the other fields here, so all of
  // them work on one set of numbers. Runs and counts start at 1, which makes a single pit the
  // opening case.
  const numbers = useNumbers<string>({ runs: 1, slope: 0.5, n: 1, tipper: DEFAULT_TIPPER_M3 });
  const { n, input } = numbers;

  const pit = EXCAVATION_TYPES.find(({ key }) => key === pitKey) ?? RECT;
  // The soil and the two extra volumes are passed with the pit's volume, and calcExcavation
  // returns the net, bulked, backfill and surplus figures together.
  const earth = calcExcavation(volumeOf(pit, n), soil, {
    structureVolumeM3: n('structure'),
    tipperM3: n('tipper'),
  });
  // Digging is priced on the net volume, the size of the pit, and not on the bulked volume shown
  // further down.
  const rates = useRates('excavation', {
    work: { label: t('excavation.rateExc'), per: 'm³', quantity: earth.netVolume },
  });
  // The backfill row appears when a structure volume above 0 has been typed; otherwise its place
  // holds false. The bulking factor is put into the label, so the user sees which factor the
  // bulked volume rests on.
  const rows = [
    { label: t('excavation.rNet'), value: `${fmt(earth.netVolume, 3)} m³`, highlight: true },
    { label: t('excavation.rCft'), value: `${fmt(earth.netFt3)} ft³` },
    { label: t('excavation.rBrass'), value: `${fmt(earth.netBrass, 3)} brass` },
    {
      label: t('excavation.rBulked', { factor: earth.bulkingFactor }),
      value: `${fmt(earth.bulkedVolume, 3)} m³`,
    },
    n('structure') > 0 && {
      label: t('excavation.rBackfill'),
      value: `${fmt(earth.backfillVolume, 3)} m³`,
    },
    { label: t('excavation.rSurplus'), value: `${fmt(earth.disposalLoose, 3)} m³` },
    tipperRow(t, earth.tipperLoads, n('tipper')),
    rates.total(t('excavation.rCost')),
  ];

  // The key on ShapeFields gives each pit type its own fields, instead of letting React reuse
  // those of the type before.
  return (
    <CalculatorScreen
      description={t('excavation.desc')}
      result={{ title: t('excavation.resultTitle'), rows }}
      section="excavation"
    >
      {children}
      <OptionPicker
        label={t('excavation.excavationType')}
        options={EXCAVATION_TYPES.map(({ key, label }) => ({ key, label: t(label) }))}
        selected={pitKey}
        onSelect={setPitKey}
      />
      <ShapeFields key={pitKey} shape={pit} numbers={numbers} />
      <SoilPicker label={t('excavation.soilType')} soil={soil} onSelect={setSoil} />
      <Fields>
        <NumberInput
          label={t('excavation.structureVol')}
          unit="m³"
          placeholder={t('excavation.forBackfill')}
          {...input('structure')}
        />
        <NumberInput label={t('excavation.tipperCapacity')} unit="m³" {...input('tipper')} />
        {rates.inputs}
      </Fields>
    </CalculatorScreen>
  );
}

function FillingMode({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const [soil, setSoil] = useState<Soil>(DEFAULT_SOIL_KEY);
  const numbers = useNumbers<string>({ areas: 1, tipper: DEFAULT_TIPPER_M3 });
  const { n, input } = numbers;

  // The typed measures describe the finished fill, so their volume is the compacted one. The loose
  // volume to bring in comes from calcFilling and depends on the material.
  const fill = calcFilling(volumeOf(FILL, n), soil, { tipperM3: n('tipper') });
  // The rate applies to the compacted volume, so the cost does not include the extra loose volume.
  const rates = useRates('excavation', {
    work: { label: t('excavation.rateFill'), per: 'm³', quantity: fill.compacted },
  });
  const rows = [
    { label: t('excavation.rCompacted'), value: `${fmt(fill.compacted, 3)} m³`, highlight: true },
    { label: t('excavation.rCft'), value: `${fmt(fill.compactedFt3)} ft³` },
    { label: t('excavation.rBrass'), value: `${fmt(fill.compactedBrass, 3)} brass` },
    {
      label: t('excavation.rLoose', { factor: fill.bulkingFactor }),
      value: `${fmt(fill.loose, 3)} m³`,
    },
    tipperRow(t, fill.tipperLoads, n('tipper')),
    rates.total(t('excavation.rCost')),
  ];

  // There is a single shape in this mode, so ShapeFields needs no key to tell one form from
  // another.
  return (
    <CalculatorScreen
      description={t('excavation.desc')}
      result={{ title: t('excavation.fillingResultTitle'), rows }}
      section="excavation"
    >
      {children}
      <ShapeFields shape={FILL} numbers={numbers} />
      <SoilPicker label={t('excavation.fillMaterial')} soil={soil} onSelect={setSoil} />
      <Fields>
        <NumberInput label={t('excavation.tipperCapacity')} unit="m³" {...input('tipper')} />
        {rates.inputs}
      </Fields>
    </CalculatorScreen>
  );
}

function ShoringMode({ children }: { children: ReactNode }) {
  const { t } = useTranslation();
  const { n, input, meters } = useNumbers({ length: 0, depth: 0, faces: 2 });

  // Faces that are empty or 0 count as 2, the same number the field starts with, so clearing the
  // field does not bring the area to zero.
  const shoring = calcShoring(n('length'), n('depth'), n('faces') || 2);
  // Shoring is priced by area in m², unlike the other two modes, which are priced by volume in m³.
  const rates = useRates('excavation', {
    work: { label: t('excavation.rateShore'), per: 'm²', quantity: shoring.areaM2 },
  });
  const rows = [
    { label: t('excavation.rShoreArea'), value: `${fmt(shoring.areaM2, 3)} m²`, highlight: true },
    { label: t('excavation.rShoreAreaFt'), value: `${fmt(shoring.areaFt2)} ft²` },
    rates.total(t('excavation.rCost')),
  ];

  return (
    <CalculatorScreen
      description={t('excavation.desc')}
      result={{ title: t('excavation.shoringResultTitle'), rows }}
      section="excavation"
    >
      {children}
      <Fields>
        <LengthInput label={t('excavation.fTrenchLength')} {...meters('length')} />
        <LengthInput label={t('excavation.fDepth')} {...meters('depth')} />
        <NumberInput
          label={t('excavation.fFaces')}
          info={t('excavation.facesInfo')}
          unit="nos"
          {...input('faces')}
        />
        {rates.inputs}
      </Fields>
    </CalculatorScreen>
  );
}

/**
 * Shared by excavation and filling. With an empty or zero capacity the label names the default
 * capacity, so it does not speak of a 0 m³ tipper. The loads are printed without formatting or
 * rounding, so they have to arrive as whole trips.
 */
const tipperRow = (t: TFunction, loads: number, tipper: number) => ({
  label: t('excavation.rTipper', { cap: fmt(tipper || DEFAULT_TIPPER_M3) }),
  value: `${loads} trips`,
  pinned: true,
});

/**
 * The caller owns the chosen soil. The label is passed in because the same list means the ground
 * being dug in one mode and the fill material in the other.
 */
function SoilPicker(props: { label: string; soil: Soil; onSelect: (soil: Soil) => void }) {
  const { t } = useTranslation();
  return (
    <OptionPicker
      label={props.label}
      options={[
        { key: 'sand', label: t('excavation.soilSand') },
        { key: 'common', label: t('excavation.soilCommon') },
        { key: 'clay', label: t('excavation.soilClay') },
        { key: 'murram', label: t('excavation.soilMurram') },
        { key: 'rock', label: t('excavation.soilRock') },
      ]}
      selected={props.soil}
      onSelect={props.onSelect}
    />
  );
}
