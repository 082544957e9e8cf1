/*
 * Reads, creates, decides and withdraws the proposals that pass between builder and client. A row
 * from the backend is parsed by its kind, so code that checks `kind` gets the matching payload
 * type without a cast. The lists are offered in two ways: page by page over all kinds, or for a
 * single kind. Creating takes a partial payload, because the parser fills in what is missing when
 * the proposal is read again.
 */
import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { history, NEWEST, type Page, paged } from '#/shell/data/history';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';
import { MaterialRateItems } from './rates';
import { AgreementTerms } from './terms';

/**
 * Its keys also define `ProposalKind`. A new kind needs an entry here and a form in `Contents`, or
 * its rows cannot be parsed.
 */
export const PROPOSAL_KIND_LABEL = {
  cost: 'Project cost',
  material_list: 'Material rate list',
  escalation: 'Escalation / deviation',
  wbs_schedule: 'Payment schedule',
  bill: 'RA / stage bill',
} as const;

export type ProposalKind = keyof typeof PROPOSAL_KIND_LABEL;
type ProposalStatus = 'pending' | 'accepted' | 'rejected' | 'withdrawn';

/**
 * Readers for payload fields, each with the value that stands in for a missing one. An old or
 * partial payload thus still gives a complete object.
 */
const text = lenient(v.string(), '');
const figure = lenient(v.number(), 0);
/**
 * Null and not 0, so that a quantity or percentage that was not given can be told from a real
 * zero.
 */
const count = lenient(v.number(), null);
const flag = lenient(v.boolean(), false);
const currency = lenient(v.string(), 'INR');

/**
 * Ties a payload to one literal `kind`, which is what lets TypeScript narrow the union below.
 */
const ofKind = <K extends ProposalKind, P>(kind: K, payload: v.Type<P>) =>
  v.object({ kind: v.literal(kind), payload });

/**
 * A cost proposal carries the agreement's terms at the top level of its payload, next to the
 * total. A kind that is not in this union makes the parse throw.
 */
const Contents = v.union(
  ofKind('cost', AgreementTerms.extend({ total: figure, includes_material_list: flag, currency })),
  ofKind('material_list', v.object({ items: lenient(MaterialRateItems, []), currency })),
  ofKind(
    'escalation',
    v.object({
      event_ids: lenient(v.array(v.string()), []),
      label: text,
      old_rate: figure,
      new_rate: figure,
      qty: count,
      unit: text,
      delta: figure,
      spec: text,
      is_new_work: flag,
      rate: figure,
      amount: figure,
      currency,
    }),
  ),
  ofKind(
    'wbs_schedule',
    v.object({
      milestones: lenient(v.array(v.object({ title: text, pct: count, amount: figure })), []),
      total: figure,
      currency,
    }),
  ),
  ofKind('bill', v.object({ gross: figure, prev_billed: figure, net: figure, currency })),
);

/** Its `kind` tells the form of its `payload`. */
export type Proposal = Awaited<ReturnType<typeof listProposals>>[number];
export type ProposalOf<K extends ProposalKind> = Extract<Proposal, { kind: K }>;
type Payload<K extends ProposalKind> = ProposalOf<K>['payload'];

/** Newest first, so the first of a kind is the current one. Empty for those who see no money. */
export async function listProposals(
  p_project: string,
  status?: ProposalStatus,
  { page = NEWEST, kind }: { page?: Page; kind?: ProposalKind } = {},
) {
  // Null for status or kind means that it is not filtered on.
  const proposals = await call('list_proposals', {
    p_project,
    p_status: status ?? null,
    p_kind: kind ?? null,
    ...paged(page),
  });
  // The parsed `kind` and `payload` replace the raw ones, while the other columns of the row stay
  // as they came. One row of an unknown kind fails the whole list.
  return proposals.map((row) => ({ ...row, ...Contents.parse(row, { mode: 'strip' }) }));
}
export const proposalsOf = history(
  'proposals',
  (id: string) => (page) => listProposals(id, undefined, { page }),
);
/** Of one kind: however many bills came since, the current one is the first. */
export const proposalsOfKind = query('proposalsOfKind', (id: string, kind: ProposalKind) =>
  listProposals(id, undefined, { kind }),
);

/**
 * The payload may be partial, but what is given must fit the kind.
 */
type Offer<K extends ProposalKind> = { kind: K; payload?: Partial<Payload<K>> };

/** The backend tells the client. A bill makes its own proposal. */
export const createProposal = (
  proposal: { projectId: string; title?: string | null; amount?: number | null } & (
    | Offer<'cost'>
    | Offer<'material_list'>
    | Offer<'escalation'>
    | Offer<'wbs_schedule'>
  ),
) =>
  call('create_proposal', {
    p_project: proposal.projectId,
    p_kind: proposal.kind,
    p_title: proposal.title ?? null,
    p_payload: proposal.payload ?? {},
    p_amount: proposal.amount ?? null,
  });

/** A rejection needs its `feedback`. */
export const decideProposal = (p_id: string, p_accept: boolean, feedback?: string) =>
  call('decide_proposal', { p_id, p_accept, p_feedback: feedback ?? null });

export const withdrawProposal = (p_id: string) => call('withdraw_proposal', { p_id });
