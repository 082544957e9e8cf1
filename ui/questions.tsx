import { useRef, useState, useSyncExternalStore } from 'react';
import type { TextInput } from 'react-native';
import { Alert } from '#/platform/alert';
import { watchers } from '#/platform/watchers';
import { Buttons, GhostButton, PrimaryButton } from './buttons';
import { Input } from './fields';
import { MathGate } from './MathGate';
import { Sheet } from './Sheet';
import { Txt } from './Txt';

// What the user is asked before something is done. `useAction` asks these; each waits for the answer.

export type Question = {
  title: string;
  message?: string;
  /** The button that says yes. */
  label?: string;
  danger?: boolean;
};
export type Confirm = Question & { cancel?: string };
export type Sum = Question & { op?: '+' | '-' };
/** `missing`: the alert for an empty answer. Without it the button waits for a text. */
export type Reason = Question & { placeholder?: string; missing?: [string, string?] };

export const askToConfirm = ({
  title,
  message,
  label = 'OK',
  danger,
  cancel = 'Cancel',
}: Confirm) =>
  new Promise<boolean>((answer) =>
    Alert.alert(title, message, [
      { text: cancel, style: 'cancel', onPress: () => answer(false) },
      { text: label, style: danger ? 'destructive' : 'default', onPress: () => answer(true) },
    ]),
  );

/** Before something is sent without the line that was typed for its list but not added with "+". */
export const askAboutLeftOut = (typed: string, list: string, label: string): Confirm | false =>
  typed !== '' && {
    title: `“${typed}” list me nahi hai`,
    message: `Ise ${list} me jodne ke liye + dabayein.`,
    label,
  };

/** For what is hard to undo. */
export const askSum = async (sum: Sum): Promise<boolean> => (await show({ sum })) !== null;

/** A text that must not be empty; null when the user cancels. */
export const askReason = (reason: Reason, typed = '') => show({ reason, typed });

type Asking = { sum: Sum } | { reason: Reason; typed: string };
type Shown = Asking & { id: number; open: boolean; answer: (text: string | null) => void };

let shown: Shown | null = null;
const { subscribe, tell } = watchers();

function change(next: Shown) {
  shown = next;
  tell();
}

function show(asking: Asking): Promise<string | null> {
  shown?.answer(null);
  return new Promise((resolve) => {
    const id = (shown?.id ?? 0) + 1;
    const answer = (text: string | null) => {
      if (shown?.id === id) change({ ...shown, open: false });
      resolve(text);
    };
    change({ ...asking, id, open: true, answer });
  });
}

/** Draws the present question. Mounted once, with the alerts. */
export function QuestionHost() {
  const question = useSyncExternalStore(subscribe, () => shown);
  if (!question) return null;
  if ('reason' in question) return <ReasonSheet key={question.id} {...question} />;
  const { label, ...sum } = question.sum;
  return (
    <MathGate
      key={question.id}
      {...sum}
      confirmLabel={label}
      visible={question.open}
      onPass={() => question.answer('')}
      onClose={() => question.answer(null)}
    />
  );
}

function ReasonSheet({ reason, typed, open, answer }: Extract<Shown, { reason: Reason }>) {
  const { title, message, placeholder, missing, label = 'Reject', danger = true } = reason;
  const [text, setText] = useState(typed);
  const input = useRef<TextInput>(null);
  const given = text.trim();
  return (
    <Sheet visible={open} title={title} focus={input} onClose={() => answer(null)}>
      {message ? <Txt kind="muted">{message}</Txt> : null}
      <Input
        ref={input}
        aria-label={placeholder ?? title}
        multiline
        onChangeText={setText}
        placeholder={placeholder}
        value={text}
      />
      <Buttons>
        <GhostButton label="Cancel" tone="neutral" onPress={() => answer(null)} />
        <PrimaryButton
          label={label}
          danger={danger}
          disabled={!given && !missing}
          onPress={() => (given ? answer(given) : missing && Alert.alert(...missing))}
        />
      </Buttons>
    </Sheet>
  );
}
