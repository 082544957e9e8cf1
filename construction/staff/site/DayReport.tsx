/*
 * Lists the day's attendance, one row per entry, with times, place, DPR state and links to the
 * photos. The manager flag changes the wording and adds the total of staff time; the rows look the
 * same for both kinds of reader. Photo links are made only when pressed, through
 * attendancePhotoUrl.
 */
import { type AttendanceRow, durationText } from '#/construction/staff/attendance';
import { attendancePhotoUrl, isCloudPhoto } from '#/construction/staff/photos';
import { sum } from '#/i18n/numbers';
import { titleCased } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { openInBrowser } from '#/platform/links';
import { useAction } from '#/shell/data/useAction';
import { Badge, Card, IconLine, Inline, Row, Rows, SectionTitle, TextButton, Txt } from '#/ui/kit';
import { clockText } from './MyDay';

export function DayReport({ rows, manager }: { rows: AttendanceRow[]; manager: boolean }) {
  // An entry without minutes counts as 0, so 125, null and 60 give 185, shown as "3h 5m".
  const total = sum(rows, ({ minutes }) => minutes ?? 0);
  return (
    <>
      <SectionTitle title={manager ? 'Staff day report' : 'Meri attendance'} />
      <Card>
        {rows.length === 0 ? (
          <Txt tone="neutral">
            {manager ? 'No one has marked attendance today.' : 'Aaj aapki koi entry nahi.'}
          </Txt>
        ) : (
          <Rows>
            {rows.map((row) => (
              <Person key={row.id} row={row} />
            ))}
            {manager && (
              <Txt kind="muted">
                Total staff time today: {durationText(total)} · inside/outside server GPS se verify
                hota hai.
              </Txt>
            )}
          </Rows>
        )}
      </Card>
    </>
  );
}

/**
 * Minutes without a check-out are a running figure and are marked "abhi tak". The site badge needs
 * a check-in, since there is no place to judge before it. The DPR line is for supervisors and
 * engineers only.
 */
function Person({ row }: { row: AttendanceRow }) {
  const { user_name, role, in_at, out_at, minutes, in_inside, dpr_done } = row;

  return (
    <Row
      title={titleCased(`${user_name || 'Staff'} · ${role}`)}
      meta={[
        `In ${clockText(in_at)}`,
        `Out ${clockText(out_at)}`,
        minutes !== null && `${durationText(minutes)}${out_at ? '' : ' (abhi tak)'}`,
      ]}
      end={
        in_at && (
          <Badge
            label={in_inside ? 'On site' : 'Off site'}
            tone={in_inside ? 'success' : 'error'}
          />
        )
      }
    >
      {(role === 'supervisor' || role === 'engineer') && (
        <IconLine
          icon="description"
          tone={dpr_done ? 'success' : 'error'}
          text={dpr_done ? 'DPR done' : 'DPR baaki'}
        />
      )}
      <Inline wrap gap="xs">
        <PhotoLink label="In photo" photo={row.in_photo} />
        <PhotoLink label="Out photo" photo={row.out_photo} />
      </Inline>
    </Row>
  );
}

/**
 * The hook must run on every render, so the test for a stored photo comes last. A photo that
 * stayed on the phone, or none at all, gets no button.
 */
function PhotoLink({ label, photo }: { label: string; photo: string | null }) {
  const open = useAction(
    async () => {
      // Asked for at the press because a signed link lasts only an hour. Null means that the
      // backend answered without a link, and shows the alert; an unreachable backend throws
      // instead and ends in the action's failed message.
      const link = await attendancePhotoUrl(photo);
      if (link) await openInBrowser(link);
      else
        Alert.alert(
          'Photo nahi mili',
          'Ye photo purane app version se sirf phone me save hui thi.',
        );
    },
    { failed: 'Photo nahi mili', reloads: false },
  );
  return isCloudPhoto(photo) && <TextButton label={label} icon="photo_camera" action={open} />;
}
