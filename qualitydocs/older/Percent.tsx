import { Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';

const toneOf = (pct: number) => (pct === 100 ? 'success' : pct > 0 ? 'warning' : 'neutral');

/** How far a work is checked, at the end of a line. */
export const Percent = ({ pct }: { pct: number }) => (
  <Txt kind="strong" tone={toneOf(pct)} style={{ marginStart: spacing.md }}>{`${pct}%`}</Txt>
);
