/*
 * Checks the cropping, the placing and the number format of signature strokes against worked
 * examples.
 */
import { expect, test } from 'vitest';
import { cropSignature, mapPath, placeSignature } from './strokes';

test('a signature is cropped to its strokes, also to those beyond the canvas', () => {
  expect(cropSignature(['M 20.0 30.0 L 100.0 50.0', 'M 150.0 60.0 L 220.0 90.0'])).toEqual({
    paths: ['M 14.0 14.0 L 94.0 34.0', 'M 144.0 44.0 L 214.0 74.0'],
    vb: [228, 88],
  });
  expect(cropSignature(['M -10.0 5.0 L 10.0 -5.0'])).toEqual({
    paths: ['M 14.0 24.0 L 34.0 14.0'],
    vb: [48, 38],
  });
  expect(cropSignature([])).toEqual({ paths: [], vb: [1, 1] });
});

test('a stored signature opens centred, and unchanged without a box', () => {
  const paths = ['M 0.0 0.0 L 200.0 100.0'];
  // The box fits twice into the width, and 2 × 0.85 is 1.7. The drawing is then 340 by 170, which
  // leaves 30 at the left and 215 at the top.
  expect(placeSignature(paths, [200, 100], [400, 600])).toEqual(['M 30.0 215.0 L 370.0 385.0']);
  expect(placeSignature(paths, undefined, [400, 600])).toEqual(paths);
});

test('halves round away from zero, and unknown pieces stay', () => {
  expect(mapPath(' M 0.25   -0.25 L 12 3 Z ', (point) => point)).toBe('M 0.3 -0.3 L 12.0 3.0 Z');
});
