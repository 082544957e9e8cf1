/*
 * Wraps the backend calls for asking, deciding, cancelling and listing agreement change requests.
 * The parameter names match the keys the calls expect, so they can be passed on by shorthand.
 */
import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

/** One side's request to edit or delete a locked agreement. At most one is "pending". */
export type AgreementChange = Awaited<ReturnType<typeof listAgreementChanges>>[number];

export const listAgreementChanges = (p_project: string) =>
  call('list_agreement_changes', { p_project });
export const agreementChangesOf = query('agreementChanges', listAgreementChanges);

/**
 * The reply may be null, in which case requestAgreementChange gives undefined instead of an id.
 */
const Requested = v.object({ id: v.string() }).nullable();

/** Gives the request's id. */
export async function requestAgreementChange(
  p_project: string,
  p_kind: 'edit' | 'delete',
  reason?: string | null,
) {
  const args = { p_project, p_kind, p_reason: reason ?? null };
  return (await call('request_agreement_change', args, Requested))?.id;
}

export async function decideAgreementChange(p_id: string, p_approve: boolean, note?: string) {
  // An omitted note is sent as an explicit null.
  await call('decide_agreement_change', { p_id, p_approve, p_note: note ?? null });
}

export const cancelAgreementChange = (p_id: string) => call('cancel_agreement_change', { p_id });
