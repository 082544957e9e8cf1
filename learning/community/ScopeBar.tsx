/*
 * Shows the name of the current feed in a bar and opens a sheet to choose another. The choice
 * belongs to the caller, and only whether the sheet is open is kept here. The open community heads
 * the list even when the user has no projects or they could not be loaded.
 */
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet } from 'react-native';
import { humanError } from '#/shell/errors/humanError';
import { useMembership } from '#/shell/session/membership';
import { type Bound, Icon, Sheet, Txt } from '#/ui/kit';
import { OptionRow } from '#/ui/SearchableSelect';
import { colors, inks, spacing } from '#/ui/theme';
import type { FeedScope } from './feeds';

/** Names the feed that is shown, and offers the others. */
export function ScopeBar({ value, onChange }: Bound<FeedScope>) {
  // The error is told only when there are no projects to list; otherwise the sheet shows the
  // projects and leaves it out.
  const { projects, error } = useMembership();
  const [open, setOpen] = useState(false);
  // Falls back to a plain word when the id is not among the user's projects, or when the project's
  // name is absent or empty.
  const nameOf = (id: string) =>
    projects.find(({ project_id }) => project_id === id)?.projects?.name || 'Project';
  const label = value === null ? 'All' : nameOf(value);

  // One row of the sheet. Pressing the scope already shown calls `onChange` as well, then closes
  // the sheet.
  const option = (scope: FeedScope, text: string) => (
    <OptionRow
      key={scope}
      text={text}
      strong={scope === value}
      onPress={() => {
        onChange(scope);
        setOpen(false);
      }}
    />
  );

  return (
    <>
      <Pressable
        role="button"
        aria-expanded={open}
        aria-label={`Feed, ${label}`}
        android_ripple={{ color: colors.ripple }}
        onPress={() => setOpen(true)}
        style={styles.bar}
      >
        <Icon name="folder_open" color={colors.primary} />
        <Txt grow kind="strong" numberOfLines={1}>
          {label}
        </Txt>
        <Icon name="expand_more" color={inks.textMuted} />
      </Pressable>
      <Sheet dismissable label="Feed" scrolls={false} visible={open} onClose={() => setOpen(false)}>
        <ScrollView style={styles.menu}>
          {option(null, 'All (open community)')}
          {projects.map(({ project_id }) => option(project_id, nameOf(project_id)))}
          {projects.length === 0 && (
            <Txt kind="muted" style={{ padding: spacing.sm }}>
              {error ? humanError(error) : 'You’re not in any project yet.'}
            </Txt>
          )}
        </ScrollView>
      </Sheet>
    </>
  );
}

/**
 * The sheet is told not to scroll, so the menu does. `flexGrow: 0` keeps a short list as low as
 * its rows, and from 320 on it scrolls.
 */
const styles = StyleSheet.create({
  bar: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.borderStrong,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.lg,
  },
  menu: { flexGrow: 0, maxHeight: 320 },
});
