/*
 * Draws one quality check as a card, with its stage, date, place, score, lines and note.
 * `lineState` reduces each line to a state, and that state drives both the totals at the top and
 * the look of the line below. Photos open through their link when tapped. The card holds no state
 * of its own and changes nothing in the check.
 */
import { Image } from 'expo-image';
import { Pressable, StyleSheet, View } from 'react-native';
import { prettyDate } from '#/i18n/days';
import { formatQty } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { openLink } from '#/platform/links';
import {
  Card,
  Icon,
  IconLine,
  Inline,
  Stack,
  StatusBadge,
  type StatusTable,
  type Tone,
  Txt,
  tones,
} from '#/ui/kit';
import { colors, radius, spacing } from '#/ui/theme';
import { lineState, type SnapshotLine, type SyncedCheck, snapshotPhotoUrl } from './snapshots';

const STAGES: StatusTable = {
  before: ['Before — kaam se pehle', 'secondary'],
  during: ['During — kaam ke dauran', 'primary'],
  after: ['After — kaam ke baad', 'success'],
};

/**
 * Keyed by the results of `lineState`, so a new state needs an entry here before a line can show
 * it. `spoken` is what a screen reader says in place of the icon.
 */
const MARKS = {
  ticked: { icon: 'check', tone: 'success', spoken: 'Done' },
  na: { icon: 'remove', tone: 'warning', spoken: 'Not applicable' },
  issue: { icon: 'close', tone: 'error', spoken: 'Issue' },
  unanswered: { icon: 'radio_button_unchecked', tone: 'neutral', spoken: 'Not checked' },
} as const;

/** The style of a card that is marked along its edge. */
export const edged = (tone: Tone) => ({
  borderStartColor: tones[tone].strong,
  borderStartWidth: 4,
  paddingStart: spacing.lg - 4,
});

/** One quality check as it was sent: its lines, remarks and photos. */
export function CheckCard({ check, highlight }: { check: SyncedCheck; highlight: boolean }) {
  const states = check.lines.map(lineState);
  // A line that doesn't apply counts as done, while an issue or an unanswered line doesn't. Of 10
  // lines with 6 ticked, 2 not applicable, 1 issue and 1 unanswered, the card shows "8/10 points"
  // and "1 issue".
  const done = states.filter((state) => state === 'ticked' || state === 'na').length;
  const issues = states.filter((state) => state === 'issue').length;
  return (
    <Card style={highlight && edged('primary')}>
      <Inline between wrap>
        <StatusBadge status={check.stage} table={STAGES} />
        <Txt kind="muted">{prettyDate(check.check_date)}</Txt>
      </Inline>
      <Txt kind="muted">
        {joined(
          check.segment_name,
          check.floor_name,
          check.coverage,
          check.qty > 0 && formatQty(check.qty, check.unit),
        )}
      </Txt>
      <Inline gap="lg">
        <IconLine icon="check_circle" tone="success" text={`${done}/${states.length} points`} />
        {issues > 0 && <IconLine icon="warning" tone="warning" text={`${issues} issue`} />}
      </Inline>
      <Stack gap="xs">
        {check.lines.map((line) => (
          <Line key={line.id} line={line} />
        ))}
      </Stack>
      {check.note ? <IconLine icon="sticky_note_2" tone="neutral" text={check.note} /> : null}
    </Card>
  );
}

/**
 * The icon carries the state, so its wrapper is made accessible as an image with a spoken label.
 * An issue also tints the whole line and colours its remark.
 */
function Line({ line }: { line: SnapshotLine }) {
  const state = lineState(line);
  const { icon, tone, spoken } = MARKS[state];
  // A photo for which no URL can be made is left out, so the numbers in the "Photo 1", "Photo 2"
  // labels run without gaps. One without a link of its own opens the displayed image instead.
  const photos = line.photos.flatMap((photo) => {
    const url = snapshotPhotoUrl(photo);
    return url ? [{ url, link: photo.link || url }] : [];
  });
  return (
    <Inline style={[styles.line, state === 'issue' && { backgroundColor: tones.error.wash }]}>
      <View accessible role="img" aria-label={spoken}>
        <Icon name={icon} size={20} color={tones[tone].strong} />
      </View>
      <Stack grow gap="xs">
        <Txt kind="small">{line.text}</Txt>
        {line.remark ? (
          <Txt kind="muted" tone={state === 'issue' ? 'error' : undefined}>
            {line.remark}
          </Txt>
        ) : null}
        {photos.length > 0 && (
          <Inline wrap>
            {photos.map(({ url, link }, place) => (
              <Pressable
                key={url}
                role="link"
                aria-label={`Photo ${place + 1}`}
                onPress={() => openLink(link)}
              >
                <Image source={url} alt="" style={styles.thumbnail} />
              </Pressable>
            ))}
          </Inline>
        )}
      </Stack>
    </Inline>
  );
}

/**
 * The negative margin cancels the horizontal padding of a line. Its text thus stays aligned with
 * the rest of the card, while the tint of an issue reaches a little beyond it on both sides.
 * Changing one of the two values without the other would shift the text.
 */
const styles = StyleSheet.create({
  line: {
    alignItems: 'flex-start',
    borderRadius: radius.sm,
    marginHorizontal: -spacing.sm,
    paddingHorizontal: spacing.sm,
    paddingVertical: 6,
  },
  thumbnail: { backgroundColor: colors.sunken, borderRadius: radius.sm, height: 56, width: 56 },
});
