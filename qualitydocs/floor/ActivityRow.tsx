/*
 * Draws one activity of a floor as a row that links to `to`. Status, percentage, quantities and
 * issue count are worked out from the segment at each render, so the row keeps no state that could
 * fall behind it. Photos and deletion go back to the parent through callbacks; the row itself
 * opens and removes nothing.
 */
import type { Href } from 'expo-router';
import { formatQty } from '#/i18n/numbers';
import type { Photo } from '#/qualitydocs/model/document';
import { segmentPhotos } from '#/qualitydocs/model/photos';
import { segmentProgress } from '#/qualitydocs/model/progress';
import { OpenBadge, StatusPill } from '#/qualitydocs/tree/status';
import { Bar, IconButton, Inline, Row, Stack, TextButton, Txt } from '#/ui/kit';
import type { Activity } from './fromPlan';

export function ActivityRow(
  props: Activity & { to: Href; onPhotos: (photos: Photo[]) => void; onDelete: () => void },
) {
  // `waits` has to be handed in: it depends on the activity before this one, which the row never
  // sees.
  const { segment, waits, to, onPhotos, onDelete } = props;
  // With a `totalQty` of 0 there is nothing to take a share of, so the percentage, the bar and the
  // quantity line all stay away, and the pill stands alone.
  const { status, pct, qtyDone, totalQty, visits, openIssueCount } = segmentProgress(segment);
  const photos = segmentPhotos(segment);
  return (
    <Row
      icon={segment.icon}
      title={segment.name}
      oneLine
      meta={segment.checklistTitle}
      to={to}
      arrow={false}
      end={
        <Stack gap="xs">
          {photos.length > 0 && (
            <TextButton label={`🖼 ${photos.length}`} onPress={() => onPhotos(photos)} />
          )}
          <IconButton icon="delete" label={`Delete ${segment.name}`} onPress={onDelete} />
        </Stack>
      }
    >
      <Stack gap="xs" style={{ marginTop: 4 }}>
        <Inline wrap gap="xs">
          <StatusPill status={status} suffix={totalQty > 0 ? `${pct}%` : undefined} />
          <OpenBadge count={openIssueCount} />
          {waits && <Txt kind="muted">⟢ pichli activity pending</Txt>}
        </Inline>
        {totalQty > 0 && (
          <>
            <Bar value={pct} tone={status === 'completed' ? 'success' : 'warning'} />
            <Txt kind="muted">{`${formatQty(qtyDone)}/${formatQty(totalQty, segment.qtyUnit)} · ${visits} visits`}</Txt>
          </>
        )}
      </Stack>
    </Row>
  );
}
