/*
 * Opens a quotation for editing, either a stored one by `id` or a new one made from the template
 * `tpl`. The outer component loads it and shows a spinner or a message until there is something to
 * edit. The editor then works on its autosaved copy, writes the id into the address once the
 * quotation is stored, and offers saving and sharing.
 */
import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { exportQuotationPdf } from '#/construction/quotations/document/document';
import { QuotationForm } from '#/construction/quotations/editor/QuotationForm';
import { useAutosaved } from '#/construction/quotations/editor/useAutosaved';
import type { Quotation } from '#/construction/quotations/quotation';
import { getQuotation, newQuotation } from '#/construction/quotations/store';
import { reasonOf } from '#/construction/quotations/wording';
import { useAction } from '#/shell/data/useAction';
import { Card, GhostButton, Message, PrimaryButton, Screen, Spinner } from '#/ui/kit';

/**
 * Returns to the list already in the history if there is one, instead of stacking another on top.
 */
const backToList = () => router.dismissTo('/quotation');

export default function QuotationEdit() {
  const { id, tpl } = useLocalSearchParams<{ id?: string; tpl?: string }>();
  // Has three states: undefined while loading, null when no quotation was found, and the quotation
  // itself.
  const [opened, setOpened] = useState<Quotation | null>();
  // Storing a new quotation changes `id` in the address and so runs the effect again. This test
  // recognises the quotation already open and prevents loading it a second time. As an effect
  // event it sees the latest `opened` without making it a dependency.
  const isOpen = useEffectEvent(() => !!id && id === opened?.id);
  useEffect(() => {
    if (isOpen()) return;
    // Cleared when the parameters change or the page closes, so a slow answer for an earlier id
    // cannot replace the current quotation.
    let wanted = true;
    void (id ? getQuotation(id) : newQuotation(tpl)).then((one) => wanted && setOpened(one));
    return () => {
      wanted = false;
    };
  }, [id, tpl]);

  // The key gives each quotation an editor of its own, so autosave state is not carried over from
  // one to the next.
  if (opened) return <Editor key={opened.id} opened={opened} />;
  return (
    <Screen centered>
      {opened === null ? (
        <Message emoji="🧾" title="This quotation is no longer available.">
          <PrimaryButton label="Back to list" onPress={backToList} />
        </Message>
      ) : (
        <Spinner />
      )}
    </Screen>
  );
}

function Editor({ opened }: { opened: Quotation }) {
  const { quotation, stored, edit, save } = useAutosaved(opened);

  // Once a new quotation is stored the address names it, so that a restarted app comes back to
  // it and not to a fresh copy of its template.
  const navigation = useNavigation<{ setParams: (params: { id: string }) => void }>();
  // Waits for `stored`: an address naming an id that is not yet in the store would lead a
  // restarted app to the message about an unavailable quotation.
  useEffect(() => {
    if (stored) navigation.setParams({ id: opened.id });
  }, [stored, navigation, opened.id]);

  const saveNow = useAction(save, { failed: 'Could not save', explain: reasonOf, reloads: false });
  const share = useAction(
    async () => {
      // Saving comes first and is awaited; if it throws, no PDF is made and the failure is shown
      // under the PDF title with the reason from `reasonOf`.
      await save();
      await exportQuotationPdf(quotation);
    },
    { failed: 'Could not create PDF', explain: reasonOf, reloads: false },
  );
  return (
    <Screen>
      <QuotationForm quotation={quotation} edit={edit} />
      <Card>
        <PrimaryButton label="📤 Save & Share PDF" action={share} loading={saveNow.busy} />
        <GhostButton label="Save quotation" onPress={saveNow.run} />
        <GhostButton label="Back to list" tone="neutral" onPress={backToList} />
      </Card>
    </Screen>
  );
}
