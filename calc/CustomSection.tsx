/*
 * Reads the user's own calculators of one section through React Query and lists them above a
 * button that starts a new one. The hook caches by user and section, waits for a session and reads
 * again on focus. The component draws whatever data there is, and offers a retry only when a read
 * failed and there is nothing to show.
 */
import { useQuery } from '@tanstack/react-query';
import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { listCustomCalcs } from '#/shell/saved';
import { useAuth } from '#/shell/session';
import { SectionTitle } from '#/ui/kit';
import { colors, fontSize, fonts, radius, spacing } from '#/ui/theme';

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
  // Undefined without a session, which keeps the query below switched off.
  const user = useAuth().session?.user.id;
  // The user is part of the key though `listCustomCalcs` isn't given it: otherwise a second
  // account on the phone would be shown the first one's cached list.
  const query = useQuery({
    queryKey: ['customCalcs', user, section],
    queryFn: () => listCustomCalcs(section),
    enabled: user !== undefined,
  });
  // `refetch` stays the same between renders while `query` may not. Depending on `query` would run
  // the focus effect again at each change of the result, and so fetch in a loop.
  const { refetch } = query;
  useFocusEffect(
    useCallback(() => {
      // `refetch` ignores `enabled`, so the user is checked again here. `cancelRefetch: false`
      // joins a read already under way, such as the one on mounting, instead of starting another.
      if (user) refetch({ cancelRefetch: false });
    }, [user, refetch]),
  );
  return query;
}

/**
 * While the first read runs, and when the list is empty, only the title and the add button show.
 * After a failed refetch the earlier `data` is still there, so the rows stay and no error appears.
 * The divider is a top border from the second row on, so three rows have two.
 */
export function CustomSection({ sectionKey }: { sectionKey: SectionKey }) {
  const router = useRouter();
  const calcs = useCustomCalcs(sectionKey);
  return (
    <View style={styles.section}>
      <SectionTitle title="My items" />
      {calcs.data?.map(({ id, name }, i) => (
        <Pressable
          key={id}
          role="link"
          android_ripple={{ color: colors.ripple }}
          onPress={() => router.push({ pathname: '/custom/[id]', params: { id } })}
          style={[styles.row, i > 0 && styles.divided]}
        >
          <Text style={styles.text}>🧮</Text>
          <Text numberOfLines={1} style={[styles.text, styles.name]}>
            {name}
          </Text>
          <Text style={styles.text}>›</Text>
        </Pressable>
      ))}
      {calcs.isError && !calcs.data && (
        <Pressable role="button" onPress={() => calcs.refetch()} style={styles.row}>
          <Text style={[styles.text, styles.failed]}>Could not load. Tap to try again.</Text>
        </Pressable>
      )}
      <Pressable
        role="button"
        android_ripple={{ color: colors.ripple }}
        onPress={() => router.push({ pathname: '/custom/edit', params: { section: sectionKey } })}
        style={styles.add}
      >
        <Text style={styles.addText}>＋ Add custom item to this section</Text>
      </Pressable>
    </View>
  );
}

/**
 * `name` takes the free width, which pushes the arrow to the edge and makes a long name end in an
 * ellipsis.
 */
const styles = StyleSheet.create({
  section: { marginTop: spacing.lg },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.md, minHeight: 48 },
  divided: { borderColor: colors.border, borderTopWidth: StyleSheet.hairlineWidth },
  text: { color: colors.text, fontFamily: fonts.medium, fontSize: fontSize.md },
  name: { flex: 1 },
  failed: { color: colors.error },
  add: {
    alignItems: 'center',
    borderColor: colors.primary,
    borderRadius: radius.pill,
    borderStyle: 'dashed',
    borderWidth: 1,
    justifyContent: 'center',
    marginTop: spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.lg,
  },
  addText: { color: colors.primary, fontFamily: fonts.semibold, fontSize: fontSize.sm },
});
