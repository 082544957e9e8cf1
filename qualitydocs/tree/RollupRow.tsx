/*
 * Draws one entry of the project tree: a row that opens it, and below that its progress bar, the
 * badge of open issues and the buttons. It holds no state; what a press does comes from the
 * caller's handlers.
 */
import type { Href } from 'expo-router';
import { Pressable } from 'react-native';
import type { QualityRollup } from '#/qualitydocs/model/progress';
import { IconButton, Inline, Row, Stack, ui } from '#/ui/kit';
import { OpenBadge, RollupBar } from './status';

/** A sub-project or a floor with its progress. */
export function RollupRow(props: {
  icon: string;
  name: string;
  meta: string;
  rollup: QualityRollup;
  to: Href;
  /**
   * With this, the badge can be pressed, but only while there are open issues. At zero the badge
   * draws nothing, so no empty press target is left.
   */
  onIssues?: () => void;
  /**
   * Without it there is no rename button.
   */
  onRename?: () => void;
  onDelete: () => void;
}) {
  const { icon, name, meta, rollup, to, onIssues, onRename, onDelete } = props;
  const badge = <OpenBadge count={rollup.openIssues} />;
  return (
    <Stack gap="xs">
      <Row icon={icon} title={name} oneLine meta={meta} to={to} />
      <Inline>
        <Stack grow>
          <RollupBar rollup={rollup} />
        </Stack>
        {onIssues && rollup.openIssues > 0 ? (
          <Pressable role="button" style={ui.target} onPress={onIssues}>
            {badge}
          </Pressable>
        ) : (
          badge
        )}
        {onRename && <IconButton icon="edit" label={`Rename ${name}`} onPress={onRename} />}
        <IconButton icon="delete" label={`Delete ${name}`} onPress={onDelete} />
      </Inline>
    </Stack>
  );
}
