// A stroke is the SVG path "M x y L x y …", every number with one decimal.

type Point = [x: number, y: number];
/** Width and height of the box in which strokes are drawn. */
export type ViewBox = [width: number, height: number];

const MARGIN = 14;
const FILL = 0.85;

export const step = (letter: 'M' | 'L', [x, y]: Point): string =>
  `${letter} ${x.toFixed(1)} ${y.toFixed(1)}`;

const STEP = /([ML]) (\S+) (\S+)/g;
const tidy = (stroke: string) => stroke.trim().replace(/\s+/g, ' ');

const pointsOf = (stroke: string): Point[] =>
  [...tidy(stroke).matchAll(STEP)].map(([, , x, y]) => [Number(x), Number(y)]);

export const mapPath = (stroke: string, move: (point: Point) => Point): string =>
  tidy(stroke).replace(STEP, (_, letter: 'M' | 'L', x: string, y: string) =>
    step(letter, move([Number(x), Number(y)])),
  );

/** The strokes in a box of their own size, with a margin on every side. */
export function cropSignature(paths: string[]): { paths: string[]; vb: ViewBox } {
  const points = paths.flatMap(pointsOf);
  if (points.length === 0) return { paths, vb: [1, 1] };
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  return {
    paths: paths.map((path) => mapPath(path, ([x, y]) => [x - left + MARGIN, y - top + MARGIN])),
    vb: [Math.max(...xs) - left + 2 * MARGIN, Math.max(...ys) - top + 2 * MARGIN],
  };
}

/** Stored strokes in the middle of a canvas, a little smaller than would fit. */
export function placeSignature(paths: string[], vb: ViewBox | undefined, canvas: ViewBox) {
  if (!vb || vb[0] <= 0 || vb[1] <= 0) return paths;
  const scale = Math.min(canvas[0] / vb[0], canvas[1] / vb[1]) * FILL;
  const [left, top] = [(canvas[0] - vb[0] * scale) / 2, (canvas[1] - vb[1] * scale) / 2];
  return paths.map((path) => mapPath(path, ([x, y]) => [x * scale + left, y * scale + top]));
}
