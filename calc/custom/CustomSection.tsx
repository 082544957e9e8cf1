import { useQuery } from '@tanstack/react-query';
import { type Href, router } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { MenuRow } from '#/calc/kit/MenuRow';
import { listCustomCalcs } from '#/shell/data/saved';
import { useRefetchOnFocus } from '#/shell/data/useRefetchOnFocus';
import { useAuth } from '#/shell/session/session';
import { GhostButton, SectionTitle, Skeleton } from '#/ui/kit';
import { colors, font, spacing } from '#/ui/theme';

/** The calculators under which users file their own; null is the material hub. */
export type SectionKey =
  | 'excavation'
  | 'concrete'
  | 'brick'
  | 'plaster'
  | 'flooring'
  | 'painting'
  | 'railing'
  | 'plumbing'
  | 'electrical';

/** The user's own calculators of a section, read again whenever the screen comes back into view. */
export function useCustomCalcs(section: SectionKey | null) {
  const user = useAuth().session?.user.id;
  const query = useQuery({
    queryKey: ['customCalcs', user, section],
    queryFn: () => listCustomCalcs(section),
    enabled: user !== undefined,
  });
  useRefetchOnFocus(query, user !== undefined);
  return query;
}

/** Lists the user's own calculators, to open one or make another. */
export function CustomSection(props: {
  sectionKey: SectionKey | null;
  title?: string;
  addLabel?: string;
  onOpen?: (href: Href) => void;
}) {
  const { sectionKey, title = 'My items', addLabel = '＋ Add custom item to this section' } = props;
  const open = props.onOpen ?? router.push;
  const calcs = useCustomCalcs(sectionKey);
  return (
    <View style={styles.section}>
      <SectionTitle title={title} />
      {!calcs.data && calcs.isFetching && <Skeleton height={48} />}
      {calcs.data?.map(({ id, name }, i) => (
        <MenuRow
          key={id}
          icon="🧮"
          color={colors.navy}
          title={name}
          divided={i > 0}
          onPress={() => open({ pathname: '/custom/[id]', params: { id } })}
        />
      ))}
      {!calcs.data && !calcs.isFetching && calcs.isError && (
        <Pressable role="button" onPress={() => calcs.refetch()} style={styles.failed}>
          <Text style={styles.failedText}>Could not load. Tap to try again.</Text>
        </Pressable>
      )}
      <GhostButton
        label={addLabel}
        onPress={() =>
          open({ pathname: '/custom/edit', params: { section: sectionKey ?? undefined } })
        }
        style={styles.add}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: spacing.lg },
  failed: { justifyContent: 'center', minHeight: 48 },
  failedText: font('medium', 'md', 'error'),
  add: { borderStyle: 'dashed', marginTop: spacing.sm, paddingHorizontal: spacing.md },
});
