/*
 * Estimates flooring, either in pieces through calcTiles or, for epoxy, in kilograms. The tables
 * are keyed by FlooringType, so a new type does not compile until each of them has an entry for
 * it.
 */
import { calcTiles } from './plaster';

export type FlooringType = 'tiling' | 'granite' | 'marble' | 'kota' | 'wood' | 'epoxy';

/** Laid in pieces; epoxy is poured. */
export const PIECE_BASED: Record<FlooringType, boolean> = {
  tiling: true,
  granite: true,
  marble: true,
  kota: true,
  wood: true,
  epoxy: false,
};

/**
 * In millimetres. Epoxy has no piece, and sides of 0 lead to 0 pieces.
 */
export const DEFAULT_PIECE_MM: Record<FlooringType, { w: number; h: number }> = {
  tiling: { w: 600, h: 600 },
  granite: { w: 1800, h: 600 },
  marble: { w: 1200, h: 600 },
  kota: { w: 600, h: 600 },
  wood: { w: 1200, h: 150 },
  epoxy: { w: 0, h: 0 },
};

/** Percent. */
export const FLOORING_WASTAGE: Record<FlooringType, number> = {
  tiling: 10,
  granite: 8,
  marble: 8,
  kota: 10,
  wood: 8,
  epoxy: 5,
};

export const EPOXY_KG_PER_M2_PER_MM = 1.5;

export function calcFlooringPieces(
  area: number,
  widthMm: number,
  lengthMm: number,
  wastage: number,
) {
  if (area <= 0) return { pieceArea: 0, pieces: 0 };
  const { tileArea, tilesNeeded } = calcTiles(area, widthMm, lengthMm, wastage);
  return { pieceArea: tileArea, pieces: tilesNeeded };
}

export function calcEpoxyKg(area: number, thicknessMm: number, wastage: number): number {
  // The negated test also catches NaN, which `area <= 0` would let through.
  if (!(area > 0 && thicknessMm > 0)) return 0;
  // For 10 m² at 2 mm with 5 % wastage: 10 × 2 × 1.5 × 1.05 = 31.5 kg.
  return area * thicknessMm * EPOXY_KG_PER_M2_PER_MM * (1 + wastage / 100);
}
