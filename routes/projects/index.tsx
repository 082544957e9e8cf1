/*
 * Lists the stored project summaries below the controls for sync, Drive and a new project. The
 * query supplies the list, while the sync hook supplies the refresh, the busy flag and the recount
 * that runs after a card reports a delete.
 */
import { NewProfile } from '#/qualitydocs/hub/NewProfile';
import { ProjectCard } from '#/qualitydocs/hub/ProjectCard';
import { SyncLine } from '#/qualitydocs/hub/SyncLine';
import { useQualitySync } from '#/qualitydocs/hub/useQualitySync';
import { projectsV2 } from '#/qualitydocs/sync/store';
import { useData } from '#/shell/data/queries';
import { DriveConnect } from '#/shell/drive/DriveConnect';
import { Loaded, Screen, SectionTitle, Spinner, Txt } from '#/ui/kit';

export default function ProjectsHub() {
  const data = useData({ summaries: projectsV2() });
  const sync = useQualitySync();

  // Pulling to refresh runs a sync rather than refetching the query. An empty list shows a spinner
  // while a sync is busy, and the invitation to create a project otherwise.
  return (
    <Screen refresh={{ refetch: sync.sync }}>
      <Txt kind="muted">
        Apne saare projects yahan se manage karein — profile (type, location, dates, client, cost)
        aur drawings. Yeh wahi project hai jo Quality Check me bhi dikhta hai.
      </Txt>
      <SyncLine sync={sync} hint="Cloud backup ke liye sign-in." />
      <DriveConnect />
      <NewProfile />
      <SectionTitle title="Projects" />
      <Loaded
        query={{ ...data, data: data.data?.summaries }}
        empty={sync.busy ? <Spinner /> : 'Abhi koi project nahi. Upar se naya project banaiye.'}
      >
        {(summaries) =>
          summaries.map((summary) => (
            <ProjectCard key={summary.id} summary={summary} onDeleted={sync.recount} />
          ))
        }
      </Loaded>
    </Screen>
  );
}
