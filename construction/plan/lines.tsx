import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { formatPercent } from '#/i18n/numbers';
import { Icon, IconLine, Txt } from '#/ui/kit';
import { inks, spacing, TARGET } from '#/ui/theme';
import type { StageGroup } from './stages';

// What the editor and the read-only views share. A plan is drawn line by line and not stage by stage,
// so that the list holds only the lines in sight, however many activities a stage has.

export type Line<N> = { id: string } & (
  | { kind: 'stage'; group: StageGroup<N>; open: boolean }
  | { kind: 'activity'; node: N }
  | { kind: 'actions'; group: StageGroup<N> }
);

export const isStageLine = (line: Line<unknown>) => line.kind === 'stage';

/** Which stages are folded; all are open at first. */
export function useFolding() {
  const [folded, setFolded] = useState<readonly string[]>([]);
  const setOpen = (id: string, open: boolean) =>
    setFolded((ids) => (open ? ids.filter((one) => one !== id) : [...ids, id]));

  function linesOf<N extends { id: string }>(group: StageGroup<N>): Line<N>[] {
    const { id } = group.stage;
    const open = !folded.includes(id);
    const shown = open ? group.activities : [];
    return [
      { id, kind: 'stage', group, open },
      ...shown.map((node): Line<N> => ({ id: node.id, kind: 'activity', node })),
    ];
  }
  return { linesOf, setOpen };
}

export function StageHead(props: {
  name: string;
  pct: number;
  open: boolean;
  onPress: () => void;
}) {
  const { name, pct, open, onPress } = props;
  return (
    <Pressable role="button" aria-expanded={open} onPress={onPress} style={styles.head}>
      <Icon name={open ? 'expand_more' : 'chevron_right'} color={inks.textMuted} />
      <Txt kind="strong" grow>
        {name}
      </Txt>
      <Txt kind="figure">{formatPercent(pct)}</Txt>
    </Pressable>
  );
}

/** A quiet line that begins with a building. */
export const OnFloor = ({ text }: { text: string }) => <IconLine icon="apartment" text={text} />;

const styles = StyleSheet.create({
  head: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.xs,
    marginStart: -spacing.xs,
    marginVertical: -spacing.xs,
    minHeight: TARGET,
  },
});
