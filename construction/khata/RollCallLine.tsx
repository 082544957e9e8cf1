/*
 * Shows one labourer in the roll call, with three mark buttons and a field for overtime hours.
 * `typed` holds the field's text and `sending` the change under way; both are laid over `saved`,
 * the last record known. A save sets `sending`, writes, reloads the marks and then clears what is
 * still its own, so the line changes at once and returns to the record when a write fails.
 */
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { formatRate, num } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/errors/humanError';
import { useLastChance } from '#/shell/storage/useLastChance';
import { Inline, Input, Stack, Txt, tones } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, inks, radius, spacing, TARGET } from '#/ui/theme';
import { type KhataDay, type KhataWorker, markKhataAttendance, reloadMarks } from './khata';

/**
 * `as const` keeps each tone a literal, which lets it index `tones` below.
 */
const MARKS = [
  { status: 'present', sign: 'P', tone: 'success' },
  { status: 'half', sign: '½', tone: 'success' },
  { status: 'absent', sign: 'A', tone: 'error' },
] as const;

/**
 * One labourer's day. No tap waits for the network. A write carries what was changed here and no answer has
 * confirmed yet, and leaves the rest to the owner's other phone.
 */
export function RollCallLine(props: { worker: KhataWorker; day: string; saved?: KhataDay }) {
  const { worker, day, saved } = props;
  // Null means the field is untouched and shows the saved hours; an empty string is a field the
  // user has cleared.
  const [typed, setTyped] = useState<string | null>(null);
  const [sending, setSending] = useState<{ status?: string; otHours?: number } | null>(null);
  // Hours sent for a day without a mark light up P at once, because markKhataAttendance stores
  // such a day as present.
  const marked = sending?.status ?? saved?.status ?? (sending ? 'present' : undefined);
  const hours = sending?.otHours ?? saved?.ot_hours ?? 0;
  // `hours` includes what is already under way, so leaving the field after a tap that carried the
  // typed hours doesn't send them twice.
  const isNew = typed !== null && num(typed) !== hours;

  async function save(failed: string, status?: string) {
    // Takes over what an earlier save has not had confirmed: after a tap on half, typing 2 sends
    // half and 2 together. If the first write failed, the second still brings both.
    const mark = {
      status: status ?? sending?.status,
      otHours: isNew ? num(typed) : sending?.otHours,
    };
    setSending(mark);
    try {
      await markKhataAttendance({ workerId: worker.id, date: day, ...mark });
      // Awaited before `sending` is cleared, or the old mark would show again for a moment.
      await reloadMarks(day);
      // Text typed while the save was running differs from what was sent and must stay.
      setTyped((now) => (now === typed ? null : now));
    } catch (error) {
      // The write may have arrived although its answer was lost, so the record is fetched again,
      // without holding up the alert.
      void reloadMarks(day);
      Alert.alert(failed, humanError(error));
    }
    // Each save makes a new object, so comparing by identity keeps an earlier save that ends late
    // from wiping a later one.
    setSending((latest) => (latest === mark ? null : latest));
  }

  // Hours mark a labourer present. A field that is only touched doesn't: it would cost a day's wage.
  const endTyping = () => {
    if (isNew) void save('Could not save OT');
  };
  useLastChance(endTyping);

  return (
    <Inline gap="xs">
      <Stack grow style={{ gap: 0 }}>
        <Txt>{worker.name}</Txt>
        <Txt kind="muted">{joined(worker.trade, `${formatRate(worker.day_rate)}/din`)}</Txt>
      </Stack>
      {MARKS.map(({ status, sign, tone }) => (
        <Pressable
          key={status}
          role="button"
          aria-label={`${worker.name}: ${status}`}
          {...markChosen(status === marked)}
          onPress={() => save('Could not mark', status)}
          style={[
            styles.mark,
            status === marked && { backgroundColor: tones[tone].strong, borderWidth: 0 },
          ]}
        >
          <Txt kind="strong" style={status === marked && { color: colors.surface }}>
            {sign}
          </Txt>
        </Pressable>
      ))}
      <Input
        aria-label={`${worker.name}: OT hr`}
        placeholder="OT hr"
        inputMode="decimal"
        enterKeyHint="done"
        selectTextOnFocus
        value={typed ?? String(saved?.ot_hours || '')}
        onChange={setTyped}
        onBlur={endTyping}
        style={styles.hours}
      />
    </Inline>
  );
}

const styles = StyleSheet.create({
  mark: {
    alignItems: 'center',
    borderColor: inks.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    justifyContent: 'center',
    minHeight: TARGET,
    minWidth: TARGET,
  },
  hours: {
    minHeight: TARGET,
    paddingHorizontal: spacing.xs,
    paddingVertical: 0,
    textAlign: 'center',
    width: 58,
  },
});
