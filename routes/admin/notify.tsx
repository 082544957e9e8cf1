/*
 * Sends a notification to all students or to one batch. The form's values become a notice in post,
 * which useSubmit runs after checking the title, and success clears the text and shows a
 * confirmation. The batches only fill the choice of recipients, so the form is usable before they
 * arrive or if they fail to load.
 */
import { useState } from 'react';
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { useTranslation } from '#/i18n';
import { allBatches } from '#/learning/class/batches';
import { notifyStudents } from '#/learning/class/notifyStudents';
import { ErrorLine, useSubmit } from '#/learning/class/refusals';
import { useData } from '#/shell/data/queries';
import { useRetryId } from '#/shell/data/useRetryId';
import { humanError } from '#/shell/errors/humanError';
import {
  Card,
  Choice,
  Notice,
  NotLoaded,
  PrimaryButton,
  Screen,
  TextField,
  useForm,
} from '#/ui/kit';

export default function NotifyScreen() {
  return (
    <ConsoleGate otherwise="/">
      <Notify />
    </ConsoleGate>
  );
}

function Notify() {
  const { t } = useTranslation();
  const { data, error, refetch } = useData({ batches: allBatches() });
  // "all" is a marker among the batch ids; post turns it into a null batchId.
  const { values, field, reset } = useForm({ to: 'all', title: '', message: '' });
  const [sent, setSent] = useState(false);
  const title = values.title.trim();

  const once = useRetryId();
  // The earlier confirmation goes first, so that it cannot stand beside the error of a new
  // attempt. A message of blanks is sent as null, not as empty text. The notice goes to once both
  // as a description and inside the callback, which receives the id to send it under.
  function post() {
    setSent(false);
    const batchId = values.to === 'all' ? null : values.to;
    const notice = { title, body: values.message.trim() || null, batchId };
    return once(notice, (id) => notifyStudents({ id, ...notice }));
  }
  const send = useSubmit(post, {
    // Returns the message for a blank title and false otherwise; the title was trimmed above, so
    // spaces alone do not pass.
    check: () => !title && t('notifications.enterTitle'),
    after: () => {
      // The recipient is left out on purpose of the names to reset, so a second notice goes to the
      // same batch unless the choice is changed.
      reset('title', 'message');
      setSent(true);
    },
  });

  // A load error is shown only while there are no batches to choose from; a failed reload leaves
  // the options in place without a word.
  return (
    <Screen>
      <Card>
        <Choice
          label={t('notifications.to')}
          options={[
            { key: 'all', label: t('notifications.allStudents') },
            ...(data?.batches ?? []).map(({ id, name }) => ({ key: id, label: name })),
          ]}
          {...field('to')}
        />
        {error && !data ? <NotLoaded text={humanError(error)} retry={refetch} /> : null}
        <TextField
          label={t('notifications.titleLabel')}
          maxLength={200}
          placeholder={t('notifications.titlePlaceholder')}
          {...field('title')}
        />
        <TextField
          multiline
          label={t('notifications.messageLabel')}
          maxLength={2000}
          placeholder={t('notifications.messagePlaceholder')}
          style={{ minHeight: 100 }}
          {...field('message')}
        />
        <PrimaryButton label={t('notifications.send')} action={send} />
        {sent && <Notice tone="success" text={t('notifications.sent')} />}
        <ErrorLine text={send.error} />
      </Card>
    </Screen>
  );
}
