/*
 * Lists the batches with their codes and member counts, each row leading to its batch, below a
 * form that creates a new one. Both parts sit behind the console gate, which is given the start
 * route as the alternative. The form keeps its own state and submits through useSubmit, whose
 * error appears under the button.
 */
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { useTranslation } from '#/i18n';
import { allBatches, createBatch, memberCounts } from '#/learning/class/batches';
import { ErrorLine, useSubmit } from '#/learning/class/refusals';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Card,
  CardTitle,
  ListScreen,
  PrimaryButton,
  Row,
  SectionTitle,
  TextField,
  useForm,
} from '#/ui/kit';

export default function BatchesScreen() {
  // Batches is a component of its own so that its hooks, and with them its queries, run only once
  // the gate renders its children.
  return (
    <ConsoleGate otherwise="/">
      <Batches />
    </ConsoleGate>
  );
}

function Batches() {
  const { t } = useTranslation();
  // The counts are looked up by batch id when a row is drawn; a batch without an entry shows 0.
  const data = useData({ batches: allBatches(), members: memberCounts() });
  return (
    <ListScreen
      divided
      data={data}
      top={<NewBatch />}
      header={() => <SectionTitle title={t('batches.listTitle')} />}
      rows={({ batches }) => batches}
      row={({ id, name, code }, { members }) => (
        <Row
          title={name}
          meta={t('batches.code', { code })}
          end={<Badge label={`${members[id] ?? 0} 👥`} tone="primary" />}
          to={`/admin/batch/${id}`}
        />
      )}
      empty={t('batches.empty')}
    />
  );
}

function NewBatch() {
  const { t } = useTranslation();
  const { userId } = useAuth();
  const { values, field, reset } = useForm({ name: '', code: '' });
  // The check yields the message to show, or false to go ahead. A name of "Tower" with a code of
  // two spaces trims to an empty code, so the message is returned.
  const create = useSubmit(() => createBatch(values.name, values.code, userId), {
    check: () => !(values.name.trim() && values.code.trim()) && t('batches.enterBoth'),
    // Called without names, reset clears both fields. The arrow keeps the result of the creation
    // from being passed to it as a field name.
    after: () => reset(),
  });
  return (
    <Card>
      <CardTitle>{t('batches.createTitle')}</CardTitle>
      <TextField maxLength={200} placeholder={t('batches.namePlaceholder')} {...field('name')} />
      <TextField
        autoCapitalize="characters"
        autoCorrect={false}
        placeholder={t('batches.codePlaceholder')}
        // The placeholder is a whole sentence.
        style={!values.code && { fontSize: 12 }}
        {...field('code')}
      />
      <PrimaryButton label={t('batches.createBtn')} action={create} />
      <ErrorLine text={create.error} />
    </Card>
  );
}
