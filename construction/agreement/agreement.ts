import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { AgreementTerms } from './terms';

/** Locked once `signed_at` is set: writes then fail with "AGREEMENT_LOCKED" in their message. */
export type Agreement = NonNullable<Awaited<ReturnType<typeof getAgreement>>>;

/** Null while there is none, and for those who see no money. */
export async function getAgreement(projectId: string) {
  const row = await ask(
    backend.from('agreements').select().eq('project_id', projectId).maybeSingle(),
  );
  return row && { ...row, terms: AgreementTerms.parse(row.terms, { mode: 'strip' }) };
}
export const agreementOf = query('agreement', getAgreement);

/** Saves the draft. Terms that are left out stay as they are. */
export const setAgreement = (draft: {
  projectId: string;
  totalCost: number;
  currency?: string;
  terms?: Partial<AgreementTerms>;
}) =>
  call('set_agreement', {
    p_project: draft.projectId,
    p_total: draft.totalCost,
    p_currency: draft.currency ?? 'INR',
    p_terms: draft.terms ?? {},
  });
