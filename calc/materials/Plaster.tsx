/*
 * Offers three small calculators on one screen: plaster, paint and tiles. Each is a hook that owns
 * its inputs and returns a result for the card together with the fields to show, and the screen
 * displays the pair that belongs to the selected mode. All three run on every render, whichever is
 * visible. The plaster form is the one that also asks for rates and shows a cost.
 */
import { useState } from 'react';
import {
  calcPaint,
  calcPlasterFinish,
  calcTiles,
  MORTAR_RATIOS_PLASTER,
  type PlasterRatio,
} from '#/calc/formulas/plaster';
import { CalculatorScreen, Fields, NumberInput, OptionPicker, optionsOf } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';

export function Plaster() {
  const { t } = useTranslation();
  const [mode, setMode] = useState<'plaster' | 'paint' | 'tiles'>('plaster');
  // The three hooks are called unconditionally because React needs the same hooks in the same
  // order on every render. Calling just the one for the current mode would break that order when
  // the mode changes, and would lose the inputs of the others.
  const forms = { plaster: usePlaster(), paint: usePaint(), tiles: useTiles() };
  const { result, fields } = forms[mode];
  return (
    <CalculatorScreen description={t('plaster.description')} result={result} section="plaster">
      <OptionPicker
        options={[
          { key: 'plaster', label: t('plaster.modePlaster') },
          { key: 'paint', label: t('plaster.modePaint') },
          { key: 'tiles', label: t('plaster.modeTiles') },
        ]}
        selected={mode}
        onSelect={setMode}
      />
      {fields}
    </CalculatorScreen>
  );
}

// Each form keeps what was typed while another one is shown.

function usePlaster() {
  const { t } = useTranslation();
  const [finish, setFinish] = useState<'mortar' | 'punning' | 'pebbledash' | 'grit'>('mortar');
  // The thicknesses are strings because they double as option keys. They are turned into
  // millimetres with Number when the plaster is calculated.
  const [thickness, setThickness] = useState<'6' | '12' | '15' | 'custom'>('12');
  const [mortar, setMortar] = useState<PlasterRatio>('1:6');
  const { n, input } = useNumbers({ area: '', customThickness: 12 });

  // A preset is converted directly, so '15' becomes 15 mm. The custom field is read just for
  // 'custom', and a zero there counts as 12 mm. For 10 m² at 12 mm the wet volume is 10 × 0.012 =
  // 0.12 m³.
  const plaster = calcPlasterFinish(
    n('area'),
    thickness === 'custom' ? n('customThickness') || 12 : Number(thickness),
    MORTAR_RATIOS_PLASTER[mortar],
    finish,
  );
  // Zero for a finish without pebbles or grit. The same test then leaves out both the stone rate
  // and the stone row, so the two must stay in step.
  const stones = plaster.aggregateVolume;
  // Cement is priced on totalCementBags, the same figure the card shows. A material whose rate is
  // left empty adds nothing: 0.63 bags at 400 and 0.12 m³ of pebbles at 1000 come to 371 with no
  // sand rate.
  const rates = useRates('plaster', {
    cement: { label: t('plaster.rateCement'), per: 'bag', quantity: plaster.totalCementBags },
    sand: { label: t('plaster.rateSand'), per: 'm³', quantity: plaster.sandVolume },
    stones: stones > 0 && { label: t('plaster.rateAgg'), per: 'm³', quantity: stones },
  });

  const rows = [
    { label: t('plaster.wetVolume'), value: `${fmt(plaster.wetVolume, 3)} m³` },
    { label: t('plaster.dryVolume'), value: `${fmt(plaster.dryVolume, 3)} m³` },
    {
      label: t('plaster.cement'),
      value: `${fmt(plaster.totalCementBags)} bags`,
      highlight: true,
    },
    { label: t('plaster.sand'), value: `${fmt(plaster.sandVolume, 3)} m³`, pinned: true },
    stones > 0 && { label: t('plaster.aggregate'), value: `${fmt(stones, 3)} m³` },
    rates.total(t('plaster.rCost')),
  ];

  const fields = (
    <>
      <OptionPicker
        label={t('plaster.plasterType')}
        options={[
          { key: 'mortar', label: t('plaster.tMortar') },
          { key: 'punning', label: t('plaster.tPunning') },
          { key: 'pebbledash', label: t('plaster.tPebbleDash') },
          { key: 'grit', label: t('plaster.tGrit') },
        ]}
        selected={finish}
        onSelect={setFinish}
      />
      <NumberInput label={t('plaster.plasterArea')} unit="m²" {...input('area')} />
      <OptionPicker
        label={t('plaster.thickness')}
        options={[
          { key: '6', label: '6 mm' },
          { key: '12', label: '12 mm' },
          { key: '15', label: '15 mm' },
          { key: 'custom', label: t('plaster.custom') },
        ]}
        selected={thickness}
        onSelect={setThickness}
      />
      {thickness === 'custom' && (
        <NumberInput label={t('plaster.thickness')} unit="mm" {...input('customThickness')} />
      )}
      <OptionPicker
        label={t('plaster.mortarMix')}
        options={optionsOf(MORTAR_RATIOS_PLASTER)}
        selected={mortar}
        onSelect={setMortar}
      />
      <Fields>{rates.inputs}</Fields>
    </>
  );
  return { result: { title: t('plaster.plasterResultTitle'), rows }, fields };
}

function usePaint() {
  const { t } = useTranslation();
  const { n, input } = useNumbers({ area: '', coats: 2 });

  // Zero coats counts as 2, the number the field starts with, so clearing it to zero does not
  // bring the litres down to nothing.
  const { litres } = calcPaint(n('area'), n('coats') || 2);
  const rows = [
    { label: t('plaster.paintRequired'), value: `${fmt(litres)} litres`, highlight: true },
  ];

  const fields = (
    <Fields>
      <NumberInput label={t('plaster.areaToPaint')} unit="m²" {...input('area')} />
      <NumberInput label={t('plaster.numberOfCoats')} unit="nos" {...input('coats')} />
    </Fields>
  );
  return { result: { title: t('plaster.paintResultTitle'), rows }, fields };
}

function useTiles() {
  const { t } = useTranslation();
  const { n, input } = useNumbers({ area: '', width: 600, height: 600 });

  // The tile sides are typed in millimetres while the floor and the area per tile are in m², so
  // calcTiles has to convert: the starting 600 × 600 mm is 0.36 m² per tile.
  const { tileArea, tilesNeeded } = calcTiles(n('area'), n('width'), n('height'));
  const rows = [
    { label: t('plaster.areaPerTile'), value: `${fmt(tileArea, 3)} m²` },
    { label: t('plaster.tilesNeeded'), value: `${fmt(tilesNeeded, 0)} nos`, highlight: true },
  ];

  // These names belong to this hook's own useNumbers, so the area typed here is separate from the
  // area of the plaster and paint forms.
  const fields = (
    <Fields>
      <NumberInput label={t('plaster.floorArea')} unit="m²" {...input('area')} />
      <NumberInput label={t('plaster.tileWidth')} unit="mm" {...input('width')} />
      <NumberInput label={t('plaster.tileHeight')} unit="mm" {...input('height')} />
    </Fields>
  );
  return { result: { title: t('plaster.tilesResultTitle'), rows }, fields };
}
