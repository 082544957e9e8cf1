import { router } from 'expo-router';
import { checkIn, checkOut, type Proof } from '#/construction/staff/attendance';
import { type Fence, isInsideFence, setProjectGeofence } from '#/construction/staff/fence';
import { isCloudPhoto, uploadAttendancePhoto } from '#/construction/staff/photos';
import { Alert } from '#/platform/alert';
import { currentPosition } from '#/platform/location';
import { choosePhoto } from '#/platform/photo';
import { newId } from '#/platform/random';
import { useAction } from '#/shell/data/useAction';
import { humanError, textOf } from '#/shell/errors/humanError';

async function locate() {
  const position = await currentPosition();
  if (!position) Alert.alert('Location needed', 'Allow location to mark attendance.');
  return position;
}

/** A browser's photo has no file: its address is the whole picture, too long to be stored. */
const fileAddress = (uri: string) => (uri.startsWith('data:') ? 'data:' : uri);

/** A lost photo doesn't stop a check-in, but the user must know that his builder won't see it. */
function toastOf({ photo }: Proof, text: string, kind: 'success' | 'info') {
  const lost = photo && !isCloudPhoto(photo);
  const toast: [string, typeof kind | 'error'] = lost
    ? [`${text.replace(/\w$/, '$&.')} The photo could not be uploaded.`, 'error']
    : [text, kind];
  return toast;
}

/** What is done where the user stands. Each waits for a position, so only one runs at a time. */
export function useSiteActions(projectId: string, fence: Fence | null) {
  /** Null when the user refuses his position. Without a photo it goes on. */
  async function sendProof(kind: 'in' | 'out') {
    const position = await locate();
    if (!position) return null;
    const shot = await choosePhoto(true);
    const photo = shot && ((await uploadAttendancePhoto(shot, kind)) ?? fileAddress(shot));
    const proof = { projectId, ...position, inside: isInsideFence(position, fence), photo };
    await (kind === 'in' ? checkIn({ id: newId('att'), ...proof }) : checkOut(proof));
    return proof;
  }

  const arrive = useAction(() => sendProof('in'), {
    failed: 'Could not check in',
    done: (proof) =>
      proof &&
      (proof.inside
        ? toastOf(proof, 'Checked in — you are on site', 'success')
        : toastOf(proof, 'Checked in — note: you appear to be outside the site radius.', 'info')),
  });

  const leave = useAction(() => sendProof('out'), {
    failed: (error) =>
      textOf(error).includes('DPR')
        ? Alert.alert('DPR not submitted', 'Aaj ka DPR submit karne ke baad hi checkout hoga.', [
            { text: 'Open Progress', onPress: () => router.push(`/project/${projectId}/progress`) },
            { text: 'Theek hai', style: 'cancel' },
          ])
        : Alert.alert('Could not check out', humanError(error)),
    done: (proof) => proof && toastOf(proof, 'Checked out — have a good day!', 'success'),
  });

  const setFence = useAction(
    async (radius: number) => {
      const position = await locate();
      if (position) await setProjectGeofence(projectId, position.lat, position.lng, radius);
      return position;
    },
    {
      failed: 'Could not set',
      done: (centre, radius) =>
        centre && `Site location set — centre saved with a ${radius} m radius.`,
    },
  );

  return { arrive, leave, setFence, busy: arrive.busy || leave.busy || setFence.busy };
}

export type SiteActions = ReturnType<typeof useSiteActions>;
