/*
 * Sets up a project on a new site and binds the calls that tests repeat to its id and to the
 * person who makes them: the builder proposes and plans, the client decides, the supervisor
 * records work. Steps that a test may want to see refused return the bare answer, to be passed to
 * ok or refusal; the rest unwrap it and throw on an error. Billing builds on such a project and
 * computes its drafts with the app's own code before sending them. The approved bill skips that
 * path and is inserted directly, with number 1.
 */
import { admin } from '#/backend/testing';
import type { BillPattern } from '#/construction/bills/bills';
import { computeBillDraft } from '#/construction/bills/draft';
import { shiftYMD, todayStr } from '#/i18n/days';
import type { Database, Json } from '#/supabase/types';
import { type newPerson, newSite, ok } from './people';

type Person = Awaited<ReturnType<typeof newPerson>>;
/**
 * All fields are optional here, since setNode fills in the project, the name and the type.
 */
type NodeFields = Partial<Database['public']['Functions']['set_wbs_node']['Args']>;

/** So many days from today. */
export const day = (offset = 0) => shiftYMD(todayStr(), offset);

/** A new site, with the steps that tests of its agreement, plan and money take again and again. */
export async function newProject() {
  const site = await newSite();
  const p_project = site.project;
  const builder = site.builder.client;
  const client = site.client.client;

  const propose = (p_kind: string, p_payload: Json = {}, p_amount?: number) =>
    builder.rpc('create_proposal', { p_project, p_kind, p_payload, p_amount });
  const accept = (p_id: string) => client.rpc('decide_proposal', { p_id, p_accept: true });
  // The type follows from whether a parent is given. The fields are spread last, so a test can
  // override it, even with a type that does not fit.
  const setNode = (p_name: string, fields: NodeFields = {}) =>
    builder.rpc('set_wbs_node', {
      p_project,
      p_name,
      p_type: fields.p_parent ? 'substage' : 'stage',
      ...fields,
    });

  return {
    site,
    p_project,
    builder,
    client,
    propose,
    accept,
    setNode,
    setCost: (p_total: number, p_terms: Json = {}) =>
      builder.rpc('set_agreement', { p_project, p_total, p_terms }),
    // The total goes both into the payload and into the amount of the proposal, and the id that
    // comes back is what the client accepts.
    sign: async (total: number) => ok(accept(await ok(propose('cost', { total }, total)))),
    plan: (who: Person = site.builder) => ok(who.client.rpc('list_wbs', { p_project })),
    milestones: () =>
      ok(
        builder.from('payment_milestones').select().eq('project_id', p_project).order('sort_order'),
      ),
    dashboard: (who: Person = site.client) =>
      ok(who.client.rpc('get_client_dashboard', { p_project })),
    // The report id is fixed, so a second call for the same node and date replaces the quantity;
    // another date adds to it.
    work: (p_node_id: string, p_qty_today: number, p_date = day(), p_checklist_ok = true) =>
      site.supervisor.client.rpc('record_wbs_progress', {
        p_node_id,
        p_report_id: 'report',
        p_date,
        p_qty_today,
        p_checklist_ok,
      }),
    /** The client records a payment, and the builder confirms it. */
    async pay(p_amount: number, p_milestone?: string | null) {
      const p_id = await ok(client.rpc('claim_payment', { p_project, p_amount, p_milestone }));
      await ok(builder.rpc('decide_receipt', { p_id, p_accept: true }));
    },
    // Read with the admin client, so it works for whichever person is given, oldest notice first.
    noticesOf: (who: Person) =>
      ok(admin.from('notifications').select().eq('user_id', who.id).order('created_at')),
  };
}

/** The builder's bills, drafted and sent as his phone does it. */
export function billing(
  { builder, p_project, plan }: Awaited<ReturnType<typeof newProject>>,
  p_pattern: BillPattern,
) {
  const bills = () => ok(builder.rpc('list_bills', { p_project }));
  async function draft() {
    const billed = await ok(builder.rpc('get_billed_by_node', { p_project }));
    // What was billed before comes as one list of lines, and is wrapped as a single approved bill
    // because computeBillDraft expects bills.
    const approved = [{ status: 'approved', lines: billed }];
    const { lines, gross, prev, net, milestoneIds } = computeBillDraft(
      await plan(),
      p_pattern,
      approved,
    );
    // The client side works out all figures of the bill; a test can take this draft and change one
    // before creating the bill itself.
    return {
      p_project,
      p_pattern,
      p_lines: lines,
      p_gross: gross,
      p_prev: prev,
      p_net: net,
      p_milestone_ids: milestoneIds,
    };
  }
  /** Answers the proposal that the client decides. */
  async function send() {
    await ok(builder.rpc('create_bill', await draft()));
    // Relies on list_bills putting the bill just created first. An empty string stands in if it
    // has no proposal.
    return (await bills())[0]?.proposal_id ?? '';
  }
  return { bills, draft, send };
}

/** A running bill that the client has approved. */
export const approvedBill = (project_id: string, net: number) =>
  ok(
    admin.from('ra_bills').insert({
      project_id,
      bill_no: 1,
      status: 'approved',
      pattern: 'lumpsum',
      lines: [],
      gross: net,
      prev_billed: 0,
      net,
    }),
  );
