/*
 * Turns the state from `useUpdate` and a local `step` into the words and the busy state of one
 * `Banner`. A press sets `step` to 'applying', and a rejection sets it to 'failed', from where the
 * same button starts over.
 */
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { restartApp } from '#/platform/restart';
import { downloadUpdate, useUpdate } from '#/platform/updates';
import { Banner } from './Banner';

/** Offers a newer script of the app, fetches it and starts it. */
export function UpdateBanner({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const update = useUpdate();
  const [step, setStep] = useState<'offered' | 'applying' | 'failed'>('offered');
  if (!update) return null;
  const { pending, downloading, progress } = update;

  function apply() {
    setStep('applying');
    // With `pending` set there is no download. The `catch` stands last, so a restart that rejects
    // also ends in 'failed'.
    (pending ? Promise.resolve() : downloadUpdate())
      .then(restartApp)
      .catch(() => setStep('failed'));
  }

  const busy = step === 'applying' || downloading;
  // 0.456 gives ` — 46%`.
  const howFar = progress === undefined ? '…' : ` — ${Math.round(progress * 100)}%`;
  const standing = busy
    ? t('update.downloading') + howFar
    : t(pending ? 'update.ready' : 'update.available');
  return (
    <Banner
      text={step === 'failed' ? t('update.failed') : standing}
      label={t(pending ? 'update.restart' : 'update.cta')}
      busy={busy}
      onPress={apply}
      onClose={onClose}
    />
  );
}
