/*
 * Draws the progress card of a project from a dashboard the caller has already loaded. The
 * percentage and its bar show to whoever gets the card, while amounts are kept to the roles
 * builder and client, and others read plain words in their place.
 */
import type { ClientDashboard } from '#/construction/bills/dashboard';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { Bar, Card, IconLine, Inline, Notice, Stack, type Tone, Txt } from '#/ui/kit';

/** How far the project is and, for those who see money, what that is worth. */
export function ProgressCard({ dashboard }: { dashboard: ClientDashboard }) {
  const { has, money } = useProject();
  // Each amount on the card hangs on this flag, so a new money line needs it too. Without it the
  // notice of today's work still appears when earned_today is above 0, but names no sum.
  const seesMoney = has('builder', 'client');
  // An advance_remaining of exactly 0 already gets the warning tone, just like a negative one.
  // When predicted_next_due is null there is no date to format, and the forecast is left out.
  const {
    progress_pct,
    earned_value,
    total_cost,
    advance_remaining,
    earned_today,
    predicted_next_due,
  } = dashboard;
  return (
    <Card>
      <Inline between gap="md">
        <Txt kind="title" style={{ flexShrink: 0 }}>
          {progress_pct}%
        </Txt>
        <Txt kind="muted">
          {seesMoney ? `${money(earned_value)} of ${money(total_cost)} built` : 'kaam pura hua'}
        </Txt>
      </Inline>
      <Bar value={progress_pct} />
      {seesMoney && (
        <Inline between wrap gap="xs">
          <Stat label="Paid" value={money(dashboard.paid_total)} tone="success" />
          <Stat
            label="Advance left"
            value={money(advance_remaining)}
            tone={advance_remaining <= 0 ? 'warning' : undefined}
          />
          <Stat label="Due now" value={money(dashboard.due_total)} tone="warning" />
        </Inline>
      )}
      {earned_today > 0 && (
        <Notice
          tone="success"
          icon="trending_up"
          text={seesMoney ? `Aaj ${money(earned_today)} ka kaam hua` : 'Aaj ka kaam record hua ✓'}
        />
      )}
      {seesMoney && predicted_next_due !== null && (
        <IconLine
          icon="event"
          text={`At the current pace, the next payment is likely around ${prettyDate(predicted_next_due)}.`}
        />
      )}
    </Card>
  );
}

function Stat({ label, value, tone }: { label: string; value: string; tone?: Tone }) {
  return (
    <Stack gap="xs">
      <Txt kind="muted">{label}</Txt>
      <Txt kind="strong" tone={tone}>
        {value}
      </Txt>
    </Stack>
  );
}
