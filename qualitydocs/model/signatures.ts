import type { Signature, Signer } from './document';
import { stamped } from './stamps';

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
  const changed = signers.map((one) =>
    one.id === id ? stamped({ ...one, ...(id ? patch : { deleted: true }) }) : one,
  );
  return id ? changed : [...changed, stamped({ ...blankSigner(), ...patch, id: newId })];
}
