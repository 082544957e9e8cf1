import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { AgreementTerms } from './terms';

const Draft = v.object({ total_cost: v.number(), currency: v.string(), terms: AgreementTerms });

/** Locked once `signed_at` is set: writes then fail with "AGREEMENT_LOCKED" in their message. */
export type Agreement = NonNullable<Awaited<ReturnType<typeof getAgreement>>>;

/** Null while there is none, and for those who see no money. */
export async function getAgreement(projectId: string) {
  const row = await ask(
    backend.from('agreements').select().eq('project_id', projectId).maybeSingle(),
  );
  return (
    row && {
      ...row,
      terms: AgreementTerms.parse(row.terms, { mode: 'strip' }),
      /** What the builder will send next, while the signed agreement is open and still holds. */
      draft: Draft.nullable().parse(row.draft ?? null, { mode: 'strip' }),
    }
  );
}
/** Tells one state of it from the next, for `setAgreement`. */
export const versionOf = (agreement: Agreement | null) => agreement?.updated_at ?? '-infinity';
export const agreementOf = query('agreement', getAgreement);

/** Saves the draft. Terms that are left out stay as they are. Refused when the stored one is not the `seen`. */
export const setAgreement = (draft: {
  projectId: string;
  totalCost: number;
  currency?: string;
  terms?: Partial<AgreementTerms>;
  seen?: string | null;
}) =>
  call('set_agreement', {
    p_project: draft.projectId,
    p_total: draft.totalCost,
    p_currency: draft.currency ?? 'INR',
    p_terms: draft.terms ?? {},
    p_seen: draft.seen ?? null,
  });
