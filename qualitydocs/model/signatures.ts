import type { Signature } from './document';

export const QC_ROLES = ['Site Engineer / Inspector', 'Project Engineer', 'Project Manager'];

export const emptySignature = (role = ''): Signature => ({
  role,
  name: '',
  designation: '',
  date: '',
  paths: [],
});
