/*
 * Shows quality checks with their photos, and the issues raised on the same work. The address says
 * what to show and may give the title; the loaded checks supply the photos for the gallery and a
 * title if the address has none. The header's photo chip and the gallery share one piece of state.
 */
import { Stack, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { CheckCard } from '#/construction/progress/CheckCard';
import { workIssuesOf } from '#/construction/progress/issues';
import { galleryPhotos, qualityChecksOf } from '#/construction/progress/snapshots';
import { RaiseIssue, WorkIssues } from '#/construction/progress/WorkIssues';
import { useProject } from '#/construction/useProject';
import { ImageGalleryModal } from '#/qualitydocs/gallery/ImageGalleryModal';
import { useData } from '#/shell/data/queries';
import { HeaderRight } from '#/shell/navigation/header';
import { Chip, EmptyState, Inline, Screen, SectionTitle } from '#/ui/kit';

/** The proof and the issues of a quality segment (`seg`) or of a work entry (`log`). */
export default function WorkDetailScreen() {
  const params = useLocalSearchParams<{ log?: string; seg?: string; title?: string }>();
  // An empty parameter becomes undefined, like a missing one. This matters to the filter on issues
  // below: undefined never equals null, so an issue without a segment isn't matched by a missing
  // `seg`.
  const log = params.log || undefined;
  const seg = params.seg || undefined;
  const { id, role } = useProject();
  // For the checks a segment wins over a work entry: with both given, the whole segment's checks
  // load and the one whose id is `log` is highlighted. Issues are asked for with both, and kept if
  // either matches.
  const data = useData({
    checks: qualityChecksOf(id, seg ? { segmentRef: seg } : { workLogId: log }),
    issues: workIssuesOf(id, { segmentRef: seg, workLogId: log }),
  });
  const [gallery, setGallery] = useState(false);
  // Empty until the checks load, which also keeps the chip out of the header.
  const photos = galleryPhotos(data.data?.checks ?? []);
  const segmentName = data.data?.checks[0]?.segment_name;
  // Renders `HeaderRight` as well, because this option fills the whole right side of the header.
  const headerRight = () => (
    <Inline gap="xs">
      {photos.length > 0 && <Chip label={`📷 ${photos.length}`} onPress={() => setGallery(true)} />}
      <HeaderRight />
    </Inline>
  );

  // The form for a new issue needs a role in the project; without one the screen is for reading.
  return (
    <>
      <Stack.Screen
        options={{ title: params.title || segmentName || 'Work detail', headerRight }}
      />
      <Screen data={data}>
        {({ checks, issues }) => (
          <>
            <SectionTitle title="Quality proof" />
            {checks.length === 0 && (
              <EmptyState
                icon="shield"
                text={
                  'Abhi koi quality check sync nahi hua.\nSupervisor jab check submit karega, proof yaha dikhega.'
                }
              />
            )}
            {checks.map((check) => (
              <CheckCard key={check.id} check={check} highlight={check.id === log} />
            ))}
            <WorkIssues
              issues={issues.filter((one) => one.segment_ref === seg || one.work_log_id === log)}
            />
            {role && <RaiseIssue workLogId={log} segmentRef={seg} />}
          </>
        )}
      </Screen>
      <ImageGalleryModal
        visible={gallery}
        photos={photos}
        title={segmentName ?? 'Photos'}
        onClose={() => setGallery(false)}
      />
    </>
  );
}
