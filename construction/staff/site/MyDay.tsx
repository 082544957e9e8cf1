/*
 * Shows the user's shift of today and offers the two steps of it. Check-in is open until there is
 * a shift, check-out only between the two times. An overnight shift that is still open allows
 * both, so a new day can begin without closing the old one. No shift yet shows as dashes.
 */
import { type Shift, shiftNote } from '#/construction/staff/attendance';
import { prettyTime } from '#/i18n/days';
import { Buttons, Card, CardTitle, GhostButton, PrimaryButton, Txt, useToday } from '#/ui/kit';
import type { SiteActions } from './useSiteActions';

export const clockText = (moment: string | null | undefined) => prettyTime(moment) || '—';

export function MyDay({ shift, actions }: { shift?: Shift | null; actions: SiteActions }) {
  const { arrive, leave, busy } = actions;
  const today = useToday();
  // Empty for an ordinary shift of today, which hides the line. On 10 May, a night shift begun the
  // day before reads "Shift of 9 May 2026".
  const note = shift ? shiftNote(shift, today) : '';
  return (
    <Card>
      <CardTitle>My attendance today</CardTitle>
      <Txt kind="strong">{`In: ${clockText(shift?.in_at)}   ·   Out: ${clockText(shift?.out_at)}`}</Txt>
      {note ? <Txt kind="small">{note}</Txt> : null}
      <Buttons>
        <PrimaryButton
          label="Check in"
          icon="login"
          tone="success"
          action={arrive}
          disabled={busy || (!!shift?.in_at && !shift.overnight)}
        />
        <GhostButton
          label="Check out"
          icon="logout"
          tone="error"
          action={leave}
          disabled={busy || !shift?.in_at || !!shift.out_at}
        />
      </Buttons>
      <Txt kind="muted">
        Check-in/out captures your GPS + a live photo. Supervisor/engineer ko aaj ka DPR submit
        karne ke baad hi checkout milega.
      </Txt>
    </Card>
  );
}
