import { type ReactNode, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { sum } from '#/i18n/numbers';
import { useFigureSide } from './Direction';
import { Sideways } from './Sideways';
import type { Tone } from './styles';
import { Txt } from './Txt';
import { colors, fonts, spacing } from './theme';

/** A document's column fits here. On the screen a cell may also be an element, such as a field. */
export type TableColumn<Row> = {
  title: string;
  cell: (row: Row) => ReactNode;
  number?: boolean;
  /** The least width, where the longest text shouldn't decide. */
  width?: number;
  /** Its share of the room that is left over: 1 for texts, a fifth for numbers. */
  flex?: number;
  tone?: (row: Row) => Tone | undefined;
};

const LETTER = 8;
const longestWord = (text: string) => Math.max(...text.split(' ').map((word) => word.length));

/** Wide enough for its numbers and its longest word: only sentences break. */
function leastWidth<Row>({ title, cell, number }: TableColumn<Row>, rows: readonly Row[]) {
  const lengths = rows.map(cell).map((content) => {
    if (content && typeof content === 'object') return 8;
    const text = String(content ?? '');
    return number ? text.length : Math.max(longestWord(text), Math.min(text.length, 12));
  });
  return LETTER * Math.max(longestWord(title), ...lengths) + spacing.md;
}

/** Rows under their titles. One that is too wide scrolls sideways. */
export function Table<Row>(props: { columns: readonly TableColumn<Row>[]; rows: readonly Row[] }) {
  const { columns, rows } = props;
  const { fontScale } = useWindowDimensions();
  const [room, setRoom] = useState(0);
  const textAlign = useFigureSide();
  const widths = columns.map((column) => fontScale * (column.width ?? leastWidth(column, rows)));
  const width = Math.max(room, sum(widths));

  const cells = (content: (column: TableColumn<Row>) => ReactNode, row?: Row) =>
    columns.map((column, place) => {
      const shown = content(column);
      return (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: titles may be empty or alike
          key={place}
          style={[
            styles.cell,
            { flexBasis: widths[place], flexGrow: column.flex ?? (column.number ? 0.2 : 1) },
          ]}
        >
          {typeof shown === 'object' ? (
            shown
          ) : (
            <Txt
              kind="small"
              tone={row && column.tone?.(row)}
              style={[column.number && { textAlign }, row === undefined && styles.bold]}
            >
              {shown}
            </Txt>
          )}
        </View>
      );
    });

  return (
    <View onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}>
      <Sideways>
        <View style={{ width }}>
          <View style={[styles.line, styles.tinted]}>{cells(({ title }) => title)}</View>
          {rows.map((row, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a table's rows are known by their place
            <View key={place} style={styles.line}>
              {cells(({ cell }) => cell(row), row)}
            </View>
          ))}
        </View>
      </Sideways>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    alignItems: 'center',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    flexDirection: 'row',
    paddingVertical: spacing.sm,
  },
  tinted: { backgroundColor: colors.surfaceAlt },
  cell: { paddingHorizontal: spacing.xs },
  bold: { fontFamily: fonts.semibold },
});
