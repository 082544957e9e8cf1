/*
 * Shows a project's drawing folders and edits them through `change`. Adding goes through one
 * prompt: a button puts a title and a `save` callback into state, `NamePrompt` collects the name,
 * and the callback writes the new node into the document. Uploading and opening revisions is left
 * to the shared `actions`, which are passed down to each drawing.
 */
import { useState } from 'react';
import { counted } from '#/i18n/words';
import type { DrawingFolder, ProjectV2 } from '#/qualitydocs/model/document';
import {
  newDrawingFolder,
  newDrawingTitle,
  patchDrawingFolder,
} from '#/qualitydocs/model/drawings';
import { deleteNode } from '#/qualitydocs/model/tree';
import type { SaveChange } from '#/qualitydocs/sync/useLiveQualityDoc';
import { useData } from '#/shell/data/queries';
import { driveConnection } from '#/shell/drive/connection';
import { DriveConnect } from '#/shell/drive/DriveConnect';
import {
  Card,
  Fold,
  GhostButton,
  IconButton,
  Inline,
  Notice,
  SectionTitle,
  Spinner,
  TextButton,
  Txt,
} from '#/ui/kit';
import { askToConfirm } from '#/ui/questions';
import { DrawingTitleFold } from './DrawingTitleFold';
import { NamePrompt, type Prompt } from './NamePrompt';
import { useRevisions } from './useRevisions';

/** Folders of drawings, each with its revisions. The files lie in the user's own Drive. */
export function DrawingRegister({ doc, change }: { doc: ProjectV2; change: SaveChange }) {
  // Undefined while there is no answer yet. The notice is tied to `=== false`, so it does not show
  // before the connection state is known.
  const connected = useData({ connected: driveConnection() }).data?.connected;
  // Called once here, not in each drawing, so one `uploading` value drives the spinner and
  // disables the upload buttons of all drawings together.
  const actions = useRevisions(doc.id, change);
  const [prompt, setPrompt] = useState<Prompt | null>(null);
  // Folders missing from this map count as closed. It is view state only and is not stored in the
  // document.
  const [opened, setOpened] = useState<Record<string, boolean>>({});
  const toggle = (id: string, open: boolean) => setOpened((all) => ({ ...all, [id]: open }));

  const addFolder = () =>
    setPrompt({
      title: 'New folder',
      placeholder: 'e.g. Architectural, Structural',
      save(name) {
        // Made before `change` is called, because its id is needed to open the folder as soon as
        // it appears in the list.
        const folder = newDrawingFolder(name);
        toggle(folder.id, true);
        // Builds on the document that `change` hands in, not on the rendered prop, which may be
        // older by the time a name is entered. A document without `drawings` starts from an empty
        // list.
        return change((doc) => ({ ...doc, drawings: [...(doc.drawings ?? []), folder] }));
      },
    });

  const addTitle = (folderId: string) =>
    setPrompt({
      title: 'New drawing',
      placeholder: 'e.g. Center Line Drawing',
      save(name) {
        // Created outside the callback, so the title keeps the same id even if the callback is run
        // more than once.
        const title = newDrawingTitle(name);
        return change((doc) =>
          patchDrawingFolder(doc, folderId, (one) => ({ ...one, titles: [...one.titles, title] })),
        );
      },
    });

  // Takes the whole folder since the question quotes its name. Without agreement nothing is
  // changed.
  async function removeFolder({ id, name }: DrawingFolder) {
    const agreed = await askToConfirm({
      title: 'Delete folder?',
      message: `"${name}" aur iske saare drawings hat jayenge (Drive ki files rahegi).`,
      cancel: 'No',
      label: 'Delete',
      danger: true,
    });
    if (agreed) await change((doc) => deleteNode(doc, 'drawingFolders', id));
  }

  return (
    <>
      <SectionTitle title="Project Drawings" />
      {connected === false && (
        <Notice
          tone="warning"
          text="ℹ️ Drawings aapke apne Google Drive me save honge. Neeche connect karein."
        >
          <DriveConnect />
        </Notice>
      )}
      {actions.uploading && (
        <Inline>
          <Spinner />
          <Txt kind="small" aria-live="polite" grow>{`Uploading ${actions.uploading}…`}</Txt>
        </Inline>
      )}
      {doc.drawings?.map((folder) => (
        <Card key={folder.id}>
          <Fold
            open={opened[folder.id] ?? false}
            onToggle={(open) => toggle(folder.id, open)}
            head={
              <Inline>
                <Txt kind="strong" grow numberOfLines={1}>{`📁 ${folder.name}`}</Txt>
                <Txt kind="muted">{counted(folder.titles.length, 'drawing')}</Txt>
              </Inline>
            }
            beside={
              <IconButton
                icon="delete"
                label={`Delete ${folder.name}`}
                onPress={() => removeFolder(folder)}
              />
            }
          >
            {folder.titles.map((title) => (
              <DrawingTitleFold
                key={title.id}
                folderId={folder.id}
                title={title}
                actions={actions}
              />
            ))}
            <TextButton label="＋ New drawing title" onPress={() => addTitle(folder.id)} />
          </Fold>
        </Card>
      ))}
      <GhostButton label="＋ New folder" onPress={addFolder} />
      {prompt && <NamePrompt {...prompt} onClose={() => setPrompt(null)} />}
    </>
  );
}
