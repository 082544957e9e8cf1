/*
 * Shows the form that adds a drawing to a project, with an optional PDF upload before it. Two
 * actions share the form's state: `upload` puts the picked file into the user's Drive and writes
 * its id, its link and perhaps a title into the form, and `add` sends what the form then holds.
 * Nothing reaches the project's list until `add` runs, and its button is disabled while an upload
 * is busy.
 */
import { useState } from 'react';
import { Alert } from '#/platform/alert';
import { isWebAddress } from '#/platform/links';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { DriveConnect } from '#/shell/drive/DriveConnect';
import { Card, GhostButton, Inline, Input, PrimaryButton, TextField, useForm } from '#/ui/kit';
import { addDrawing, linkOf, uploadDrawing } from './drawings';

export function AddDrawing({ projectId }: { projectId: string }) {
  const [title, setTitle] = useState('');
  const { values, field, set, reset } = useForm({
    discipline: '',
    revision: '',
    link: '',
    fileId: '',
  });
  const fileUrl = linkOf(values.link);

  const upload = useAction(() => uploadDrawing(title), {
    failed: 'Upload error',
    reloads: false,
    // `uploadDrawing` reports its expected outcomes as words instead of throwing. A cancelled pick
    // matches no branch, so it leaves the form as it was and shows no message.
    after: (file) => {
      if (file === 'no drive')
        Alert.alert(
          'Google Drive',
          'Connect Google Drive to upload the PDF and enable AI analysis.',
        );
      else if (file === 'failed')
        Alert.alert('Upload failed', 'Could not upload to Drive. Try again.');
      else if (file !== 'cancelled') {
        // Replaces a link that was typed earlier, so that the stored link and the file id belong
        // to the same file.
        set({ fileId: file.fileId, link: file.link ?? '' });
        // The updater reads the title as it stands when the upload ends, so one typed meanwhile is
        // kept. Only a blank title takes the file's name.
        setTitle((typed) => (typed.trim() ? typed : file.title));
      }
    },
  });

  const once = useRetryId();
  // `title` lives outside `values`, so both are handed to `once`; with `values` alone, a changed
  // title would look like the same drawing.
  const add = useAction(
    () =>
      once([title, values], (id) =>
        addDrawing({
          id,
          projectId,
          title: title.trim(),
          discipline: values.discipline.trim() || null,
          revision: values.revision.trim() || null,
          fileUrl,
          driveFileId: values.fileId || null,
        }),
      ),
    {
      check: () => {
        if (!title.trim()) return ['Missing', 'Enter a drawing title.'];
        // An empty link passes because it is optional. `linkOf` has already completed a bare
        // address, so this concerns links that came with a scheme of their own, such as "tel:100".
        if (fileUrl && !isWebAddress(fileUrl))
          return ['Link', 'Enter a link that begins with https:// or http://.'];
      },
      failed: 'Could not add',
      after: () => {
        // Clears the title only if it still equals the one held here; different text in the field
        // is the start of the next drawing.
        setTitle((typed) => (typed === title ? '' : typed));
        reset();
      },
    },
  );

  return (
    <Card>
      <TextField placeholder="Drawing title" maxLength={200} value={title} onChange={setTitle} />
      <Inline>
        <TextField grow placeholder="Discipline (struct/arch/mep)" {...field('discipline')} />
        <Input placeholder="Rev" style={{ width: 76 }} {...field('revision')} />
      </Inline>
      <TextField
        placeholder="Link (Drive/URL, optional)"
        autoCapitalize="none"
        autoCorrect={false}
        inputMode="url"
        {...field('link')}
      />
      {values.fileId ? (
        <GhostButton
          label="PDF uploaded — AI ready"
          icon="check_circle"
          tone="success"
          action={upload}
        />
      ) : (
        <GhostButton label="Upload PDF (enables AI analysis)" icon="upload_file" action={upload} />
      )}
      <DriveConnect />
      {/* A drawing added during the upload would leave its file to the next one. */}
      <PrimaryButton label="Add drawing" action={add} disabled={upload.busy} />
    </Card>
  );
}
