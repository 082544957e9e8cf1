export const TIERS = [
  { minXp: 0, name: 'Trainee' },
  { minXp: 100, name: 'Helper' },
  { minXp: 300, name: 'Mason' },
  { minXp: 600, name: 'Builder' },
  { minXp: 1000, name: 'Surveyor' },
  { minXp: 1600, name: 'Engineer' },
  { minXp: 2400, name: 'Site Manager' },
  { minXp: 3500, name: 'Architect' },
  { minXp: 5000, name: 'Project Lead' },
  { minXp: 7000, name: 'Master Builder' },
] as const;

export type LevelInfo = {
  level: number;
  name: string;
  /** The XP won since this level began, of the `span` that leads to the next. */
  intoLevel: number;
  span: number;
  /** 0 to 1. */
  progress: number;
  /** Null at the highest level. */
  nextName: string | null;
};

export function levelFromXp(xp: number): LevelInfo {
  const level = Math.max(1, TIERS.filter(({ minXp }) => minXp <= xp).length);
  const { name, minXp } = TIERS[level - 1] ?? TIERS[0];
  const next = TIERS[level];
  const intoLevel = xp - minXp;
  const span = next ? next.minXp - minXp : 1;
  const progress = next ? Math.max(0, intoLevel / span) : 1;
  return { level, name, intoLevel, span, progress, nextName: next?.name ?? null };
}
