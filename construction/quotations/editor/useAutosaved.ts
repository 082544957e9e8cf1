import { useState } from 'react';
import type { Quotation } from '#/construction/quotations/quotation';
import { patchQuotation } from '#/construction/quotations/store';
import { reasonOf } from '#/construction/quotations/wording';
import { Alert } from '#/platform/alert';
import { useLastChance } from '#/shell/storage/useLastChance';

export type Edit = (patch: Partial<Quotation>) => void;

const PAUSE = 800;

/**
 * The quotation as it is being edited. Changes are stored after a pause in typing, and at once when
 * the screen closes or the app leaves the foreground. `stored`: whether it has been saved from here.
 */
export function useAutosaved(opened: Quotation) {
  const [quotation, setQuotation] = useState(opened);
  const [stored, setStored] = useState(false);
  const [saver] = useState(() => autosaver(opened, setQuotation, () => setStored(true)));
  useLastChance((when) =>
    saver.flush().catch((error) => {
      // Until the screen closes, a failed save has the next one to make up for it.
      if (when === 'closing') Alert.alert('Could not save', reasonOf(error));
    }),
  );
  return { quotation, stored, edit: saver.edit, save: saver.save };
}

function autosaver(opened: Quotation, show: (quotation: Quotation) => void, onSaved: () => void) {
  let latest = opened;
  // Only what was changed here is written: a conversion may finish while the editor is open.
  let unsaved: Partial<Quotation> | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function save() {
    clearTimeout(timer);
    const patch = unsaved;
    await patchQuotation(latest.id, patch ?? {}, latest);
    if (unsaved === patch) unsaved = null;
    onSaved();
  }

  async function flush() {
    if (unsaved) await save();
  }

  const edit: Edit = (patch) => {
    latest = { ...latest, ...patch };
    unsaved = { ...unsaved, ...patch };
    show(latest);
    clearTimeout(timer);
    timer = setTimeout(() => flush().catch(() => {}), PAUSE);
  };

  return { edit, save, flush };
}
