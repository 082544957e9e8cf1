/*
 * Edits one row of a labour crew: which kind of worker, how many, and the daily wage. The card
 * holds no state of its own. The row comes in as props, and edits go back through onChange as a
 * partial row with its id, so the parent has to merge them and pass the new row down. The day's
 * cost is worked out for display while rendering and is not reported back.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { NumberInput, OptionPicker } from '#/calc/kit/kit';
import { useTranslation } from '#/i18n';
import { fmt, num } from '#/i18n/numbers';
import { IconButton, Txt } from '#/ui/kit';
import { colors, font, radius, spacing } from '#/ui/theme';
import { DEFAULT_WAGES, WORKER_TYPES, type WorkerType } from './labour';

/**
 * Count and wage are kept as text, just as typed, so the inputs can show a half-finished entry.
 * They are turned into numbers where the cost is calculated.
 */
export type CrewRow = { id: string; type: WorkerType; count: string; wage: string };

/** Workers of one kind in the crew. */
export function CrewCard(props: {
  row: CrewRow;
  onChange: (id: string, part: Partial<CrewRow>) => void;
  /**
   * When this is left out the card has no remove button, so the caller decides whether a row may
   * go.
   */
  onRemove?: (id: string) => void;
}) {
  const { row, onChange, onRemove } = props;
  const { t } = useTranslation();
  // The minimum cell widths grow with the user's text size: at a scale of 1.5 the count cell needs
  // 111 and the wage cell 135, and the row wraps when they no longer fit.
  const { fontScale } = useWindowDimensions();
  const change = (part: Partial<CrewRow>) => onChange(row.id, part);

  // A new type replaces the wage with that type's default, so going from mason to painter sets
  // "700". Both fields travel in one onChange call. Picking the type that is already selected does
  // nothing, which keeps a wage the user has typed.
  function chooseType(type: WorkerType) {
    if (type !== row.type) change({ type, wage: String(DEFAULT_WAGES[type]) });
  }

  return (
    <View style={styles.card}>
      <OptionPicker
        options={WORKER_TYPES.map((key) => ({ key, label: t(`labour.cat.${key}`) }))}
        selected={row.type}
        onSelect={chooseType}
      />
      <View style={styles.cells}>
        <View style={[styles.cell, { minWidth: 74 * fontScale }]}>
          <NumberInput
            label={t('labour.count')}
            value={row.count}
            onChangeText={(count) => change({ count })}
          />
        </View>
        <View style={[styles.cell, { minWidth: 90 * fontScale }]}>
          <NumberInput
            label={t('labour.dailyWage')}
            value={row.wage}
            onChangeText={(wage) => change({ wage })}
          />
        </View>
        <View style={styles.outcome}>
          <View style={styles.amount}>
            <Txt style={styles.costLabel}>₹/{t('labour.day')}</Txt>
            <Txt style={styles.cost}>{fmt(num(row.count) * num(row.wage), 0)}</Txt>
          </View>
          {onRemove && (
            <IconButton
              icon="close"
              label={`Remove ${t(`labour.cat.${row.type}`)}`}
              onPress={() => onRemove(row.id)}
              style={styles.remove}
            />
          )}
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    borderColor: colors.borderStrong,
    borderRadius: radius.lg,
    borderWidth: 1,
    overflow: 'hidden',
    padding: spacing.lg,
  },
  cells: { alignItems: 'flex-end', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  cell: { flex: 4 },
  // Takes a line of its own where a phone is too narrow for a large amount.
  outcome: { alignItems: 'flex-end', flexDirection: 'row', flexGrow: 1 },
  amount: { flexGrow: 1 },
  costLabel: { ...font('medium', 'sm'), marginBottom: spacing.xs },
  cost: { ...font('semibold', 'lg'), lineHeight: 48 },
  remove: { height: 48 },
});
