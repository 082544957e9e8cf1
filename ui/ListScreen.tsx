import type { ReactNode } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { EmptyState } from './display';
import { KeyboardAware } from './KeyboardAware';
import { Loaded, type Query } from './Loaded';
import { ui } from './styles';
import { colors, spacing } from './theme';
import { RefreshLink, useRefresh } from './useRefresh';

type Props<T, Row> = {
  data: Query<T>;
  rows: (data: NonNullable<T>) => readonly Row[];
  /** A `Card`; with `divided`, a `Row`. */
  row: (row: Row, data: NonNullable<T>) => ReactNode;
  /** For rows that have no `id`. */
  keyOf?: (row: Row) => string;
  /** The rows stand on one white band, with hairlines between them. */
  divided?: boolean;
  /** With `divided`: this row begins a new band. */
  startsBand?: (row: Row) => boolean;
  /** Stands first, also while the data loads: tabs, a search, a day. */
  top?: ReactNode;
  header?: (data: NonNullable<T>) => ReactNode;
  footer?: (data: NonNullable<T>) => ReactNode;
  /** In place of no rows: a text, an `EmptyState`, or null for nothing. */
  empty?: ReactNode;
  /** The screen's sheets, or a bar under the list. */
  children?: ReactNode;
};

const idOf = (row: unknown, place: number) =>
  String(row && typeof row === 'object' && 'id' in row ? row.id : place);

/** A page whose list can grow. Rows out of sight unmount: what is typed belongs in the screen. */
export function ListScreen<T, Row>(props: Props<T, Row>) {
  const {
    data: query,
    row,
    keyOf = idOf,
    divided,
    startsBand,
    top,
    header,
    footer,
    empty = 'Nothing here yet',
  } = props;
  const data = query.data ?? undefined;
  const rows = data === undefined ? [] : props.rows(data);
  const nothing = typeof empty === 'string' ? <EmptyState icon="inbox" text={empty} /> : empty;
  // `Loaded` would take an empty array for an empty page, and drop the header with it.
  const state = {
    ...query,
    data: data === undefined ? (query.data === null ? null : undefined) : { data },
  };
  return (
    <KeyboardAware style={ui.screen}>
      <FlatList
        contentContainerStyle={[ui.content, { gap: 0 }]}
        data={rows}
        keyboardShouldPersistTaps="handled"
        keyExtractor={keyOf}
        ListHeaderComponent={
          <View style={[styles.part, !!(top || header || query.error) && styles.spaced]}>
            {top}
            <Loaded query={state} empty={nothing}>
              {({ data }) => (
                <>
                  {header?.(data)}
                  {rows.length === 0 ? nothing : null}
                </>
              )}
            </Loaded>
          </View>
        }
        ListFooterComponent={
          <View style={[styles.part, divided && { marginTop: spacing.sm }]}>
            {data === undefined ? null : footer?.(data)}
            <RefreshLink target={query} />
          </View>
        }
        refreshControl={useRefresh(query)}
        removeClippedSubviews={false} // it would take the keyboard from an input that scrolls away
        renderItem={({ item, index }) => (
          <View
            style={[
              styles.part,
              divided ? styles.divided : styles.spaced,
              divided && index > 0 && (startsBand?.(item) ? styles.apart : styles.ruled),
            ]}
          >
            {data === undefined ? null : row(item, data)}
          </View>
        )}
      />
      {props.children}
    </KeyboardAware>
  );
}

const styles = StyleSheet.create({
  part: { gap: spacing.sm },
  spaced: { marginBottom: spacing.sm },
  apart: { marginTop: spacing.sm },
  ruled: { borderColor: colors.borderStrong, borderTopWidth: StyleSheet.hairlineWidth },
  divided: {
    backgroundColor: colors.surface,

    marginHorizontal: -spacing.lg,
    paddingHorizontal: spacing.lg,
    paddingVertical: 10,
  },
});
