/*
 * Estimates the bricks, mortar materials and cost of a wall. The chosen brick and wall type give a
 * thickness, which with the typed length and height gives a volume. calcBrick turns that into
 * quantities, and these feed both the result rows and the rates. Everything is worked out anew on
 * each render from the picked options and typed numbers, so there are no stored results to keep in
 * step.
 */
import { useState } from 'react';
import {
  BRICK_PRESETS,
  type BrickType,
  calcBrick,
  DEFAULT_MORTAR_JOINT,
  HONEYCOMB_SOLIDITY,
  MORTAR_RATIOS,
  type MortarRatio,
} from '#/calc/formulas/brick';
import { Fields, LengthInput, OptionPicker, optionsOf } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { useRates } from '#/calc/kit/useRates';
import { useTranslation } from '#/i18n';
import { fmt } from '#/i18n/numbers';
import { Estimate } from './Estimate';

export function Brick() {
  const { t } = useTranslation();
  const [brickType, setBrickType] = useState<BrickType>('modular');
  const [wallType, setWallType] = useState<'full' | 'half' | 'honeycomb' | 'any'>('full');
  const [mortar, setMortar] = useState<MortarRatio>('1:6');
  // The thickness is kept with the other numbers even while its field is hidden, but it counts
  // just for the wall type 'any'.
  const { n, meters } = useNumbers({ length: 0, height: 0, thickness: 0 });

  const brick = BRICK_PRESETS[brickType];
  // A full wall is as thick as the brick is long. Half and honeycomb walls are both one brick
  // width thick and differ in the solidity applied below.
  const thickness = {
    full: brick.length,
    half: brick.width,
    honeycomb: brick.width,
    any: n('thickness'),
  }[wallType];
  // This is the gross volume, openings of a honeycomb included, and it is the one shown in the
  // results.
  const wallVolume = n('length') * n('height') * thickness;
  // Solidity scales the volume sent to calcBrick, so it affects bricks, mortar and cost but not
  // the wall volume on display.
  const solid = wallType === 'honeycomb' ? HONEYCOMB_SOLIDITY : 1;
  const wall = calcBrick(wallVolume * solid, brick, DEFAULT_MORTAR_JOINT, MORTAR_RATIOS[mortar]);
  // Each quantity must be in the unit its rate is quoted for. Bricks are priced by the thousand,
  // so 2,500 bricks count as 2.5. The keys here are the ones that rates.row uses below.
  const rates = useRates('brick', {
    bricks: { label: t('brick.rateBrick'), per: '1000', quantity: wall.numberOfBricks / 1000 },
    cement: { label: t('brick.rateCement'), per: 'bag', quantity: wall.cementBags },
    sand: { label: t('brick.rateSand'), per: 'm³', quantity: wall.sandVolume },
  });

  // Lengths are in metres, so the thickness is multiplied by 1000 for display: 0.19 becomes 190
  // mm.
  const rows = [
    { label: t('brick.rThickness'), value: `${fmt(thickness * 1000, 0)} mm` },
    { label: t('brick.wallVolume'), value: `${fmt(wallVolume, 3)} m³` },
    { label: t('brick.bricks'), value: `${fmt(wall.numberOfBricks, 0)} nos`, highlight: true },
    { label: t('brick.mortarDry'), value: `${fmt(wall.mortarVolume, 3)} m³` },
    { label: t('brick.cement'), value: `${fmt(wall.cementBags)} bags`, pinned: true },
    { label: t('brick.sand'), value: `${fmt(wall.sandVolume, 3)} m³` },
    rates.row('bricks', t('brick.rBrickCost')),
    rates.row('cement', t('brick.rCementCost')),
    rates.row('sand', t('brick.rSandCost')),
    rates.total(t('brick.rTotalCost')),
  ];

  return (
    <Estimate section="brick" rows={rows}>
      <OptionPicker
        label={t('brick.brickType')}
        options={[
          { key: 'modular', label: t('brick.btModular') },
          { key: 'nonModular', label: t('brick.btNonModular') },
          { key: 'tile', label: t('brick.btTile') },
        ]}
        selected={brickType}
        onSelect={setBrickType}
      />
      <OptionPicker
        label={t('brick.wallType')}
        info={t('brick.wallTypeInfo')}
        options={[
          { key: 'full', label: t('brick.wtFull') },
          { key: 'half', label: t('brick.wtHalf') },
          { key: 'honeycomb', label: t('brick.wtHoneycomb') },
          { key: 'any', label: t('brick.wtAny') },
        ]}
        selected={wallType}
        onSelect={setWallType}
      />
      <Fields>
        <LengthInput label={t('brick.wallLength')} {...meters('length')} />
        <LengthInput label={t('brick.wallHeight')} {...meters('height')} />
        {wallType === 'any' && (
          <LengthInput label={t('brick.wallThickness')} {...meters('thickness')} />
        )}
      </Fields>
      <OptionPicker
        label={t('brick.mortarMix')}
        options={optionsOf(MORTAR_RATIOS)}
        selected={mortar}
        onSelect={setMortar}
      />
      <Fields>{rates.inputs}</Fields>
    </Estimate>
  );
}
