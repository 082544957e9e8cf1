import * as v from '@badrap/valita';
import { query } from '#/shell/data/queries';
import {
  deleteEstimation,
  getEstimation,
  listEstimations,
  saveEstimation,
} from '#/shell/data/saved';
import { isGone } from '#/shell/errors/failures';
import {
  clearScratchDraft,
  type DraftForm,
  isSame,
  loadScratchDraft,
  readScratchDraft,
} from '#/shell/storage/drafts';
import { computeEstimation } from './bill';
import { DEFAULT_INPUT, EstimationInput } from './input';
import { buildSeedRates } from './rates';
import { EstimationRevision } from './revisions';

// Estimates in the backend, and their drafts on the phone: one for each, and one for a new estimate.

export const ESTIMATION_SNAPSHOT_VERSION = 1;
export const TOTAL_STEPS = 10;

const Rates = v.record(v.number()).optional(() => ({}));
const Revisions = v.array(EstimationRevision).optional(() => []);

/** What is read of a saved row. Its lines are computed anew. */
const EstimationSnapshot = v.object({ input: EstimationInput, rates: Rates, revisions: Revisions });

/** What the wizard works on, and what a draft holds. */
const WizardState = v.object({
  input: EstimationInput,
  /** The rates that the user set; all others follow the city and the grades. */
  rateOverrides: v.record(v.number()),
  name: v.string(),
  step: v.number(),
  revisions: v.array(EstimationRevision),
});
export type WizardState = v.Infer<typeof WizardState>;

const NEW_ESTIMATE: WizardState = {
  input: DEFAULT_INPUT,
  rateOverrides: {},
  name: 'My Project',
  step: 0,
  revisions: [],
};

export function price(input: EstimationInput, rateOverrides: WizardState['rateOverrides']) {
  const effectiveRates = { ...buildSeedRates(input), ...rateOverrides };
  return { input, effectiveRates, result: computeEstimation(input, effectiveRates) };
}

/** Whether nothing that the user enters differs: going to another step is no change. */
export const sameContent = (a: WizardState, b: WizardState) =>
  a.name === b.name && isSame([a.input, a.rateOverrides], [b.input, b.rateOverrides]);

export const titleOf = (name: string) => name.trim() || 'Estimate';

/** An estimate as it will open once it is saved: on its result, with every rate fixed. */
export const asSaved = (state: WizardState): WizardState => ({
  ...state,
  rateOverrides: price(state.input, state.rateOverrides).effectiveRates,
  name: titleOf(state.name),
  step: TOTAL_STEPS - 1,
});

export const draftKey = (id = 'new') => `estimation.wizard.draft.v1:${id}`;

export function saveEstimate(id: string, state: WizardState, seen?: string) {
  const { input, name, revisions } = state;
  const { effectiveRates: rates, result } = price(input, state.rateOverrides);
  const { builtUpSqft, grandTotal, lines } = result;
  return saveEstimation({
    id,
    seen,
    name: titleOf(name),
    buildingType: input.buildingType,
    builtUpSqft,
    grandTotal,
    snapshot: { version: ESTIMATION_SNAPSHOT_VERSION, input, lines, rates, revisions },
  });
}

export async function deleteEstimate(id: string, owner?: string): Promise<void> {
  await deleteEstimation(id);
  await clearScratchDraft({ key: draftKey(id), owner, saved: null });
}

async function readRow(id: string) {
  const { name, snapshot, updated_at } = await getEstimation(id);
  const { input, rates, revisions } = EstimationSnapshot.parse(snapshot, { mode: 'strip' });
  const saved: WizardState = {
    input,
    rateOverrides: rates,
    name,
    step: TOTAL_STEPS - 1,
    revisions,
  };
  return { saved, savedAt: updated_at };
}

/** The row, if it holds what a save without an answer had sent. */
export async function findArrived(id: string, sent: WizardState) {
  try {
    const row = await readRow(id);
    return isSame(row.saved, sent) ? row : undefined;
  } catch (error) {
    if (!isGone(error)) throw error;
  }
}

export type Opened = {
  /** Of the row, if there is one or may be one. */
  id?: string;
  form: DraftForm<WizardState>;
  state: WizardState;
  notice?: 'restored' | 'unread';
};

async function openNew(owner?: string): Promise<Opened> {
  const form = { key: draftKey(), owner, saved: NEW_ESTIMATE };
  const { value, notice, sent } = await loadScratchDraft(form, WizardState);
  // It may have been saved though no answer came. What was typed since makes another estimate.
  const stored = sent && (await readRow(sent.id).catch(() => undefined));
  if (!stored) return { id: sent?.id, form: { ...form, sent }, state: value, notice };
  if (!sameContent(asSaved(value), stored.saved)) return { form, state: value, notice };
  await clearScratchDraft(form);
  return { form, state: NEW_ESTIMATE };
}

async function openSaved(id: string, owner?: string): Promise<Opened> {
  const blank = { key: draftKey(id), owner, saved: NEW_ESTIMATE };
  try {
    const form = { ...blank, ...(await readRow(id)) };
    const { value, notice, ...known } = await loadScratchDraft(form, WizardState);
    const state = { ...value, revisions: form.saved.revisions };
    return { id, form: { ...form, ...known }, state, notice };
  } catch (error) {
    const draft = await readScratchDraft(blank, WizardState);
    if (!draft) throw error;
    const { value, ...known } = draft;
    return { id, form: { ...blank, ...known }, state: value, notice: 'unread' };
  }
}

/** What the wizard opens with: the saved estimate or the defaults, unless there is a draft of them. */
const openEstimate = (owner?: string, id?: string) => (id ? openSaved(id, owner) : openNew(owner));

export const openedEstimate = query('estimate', openEstimate, { once: true });
export const savedEstimates = query('estimates', listEstimations);
