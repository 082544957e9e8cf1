/*
 * Asks the AI for a checklist, lets the user pick a variant of it, and hands the items of that
 * variant to the caller. `generate` fetches an answer and passes a good one to `choose`, which
 * remembers it and calls `onItems`. `state` says what the panel waits for or complains of, while
 * `made` keeps the last good answer. A retry that fails therefore leaves the earlier variants to
 * choose from.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { getKey } from '#/calc/assistant/settings';
import type { Stage } from '#/qualitydocs/model/document';
import {
  Choice,
  GhostButton,
  Inline,
  Notice,
  Panel,
  PrimaryButton,
  Spinner,
  TextButton,
  Txt,
} from '#/ui/kit';
import { useInView } from '#/ui/useInView';
import { type ChecklistVariants, generateChecklist, NO_ANSWER } from './generateChecklist';
import { type Item, itemsOf, type Variant } from './items';

/**
 * The answer itself has only `cpwd` and `nbc`. `itemsOf` gets the whole answer and so can build
 * `merge` without asking again.
 */
const VARIANTS: { key: Variant; label: string }[] = [
  { key: 'cpwd', label: 'CPWD' },
  { key: 'nbc', label: 'NBC' },
  { key: 'merge', label: '🪄 Dono merge' },
];

const NOT_UNDERSTOOD = 'AI ka jawab samajh nahi aaya — ek baar dobara try karein.';

type State = 'idle' | 'loading' | 'noKey' | { error: string };

/** Has the AI write a checklist, and hands over the items of the variant that is chosen. */
export function AiPanel(props: {
  name: string;
  group: string;
  onItems: (items: Record<Stage, Item[]>) => void;
}) {
  const { name, group, onItems } = props;
  const [state, setState] = useState<State>('idle');
  const [made, setMade] = useState<{ variants: ChecklistVariants; chosen: Variant }>();
  const named = name.trim() !== '';

  // The user may come back from the assistant with a key.
  const inView = useInView();
  // Looks for a key each time the panel comes into view. The state is tested inside the setter, so
  // only "noKey" is lifted, and a running request or an error message stays. A key that can't be
  // read changes nothing.
  useEffect(() => {
    if (!inView) return;
    getKey('gemini').then(
      (key) => key && setState((state) => (state === 'noKey' ? 'idle' : state)),
      () => {},
    );
  }, [inView]);

  // `onItems` gets the full set at each choice, also on going back to an earlier variant, which is
  // why the hint warns that the list is reset.
  function choose(variants: ChecklistVariants, chosen: Variant) {
    setMade({ variants, chosen });
    onItems(itemsOf(variants, chosen));
  }

  async function generate(bypassCache: boolean) {
    setState('loading');
    // `generateChecklist` reads the key and the cache outside its own `try`, so it can reject.
    // Without this `catch` the spinner would stay for good.
    const answer = await generateChecklist(name, group, { bypassCache }).catch(() => ({
      error: NO_ANSWER,
    }));
    // "no_key" and "parse" are codes and are translated here; any other error is already in words
    // and is shown as it is. A good answer starts with its CPWD variant.
    if (!('error' in answer)) {
      choose(answer, 'cpwd');
      setState('idle');
    } else if (answer.error === 'no_key') setState('noKey');
    else setState(answer.error === 'parse' ? { error: NOT_UNDERSTOOD } : answer);
  }

  // While loading there is no button to press, so no second request can start from here.
  if (state === 'loading') {
    return (
      <Inline>
        <Spinner />
        <Txt kind="muted">AI aapke liye CPWD + NBC ke hisab se checklist bana raha hai…</Txt>
      </Inline>
    );
  }
  if (state === 'noKey') {
    return (
      <Panel tone="primary">
        <Txt kind="strong">AI ke liye apni free Gemini key chahiye (ek baar)</Txt>
        <Txt kind="small">
          Key aapke phone par hi encrypted rehti hai — Google AI Studio se free milti hai.
        </Txt>
        <PrimaryButton label="Key set karein" onPress={() => router.push('/ai')} />
        <TextButton label="Bina AI ke khud likhein" onPress={() => setState('idle')} />
      </Panel>
    );
  }
  // "loading" and "noKey" have returned above, so a state other than "idle" is an error object
  // from here on.
  return (
    <>
      {made ? (
        <Choice
          label="AI checklist — variant chunein"
          hint="Chip badalne par list us variant se reset hoti hai — phir edit kar sakte hain."
          options={VARIANTS}
          value={made.chosen}
          onChange={(chosen: Variant) => choose(made.variants, chosen)}
        />
      ) : (
        <>
          <GhostButton
            label="✨ AI se checklist banayein"
            disabled={!named}
            onPress={() => generate(false)}
          />
          <Txt kind="muted">
            {named
              ? 'CPWD + NBC dono ke hisab se ready checklist — ya niche khud likhein.'
              : 'Pehle checklist ka naam likhein, phir AI ek tap me bana degi.'}
          </Txt>
        </>
      )}
      {state !== 'idle' && <Notice tone="error" text={state.error} />}
      {(made || state !== 'idle') && (
        <TextButton
          label={made ? '↻ Dobara banayein' : '↻ Dobara try karein'}
          disabled={!named}
          onPress={() => generate(true)}
        />
      )}
    </>
  );
}
