/*
 * Renders a form that logs an expense to any project where the user is the builder. A save goes
 * through `writeLedgerEntry`, and `outcome` then holds either the error or a passing success,
 * which the button and the lines below it show. After a success the fields are emptied for the
 * next expense, while the chosen project stays. If the form is gone by the time a save fails, the
 * error comes up as an alert instead.
 */
import { useEffect, useRef, useState } from 'react';
import { formatMoney, typedAmount } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import { useMembership } from '#/shell/session/membership';
import {
  Card,
  Choice,
  EmptyState,
  NumberField,
  PrimaryButton,
  Screen,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { writeLedgerEntry } from './ledger';

/**
 * In milliseconds.
 */
const SAVED_SHOWS = 1800;

/** Books an expense without opening its project. It scrolls by itself, and fills what holds it. */
export function ExpenseQuickAdd() {
  // Memberships in another role, or without their project's data, are left out.
  const projects = useMembership().projects.flatMap(
    ({ project_role, project_id, projects: project }) =>
      project_role === 'builder' && project
        ? [{ key: project_id, label: project.name || 'Project' }]
        : [],
  );
  // A single project is chosen from the start; with several the field begins empty, and the button
  // stays disabled until one is picked.
  const only = projects.length === 1 ? projects[0]?.key : undefined;
  const { values, field, reset } = useForm({ project: only ?? '', amount: '', head: '', note: '' });
  const amount = typedAmount(values.amount) ?? 0;
  const [outcome, setOutcome] = useState<{ error?: string; saved?: true }>({});

  // Whoever closes the tool while it saves must hear of a failure all the same.
  const inView = useRef(false);
  // Set here and not only as the initial value, because React's strict mode runs the cleanup and
  // then the effect again on mount, which would leave it false.
  useEffect(() => {
    inView.current = true;
    return () => {
      inView.current = false;
    };
  }, []);

  // Only a success fades; an error stays until the next try. The cleanup stops the old timer
  // whenever the outcome changes, so a second save soon after the first still shows its message
  // for the full time.
  useEffect(() => {
    if (!outcome.saved) return;
    const timer = setTimeout(() => setOutcome({}), SAVED_SHOWS);
    return () => clearTimeout(timer);
  }, [outcome]);

  const save = useAction(
    () => {
      // Takes away the last error or success first, so that neither stands there as the result of
      // this try.
      setOutcome({});
      const [head, note] = [values.head.trim() || null, values.note.trim() || null];
      return writeLedgerEntry({
        projectId: values.project,
        direction: 'expense',
        amount,
        head,
        note,
      });
    },
    {
      failed(error) {
        // The alert names the amount, since the form that showed it is no longer on the screen.
        if (inView.current) setOutcome({ error: humanError(error) });
        else Alert.alert(`${formatMoney(amount)} ledger me save nahi hua`, humanError(error));
      },
      after: () => {
        reset('amount', 'head', 'note');
        setOutcome({ saved: true });
      },
    },
  );

  // This return has to come after all the hooks: React needs the same hooks in the same order on
  // every render, also when the list of projects goes from empty to filled.
  if (projects.length === 0)
    return (
      <Screen centered>
        <EmptyState
          icon="💸"
          text="You don’t have any projects to log expenses to. Only a project’s builder can use quick-expense."
        />
      </Screen>
    );
  return (
    <Screen>
      <Card>
        <Choice label="Project" options={projects} {...field('project')} />
        <NumberField label="Amount spent" placeholder="₹" {...field('amount')} />
        <TextField
          label="On what? (head)"
          placeholder="e.g. Fuel, Tea, Tools, Transport"
          {...field('head')}
        />
        <TextField label="Note (optional)" placeholder="Detail" {...field('note')} />
        <PrimaryButton
          label={outcome.saved ? '✓ Saved to ledger' : 'Log expense'}
          disabled={!values.project || amount <= 0}
          action={save}
        />
        {outcome.error ? (
          <Txt role="alert" tone="error" center>
            {outcome.error}
          </Txt>
        ) : null}
        {outcome.saved && (
          <Txt aria-live="polite" tone="success" center>
            Added. Log another, or close.
          </Txt>
        )}
      </Card>
    </Screen>
  );
}
