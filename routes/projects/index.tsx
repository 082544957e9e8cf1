import { NewProfile } from '#/qualitydocs/hub/NewProfile';
import { ProjectCard } from '#/qualitydocs/hub/ProjectCard';
import { useQualitySync } from '#/qualitydocs/hub/useQualitySync';
import { projectsV2 } from '#/qualitydocs/sync/store';
import { useData } from '#/shell/data/queries';
import { DriveConnect } from '#/shell/drive/DriveConnect';
import { Chip, Inline, Loaded, Screen, SectionTitle, Spinner, Txt } from '#/ui/kit';

export default function ProjectsHub() {
  const data = useData({ summaries: projectsV2() });
  const { enabled, pending, busy, sync, doSync, recount } = useQualitySync();
  const standing = pending > 0 ? `☁ ${pending} pending — Sync now` : '☁ Synced — tap to sync';

  return (
    <Screen refresh={{ refetch: sync }}>
      <Txt kind="muted">
        Apne saare projects yahan se manage karein — profile (type, location, dates, client, cost)
        aur drawings. Yeh wahi project hai jo Quality Check me bhi dikhta hai.
      </Txt>
      {enabled ? (
        <Inline>
          <Chip label={busy ? '↻ Syncing…' : standing} disabled={busy} onPress={doSync} />
        </Inline>
      ) : (
        <Txt kind="small">📴 Offline mode — device par save. (Cloud backup ke liye sign-in.)</Txt>
      )}
      <DriveConnect />
      <NewProfile />
      <SectionTitle title="Projects" />
      <Loaded
        query={{ ...data, data: data.data?.summaries }}
        empty={busy ? <Spinner /> : 'Abhi koi project nahi. Upar se naya project banaiye.'}
      >
        {(summaries) =>
          summaries.map((summary) => (
            <ProjectCard key={summary.id} summary={summary} onDeleted={recount} />
          ))
        }
      </Loaded>
    </Screen>
  );
}
