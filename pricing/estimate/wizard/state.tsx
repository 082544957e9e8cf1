import { createContext, type ReactNode, useContext, useState } from 'react';
import { Alert } from '#/platform/alert';
import { timestamp } from '#/platform/clock';
import { newUuid } from '#/platform/random';
import {
  asSaved,
  draftKey,
  findArrived,
  type Opened,
  price,
  sameContent,
  saveEstimate,
  type WizardState,
} from '#/pricing/estimate/estimates';
import type { EstimationInput } from '#/pricing/estimate/input';
import type { RateSheet } from '#/pricing/estimate/rates';
import { type EstimationRevision, freeze } from '#/pricing/estimate/revisions';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { isSame, useScratchAutosave } from '#/shell/storage/drafts';

/** What the row holds when the next save begins. */
type Standing = { seen: string | undefined; revisions: EstimationRevision[] };

function useWizard(opened: Opened) {
  const [state, setState] = useState(opened.state);
  const change = (part: (now: WizardState) => Partial<WizardState>) =>
    setState((now) => ({ ...now, ...part(now) }));
  const { input, rateOverrides, name, step, revisions } = state;
  const priced = price(input, rateOverrides);

  // Made on the phone, so that a save which is repeated after a lost answer makes no second row.
  const [id, setId] = useState(opened.id ?? newUuid);
  /** The state of the row that the wizard goes on from. */
  const [seen, setSeen] = useState(opened.form.savedAt);
  /** What was opened or last saved. While the wizard holds just that, there is no draft. */
  const [baseline, setBaseline] = useState(opened.form.saved);
  const drafted = sameContent(state, baseline) ? baseline : state;
  const draft = useScratchAutosave(opened.form, drafted);

  /** What the last save sent, for as long as nobody knows whether it arrived. */
  const [unanswered, setUnanswered] = useState(opened.form.sent?.values.at(-1));

  async function goOnFrom(saved: WizardState, { seen, revisions }: Standing, at = id) {
    setUnanswered(undefined);
    setBaseline(saved);
    setSeen(seen);
    change(() => ({ revisions }));
    await draft.clear({ key: draftKey(at), saved, savedAt: seen });
  }

  /** A submit whose answer was lost may have added a revision, and the backend lets no save drop it. */
  async function findStanding(): Promise<Standing> {
    const row = unanswered && (await findArrived(id, unanswered));
    if (!row) return { seen, revisions };
    const standing = { seen: row.savedAt, revisions: row.saved.revisions };
    await goOnFrom(row.saved, standing);
    return standing;
  }

  async function store({ seen, revisions }: Standing) {
    const sent = asSaved({ ...state, revisions });
    setUnanswered(sent);
    await draft.send(id, sent);
    const row = await saveEstimate(id, sent, seen);
    const copied = row.id === id ? {} : { name: row.name };
    setId(row.id);
    change(() => copied);
    await goOnFrom({ ...drafted, ...copied }, { seen: row.updated_at, revisions }, row.id);
    return revisions.length;
  }

  const save = useAction(async () => store(await findStanding()), {
    failed: 'Could not save',
    explain: (error) => messageOf(error, 'Please check your connection and try again.'),
    after: () => Alert.alert('Saved ✓', 'Draft saved — you can keep editing freely.'),
  });

  const next = revisions.length + 1;
  async function submitNext() {
    const { seen, revisions: stored } = await findStanding();
    const tried = stored[next - 1];
    const isTried = tried && isSame(tried, freeze(priced, next, tried.submittedAt));
    const added = isTried ? [] : [freeze(priced, stored.length + 1, timestamp())];
    return store({ seen, revisions: [...stored, ...added] });
  }
  const submit = useAction(submitNext, {
    confirm: {
      title: `Submit as Revision ${next}?`,
      message:
        'This freezes the current estimate as a revision. Later edits create the next revision and the report shows what changed.',
      label: 'Submit',
    },
    failed: 'Could not submit',
    explain: (error) => messageOf(error, 'Please try again.'),
    after: (number) => Alert.alert('Submitted ✓', `Frozen as Revision ${number}.`),
  });

  return {
    ...priced,
    name,
    step,
    revisions,
    /** Replaces each field that the patch names, whole. */
    set: (patch: Partial<EstimationInput>) =>
      change(({ input }) => ({ input: { ...input, ...patch } })),
    setRate: (key: string, rate: number) =>
      change((now) => ({ rateOverrides: { ...now.rateOverrides, [key]: rate } })),
    /** Takes the place of all rates that were set before. */
    applyRates: (rates: RateSheet) => change(() => ({ rateOverrides: rates })),
    setName: (name: string) => change(() => ({ name })),
    goto: (step: number) => change(() => ({ step })),
    save,
    submit,
  };
}

const WizardContext = createContext<ReturnType<typeof useWizard> | null>(null);

export function EstimationWizardProvider(props: { opened: Opened; children: ReactNode }) {
  const wizard = useWizard(props.opened);
  return <WizardContext value={wizard}>{props.children}</WizardContext>;
}

/** The estimate that the steps work on, priced anew at every change. */
export function useEstimationWizard() {
  const wizard = useContext(WizardContext);
  if (!wizard) throw new Error('useEstimationWizard must be used within EstimationWizardProvider');
  return wizard;
}
