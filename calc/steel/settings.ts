import * as v from '@badrap/valita';
import { lenient } from '#/shell/data/lenient';
import { useData } from '#/shell/data/queries';
import { phoneValue } from '#/shell/storage/phone';

const setting = (usual: number) => lenient(v.number(), usual);

/** Settings that belong together: each one that isn't stored takes its own default. */
const group = <T>(shape: v.Type<T>) => lenient(shape, shape.parse({}));

const SETTINGS = v.object({
  /** Clear cover in mm. */
  cover: group(
    v.object({ footing: setting(50), column: setting(40), beam: setting(25), slab: setting(20) }),
  ),
  /** A hook in diameters, and its least length in mm. */
  hookFactor: setting(9),
  hookMin: setting(75),
  /** What a bend of so many degrees takes off, in diameters. */
  bendDeduction: group(v.object({ 45: setting(1), 90: setting(2), 135: setting(3) })),
  /** A lap in diameters. */
  lapFactor: setting(50),
  /** What a crank adds, in rises. */
  crankFactor: setting(0.42),
});

/** The assumptions behind every cutting length. They belong to the phone, not to the account. */
export type BbsSettings = v.Infer<typeof SETTINGS>;

export const DEFAULT_SETTINGS: BbsSettings = SETTINGS.parse({});

export const {
  get: loadSettings,
  set: saveSettings,
  reset: resetSettings,
  query: storedSettings,
} = phoneValue('bbs:settings', SETTINGS, DEFAULT_SETTINGS);

/** The settings in force, read again whenever the screen comes into view. */
export const useBbsSettings = (): BbsSettings =>
  useData({ settings: storedSettings() }).data?.settings ?? DEFAULT_SETTINGS;
