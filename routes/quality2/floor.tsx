/*
 * Lists the work activities of one floor, grouped by the stages of the project plan, and leads to
 * each activity's segment page. `usePlace` supplies the document, the floor and the `change`
 * function; deletions and imports from the plan both pass through that function. The plan serves
 * twice: for grouping the activities and for the import control under the list. Photos chosen in a
 * row open a gallery that is shared by the whole page.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { ActivityRow } from '#/qualitydocs/floor/ActivityRow';
import { type Activity, groupByStage } from '#/qualitydocs/floor/fromPlan';
import { PlanImport } from '#/qualitydocs/floor/PlanImport';
import { usePlan } from '#/qualitydocs/floor/usePlan';
import { ImageGalleryModal } from '#/qualitydocs/gallery/ImageGalleryModal';
import type { Photo } from '#/qualitydocs/model/document';
import { deriveStatus } from '#/qualitydocs/model/progress';
import { addSegments } from '#/qualitydocs/model/tree';
import { DocumentPage } from '#/qualitydocs/page/DocumentPage';
import { usePlace } from '#/qualitydocs/page/usePlace';
import { askToDelete } from '#/qualitydocs/tree/askToDelete';
import { Card, EmptyState, Inline, PrimaryButton, Rows, Txt } from '#/ui/kit';

export default function QualityV2Floor() {
  const place = usePlace();
  // `toFloor` holds the route parameters that lead to this floor. The links to a segment extend it
  // with `segid`, and the import takes its `spid` to find the sub-project again in the document
  // being changed.
  const { doc, floor, change, toFloor } = place;
  // Called before the document is known to be there, since hooks may not be placed behind the
  // `floor &&` test below.
  const plan = usePlan(doc);
  // The list also decides whether the gallery is visible: an empty list means closed. Closing it
  // therefore resets the list, and a row without photos would not open it.
  const [photos, setPhotos] = useState<Photo[]>([]);
  // The hint about importing is added to the empty-state text just for documents linked to a
  // project, as the import draws on that project's plan.
  const orImport = doc?.linkedProjectId ? ' — ya WBS se import kijiye' : '';

  return (
    <DocumentPage open={place} title={floor?.name ?? 'Floor'}>
      {floor && (
        <>
          <Txt kind="heading">Work stages & activities</Txt>
          <Txt kind="muted">
            Kaam ke stages aur unki activities (excavation, footing, brickwork, slab, plumbing…).
            Sequence me chalte hain; har activity ko Before → During → After check kijiye.
          </Txt>
          {floor.segments.length === 0 ? (
            <EmptyState
              icon="📋"
              text={`Abhi koi work activity nahi. Neeche se add kijiye${orImport}.`}
            />
          ) : (
            groupByStage(floor.segments, plan).map(({ name, activities }) => (
              <Card key={name}>
                {name !== null && <StageHead name={name} activities={activities} />}
                <Rows>
                  {activities.map(({ segment, waits }) => (
                    <ActivityRow
                      key={segment.id}
                      segment={segment}
                      waits={waits}
                      to={{
                        pathname: '/quality2/segment',
                        params: { ...toFloor, segid: segment.id },
                      }}
                      onPhotos={setPhotos}
                      onDelete={() => askToDelete('segments', segment.id, change)}
                    />
                  ))}
                </Rows>
              </Card>
            ))
          )}
          <PrimaryButton
            label="＋ Add work activity"
            onPress={() => router.push({ pathname: '/quality2/addsegment', params: toFloor })}
          />
          <PlanImport
            plan={plan}
            floor={floor}
            add={(made) => change((doc) => addSegments(doc, toFloor.spid, floor.id, made))}
          />
          <ImageGalleryModal
            title="Activity photos"
            visible={photos.length > 0}
            photos={photos}
            onClose={() => setPhotos([])}
          />
        </>
      )}
    </DocumentPage>
  );
}

/**
 * Drawn for groups that have a name. Activities that `groupByStage` returns under a null name get
 * a card without this head.
 */
function StageHead({ name, activities }: { name: string; activities: Activity[] }) {
  // Completion is derived from the segment each time instead of being read from a stored flag. The
  // count covers this group alone: with 5 activities of which 2 are completed the head reads "2/5
  // done", whatever the other groups of the floor hold.
  const done = activities.filter(({ segment }) => deriveStatus(segment) === 'completed');
  return (
    <Inline>
      <Txt kind="strong" grow numberOfLines={1}>{`🧱 ${name}`}</Txt>
      <Txt kind="muted">{`${done.length}/${activities.length} done`}</Txt>
    </Inline>
  );
}
