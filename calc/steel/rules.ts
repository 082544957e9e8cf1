// What cutting lengths are made of. All lengths are in mm; d is the bar's diameter.
import { exact } from '#/i18n/numbers';
import type { BbsSettings } from './settings';

export const bendDeduction = (angle: 45 | 90 | 135, d: number, s: BbsSettings) =>
  s.bendDeduction[angle] * d;

export const hookLength = (d: number, s: BbsSettings) => Math.max(s.hookFactor * d, s.hookMin);

export const lapLength = (d: number, s: BbsSettings) => s.lapFactor * d;

export const crankExtra = (rise: number, s: BbsSettings) => s.crankFactor * rise;

/** A closed tie in a member b × D: its outline and two hooks, less three 90° bends (shape 51 takes 135° ones). */
export const stirrupCuttingLength = (
  b: number,
  D: number,
  d: number,
  cover: number,
  s: BbsSettings,
) => 2 * (b + D) - 8 * cover + 2 * hookLength(d, s) - 3 * bendDeduction(90, d, s);

/** Bars at `spacing` over `run`, with one at both ends. */
export const stirrupCount = (run: number, spacing: number) =>
  spacing > 0 ? Math.max(0, Math.floor(exact(run / spacing)) + 1) : 0;
