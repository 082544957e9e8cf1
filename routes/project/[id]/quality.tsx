/*
 * Lists the sub-projects of a project's quality document and lets the user add, rename and delete
 * them. The project is loaded first, since its fields decide which document to open. From then on
 * the live document is the source of the list, and adding, renaming and deleting all go through
 * its `change` function.
 */
import { Stack as Navigator } from 'expo-router';
import { Fragment, useState } from 'react';
import { useProject } from '#/construction/useProject';
import { newLinkedProjectV2, newSubProject, patchSubProject } from '#/qualitydocs/model/tree';
import { OnlyHere } from '#/qualitydocs/page/OnlyHere';
import { useLiveQualityDoc } from '#/qualitydocs/sync/useLiveQualityDoc';
import { askToDelete } from '#/qualitydocs/tree/askToDelete';
import { RenameRow, SubProjectRow } from '#/qualitydocs/tree/SubProjectRow';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { type OrgProject, projectOf } from '#/shell/session/projects';
import {
  Card,
  EmptyState,
  GhostButton,
  Notice,
  PrimaryButton,
  Rows,
  Screen,
  Spinner,
  Txt,
} from '#/ui/kit';

export default function ProjectQuality() {
  const { id } = useProject();
  const data = useData({ project: projectOf(id) });
  return (
    <Screen data={data}>
      {({ project }) =>
        project ? (
          <SubProjects project={project} />
        ) : (
          <EmptyState icon="search_off" text="Project not found." />
        )
      }
    </Screen>
  );
}

/**
 * A component of its own, so that the live document is opened only when the project is known.
 */
function SubProjects({ project }: { project: OrgProject }) {
  const { id, name, project_type, location } = project;
  // A project may be linked to a quality document under another id; without a link its own id
  // serves.
  const pid = project.quality_project_id || id;
  const { doc, loading, unreached, askAgain, change } = useLiveQualityDoc(pid);
  const subProjects = doc?.subProjects ?? [];
  // Holds one id at most, so opening the rename row of one sub-project closes that of another.
  const [renaming, setRenaming] = useState<string | null>(null);

  const add = useAction(
    async () => {
      // With two sub-projects in the list the new one is called "Sub project 3". The name need not
      // be unique, because rename and delete go by id.
      const added = newSubProject(`Sub project ${subProjects.length + 1}`);
      // A document without sub-projects, made from the project's details and given to `change`
      // next to the edit. Missing details become empty text.
      const blank = newLinkedProjectV2(pid, id, name, project_type ?? '', location ?? '');
      // The edit builds on the document that `change` passes in, not on the list of this render,
      // which may be older.
      const saved = await change((doc) => ({ ...doc, subProjects: [...doc.subProjects, added] }), {
        blank,
      });
      // The rename row opens at once for the new entry, but only if it was saved.
      if (saved) setRenaming(added.id);
    },
    { failed: 'Save nahi hua', reloads: false },
  );

  async function rename(spid: string, name: string) {
    // An empty name counts as done without a write, so the row closes and the old name stays. If
    // the change isn't saved, the row stays open for another try.
    const done =
      !name || (await change((doc) => patchSubProject(doc, spid, (sp) => ({ ...sp, name }))));
    if (done) setRenaming(null);
  }

  // "No sub-project" is shown only when the document was loaded and reached; an empty list proves
  // nothing before that. The add button stays usable while the document is unreached.
  return (
    <>
      <Navigator.Screen options={{ title: `Quality — ${name}` }} />
      <Txt kind="muted">
        Is project ke sub-projects — alag-alag structures (road, drain line, water tank, bungalow,
        multi…). Har sub-project ke andar floors → work stages & activities → Before/During/After
        checks.
      </Txt>
      <OnlyHere projectId={id} />
      {loading ? <Spinner /> : <PrimaryButton icon="add" label="Sub project" action={add} />}
      {unreached && (
        <Notice
          tone="warning"
          text="Project ke sub-projects load nahi hue. Jo aap abhi jodenge, woh network milne par unke saath jud jayega."
        >
          <GhostButton small label="Try again" onPress={askAgain} />
        </Notice>
      )}
      {!loading && !unreached && subProjects.length === 0 && (
        <EmptyState
          icon="home_work"
          text="Abhi koi sub-project nahi. Upar se add kijiye — naam baad me ✎ se badal sakte hain."
        />
      )}
      {subProjects.length > 0 && (
        <Card>
          <Rows>
            {subProjects.map((sp) => (
              <Fragment key={sp.id}>
                <SubProjectRow
                  subProject={sp}
                  pid={pid}
                  home={`/project/${id}/quality`}
                  onRename={() => setRenaming(renaming === sp.id ? null : sp.id)}
                  onDelete={() => askToDelete('subProjects', sp.id, change)}
                />
                {renaming === sp.id && (
                  <RenameRow
                    name={sp.name}
                    onSave={(name) => rename(sp.id, name)}
                    onClose={() => setRenaming(null)}
                  />
                )}
              </Fragment>
            ))}
          </Rows>
        </Card>
      )}
    </>
  );
}
