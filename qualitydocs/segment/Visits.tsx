/*
 * Shows the visits of a segment as a fold with a count and the latest date in its head, and a
 * sortable list inside. A row opens its visit, while the chip on it opens that visit's photos in a
 * gallery shared by all rows.
 */
import { useState } from 'react';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { ImageGalleryModal } from '#/qualitydocs/gallery/ImageGalleryModal';
import { visitsByDate } from '#/qualitydocs/model/checks';
import type { Photo, Segment } from '#/qualitydocs/model/document';
import { checkPhotos } from '#/qualitydocs/model/photos';
import { Chip, Fold, Inline, Row, Rows, Txt } from '#/ui/kit';
import { visitQuantity } from './labels';

/** An activity's visits, folded to one line until they are wanted. */
export function Visits({ segment, onOpen }: { segment: Segment; onOpen: (id: string) => void }) {
  const [expanded, setExpanded] = useState(false);
  const [newestFirst, setNewestFirst] = useState(true);
  // The photos on show, or null while the gallery is closed.
  const [gallery, setGallery] = useState<Photo[] | null>(null);
  const visits = visitsByDate(segment, newestFirst);
  // Taken apart from the list, whose first entry is the oldest once the order is turned around.
  const [latest] = visitsByDate(segment, true);
  // Stands after the hooks, which must run in the same order at each render. Without visits there
  // is nothing to fold.
  if (!latest) return null;

  const head = (
    <Inline between wrap>
      <Txt kind="strong">{`${visits.length} daily check${visits.length > 1 ? 's' : ''}`}</Txt>
      {!expanded && <Txt kind="muted">{`latest: ${prettyDate(latest.date)}`}</Txt>}
    </Inline>
  );
  return (
    <Fold head={head} open={expanded} onToggle={setExpanded}>
      <Inline>
        <Chip
          label={`↕ Date: ${newestFirst ? 'Newest first' : 'Oldest first'}`}
          onPress={() => setNewestFirst(!newestFirst)}
        />
      </Inline>
      <Rows>
        {visits.map((visit) => {
          // A visit with photos shows their number in place of the arrow.
          const photos = checkPhotos(visit);
          const hasPhotos = photos.length > 0;
          return (
            <Row
              key={visit.id}
              title={joined(`📅 ${prettyDate(visit.date)}`, visit.coverage)}
              meta={visitQuantity(segment, visit)}
              arrow={!hasPhotos}
              end={
                hasPhotos && (
                  <Chip label={`🖼 ${photos.length}`} onPress={() => setGallery(photos)} />
                )
              }
              onPress={() => onOpen(visit.id)}
            />
          );
        })}
      </Rows>
      <ImageGalleryModal
        visible={!!gallery}
        photos={gallery ?? []}
        title="Visit photos"
        onClose={() => setGallery(null)}
      />
    </Fold>
  );
}
