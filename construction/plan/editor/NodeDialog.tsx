/*
 * Edits one draft in a sheet that shows one of four pages at a time: the form, a catalog list, the
 * formula manager or the formula editor. `page` decides the title, the body and where back and
 * close lead, and only the form has a footer with Save. A new node is stored as typed, while for
 * an existing one the nodes are read again and the changed fields laid over the fresh ones.
 */
import { useState } from 'react';
import { agreementErr } from '#/construction/agreement/wording';
import type { CatalogKind } from '#/construction/plan/catalog/catalog';
import { ListManager } from '#/construction/plan/catalog/ListManager';
import type { MaterialFormula } from '#/construction/plan/formulas';
import { listWbs, setWbsNode } from '#/construction/plan/wbs';
import { newUuid } from '#/platform/random';
import { useAction } from '#/shell/data/useAction';
import { Buttons, GhostButton, PrimaryButton, Sheet, useForm } from '#/ui/kit';
import { FormulaEditor, FormulaManager } from './Formulas';
import { NodeForm } from './NodeForm';
import { draftOf, type NodeDraft, nodeToSave } from './nodeDraft';
import type { Plan } from './usePlan';

/**
 * A `formula` page that carries no formula makes a new one.
 */
type Page =
  | { mode: 'form' }
  | { mode: 'catalog'; kind: CatalogKind }
  | { mode: 'manage' }
  | { mode: 'formula'; formula?: MaterialFormula };

/**
 * No id means adding, and no parent means a stage: a draft with a parent but no id gives "Add work
 * activity".
 */
function titleOf(page: Page, { id, parentId }: NodeDraft): string {
  if (page.mode === 'catalog') return `Work ${page.kind} list`;
  if (page.mode === 'manage') return 'Material formulas';
  if (page.mode === 'formula') return page.formula ? 'Edit formula' : 'New formula';
  return `${id ? 'Edit' : 'Add'} work ${parentId ? 'activity' : 'stage'}`;
}

/** The form of a stage or an activity. What is typed stays while its lists and formulas are managed. */
export function NodeDialog({
  plan,
  draft,
  onClose,
}: {
  plan: Plan;
  draft: NodeDraft;
  onClose: () => void;
}) {
  const form = useForm(draft);
  const [page, setPage] = useState<Page>({ mode: 'form' });
  // Made once for each opened dialog, so a second try after a failed save sends the same id again.
  const [newId] = useState(newUuid);
  async function store() {
    if (!draft.id) return setWbsNode({ ...nodeToSave(form.values, plan), newId });
    // A colleague may have changed the other fields since the form opened.
    const nodes = await listWbs(plan.id);
    // When the node is no longer in the list, the typed values are used as they stand.
    const now = nodes.find(({ id }) => id === draft.id);
    const values = { ...(now ? draftOf(now) : form.values), ...form.changed };
    // The fresh nodes go along because `nodeToSave` takes the sort order and a stored floor cost
    // from them.
    return setWbsNode(nodeToSave(values, { ...plan, nodes }));
  }
  const save = useAction(() => plan.hold(store()), {
    check: () => !form.values.name.trim() && ['Name required', 'Enter a name.'],
    failed: 'Could not save',
    explain: agreementErr,
    after: onClose,
  });
  // On the form the sheet is busy with its own save. The other pages do their work through `plan`,
  // so there its state counts.
  const inForm = page.mode === 'form';
  const busy = inForm ? save.busy : plan.busy;
  // The formula editor returns to the manager that opened it, the other pages to the form.
  const back = () => setPage({ mode: page.mode === 'formula' ? 'manage' : 'form' });
  // Closing ends the dialog only from the form. Elsewhere it goes one page back, so the typed
  // draft is kept.
  const closeOrBack = inForm ? onClose : back;

  return (
    <Sheet
      visible
      busy={busy}
      title={titleOf(page, draft)}
      onBack={inForm ? undefined : back}
      onClose={closeOrBack}
      scrolls={page.mode !== 'catalog'}
      footer={
        inForm ? (
          <Buttons>
            <GhostButton label="Cancel" tone="neutral" disabled={busy} onPress={onClose} />
            <PrimaryButton label="Save" action={save} loading={plan.busy} />
          </Buttons>
        ) : null
      }
    >
      {page.mode === 'form' ? (
        <NodeForm
          plan={plan}
          form={form}
          onList={(kind) => setPage({ mode: 'catalog', kind })}
          onFormulas={() => setPage({ mode: 'manage' })}
        />
      ) : page.mode === 'catalog' ? (
        <ListManager plan={plan} kind={page.kind} />
      ) : page.mode === 'manage' ? (
        <FormulaManager
          plan={plan}
          node={form}
          onOpen={(formula) => setPage({ mode: 'formula', formula })}
        />
      ) : (
        <FormulaEditor plan={plan} node={form.values} formula={page.formula} onDone={back} />
      )}
    </Sheet>
  );
}
