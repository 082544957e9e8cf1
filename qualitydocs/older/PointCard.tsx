/*
 * Shows one checklist point as a card with answer buttons and a field for remarks. It keeps no
 * state: the present answer comes in with `response`, and each tap or keystroke goes out through
 * `onChange` as a patch of just the changed field, which the owner has to merge with the rest.
 */
import { Pressable, StyleSheet } from 'react-native';
import { Card, Inline, Input, Txt, tones } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, radius, spacing, TARGET } from '#/ui/theme';
import { UNANSWERED, type UnitResponse, type WorkItem } from './model';

/**
 * `key` is the value that gets stored, while `label` and `color` are for display.
 */
const ANSWERS = [
  { key: 'yes', label: 'YES', color: tones.success.strong },
  { key: 'na', label: 'N/A', color: tones.warning.strong },
  { key: 'ns', label: 'N/S', color: tones.error.strong },
] as const;

/** One point of a unit. A tap on its present answer takes that back. */
export function PointCard(props: {
  item: WorkItem;
  number: number;
  response: UnitResponse | undefined;
  onChange: (itemId: string, patch: Partial<UnitResponse>) => void;
}) {
  const { item, number, response, onChange } = props;
  // A point without a record reads as no status and an empty remark, so the input has a string
  // value from the start.
  const { status, remark } = response ?? UNANSWERED;
  return (
    <Card style={[styles.card, status === 'yes' && styles.good, status === 'ns' && styles.bad]}>
      <Txt>{`${number}. ${item.text}`}</Txt>
      <Inline gap="sm">
        {ANSWERS.map(({ key, label, color }) => {
          // With 'yes' stored, a tap on YES sends null and a tap on N/S sends 'ns', so at most one
          // answer is chosen.
          const chosen = key === status;
          return (
            <Pressable
              key={key}
              role="button"
              aria-label={`${label}, point ${number}`}
              {...markChosen(chosen)}
              onPress={() => onChange(item.id, { status: chosen ? null : key })}
              style={[styles.answer, { borderColor: color }, chosen && { backgroundColor: color }]}
            >
              <Txt kind="strong" style={{ color: chosen ? colors.surface : color }}>
                {label}
              </Txt>
            </Pressable>
          );
        })}
      </Inline>
      <Input
        grows
        aria-label={`Remarks on point ${number}`}
        placeholder="Remarks…"
        value={remark}
        onChange={(remark) => onChange(item.id, { remark })}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm, paddingVertical: spacing.md },
  good: { backgroundColor: tones.success.wash },
  bad: { backgroundColor: tones.error.wash },
  answer: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderRadius: radius.md,
    borderWidth: 1,
    flex: 1,
    justifyContent: 'center',
    minHeight: TARGET,
  },
});
