/*
 * Lets the user choose which works' quality checks go into the quotation, and in how much detail.
 * The works are prepared once, at module load, and shown as one Choice per group.
 */
import { qualityPickList } from '#/construction/quotations/document/qualityPlan';
import type { Quotation } from '#/construction/quotations/quotation';
import { Card, Choice, Txt } from '#/ui/kit';
import type { Edit } from './useAutosaved';

type Level = Quotation['qualityLevel'];

/**
 * The const assertion keeps the keys as literals, so they fit Level.
 */
const LEVELS = [
  { key: 'basic', label: 'Basic points' },
  { key: 'advanced', label: 'Detailed (engineer)' },
] as const;

/**
 * Text in brackets is cut from the label: "Plaster (internal) work" becomes "Plaster work". Works
 * without a group fall under "General works".
 */
const WORKS = qualityPickList().map(({ id, icon, title, group = 'General works' }) => ({
  key: id,
  label: `${icon} ${title.replace(/\s*\(.*?\)\s*/g, ' ').trim()}`,
  group,
}));
const GROUPS = [...new Set(WORKS.map(({ group }) => group))];

/**
 * Every group gets the full ids, because what its Choice hands back replaces the whole of
 * qualityWorkIds, picks of other groups included.
 */
export function QualityPicks(props: { ids: string[]; level: Level; edit: Edit }) {
  const { ids, level, edit } = props;
  return (
    <Card>
      <Txt kind="muted">
        {`Jo works select karoge, unke Before/During/After quality-check points quotation me automatically jud jayenge — yahi prospect ka bharosa banata hai. (${ids.length} selected)`}
      </Txt>
      <Choice
        options={LEVELS}
        value={level}
        onChange={(qualityLevel: Level) => edit({ qualityLevel })}
      />
      {GROUPS.map((group) => (
        <Choice
          many
          key={group}
          label={group}
          options={WORKS.filter((work) => work.group === group)}
          value={ids}
          onChange={(qualityWorkIds) => edit({ qualityWorkIds })}
        />
      ))}
    </Card>
  );
}
