import type { ViewStyle } from 'react-native';
import { clamp } from '#/i18n/numbers';
import { BUBBLE_TOP } from '#/ui/theme';

export const BUBBLE = 56;

/** The bubble's top left corner, in points from the window's. */
export type Place = { x: number; y: number };
type Size = { width: number; height: number };

export const firstPlace = ({ width, height }: Size): Place => ({
  x: width - BUBBLE - 14,
  y: height - BUBBLE_TOP,
});

/** The keypad can't be scrolled out from under the bubble: its display has room, on the left. */
export const besideDisplay = (covered: { top: number; side: number }): Place => ({
  x: covered.side + 8,
  y: covered.top + 140,
});

export const inWindow = ({ x, y }: Place, { width, height }: Size): Place => ({
  x: clamp(x, 0, width - BUBBLE),
  y: clamp(y, 40, height - BUBBLE - 20),
});

const GAP = 8;

/** The menu stands on the bubble's roomier side, and is no taller than the room there. */
export function menuBeside({ x, y }: Place, { width, height }: Size) {
  const upright: ViewStyle =
    y > height / 2
      ? { bottom: height - y + GAP, maxHeight: y - GAP - 40 }
      : { top: y + BUBBLE + GAP, maxHeight: height - y - BUBBLE - GAP - 20 };
  return x > width / 2
    ? ({ frame: { ...upright, right: width - x - BUBBLE }, alignItems: 'flex-end' } as const)
    : ({ frame: { ...upright, left: x }, alignItems: 'flex-start' } as const);
}
