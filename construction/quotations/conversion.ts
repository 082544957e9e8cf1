// The one road from a quotation to the backend: a project, its agreement, the client's invitation.
import * as v from '@badrap/valita';
import { inviteToProject } from '#/accounts/invitations/invitations';
import { getAgreement, setAgreement, versionOf } from '#/construction/agreement/agreement';
import { formatPercent } from '#/i18n/numbers';
import { newUuid } from '#/platform/random';
import { textOf } from '#/shell/errors/humanError';
import { createProject, getProject, isNoProject, updateProject } from '#/shell/session/projects';
import { phoneValue } from '#/shell/storage/phone';
import { computeTotals, type Quotation } from './quotation';
import { patchQuotation } from './store';

/** `unsent`: the invitation stands, but its number belongs to no known account, so nobody was told. */
const Invitation = v.union(
  v.literal('none'),
  v.literal('sent'),
  v.literal('unsent'),
  v.literal('failed'),
);
export type Invitation = v.Infer<typeof Invitation>;

/** How far a conversion came. With `invitation`, all is done on the backend. */
const Progress = v.object({ projectId: v.string(), invitation: Invitation.optional() });
type Progress = v.Infer<typeof Progress>;

// By quotation: on the phone for a retry after a restart, and in memory for one on a full phone.
const kept = phoneValue('quotation.conversions', v.record(v.union(Progress, v.undefined())), {});
const begun: Record<string, Progress | undefined> = {};

async function remember(id: string, progress: Progress | undefined) {
  begun[id] = progress;
  await kept.update((all) => ({ ...all, [id]: progress })).catch(() => {});
}

/** What an earlier try left, unless its project was never made, has been deleted or is another account's. */
async function unfinished(id: string): Promise<Progress | undefined> {
  const progress = id in begun ? begun[id] : (await kept.get())[id];
  if (!progress) return undefined;
  try {
    await getProject(progress.projectId);
    return progress;
  } catch (error) {
    if (isNoProject(error)) return undefined;
    throw error;
  }
}

/** The id is remembered first: the project may be made though the answer never comes. */
async function makeProject(quotation: Quotation, orgId: string): Promise<string> {
  const projectId = newUuid();
  await remember(quotation.id, { projectId });
  const { title, clientName, templateName, siteAddress, clientAddress } = quotation;
  await createProject({
    id: projectId,
    orgId,
    name: title.trim() || `${clientName || 'Client'} — ${templateName}`,
    type: templateName || null,
    location: siteAddress || clientAddress || null,
  });
  return projectId;
}

/**
 * After a failure, the next call goes on with the same project. An agreement that an earlier one has made
 * there, though its answer was lost, gets the quotation's present price, unless somebody has changed it since.
 */
export async function convertQuotation(quotation: Quotation, orgId: string) {
  const { id } = quotation;
  const earlier = await unfinished(id);
  const projectId = earlier?.projectId ?? (await makeProject(quotation, orgId));
  let invitation = earlier?.invitation;
  if (!invitation) {
    const made = earlier ? await getAgreement(projectId) : null;
    if (!made || made.created_at === made.updated_at) {
      const clientName = quotation.clientName.trim();
      if (clientName) await updateProject(projectId, { clientName }).catch(() => {});
      await setAgreement({ projectId, ...agreementFrom(quotation), seen: versionOf(made) });
    }
    invitation = await inviteClient(projectId, quotation.clientPhone.trim());
    await remember(id, { projectId, invitation });
  }
  await patchQuotation(id, { status: 'accepted', projectId });
  await remember(id, undefined);
  return { projectId, invitation };
}

/** The agreement's cost is the sum of its rows, so discount and GST are rows too. */
export function agreementFrom(quotation: Quotation) {
  const { items, discountPct, taxPct, scope, paymentTerms, number } = quotation;
  const { discount, tax, grand } = computeTotals(quotation);
  const lot = (desc: string, amount: number) =>
    // 30.1, and not 30.099999999999998.
    amount ? [{ desc, qty: 1, unit: 'lot', rate: Number(amount.toFixed(4)) }] : [];
  const rows = [
    ...items,
    ...lot(`Discount (${formatPercent(discountPct)})`, -discount),
    ...lot(`GST (${formatPercent(taxPct)})`, tax),
  ];
  const terms = {
    cost_method: 'item' as const,
    floors: [],
    works: rows.map(({ desc, qty, unit, rate }) => ({
      label: desc,
      qty: String(qty),
      unit,
      rate: String(rate),
    })),
    scope: [scope, paymentTerms && `Payment terms:\n${paymentTerms}`].filter(Boolean).join('\n\n'),
    from_quotation: number,
  };
  return { totalCost: grand, currency: 'INR', terms };
}

async function inviteClient(projectId: string, mobile: string): Promise<Invitation> {
  if (!mobile) return 'none';
  return inviteToProject({ projectId, role: 'client', email: null, mobile }).then(
    ({ invitee_user_id }) => (invitee_user_id ? 'sent' : 'unsent'),
    (error) => (textOf(error).startsWith('already exists') ? 'none' : 'failed'), // he is a member
  );
}
