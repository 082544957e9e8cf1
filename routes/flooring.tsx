import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import {
  calcEpoxyKg,
  calcFlooringPieces,
  DEFAULT_PIECE_MM,
  FLOORING_WASTAGE,
  type FlooringType,
  PIECE_BASED,
} from '#/calc/flooring';
import {
  CalculatorScreen,
  Fields,
  LengthInput,
  NumberInput,
  OptionPicker,
  optionsOf,
} from '#/calc/kit';
import { fmt, inr, num } from '#/calc/numbers';
import { calcPlaster, MORTAR_RATIOS_PLASTER, type PlasterRatio } from '#/calc/plaster';

export default function Flooring() {
  const { t } = useTranslation();
  const [location, setLocation] = useState<'floor' | 'wall' | 'stair' | 'platform'>('floor');
  const [length, setLength] = useState(0);
  const [width, setWidth] = useState(0);
  const [steps, setSteps] = useState('10');
  const [going, setGoing] = useState(0);
  const [riser, setRiser] = useState(0);
  const [stairWidth, setStairWidth] = useState(0);
  const [type, setType] = useState<FlooringType>('tiling');
  const [piece, setPiece] = useState(usualPiece(type));
  const [coating, setCoating] = useState('2');
  const [bed, setBed] = useState<'none' | 'mortar'>('none');
  const [bedThickness, setBedThickness] = useState('25');
  const [mortar, setMortar] = useState<PlasterRatio>('1:4');
  const [floorRate, setFloorRate] = useState('');
  const [cementRate, setCementRate] = useState('');
  const [sandRate, setSandRate] = useState('');

  function chooseType(next: FlooringType) {
    if (next === type) return;
    setType(next);
    setPiece(usualPiece(next));
  }

  const area = location === 'stair' ? num(steps) * (going + riser) * stairWidth : length * width;
  const pct = num(piece.wastage);
  const areaWithWastage = area * (1 + pct / 100);
  const { pieces } = calcFlooringPieces(area, num(piece.width), num(piece.length), pct);
  const onMortar = bed === 'mortar';
  const { cementBags, sandVolume } = calcPlaster(
    onMortar ? area : 0,
    num(bedThickness) || 25,
    MORTAR_RATIOS_PLASTER[mortar],
  );
  const floorCost = areaWithWastage * num(floorRate);
  const bedCost = cementBags * num(cementRate) + sandVolume * num(sandRate);
  const anyRate = num(floorRate) > 0 || (onMortar && num(cementRate) + num(sandRate) > 0);

  const rows = [
    { label: t('flooring.rArea'), value: `${fmt(area, 3)} m²`, highlight: true },
    { label: t('flooring.rAreaWastage', { pct }), value: `${fmt(areaWithWastage, 3)} m²` },
    PIECE_BASED[type]
      ? { label: t('flooring.rPieces'), value: `${fmt(pieces, 0)} nos`, highlight: true }
      : {
          label: t('flooring.rEpoxy'),
          value: `${fmt(calcEpoxyKg(area, num(coating), pct))} kg`,
          highlight: true,
        },
    onMortar && { label: t('flooring.rBedCement'), value: `${fmt(cementBags)} bags` },
    onMortar && { label: t('flooring.rBedSand'), value: `${fmt(sandVolume, 3)} m³` },
    num(floorRate) > 0 && { label: t('flooring.rFloorCost'), value: inr(floorCost) },
    bedCost > 0 && { label: t('flooring.rBedCost'), value: inr(bedCost) },
    anyRate && {
      label: t('flooring.rTotalCost'),
      value: inr(floorCost + bedCost),
      highlight: true,
    },
  ];

  return (
    <CalculatorScreen
      description={t('flooring.description')}
      result={{ title: t('flooring.resultTitle'), rows }}
      section="flooring"
    >
      <OptionPicker
        label={t('flooring.location')}
        options={[
          { key: 'floor', label: t('flooring.locFloor') },
          { key: 'wall', label: t('flooring.locWall') },
          { key: 'stair', label: t('flooring.locStair') },
          { key: 'platform', label: t('flooring.locPlatform') },
        ]}
        selected={location}
        onSelect={setLocation}
      />
      {location === 'stair' ? (
        <Fields key="stair">
          <NumberInput
            label={t('flooring.steps')}
            unit="nos"
            value={steps}
            onChangeText={setSteps}
          />
          <LengthInput label={t('flooring.going')} onChangeMeters={setGoing} />
          <LengthInput label={t('flooring.riser')} onChangeMeters={setRiser} />
          <LengthInput label={t('flooring.stairWidth')} onChangeMeters={setStairWidth} />
        </Fields>
      ) : (
        <Fields key="area">
          <LengthInput label={t('flooring.length')} onChangeMeters={setLength} />
          <LengthInput label={t('flooring.width')} onChangeMeters={setWidth} />
        </Fields>
      )}
      <OptionPicker
        label={t('flooring.type')}
        options={[
          { key: 'tiling', label: t('flooring.tTiling') },
          { key: 'granite', label: t('flooring.tGranite') },
          { key: 'marble', label: t('flooring.tMarble') },
          { key: 'kota', label: t('flooring.tKota') },
          { key: 'wood', label: t('flooring.tWood') },
          { key: 'epoxy', label: t('flooring.tEpoxy') },
        ]}
        selected={type}
        onSelect={chooseType}
      />
      <Fields>
        {PIECE_BASED[type] ? (
          <>
            <NumberInput
              label={t('flooring.pieceWidth')}
              unit="mm"
              value={piece.width}
              onChangeText={(width) => setPiece({ ...piece, width })}
            />
            <NumberInput
              label={t('flooring.pieceHeight')}
              unit="mm"
              value={piece.length}
              onChangeText={(length) => setPiece({ ...piece, length })}
            />
          </>
        ) : (
          <NumberInput
            label={t('flooring.epoxyThickness')}
            unit="mm"
            value={coating}
            onChangeText={setCoating}
          />
        )}
        <NumberInput
          label={t('flooring.wastage')}
          unit="%"
          value={piece.wastage}
          onChangeText={(wastage) => setPiece({ ...piece, wastage })}
        />
      </Fields>
      <OptionPicker
        label={t('flooring.bed')}
        info={t('flooring.bedInfo')}
        options={[
          { key: 'none', label: t('flooring.bedNone') },
          { key: 'mortar', label: t('flooring.bedMortar') },
        ]}
        selected={bed}
        onSelect={setBed}
      />
      {onMortar && (
        <>
          <NumberInput
            label={t('flooring.bedThickness')}
            unit="mm"
            value={bedThickness}
            onChangeText={setBedThickness}
          />
          <OptionPicker
            label={t('flooring.mortarMix')}
            options={optionsOf(MORTAR_RATIOS_PLASTER)}
            selected={mortar}
            onSelect={setMortar}
          />
        </>
      )}
      <Fields>
        <NumberInput
          label={t('flooring.rateFloor')}
          unit="₹/m²"
          placeholder={t('flooring.optional')}
          value={floorRate}
          onChangeText={setFloorRate}
        />
        {onMortar && (
          <>
            <NumberInput
              label={t('flooring.rateCement')}
              unit="₹/bag"
              placeholder={t('flooring.optional')}
              value={cementRate}
              onChangeText={setCementRate}
            />
            <NumberInput
              label={t('flooring.rateSand')}
              unit="₹/m³"
              placeholder={t('flooring.optional')}
              value={sandRate}
              onChangeText={setSandRate}
            />
          </>
        )}
      </Fields>
    </CalculatorScreen>
  );
}

const usualPiece = (type: FlooringType) => ({
  width: String(DEFAULT_PIECE_MM[type].w),
  length: String(DEFAULT_PIECE_MM[type].h),
  wastage: String(FLOORING_WASTAGE[type]),
});
