/*
 * Turns progress into what the tree shows: a label and colours for the status of an activity, a
 * badge for open issues and a bar for a group of activities. The tone chosen for a status sets its
 * pill and its colours alike.
 */
import { View } from 'react-native';
import { type QualityRollup, type SegmentStatus, statusLabel } from '#/qualitydocs/model/progress';
import { Badge, Bar, type Tone, tones } from '#/ui/kit';

/**
 * The type demands a tone for each status, so a new one doesn't compile until it has its own.
 */
const TONES: Record<SegmentStatus, Tone> = {
  completed: 'success',
  in_progress: 'warning',
  before_approved: 'primary',
  not_started: 'neutral',
};

export function statusMeta(status: SegmentStatus) {
  const tone = TONES[status];
  return { label: statusLabel(status), tone, color: tones[tone].strong, bg: tones[tone].wash };
}

export function StatusPill({ status, suffix }: { status: SegmentStatus; suffix?: string }) {
  const { label, tone } = statusMeta(status);
  return <Badge label={suffix ? `${label} · ${suffix}` : label} tone={tone} />;
}

/**
 * Zero and a missing count both draw nothing.
 */
export const OpenBadge = ({ count }: { count?: number }) =>
  count ? (
    <View>
      <Badge label={`● ${count} open`} tone="error" />
    </View>
  ) : null;

/** The completed share of the activities, then the share in progress. */
export const RollupBar = ({ rollup }: { rollup: QualityRollup }) =>
  rollup.segments > 0 ? (
    <Bar
      label="Activities begun or complete"
      of={rollup.segments}
      parts={[
        { value: rollup.completed, tone: 'success' },
        { value: rollup.inProgress, tone: 'warning' },
      ]}
    />
  ) : null;
