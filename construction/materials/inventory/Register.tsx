/*
 * Draws the stock register as a table and lets a reorder level be changed in place. Pressing a
 * stock hands its key to the parent, while pressing its 🎯 opens an editor under that row.
 * `Register` remembers which row is being edited, and `LevelEditor` holds the typed text and saves
 * it.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Figures } from '#/construction/materials/Figures';
import { setReorderLevel } from '#/construction/materials/stock';
import { useProject } from '#/construction/useProject';
import { formatQty, num } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Buttons,
  Divider,
  GhostButton,
  Held,
  Inline,
  NumberField,
  Panel,
  PrimaryButton,
  Txt,
  ui,
} from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import type { RegisterRow } from './figures';

/**
 * Must match the figures in `Stock` in number and order, since titles and figures are laid out
 * separately, each in even columns.
 */
const TITLES = ['In', 'Used', 'Wst', 'Bal'].map((text) => ({ text }));

/** Each stock with its figures. */
export function Register({ rows, onOpen }: { rows: RegisterRow[]; onOpen: (key: string) => void }) {
  // The key of the row whose editor is open, or null. With a single key, opening one editor closes
  // the other, and the editor stays with its stock if the rows change order.
  const [editing, setEditing] = useState<string | null>(null);
  // Pressing the 🎯 of the open row closes it. The editor's own `onClose` first checks that its row
  // is still the open one: if A is being saved and B is opened meanwhile, A's finish must not
  // close B. The 🎯 looks inert for a level of 0 as well as for none.
  return (
    <View>
      <View style={styles.line}>
        <View style={styles.stock}>
          <Txt kind="label">Material</Txt>
          <Figures head of={TITLES} />
        </View>
        <Txt center style={styles.last}>
          🎯
        </Txt>
      </View>
      <Divider />
      {rows.map((row) => (
        <View key={row.key}>
          <View style={styles.line}>
            <Stock row={row} onPress={() => onOpen(row.key)} />
            <Pressable
              role="button"
              aria-label={`Reorder level: ${row.material}`}
              aria-expanded={editing === row.key}
              onPress={() => setEditing(editing === row.key ? null : row.key)}
              style={[ui.target, styles.last]}
            >
              <Text style={[styles.sign, !row.level && ui.inert]}>🎯</Text>
            </Pressable>
          </View>
          {editing === row.key && (
            <LevelEditor
              row={row}
              onClose={() => setEditing((now) => (now === row.key ? null : now))}
            />
          )}
          <Divider />
        </View>
      ))}
    </View>
  );
}

/**
 * A level of 0 is left out just like a missing one. The no-break space keeps “min” and its number
 * on the same line. The balance takes its tone from `row.low` and not from its sign, so it agrees
 * with the “kam” badge.
 */
function Stock({ row, onPress }: { row: RegisterRow; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      android_ripple={{ color: colors.ripple }}
      onPress={onPress}
      style={styles.stock}
    >
      <Inline wrap>
        <Txt kind="strong">{row.material}</Txt>
        <Txt kind="muted">
          {row.unit || 'unit ?'}
          {row.level ? ` · min\u00a0${formatQty(row.level)}` : ''}
        </Txt>
        {row.low && <Badge label="kam" tone="error" />}
      </Inline>
      <Figures
        of={[
          { text: formatQty(row.inward) },
          { text: formatQty(row.used) },
          { text: formatQty(row.wastage), tone: row.wastage > 0 ? 'warning' : undefined },
          { text: formatQty(row.balance), tone: row.low ? 'error' : 'success' },
        ]}
      />
      {row.today ? (
        <Txt kind="small" tone="info">
          Aaj: {row.today}
        </Txt>
      ) : null}
    </Pressable>
  );
}

function LevelEditor({ row, onClose }: { row: RegisterRow; onClose: () => void }) {
  const { id } = useProject();
  // Read from the row once, when the editor opens; a level that changes later doesn't overwrite
  // the typing. No level gives an empty field, while a stored 0 shows as “0”.
  const [level, setLevel] = useState(String(row.level ?? ''));
  // The text is turned into a number only on saving. Material and unit together say which stock
  // the level is for.
  const save = useAction(() => setReorderLevel(id, row.material, row.unit, num(level)), {
    failed: 'Save nahi hua',
    after: onClose,
    done: 'Reorder level set ho gaya.',
  });
  // The field and the “Band” button both follow `save.busy`, so the editor can't be dismissed with
  // that button while a save is running.
  return (
    <Panel style={styles.editor}>
      <Txt kind="muted">
        {row.material} ka minimum stock ({row.unit || 'unit'}). Balance isse neeche gaya to
        low-stock alert. 0 = alert band.
      </Txt>
      <Held value={save.busy}>
        <NumberField aria-label="Minimum stock" placeholder="0" value={level} onChange={setLevel} />
      </Held>
      <Buttons>
        <GhostButton label="Band" tone="neutral" disabled={save.busy} onPress={onClose} />
        <PrimaryButton label="Save" action={save} />
      </Buttons>
    </Panel>
  );
}

/**
 * `stock` and `last` are used by the title line as well as the rows. The fixed width of `last`
 * leaves `stock` the same space in both, which keeps the titles above their figures.
 */
const styles = StyleSheet.create({
  line: { alignItems: 'center', flexDirection: 'row' },
  stock: { flex: 1, paddingVertical: spacing.sm },
  last: { width: 44 },
  sign: { fontSize: 18, textAlign: 'center' },
  editor: { marginBottom: spacing.sm },
});
