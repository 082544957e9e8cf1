import type { Signature, Signer } from './document';
import { stamped } from './stamps';
import { patchById } from './tree';

export const QC_ROLES = ['Site Engineer / Inspector', 'Project Engineer', 'Project Manager'];

export const emptySignature = (role = ''): Signature => ({
  role,
  name: '',
  designation: '',
  date: '',
  paths: [],
});

/** The blank place of a new check. Members may fill it apart, so who does gets an entry of their own. */
export const blankSigner = (): Signer => ({ ...emptySignature(), id: '', updatedAt: '' });

export function shownSigners(signers: readonly Signer[]): Signer[] {
  const shown = signers.filter(({ deleted }) => !deleted);
  return shown.length > 0 ? shown : [blankSigner()];
}

/** `newId` is for whoever fills the blank place. */
export function changeSigner(
  signers: readonly Signer[],
  id: string,
  patch: Partial<Signer>,
  newId: string,
): Signer[] {
  if (id) return patchById(signers, id, (one) => stamped({ ...one, ...patch }));
  // In an older copy, the blank place may hold strokes without a name.
  const blank = signers.find((one) => !one.id && !one.deleted) ?? blankSigner();
  const filled = patchById(signers, '', (one) => stamped({ ...one, deleted: true }));
  return [...filled, stamped({ ...blank, ...patch, id: newId })];
}
