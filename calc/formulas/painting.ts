type Paint = { unit: 'kg' | 'L'; coveragePerCoat: number; defaultCoats: number };

/** `coveragePerCoat`: square metres that one kg or litre covers in one coat. */
export const PAINT_TYPES = {
  whitewash: { unit: 'kg', coveragePerCoat: 5, defaultCoats: 3 },
  putty: { unit: 'kg', coveragePerCoat: 5, defaultCoats: 2 },
  distemper: { unit: 'L', coveragePerCoat: 5, defaultCoats: 2 },
  emulsion: { unit: 'L', coveragePerCoat: 11, defaultCoats: 2 },
  premium: { unit: 'L', coveragePerCoat: 13, defaultCoats: 2 },
  texture: { unit: 'kg', coveragePerCoat: 1, defaultCoats: 1 },
  enamel: { unit: 'L', coveragePerCoat: 13, defaultCoats: 2 },
  primer: { unit: 'L', coveragePerCoat: 10, defaultCoats: 1 },
} satisfies Record<string, Paint>;
export type PaintType = keyof typeof PAINT_TYPES;

/** What one litre of primer covers in one coat, by surface. */
export const PRIMER_SURFACES = { wall: 10, steel: 11, wood: 9 };
export type PrimerSurface = keyof typeof PRIMER_SURFACES;

/** In the paint's own unit. */
export function calcPaintQty(area: number, coveragePerCoat: number, coats: number): number {
  return area > 0 && coveragePerCoat > 0 && coats > 0 ? (area * coats) / coveragePerCoat : 0;
}
