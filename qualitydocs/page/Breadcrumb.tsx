import { router } from 'expo-router';
import { Fragment } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { isRoute } from '#/shell/navigation/isRoute';
import { Sideways } from '#/ui/kit';
import { Text } from '#/ui/Text';
import { colors, fontSize, fonts, inks, spacing } from '#/ui/theme';

/** With a path a link; without, the current screen. */
export type Crumb = {
  label: string;
  pathname?: string;
  params?: Record<string, string | undefined>;
};

/** A document's first crumbs. One that was opened from its project's screen leads `home` to that. */
export const projectRoot = (label: string, pid: string, home?: string): Crumb[] =>
  home
    ? [{ label, pathname: home }]
    : [
        { label: 'Projects', pathname: '/quality2' },
        { label, pathname: '/quality2/project', params: { pid } },
      ];

/** Back down the stack to the crumb's screen; one that is not there takes this screen's place. */
function goTo({ pathname, params = {} }: Crumb) {
  const query = Object.entries(params)
    .flatMap(([name, value]) => (value ? [`${name}=${encodeURIComponent(value)}`] : []))
    .join('&');
  const address = query ? `${pathname}?${query}` : pathname;
  if (isRoute(address)) router.dismissTo(address);
}

export function Breadcrumb({ items }: { items: Crumb[] }) {
  return (
    // Of a long row, the nearest screens matter most.
    <Sideways reveal={Infinity} style={styles.strip} contentStyle={styles.row}>
      {items.map((crumb, at) => (
        <Fragment key={crumb.pathname ?? crumb.label}>
          {at > 0 && (
            <Text aria-hidden style={[styles.text, { color: inks.textFaint }]}>
              ›
            </Text>
          )}
          {crumb.pathname ? (
            <Pressable role="link" hitSlop={6} style={styles.link} onPress={() => goTo(crumb)}>
              <Text numberOfLines={1} style={[styles.text, { color: colors.primary }]}>
                {crumb.label}
              </Text>
            </Pressable>
          ) : (
            <Text numberOfLines={1} style={styles.text}>
              {crumb.label}
            </Text>
          )}
        </Fragment>
      ))}
    </Sideways>
  );
}

const styles = StyleSheet.create({
  // A long row runs off the phone's edge, not off the page's margin in the middle of a word.
  strip: { flexGrow: 0, flexShrink: 0, marginHorizontal: -spacing.lg },
  row: { alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.lg },
  link: { minHeight: 44, justifyContent: 'center' },
  text: { fontFamily: fonts.medium, fontSize: fontSize.sm, color: inks.textMuted },
});
