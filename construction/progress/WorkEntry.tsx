/*
 * Draws the card of one logged piece of work and opens its detail screen on a tap. The entry
 * supplies title, quality and earnings; the day it belongs to supplies the checks and the plan,
 * from which segmentOf and describeEntry work out photos, place and progress. The highlight style
 * and openWork are shared with the list of open issues in WorkSection.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useProject } from '#/construction/useProject';
import { ImageGalleryModal } from '#/qualitydocs/gallery/ImageGalleryModal';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Card,
  Chip,
  Icon,
  IconButton,
  IconLine,
  Inline,
  Stack,
  StatusBadge,
  type StatusTable,
  Txt,
  tones,
} from '#/ui/kit';
import { describeEntry, segmentOf, type WorkDay } from './workDay';
import { deleteWorkLog, type WorkLogEntry } from './workLog';

/**
 * An entry with status 'issues' comes to this table only when its open_issues is 0; with 3 open,
 * the card shows a "⚠ 3" badge instead.
 */
const QUALITY: StatusTable = { ok: ['Quality OK', 'success'], issues: 'error', pending: 'neutral' };

/** The look of what a notification led to. */
export const highlight = { backgroundColor: tones.warning.wash };

/**
 * Route parameters travel as text, so a missing log or segment goes as an empty string. The log
 * can be the id of a work entry or, for an open issue that has no entry, that of its quality
 * check.
 */
export const openWork = (
  id: string,
  log: string | null,
  work: { title: string; segment_ref: string | null },
) =>
  router.push({
    pathname: '/project/[id]/work',
    params: { id, log: log ?? '', seg: work.segment_ref ?? '', title: work.title },
  });

export function WorkEntry(props: {
  entry: WorkLogEntry;
  day: WorkDay;
  canEdit: boolean;
  highlighted: boolean;
}) {
  const { entry, day } = props;
  const { id, has, money } = useProject();
  // The modal is mounted only while this is true. Its photos belong to the segment, so two entries
  // on one segment offer the same pictures.
  const [gallery, setGallery] = useState(false);
  // Offered only to editors and only on entries whose source is 'manual'; one that came from a
  // quality check has no delete button.
  const remove = useAction(() => deleteWorkLog(entry.id), {
    confirm: { title: 'Delete work entry?', message: entry.title, label: 'Delete', danger: true },
    failed: 'Could not delete',
  });
  const segment = segmentOf(day.checks, entry.segment_ref);
  // The segment's floor heads the position, as in "GF › Frame › Columns". Progress is empty when
  // the plan node has no total to measure against, and its line is then left out.
  const { position, progress, facts } = describeEntry(entry, day.plan, segment.floor);
  // Earned and held amounts are tested separately, so a card can show both, one or neither.
  const seesMoney = has('builder', 'client');

  return (
    <>
      <Card style={props.highlighted && highlight} onPress={() => openWork(id, entry.id, entry)}>
        <Stack gap="xs">
          {position ? (
            <Txt kind="muted" numberOfLines={1}>
              {position}
            </Txt>
          ) : null}
          <Inline>
            <Txt kind="strong" grow>
              {entry.title}
            </Txt>
            {entry.quality_status === 'issues' && entry.open_issues > 0 ? (
              <Badge label={`⚠ ${entry.open_issues}`} tone="error" />
            ) : (
              <StatusBadge status={entry.quality_status} table={QUALITY} />
            )}
          </Inline>
          {progress ? <Txt kind="small">{progress}</Txt> : null}
          <Txt kind="muted">{facts}</Txt>
          {seesMoney && entry.earned > 0 && (
            <Txt kind="strong" tone="success">
              = {money(entry.earned)}
            </Txt>
          )}
          {seesMoney && entry.earned_held > 0 && (
            <IconLine
              icon="schedule"
              tone="warning"
              text={`${money(entry.earned_held)} hold pe — issues resolve hone par release hoga`}
            />
          )}
          <Inline>
            {segment.photos.length > 0 && (
              <Chip label={`📷 ${segment.photos.length}`} onPress={() => setGallery(true)} />
            )}
            <Inline grow gap="xs">
              <Txt kind="label" tone="primary">
                Proof & issues dekhe
              </Txt>
              <Icon name="chevron_right" size={18} color={tones.primary.strong} />
            </Inline>
            {props.canEdit && entry.source === 'manual' && (
              <IconButton
                icon="delete"
                label={`Delete ${entry.title}`}
                action={remove}
                style={{ marginVertical: -10 }}
              />
            )}
          </Inline>
        </Stack>
      </Card>
      {gallery && (
        <ImageGalleryModal
          visible
          photos={segment.photos}
          title={segment.name ?? 'Photos'}
          onClose={() => setGallery(false)}
        />
      )}
    </>
  );
}
