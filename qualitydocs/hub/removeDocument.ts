import { now } from '#/platform/clock';
import { safeFileName } from '#/platform/safeFileName';
import { deleteProjectV2, getProjectV2, type ProjectV2Summary } from '#/qualitydocs/sync/store';
import { driveConnected } from '#/shell/drive/connection';
import { uploadTextToDrive } from '#/shell/drive/drive';
import { showToast } from '#/shell/errors/toast';
import { useMembership } from '#/shell/session/membership';
import { useAuth } from '#/shell/session/session';
import { askToConfirm } from '#/ui/questions';

/** Whether the user's delete removes only this phone's copy: a project's document is its builder's. */
export function useDeletesHereOnly({ linkedProjectId }: ProjectV2Summary): boolean {
  const { isAdmin } = useAuth();
  const own = useMembership().projects.find(({ project_id }) => project_id === linkedProjectId);
  return !!linkedProjectId && !isAdmin && own?.project_role !== 'builder';
}

/** What the question says to somebody who deletes only their own copy. */
export const hereOnlyText = (name: string): string =>
  `"${name}" sirf is phone se hatega; jo badlav abhi sync nahi hue, woh bhi. Project ka shared document sabke liye bana rahega — use sirf builder delete kar sakta hai.`;

async function backUp(id: string, prefix: string) {
  const doc = await getProjectV2(id);
  if (!doc) return null;
  const name = `${prefix}-${safeFileName(doc.name, 'segment')}-${now()}.json`;
  return uploadTextToDrive(name, JSON.stringify(doc));
}

/**
 * Deletes a document, after a backup where Drive is connected. When that fails, the user decides.
 * Answers whether the document is gone.
 */
export async function removeDocument(
  id: string,
  {
    backupPrefix = 'Project-backup',
    hereOnly = false,
    withoutBackup = { cancel: 'No', label: 'Bina backup delete' },
  },
) {
  if (await driveConnected()) {
    const goOn =
      (await backUp(id, backupPrefix)) ||
      (await askToConfirm({
        title: 'Backup nahi bana',
        message: 'Drive par JSON backup nahi ban paya. Bina backup ke delete karein?',
        ...withoutBackup,
        danger: true,
      }));
    if (!goOn) return false;
  }
  const deleted = await deleteProjectV2(id, { hereOnly });
  if (!deleted) showToast('Delete nahi hua', 'error');
  return deleted;
}
