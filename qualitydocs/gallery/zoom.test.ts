/*
 * Plays finger movements through `beginGesture` without any drawing, and checks what they mean and
 * where the photo ends up.
 */
import { expect, test } from 'vitest';
import { beginGesture, WHOLE } from './zoom';

/**
 * Makes the swipe limit 88 points, 22 % of 400; a swipe must go beyond it.
 */
const WIDTH = 400;
const ZOOMED = { scale: 2, tx: 0, ty: 0 };
const one = [{ pageX: 0, pageY: 0 }];
const two = (apart: number) => [...one, { pageX: apart, pageY: 0 }];
const still = { dx: 0, dy: 0 };

test.each([
  ['leftwards', WHOLE, -89, 0, 1],
  ['rightwards', WHOLE, 89, 10, -1],
  ['by just 22 % of the width', WHOLE, -88, 0, undefined],
  ['more down than aside', WHOLE, 100, 120, undefined],
  ['trembling', WHOLE, 4, -4, 'tap'],
  ['over a zoomed photo', ZOOMED, -200, 0, undefined],
])('one finger %s', (_, zoom, dx, dy, meaning) => {
  const gesture = beginGesture(zoom, WIDTH);
  gesture.move(one, { dx, dy });
  expect(gesture.end({ dx, dy }).meaning).toBe(meaning);
});

// 50 would halve the photo and is held at 1; 103 gives 1.03, near enough to snap back to whole;
// 900 would give 9 and stops at 5.
test.each([
  [50, 1],
  [103, 1],
  [250, 2.5],
  [900, 5],
])('a pinch from 100 to %i points leaves the scale at %d', (apart, scale) => {
  const gesture = beginGesture(WHOLE, WIDTH);
  // The first move with two fingers sets the distance that later ones are measured against.
  gesture.move(two(100), still);
  gesture.move(two(apart), still);
  expect(gesture.end(still)).toEqual({ zoom: { ...WHOLE, scale }, meaning: undefined });
});

test('a zoomed photo pans up to its edges, and stays in view when it shrinks', () => {
  const gesture = beginGesture(ZOOMED, WIDTH);
  const far = { dx: 900, dy: -900 };
  // At scale 2 the photo has 400 × (2 − 1) / 2 = 200 points of room sideways, and 1.6 times that,
  // 320, up and down.
  expect(gesture.move(one, far)).toEqual({ scale: 2, tx: 200, ty: -320 });
  gesture.move(two(100), far);
  // 2 × 75 / 100 gives scale 1.5. The room shrinks to 100 and 160, which pulls the photo back in.
  expect(gesture.move(two(75), far)).toEqual({ scale: 1.5, tx: 100, ty: -160 });
});
