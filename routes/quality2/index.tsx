/*
 * Forms the entry page for quality documents: it lists the stand-alone ones, creates new ones and
 * shows the state of sync and photo backup. The list comes from the summaries in the local store,
 * and pulling the page down starts a sync. A new document is saved first and then opened on its
 * project page. The drive warning counts waiting photos just when a drive is configured but not
 * connected.
 */
import { router } from 'expo-router';
import { SyncLine } from '#/qualitydocs/hub/SyncLine';
import { useQualitySync } from '#/qualitydocs/hub/useQualitySync';
import { DocumentCard } from '#/qualitydocs/list/DocumentCard';
import { PROJECT_TYPES } from '#/qualitydocs/model/profile';
import { newProjectV2 } from '#/qualitydocs/model/tree';
import { countPendingPhotos } from '#/qualitydocs/sync/photoQueue';
import { projectsV2, saveProjectV2 } from '#/qualitydocs/sync/store';
import { query, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { driveConnection, isDriveConfigured } from '#/shell/drive/connection';
import { DriveConnect } from '#/shell/drive/DriveConnect';
import { showToast } from '#/shell/errors/toast';
import {
  Card,
  Dropdown,
  Loaded,
  Notice,
  PrimaryButton,
  Screen,
  SectionTitle,
  Spinner,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';

/** The documents that belong to no project of the backend: those are reached from their project. */
export default function QualityV2Projects() {
  const data = useData({ summaries: projectsV2() });
  // Stays undefined until the summaries have loaded, which lets `Loaded` tell waiting from an
  // empty list.
  const standAlone = data.data?.summaries.filter(({ linkedProjectId }) => !linkedProjectId);
  // One sync object serves the pull-down refresh, the sync line and the cards' `onChanged`, so
  // they share the same busy state and counts.
  const sync = useQualitySync();

  return (
    <Screen refresh={{ refetch: sync.sync }}>
      <Txt kind="muted">
        Project (township) → sub-projects → floors → segments. Har segment ko Before → During (roz)
        → After check kijiye.
      </Txt>
      <SyncLine sync={sync} hint="Cloud backup ke liye sign-in zaroori." />
      <DriveWarning />
      <DriveConnect />
      <NewProject />
      <SectionTitle title="Projects" />
      <Loaded
        query={{ ...data, data: standAlone }}
        empty={sync.busy ? <Spinner /> : 'Abhi koi project nahi. Upar se naya project banaiye.'}
      >
        {(summaries) =>
          summaries.map((summary) => (
            <DocumentCard key={summary.id} summary={summary} onChanged={sync.recount} />
          ))
        }
      </Loaded>
    </Screen>
  );
}

/**
 * Defined once at module level, so that each render of the warning refers to the same query.
 */
const pendingPhotos = query('pending photos', countPendingPhotos);

function DriveWarning() {
  const connected = useData({ connected: driveConnection() }).data?.connected;
  // Tests for exactly `false`: while the connection is still being looked up the value is
  // undefined, and no warning flashes up.
  const lacking = connected === false && isDriveConfigured;
  // The photos are not counted unless the drive is lacking; otherwise `false` is passed in place
  // of a query.
  const count = useData({ count: lacking && pendingPhotos() }).data?.count;
  // Has to come after both `useData` calls, because the number of hooks may not vary between
  // renders.
  if (!lacking) return null;
  // A count of 0 and a count still loading both give the mild hint. With 3 photos waiting the
  // error notice appears, as those exist on this phone alone.
  return count ? (
    <Notice
      tone="error"
      text={`⚠️ ${count} photo sirf is phone me hain. Google Drive connect karein — warna app hatne par ye photos chali jayengi.`}
    />
  ) : (
    <Notice
      tone="warning"
      text="ℹ️ Photos aapke apne Google Drive me backup ho — neeche connect karein."
    />
  );
}

function NewProject() {
  const { values, field, reset } = useForm({ name: '', type: '' });
  // The trimmed name is used for the check and for the document, so a name of spaces counts as
  // empty.
  const name = values.name.trim();
  const create = useAction(
    async () => {
      const doc = newProjectV2(name, values.type);
      // A failed save leaves here before `reset()`, so the typed name and type stay in the form
      // for another try.
      if (!(await saveProjectV2(doc))) return showToast('Save nahi hua', 'error');
      // The form is cleared before leaving, since this page stays mounted beneath the pushed one
      // and would still show the old name on return.
      reset();
      router.push({ pathname: '/quality2/project', params: { pid: doc.id } });
    },
    {
      // Yields false when a name is present, and otherwise a title and message that keep the
      // action from running.
      check: () => !name && ['Project name', 'Project ka naam daalein.'],
      failed: 'Save nahi hua',
      reloads: false,
    },
  );
  return (
    <Card>
      <TextField
        label="New project"
        placeholder="Project name (e.g. Green Valley)"
        {...field('name')}
      />
      <Dropdown
        bare
        label="Project type"
        placeholder="Project type"
        options={PROJECT_TYPES}
        {...field('type')}
      />
      <PrimaryButton label="＋ Create project" action={create} />
    </Card>
  );
}
