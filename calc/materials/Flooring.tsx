/*
 * Turns the size of a floor, wall, platform or staircase into quantities and costs for a covering
 * and an optional mortar bed. Everything is worked out again on each render from the picked
 * options and the numbers held by useNumbers, so no result is kept in state. The area comes first,
 * and the pieces, epoxy, bed and floor cost all start from it. The quantities then go to useRates,
 * which returns both the rate inputs and the cost rows, so it has to run before the rows are
 * built. Estimate receives the rows and wraps the inputs.
 */
import { useState } from 'react';
import {
  calcEpoxyKg,
  calcFlooringPieces,
  DEFAULT_PIECE_MM,
  FLOORING_WASTAGE,
  type FlooringType,
  PIECE_BASED,
} from '#/calc/formulas/flooring';
import { calcPlaster, MORTAR_RATIOS_PLASTER, type PlasterRatio } from '#/calc/formulas/plaster';
import { Fields, LengthInput, NumberInput, OptionPicker, optionsOf } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt, inr } from '#/i18n/numbers';
import { Estimate } from './Estimate';

/**
 * Piece size in mm and wastage in percent that go with a covering. The keys must match the names
 * used in useNumbers, because the same object both seeds the form and refills it.
 */
const usualPiece = (type: FlooringType) => ({
  pieceWidth: DEFAULT_PIECE_MM[type].w,
  pieceLength: DEFAULT_PIECE_MM[type].h,
  wastage: FLOORING_WASTAGE[type],
});

export function Flooring() {
  const { t } = useTranslation();
  const [location, setLocation] = useState<'floor' | 'wall' | 'stair' | 'platform'>('floor');
  const [type, setType] = useState<FlooringType>('tiling');
  const [bed, setBed] = useState<'none' | 'mortar'>('none');
  // Bed, ratio and bed thickness live here and not in the part that is shown on demand, so
  // switching the bed off and on again brings back the earlier mix.
  const [mortar, setMortar] = useState<PlasterRatio>('1:4');
  const { n, input, meters, fill } = useNumbers({
    length: 0,
    width: 0,
    steps: 10,
    going: 0,
    riser: 0,
    stairWidth: 0,
    ...usualPiece(type),
    coating: 2,
    bedThickness: 25,
  });

  // Tapping the covering that is already selected returns early, otherwise a piece size or wastage
  // the user has typed would be overwritten with the defaults. The refill reads from next, since
  // type still holds the old covering until the next render.
  function chooseType(next: FlooringType) {
    if (next === type) return;
    setType(next);
    fill(usualPiece(next));
  }

  // A stair is covered on both tread and riser, so the two are added before multiplying. With 10
  // steps, a going of 0.3 m, a riser of 0.15 m and a width of 1 m this gives 10 × 0.45 × 1 = 4.5
  // m².
  const area =
    location === 'stair'
      ? n('steps') * (n('going') + n('riser')) * n('stairWidth')
      : n('length') * n('width');
  const pct = n('wastage');
  // The percentage is added on top of the area: 10 m² with 5% becomes 10.5 m², which is also the
  // quantity the floor rate is charged on.
  const areaWithWastage = area * (1 + pct / 100);
  // The pieces and the epoxy get the bare area together with the percentage. Passing
  // areaWithWastage here would count the wastage twice.
  const { pieces } = calcFlooringPieces(area, n('pieceWidth'), n('pieceLength'), pct);
  const epoxy = calcEpoxyKg(area, n('coating'), pct);

  const onMortar = bed === 'mortar';
  // Runs even without a bed, and onMortar decides whether the result is used. A thickness of zero
  // counts as 25 mm, the same value the field starts with.
  const { cementBags, sandVolume } = calcPlaster(
    area,
    n('bedThickness') || 25,
    MORTAR_RATIOS_PLASTER[mortar],
  );
  // Without a bed the cement and sand entries are false, so a cement rate typed earlier adds
  // nothing to the total once the bed is removed.
  const rates = useRates('flooring', {
    floor: { label: t('flooring.rateFloor'), per: 'm²', quantity: areaWithWastage },
    cement: onMortar && { label: t('flooring.rateCement'), per: 'bag', quantity: cementBags },
    sand: onMortar && { label: t('flooring.rateSand'), per: 'm³', quantity: sandVolume },
  });
  const bedCost = rates.cost('cement') + rates.cost('sand');

  const rows = [
    { label: t('flooring.rArea'), value: `${fmt(area, 3)} m²`, highlight: true },
    { label: t('flooring.rAreaWastage', { pct }), value: `${fmt(areaWithWastage, 3)} m²` },
    PIECE_BASED[type]
      ? { label: t('flooring.rPieces'), value: `${fmt(pieces, 0)} nos`, highlight: true }
      : { label: t('flooring.rEpoxy'), value: `${fmt(epoxy)} kg`, highlight: true },
    onMortar && { label: t('flooring.rBedCement'), value: `${fmt(cementBags)} bags` },
    onMortar && { label: t('flooring.rBedSand'), value: `${fmt(sandVolume, 3)} m³` },
    rates.row('floor', t('flooring.rFloorCost')),
    bedCost > 0 && { label: t('flooring.rBedCost'), value: inr(bedCost) },
    rates.total(t('flooring.rTotalCost')),
  ];

  // The two Fields blocks carry different keys so that React mounts new inputs when the location
  // changes to or from a stair. Without them the second input would be reused, and a width field
  // could carry its internal state over into the going.
  return (
    <Estimate section="flooring" rows={rows}>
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
          <NumberInput label={t('flooring.steps')} unit="nos" {...input('steps')} />
          <LengthInput label={t('flooring.going')} {...meters('going')} />
          <LengthInput label={t('flooring.riser')} {...meters('riser')} />
          <LengthInput label={t('flooring.stairWidth')} {...meters('stairWidth')} />
        </Fields>
      ) : (
        <Fields key="area">
          <LengthInput label={t('flooring.length')} {...meters('length')} />
          <LengthInput label={t('flooring.width')} {...meters('width')} />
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
            <NumberInput label={t('flooring.pieceWidth')} unit="mm" {...input('pieceWidth')} />
            <NumberInput label={t('flooring.pieceHeight')} unit="mm" {...input('pieceLength')} />
          </>
        ) : (
          <NumberInput label={t('flooring.epoxyThickness')} unit="mm" {...input('coating')} />
        )}
        <NumberInput label={t('flooring.wastage')} unit="%" {...input('wastage')} />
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
          <NumberInput label={t('flooring.bedThickness')} unit="mm" {...input('bedThickness')} />
          <OptionPicker
            label={t('flooring.mortarMix')}
            options={optionsOf(MORTAR_RATIOS_PLASTER)}
            selected={mortar}
            onSelect={setMortar}
          />
        </>
      )}
      <Fields>{rates.inputs}</Fields>
    </Estimate>
  );
}
