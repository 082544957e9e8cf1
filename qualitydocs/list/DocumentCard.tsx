/*
 * Shows one quality document as a card that leads to its project screen, with its figures and the
 * ways to rename or delete it. A rename goes straight to the stored document and then tells the
 * list through `onChanged`. A delete has two hurdles, the sum set by `useAction` and the question
 * in `doDelete`, before `removeDocument` is called.
 */
import { useState } from 'react';
import { NamePrompt } from '#/qualitydocs/hub/NamePrompt';
import { removeDocument } from '#/qualitydocs/hub/removeDocument';
import { changeProjectV2, getProjectV2, type ProjectV2Summary } from '#/qualitydocs/sync/store';
import { useAction } from '#/shell/data/useAction';
import { driveConnected } from '#/shell/drive/connection';
import { Card, Links, Row, TextButton } from '#/ui/kit';
import { askToConfirm } from '#/ui/questions';
import { Standing } from './Standing';

async function doDelete({ id, name }: ProjectV2Summary) {
  // Drive is asked before the question is put, because the answer decides whether the message
  // promises a backup or warns that there will be none.
  const backup = (await driveConnected())
    ? 'Pehle aapke Google Drive me JSON backup ban jayega (recover kar sakte hain).'
    : '⚠️ Drive connect nahi — backup NAHI hoga.';
  const agreed = await askToConfirm({
    title: 'Pakka delete karein?',
    message: `"${name}" delete ho jayega. ${backup}`,
    cancel: 'No',
    label: 'Yes, delete',
    danger: true,
  });
  if (!agreed) return;
  await removeDocument(id, {
    backupPrefix: 'QC-backup',
    withoutBackup: { cancel: 'Cancel', label: 'Delete without backup' },
  });
}

export function DocumentCard(props: { summary: ProjectV2Summary; onChanged: () => void }) {
  const { summary, onChanged } = props;
  const { id, name, projectType, location } = summary;
  const [renaming, setRenaming] = useState(false);

  async function rename(typed: string) {
    // A document that can't be read any more counts as settled: nothing is written, and the list
    // isn't told.
    if (!(await getProjectV2(id))) return true;
    const saved = await changeProjectV2(id, (doc) => ({ ...doc, name: typed.trim() }));
    // The list is told whether or not the save succeeded; the prompt gets the result by itself.
    onChanged();
    return saved;
  }

  const remove = useAction(() => doDelete(summary), {
    sum: {
      op: '-',
      title: 'Delete project?',
      message: 'Galti se delete na ho — neeche ka sawal solve kijiye.',
      label: 'Next',
      danger: true,
    },
    failed: 'Delete nahi hua',
    reloads: false,
    after: onChanged,
  });

  return (
    <Card>
      <Row
        icon="🏗️"
        title={name}
        oneLine
        meta={projectType || location}
        to={{ pathname: '/quality2/project', params: { pid: id } }}
      />
      <Standing summary={summary} />
      <Links>
        <TextButton label="✎ Rename" onPress={() => setRenaming(true)} />
        <TextButton label="🗑 Delete" tone="error" action={remove} />
      </Links>
      {renaming && (
        <NamePrompt
          title="Rename project"
          placeholder="Project name"
          present={name}
          save={rename}
          onClose={() => setRenaming(false)}
        />
      )}
    </Card>
  );
}
