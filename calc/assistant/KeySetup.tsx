/*
 * Takes the user's own API key and hands it to `onSave`, from the button or the keyboard's done
 * key. The text is held only in this component's state, and storing it is left to the caller. The
 * name and the page for getting a key come from `provider`.
 */
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { openInBrowser } from '#/platform/links';
import { GhostButton, Input, PrimaryButton, Screen, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';
import type { AiProvider } from './providers';

/** Leads the user to a key of their own, and takes it. */
export function KeySetup(props: { provider: AiProvider; onSave: (key: string) => void }) {
  const { provider, onSave } = props;
  const { t } = useTranslation();
  const [typed, setTyped] = useState('');
  // A pasted key may bring spaces or a line break. Blank input becomes empty, which disables the
  // button; the done key can't be disabled, so its handler checks `key` itself.
  const key = typed.trim();
  return (
    <Screen centered contentStyle={{ gap: spacing.md }}>
      <Txt aria-hidden center style={{ fontSize: 56 }}>
        🤖
      </Txt>
      <Txt kind="heading" center>
        {t('ai.noKey', { name: provider.name })}
      </Txt>
      <GhostButton label={t('ai.getKey')} onPress={() => openInBrowser(provider.keyUrl)} />
      <Txt kind="muted" center>
        {t('ai.keyHelp')}
      </Txt>
      <Input
        autoCapitalize="none"
        autoComplete="off"
        autoCorrect={false}
        enterKeyHint="done"
        secureTextEntry
        placeholder={t('ai.keyPlaceholder')}
        value={typed}
        onChange={setTyped}
        onSubmitEditing={() => key && onSave(key)}
      />
      <PrimaryButton label={t('ai.save')} disabled={!key} onPress={() => onSave(key)} />
      <Txt kind="muted" center>
        🔒 {t('ai.privacy')}
      </Txt>
    </Screen>
  );
}
